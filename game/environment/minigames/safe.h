#pragma once

#include <string>
#include <vector>

#include "engine/maths/colour.h"
#include "game/environment/minigames/mini_game_window.h"

class Button;
class DialRotation;
class Image;
class Label;

// One number of a safe's combination. Its padlock rattles the harder, the nearer the dial comes from the right side.
class CellController_Safe : public Component {
 public:
  void InitCell(unsigned correctNumber, int direction);
  void TestNumber(unsigned testNumber, int direction);
  bool UnlockNumber(unsigned testNumber, int direction);  // whether it has opened

  Ref<Label> NumberText;
  Ref<Image> LockImage;
  Ref<Image> WayImage;  // says which way to turn
  Colour RegularNumberColor;
  Colour FixedNumberColor;
  std::string LockedLockSprite;
  std::string OpenedLockSprite;
  unsigned _correctNumber = 0;
  int _correctDirection = 1;
  float jiggleAmplitude = 0;  // from 0 to 1
  float jiggleDelta = 100;    // degrees a second
  float jiggleDiviation = 5;  // degrees to each side

  FIELDS(NumberText, LockImage, WayImage, RegularNumberColor, FixedNumberColor, LockedLockSprite, OpenedLockSprite,
         _correctNumber, _correctDirection, jiggleDelta, jiggleDiviation)

 private:
  Routine LockJiggler();
  void tiltLock(float degrees);

  RoutineHandle jiggling_;
};

namespace Minigames::SafeLockpicking {

// The door of a safe. The player turns the dial left and right by turns, and lets it rest where a padlock rattles most.
class Safe : public MiniGameWindow {
 public:
  void StartMiniGame(const std::string&) override { InitSafe(); }
  void WinMiniGame() override;
  void LoseMiniGame() override;

  void InitSafe();
  void TestNumber(unsigned number, int direction);
  void TryLockNumber(unsigned number, int direction);
  void OpenObject() { closeAndOpen(); }

  void onCreate() override;

  Ref<DialRotation> Dial;
  std::vector<Ref<CellController_Safe>> Cells;  // in the order in which they open
  std::vector<Ref<Object>> Arrows;              // one for each; that of the active cell is shown
  Ref<Button> Open;
  Ref<Button> Close;
  Ref<Sound> stepSound;
  Ref<Sound> nearSound;   // over each step, as loud as the padlock rattles
  Ref<Sound> exactSound;  // on the very number
  Ref<Sound> boltSound;

  FIELDS(Dial, Cells, Arrows, Open, Close, stepSound, nearSound, exactSound, boltSound)

 private:
  CellController_Safe* activeCell() const;
  void showArrow();

  size_t activeCellNum = 0;
};

}  // namespace Minigames::SafeLockpicking
