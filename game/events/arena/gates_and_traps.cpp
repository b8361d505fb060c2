/*
 * Opens and shuts the gates of the ring and switches its traps. ArenaGates keeps its flag, the
 * animation and the extra obstacle in step through show, to which swing adds the sound.
 * ArenaGateController shuts the gate a while after the location has loaded, unless the hero is
 * already inside. Traps start switched off and report to ArenaController, if there is one.
 */
#include "game/events/arena/gates_and_traps.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/events/arena/arena_controller.h"

REGISTER(ArenaGates)
REGISTER(Arena::ArenaGateController)
REGISTER(Arena::ArenaTrap)

namespace {

constexpr NameHash kGateOpened = "GateOpened";
constexpr float kSecondsToShut = 1;

}  // namespace

void ArenaGates::onStart() {
  animator = object().find<Animator>();
  // Calls show and not swing, which would play the sound.
  show(true);
}

void ArenaGates::swing(bool open) {
  // Reads the animator's flag at the time of the call, so the two entries of a swing show it
  // before and after.
  const auto log = [this](const char* what) {
    logInfo("@@@@ Arena gates {} {} {}", what, object().name(), toText(animator->flag(kGateOpened)));
  };
  log(open ? "open" : "close");
  // Repeating an order neither plays the sound nor triggers the clip again.
  if (gateOpened == open) return;
  audioSource->play();
  show(open);
  log(open ? "opened" : "closed");
}

void ArenaGates::show(bool open) {
  gateOpened = open;
  animator->setFlag(kGateOpened, open);
  animator->setTrigger("GateEvent");
  setShown(additionalObstacle, !open);
}

namespace Arena {

void ArenaGateController::onStart() {
  // An ArenaController must exist by now, since its scene name picks the message to wait for.
  QuestRuntime::listen(this, "LocationManagerLoaded", textOf(ArenaController::Instance->sceneNameArena));
}

void ArenaGateController::OnMessage(const QuestRuntime::Message&) {
  callLater(this, &ArenaGateController::shutUnlessHeIsInside, kSecondsToShut);
}

// Only the smuggler opens it, and he stands outside.
void ArenaGateController::shutUnlessHeIsInside() {
  const Object& gate = arenaGates->object();
  // The gate's forward side counts as inside. With the gate at z = 10 facing up the axis and the
  // hero at z = 7, the product is -3 and it shuts; at exactly 0 it stays open. Without a hero it
  // shuts as well.
  if (!heroObject() || dot(heroObject()->position() - gate.position(), gate.forward()) < 0) arenaGates->CloseGate();
}

void ArenaTrap::onStart() {
  SetState(false);
  if (ArenaController::Instance) ArenaController::Instance->AddArenaTrap(this);
}

void ArenaTrap::SetState(bool isOn) {
  // One of the two sets is shown at any time, never both.
  setShown(trapsObjectOnlineArray, isOn);
  setShown(trapsObjectOfflineArray, !isOn);
}

}  // namespace Arena
