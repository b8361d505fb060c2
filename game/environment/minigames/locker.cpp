/*
 * Runs the lock from its setup to its end. InitLocker switches on the pins and makes the first one
 * active; from then on each late frame lights the button and moves the pick according to the
 * active pin. A tap on the button tests that pin and either passes the turn to the next one or
 * gives it back to the one before. A win or a loss goes through finish, which ends the game once
 * and closes the window after a moment.
 */
#include "game/environment/minigames/locker.h"

#include "engine/animation/clip_player.h"
#include "engine/core/run.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/environment/minigames/mini_game_timer_controller.h"
#include "game/environment/minigames/stage_controller.h"

REGISTER(Minigames::LockPicking::Locker)

namespace Minigames::LockPicking {

namespace {

constexpr int kPinsOfALock = 5;
constexpr float kSecondsWithoutHurry = 1800;
constexpr int kLeastUpperPercent = 20;
constexpr int kMostUpperPercent = 59;
constexpr float kPaceOfPick = 14;  // parts of what is left of its way, in a second

}  // namespace

void Locker::StartMiniGame(const std::string&) {
  InitLocker(kPinsOfALock);
  // This sets the clock without starting it; MiniGameLock sets its own time afterwards and starts
  // the routine.
  Timer->InitTimer(kSecondsWithoutHurry, *this);
}

void Locker::InitLocker(int enabledStagesCount) {
  // With 5 asked for and 3 in the list, 3 are used. There must be an indicator for each of them.
  enabledStages = clamp(enabledStagesCount, 1, static_cast<int>(stages.size()));
  for (int stage = 0; stage < enabledStages; ++stage) {
    stages[stage]->object().setActive(true);
    stageIndicators[stage]->object().setActive(true);
    const StageInfo info{static_cast<float>(dice().whole(kLeastUpperPercent, kMostUpperPercent))};
    stages[stage]->InitStage(info, *OpenLine, stage == 0);
    stages[stage]->lifted.add(this, &Locker::flickPick);
  }
  FixStageButton->tapped.add(this, &Locker::OnFixButtonClick);
}

// Once the game has ended or the window is closed this gives -1, which also makes the button dead
// and keeps it dark.
int Locker::activeStage() const {
  for (int stage = 0; isPlayed() && stage < enabledStages; ++stage) {
    if (stages[stage]->IsActive) return stage;
  }
  return -1;
}

// After the springs have moved their pins.
void Locker::onLateFrame() {
  const int stage = activeStage();
  HighlightFixButton(stage >= 0 && stages[stage]->isOnLine());
  if (stage < 0 || !Pick) return;
  const Vector3 place = Pick->position();
  // A frame of 0.02 seconds covers 0.28 of the gap. The clamp keeps a frame longer than 1/14
  // second from overshooting the pin.
  const float x = mix(place.x, stages[stage]->object().position().x, clamp01(kPaceOfPick * time().realDelta()));
  if (const Vector3 next{x, place.y, place.z}; next != place) Pick->setPosition(next);
}

void Locker::HighlightFixButton(bool state) {
  // This is called in each late frame, so the sound is tied to the change from dark to lit.
  if (state && !FixStageButtonGlow->active()) play(onLineSound);
  FixStageButtonGlow->setActive(state);
  FixStageButtonImage->setSprite(state ? FixStageHiglight : FixStageRegular);
}

void Locker::flickPick() {
  play(liftSound);
  if (auto* clips = Pick ? Pick->find<ClipPlayer>() : nullptr) clips->play();
}

void Locker::OnFixButtonClick() {
  const int stage = activeStage();
  if (stage < 0) return;
  stages[stage]->TestStage() ? advanceFrom(stage) : slipFrom(stage);
}

void Locker::advanceFrom(int stage) {
  play(fixSound);
  stageIndicators[stage]->setSprite(stageIndicatorSolved);
  IsSolved = stage + 1 == enabledStages;
  FixButtonAnimation->play(IsSolved ? FixButtonOpenAniatmion : FixButtonClickAnimation);
  IsSolved ? WinMiniGame() : stages[stage + 1]->ActivateStage();
}

void Locker::slipFrom(int stage) {
  play(slipSound);
  FixButtonAnimation->play("Slip");
  // The first pin has none before it to lose, so it just stays active.
  if (stage == 0) return;
  // A slip at stage 2 makes stage 1 active again and marks it unsolved.
  stages[stage]->DisableStage(true);
  stages[stage - 1]->ActivateStage();
  stageIndicators[stage - 1]->setSprite(stageIndicatorUnsolved);
}

void Locker::finish(bool isWon) {
  // Asked before end, after which activeStage would give -1 and the pin would stay active.
  const int stage = activeStage();
  if (!end(isWon)) return;
  if (stage >= 0) stages[stage]->DisableStage(true);
  HighlightFixButton(false);
  start(closeAfterALook());
}

}  // namespace Minigames::LockPicking
