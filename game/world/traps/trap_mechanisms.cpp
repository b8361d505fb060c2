/*
 * Gives traps their rhythm and movement. TimedTrap alternates between two states and leaves it to
 * setStriking what they mean: darts and fire switch the TrapDamage on their own object, while
 * spikes and the timed laser change a flag or show an object. The moving fence changes at each
 * call of SwapLazerState, the blade wanders frame by frame, and the charge waits for ExplodeTrap.
 */
#include "game/world/traps/trap_mechanisms.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/scenery/line.h"
#include "engine/scenery/particles.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/save/place_debts.h"
#include "game/world/scene_effects.h"
#include "game/world/traps/trap_damage.h"

REGISTER(TimedTrap)
REGISTER(DartTrapController)
REGISTER(FireTrapController)
REGISTER(Bunker_FireTrapController)
REGISTER(SpikeTrapController)
REGISTER(TimeLizerController)
REGISTER(MovingLazerController)
REGISTER(TrapMovePoints)
REGISTER(RotatingTrapController)
REGISTER(ExplosionTrapController)

namespace {

constexpr float kNextMoment = 0.01f;

}  // namespace

// With 2 and 3 seconds it strikes from 0 to 2, rests until 5 and strikes again.
Routine TimedTrap::cycle() {
  for (;;) {
    setStriking(true);
    co_await seconds(tTrapEnabled);
    setStriking(false);
    co_await seconds(tTrapDisabled);
  }
}

void DartTrapController::setStriking(bool striking) {
  // TrapDamage reads this only on its beat, so someone already inside may be struck a little after
  // the flare begins.
  if (auto* zone = object().find<TrapDamage>()) zone->applyDamage = striking;
  setPlaying(ParticlesContainer, striking);
  if (auto* roar = object().find<SoundSource>()) striking ? roar->play() : roar->stop();
}

void FireTrapController::setStriking(bool striking) {
  DartTrapController::setStriking(striking);
  setShown(FireLight, striking);
}

void Bunker_FireTrapController::setStriking(bool striking) {
  DartTrapController::setStriking(striking);
  // FireLight is asked only whether it is there: without it the flag stays down.
  if (animator) animator->setFlag("Lights_ON", striking && FireLight);
}

void SpikeTrapController::setStriking(bool striking) {
  // Sounds at both changes, when the stroke begins and when it ends.
  if (auto* scrape = object().find<SoundSource>()) scrape->play();
  if (auto* animator = object().find<Animator>()) animator->setFlag("Active", striking);
}

void TimeLizerController::setStriking(bool striking) {
  setShown(Lazer, striking);
}

void MovingLazerController::onEnable() {
  if (auto* animator = object().find<Animator>()) animator->setValue("Speed", MovingSpeed);
}

void MovingLazerController::SwapLazerState() {
  auto* animator = object().find<Animator>();
  if (!animator) return;
  // The sign of the speed tells the direction. TrapZone compares this tag on entry, so sneaking
  // helps only on the way there.
  const bool isOnItsWayThere = animator->stateSpeed() > 0;
  if (DamageActivator) DamageActivator->setTag(isOnItsWayThere ? "Sit_trap" : Tags::kUntagged);
  for (const Beam& beam : Lazers) {
    auto* line = beam.LazerObject ? beam.LazerObject->find<Line>() : nullptr;
    if (line) line->setPoint(1, {0, 0, isOnItsWayThere ? beam.TargetLazerLength : beam.DefaultLazerLength});
  }
}

void RotatingTrapController::SetMovePoints(std::vector<TrapMovePoint> pointsInfo) {
  MovePoints = std::move(pointsInfo);
  // With fewer than two points there is no new start; onFrame then checks the old indices against
  // the new list.
  if (MovePoints.size() >= 2) beginAnywhere();
}

// Refuses the -1 of the beginning, a link beyond the list and an entry whose Point is empty.
bool RotatingTrapController::isPoint(int index) const {
  return index >= 0 && index < static_cast<int>(MovePoints.size()) && MovePoints[index].Point;
}

void RotatingTrapController::beginAnywhere() {
  leave(dice().index(MovePoints.size()));
}

// From a point that leads nowhere it does not move on.
void RotatingTrapController::leave(int point) {
  time = 0;
  // Equal ends mean standing still, which lasts unless a link is found below.
  from_ = to_ = point;
  if (!isPoint(point)) return;
  object().setPosition(MovePoints[point].Point->position());
  const std::vector<int>& links = MovePoints[point].LinkedPointsIndex;
  if (!links.empty()) to_ = dice().pick(links);
}

void RotatingTrapController::onFrame() {
  if (isStopped_ || !isPoint(from_) || !isPoint(to_)) return;
  // At 5 seconds for the way, a frame of 0.1 seconds adds 0.02. The leading :: is needed because
  // the member hides the function of that name. While the blade is stopped this stands still too,
  // so it resumes where it was.
  time += ::time().delta() / speed;
  if (time >= 1) return leave(to_);
  object().setPosition(lerp(MovePoints[from_].Point->position(), MovePoints[to_].Point->position(), time));
}

void ExplosionTrapController::onStart() {
  setShown(explodeCollider, false);
  setShown(ObjectsNormal, true);
  setShown(ObjectsExploded, false);
}

void ExplosionTrapController::ExplodeTrap() {
  setShown({marker, markerAOE}, false);
  setShown(exlodeParticle, true);
  setShown(explodeCollider, true);
  setShown(ObjectsNormal, false);
  // A message "mine" goes out as "mine:Exploded".
  PlaceDebts::owe(this, message + ":Exploded", kNextMoment);
  shakeCamera(Shake::Heavy);
  logInfo("*** Explode trap");
}
