/*
 * Barriers run two routines side by side: cycle plays the clips that show and hide the beams, and
 * watch waits for a hero inside to be struck. They meet in isShown, which is not set by cycle but
 * through SetLazerShown and SetLazerHidden. A new kind of barrier supplies its own cycle and must
 * play both states.
 */
#include "game/world/traps/lazers.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"

REGISTER(LazerBarrier)
REGISTER(LazerController)
REGISTER(LazerHandler)
REGISTER(LazerTrigger)

namespace {

constexpr int kDamage = 100;
constexpr float kSecondsLit = 5;
constexpr float kSecondsDark = 3;

}  // namespace

void LazerBarrier::show(std::string_view state) {
  if (auto* animator = object().find<Animator>()) animator->play(state);
}

void LazerBarrier::LazerShow() {
  // The cycle has to end first, or its next step would hide the beams again.
  cycle_.stop();
  show("ShowLazer");
}

void LazerBarrier::LazerReset() {
  cycle_.stop();
  cycle_ = start(cycle());
}

void LazerBarrier::heroEntered() {
  watch_.stop();
  watch_ = start(watch());
}

Routine LazerBarrier::watch() {
  // Beams already lit strike at once; otherwise he is struck when they light up. The routine then
  // ends, so another blow takes another entry.
  while (!isShown) {
    heroWaitsInTheDark();
    co_await nextFrame();
  }
  if (isHeroInside()) hurtHero(kDamage, DamageType::None);
}

Routine LazerController::cycle() {
  // IsWork is read once per round, so clearing it lets the round finish in the dark. Setting it
  // again starts nothing until LazerReset is called.
  while (IsWork) {
    show("ShowLazer");
    co_await seconds(kSecondsLit);
    show("HideLazer");
    co_await seconds(kSecondsDark);
  }
}

void LazerHandler::ShowLazarBeams() {
  show("ShowLazer");
  if (sound) sound->play();
}

Wait LazerHandler::phase(float fixedSeconds) const {
  // By default a random phase lasts 1 to 5 seconds. Once the hero has waited inside in the dark
  // the upper end is 2, and it is not put back.
  return seconds(isRandomHideShowPeriod ? dice().between(minRangeValue, maxRangeValue) : fixedSeconds);
}

Routine LazerHandler::cycle() {
  while (IsWork) {
    // Waits before it hides, and has no step that shows the beams.
    co_await phase(showTimeLazer);
    show("HideLazer");
    if (sound) sound->stop();
    co_await phase(hideTimeLazer);
  }
}

void LazerTrigger::heroEntered() {
  setShown(lazer, true);
}
