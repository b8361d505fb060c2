/*
 * Leads a beginner to the bus with one arrow and shows him another once he stands there. The
 * stored flags are read at the start; after that each frame waits until the joystick hint has been
 * seen, and then starts the timed routine that shows the way. Arriving stops that routine, stores
 * that the bus is found and swaps the arrows.
 */
#include "game/scripts/bus_hint.h"

#include "game/core/if_present.h"
#include "game/core/saving/shared_values.h"
#include "game/world/scene_effects.h"

REGISTER(BusHint)

namespace {

constexpr StoredValue<bool> kKnowsTheBus{"HintThree"};
constexpr StoredValue<bool> kHasFoundTheBus{"HintFindBus", true};
constexpr StoredValue<bool> kMiaGivesQuests{"MiaQuestsOn", true};
constexpr StoredValue<bool> kAttackHintIsDue{"HintAttackStart"};
constexpr float kSecondsUntilBusArrow = 1;
constexpr float kSecondsOfBusArrow = 30;

}  // namespace

void BusHint::onCreate() {
  if (!Instance) Instance = this;
}

void BusHint::onStart() {
  hintFindBus = kHasFoundTheBus.get();
  // While the bus is not found, any stored knowledge of it is taken back, so the hint at the bus
  // is due again.
  if (!hintFindBus) kKnowsTheBus.set(false);
  hintThree = kKnowsTheBus.get();
  setShown(HintArrow, false);
  setShown(BusArrow, !hintFindBus);
}

void BusHint::onFrame() {
  // The handle keeps the routine single; without that test each frame would start another one.
  if (!hintFindBus && !busHintTimer && Stored::kJoystickHintSeen.get()) busHintTimer = start(showTheWay());
}

Routine BusHint::showTheWay() {
  co_await seconds(kSecondsUntilBusArrow);
  setShown(BusArrow, true);
  tellPlayer("EventShowMessage/Message_FindTruck");
  co_await seconds(kSecondsOfBusArrow);
  setShown(BusArrow, false);
  // This ends the search for this component only. The stored value stays untouched, so the next
  // start shows the arrow again unless he has reached the bus.
  hintFindBus = true;
}

void BusHint::heroEntered() {
  if (hintThree || !HintArrow || !BusArrow) return;
  // Stopped before the arrow is hidden: if he arrives during the first wait, the routine would
  // otherwise bring the arrow back.
  busHintTimer.stop();
  hintFindBus = true;
  kHasFoundTheBus.set(true);
  BusArrow->setActive(false);
  HintArrow->setActive(true);
  if (!kMiaGivesQuests.get()) kAttackHintIsDue.set(true);
}

void BusHint::heroLeft() {
  if (!hintThree) setShown(HintArrow, false);
}
