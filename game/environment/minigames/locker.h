#pragma once

#include <string>
#include <vector>

#include "game/environment/minigames/mini_game_window.h"

class Button;
class Image;
class Rectangle;

namespace Minigames::LockPicking {

class StageController;

// A lock from inside. The player lifts one pin after the other to the open line and fixes it there; a slip lets the
// pin before it go again.
class Locker : public MiniGameWindow {
 public:
  void StartMiniGame(const std::string&) override;
  void WinMiniGame() override { finish(true); }
  void LoseMiniGame() override { finish(false); }

  void InitLocker(int enabledStagesCount);
  void OnFixButtonClick();
  void HighlightFixButton(bool state);

  void onLateFrame() override;

  bool IsSolved = false;
  int enabledStages = 1;
  std::vector<Ref<StageController>> stages;  // in the order in which they are fixed
  std::vector<Ref<Image>> stageIndicators;   // one for each
  std::string stageIndicatorUnsolved, stageIndicatorSolved;
  Ref<Button> FixStageButton;
  Ref<Object> FixStageButtonGlow;
  Ref<Image> FixStageButtonImage;
  std::string FixStageHiglight, FixStageRegular;
  Ref<ClipPlayer> FixButtonAnimation;
  std::string FixButtonClickAnimation = "Click";
  std::string FixButtonOpenAniatmion = "Open";
  Ref<Rectangle> OpenLine;
  Ref<Object> Pick;  // slides to the active pin; its clip flicks it
  Ref<Sound> liftSound;
  Ref<Sound> onLineSound;
  Ref<Sound> fixSound;
  Ref<Sound> slipSound;

  FIELDS(IsSolved, stages, stageIndicators, stageIndicatorUnsolved, stageIndicatorSolved, FixStageButton,
         FixStageButtonGlow, FixStageButtonImage, FixStageHiglight, FixStageRegular, FixButtonAnimation,
         FixButtonClickAnimation, FixButtonOpenAniatmion, OpenLine, Pick, liftSound, onLineSound, fixSound, slipSound)

 private:
  int activeStage() const;  // -1 for none
  void advanceFrom(int stage);
  void slipFrom(int stage);
  void flickPick();
  void finish(bool isWon);
};

}  // namespace Minigames::LockPicking
