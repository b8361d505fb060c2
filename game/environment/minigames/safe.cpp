/*
 * Runs a dial lock whose numbers are found one after another, by feel. InitSafe draws a number and
 * a turning direction for each cell, then starts listening to the dial. As the dial turns, the
 * active cell sets its rattle from the value; when a rotation completes, the same cell is asked to
 * unlock. Success moves activeCellNum on, and passing the last cell wins. Once activeCell() is
 * null, turning makes the step sound and nothing else.
 */
#include "game/environment/minigames/safe.h"

#include <cmath>

#include "engine/animation/clip_player.h"
#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/format.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/environment/minigames/dial_rotation.h"

REGISTER(CellController_Safe)
REGISTER(Minigames::SafeLockpicking::Safe)

namespace {

constexpr float kNumbersToFeelIt = 10;  // farther away the padlock is still
constexpr float kSizeOfLockOnItsNumber = 1.25f;
// The first number lies well away from the 0 at which the dial begins.
constexpr int kLeastFirstNumber = 10;
constexpr int kMostFirstNumber = 49;
constexpr const char* kGameIdKey = "MiniGame_gameID";  // of this device alone

}  // namespace

void CellController_Safe::InitCell(unsigned correctNumber, int direction) {
  _correctNumber = correctNumber;
  _correctDirection = direction;
  LockImage->setSprite(LockedLockSprite);
  NumberText->setColour(RegularNumberColor);
  NumberText->setText("00");
  if (WayImage) WayImage->setSprite(direction > 0 ? "dial_turn_left" : "dial_turn_right");
  if (!jiggling_) jiggling_ = start(LockJiggler());
}

void CellController_Safe::TestNumber(unsigned testNumber, int direction) {
  NumberText->setText(formatNumber(testNumber, "00"));
  // Both numbers become floats before the subtraction, as unsigned ones would wrap below zero.
  // With 30 to be found, 27 gives a delta of 3 and an amplitude of 0.7, while 20 or 40 gives 0.
  // Exactly 1 comes out on the number itself alone, so the comparison with 1 below is sound.
  const float delta = std::abs(static_cast<float>(_correctNumber) - static_cast<float>(testNumber));
  jiggleAmplitude = direction == _correctDirection ? 1 - clamp01(delta / kNumbersToFeelIt) : 0;
  // No eye tells the hardest rattle from the one beside it.
  LockImage->object().setLocalScale(kOne * (jiggleAmplitude == 1 ? kSizeOfLockOnItsNumber : 1));
}

bool CellController_Safe::UnlockNumber(unsigned testNumber, int direction) {
  if (testNumber != _correctNumber || direction != _correctDirection) return false;
  // The routine may stop in mid-swing, so the lock has to be set straight afterwards.
  jiggling_.stop();
  tiltLock(0);
  NumberText->setColour(FixedNumberColor);
  LockImage->setSprite(OpenedLockSprite);
  if (auto* clips = object().find<ClipPlayer>()) clips->play();
  return true;
}

Routine CellController_Safe::LockJiggler() {
  for (float angle = 0, way = 1;;) {
    angle = jiggleAmplitude > 0 ? angle + time().realDelta() * jiggleAmplitude * jiggleDelta * way : 0;
    // The way is chosen by the sign of the angle, not just flipped: after a long frame the lock
    // can be beyond the limit for several frames, and flipping would send it outwards again.
    if (std::abs(angle) >= jiggleDiviation) way = angle < 0 ? 1 : -1;
    tiltLock(angle);
    co_await nextFrame();
  }
}

void CellController_Safe::tiltLock(float degrees) {
  const Rotation tilt = Rotation::about(kForward, degrees);
  if (tilt != LockImage->object().localRotation()) LockImage->object().setLocalRotation(tilt);
}

namespace Minigames::SafeLockpicking {

void Safe::onCreate() {
  Open->setInteractive(false);
  Open->tapped.add(this, &Safe::OpenObject);
  Close->tapped.add(this, &Safe::CloseWindow);
}

void Safe::InitSafe() {
  int direction = dice().whole(0, 1) == 1 ? 1 : -1;
  for (const auto& cell : Cells) {
    // Flipped before each cell, so neighbours need opposite turns. A number may repeat in the next
    // cell, and the direction still tells the two apart.
    direction = -direction;
    const int number = cell == Cells.front() ? dice().whole(kLeastFirstNumber, kMostFirstNumber)
                                             : dice().index(DialRotation::kNumbers);
    cell->InitCell(static_cast<unsigned>(number), direction);
  }
  showArrow();
  Dial->OnValueChange.add(this, &Safe::TestNumber);
  Dial->OnRotationCompleted.add(this, &Safe::TryLockNumber);
}

CellController_Safe* Safe::activeCell() const {
  // Null before or after play and once all cells are open, when activeCellNum equals the number of
  // cells. Callers have to check for it.
  return isPlayed() && activeCellNum < Cells.size() ? Cells[activeCellNum].get() : nullptr;
}

void Safe::showArrow() {
  for (size_t place = 0; place < Arrows.size(); ++place) setShown(Arrows[place], place == activeCellNum);
}

void Safe::TestNumber(unsigned number, int direction) {
  play(stepSound);
  CellController_Safe* cell = activeCell();
  if (!cell) return;
  cell->TestNumber(number, direction);
  const float nearness = cell->jiggleAmplitude;
  if (nearness > 0) playOnWindow(object(), nearness < 1 ? nearSound : exactSound, nearness);
}

void Safe::TryLockNumber(unsigned number, int direction) {
  CellController_Safe* cell = activeCell();
  // Resting on a wrong number, or coming to the right one from the wrong side, changes nothing and
  // costs nothing.
  if (!cell || !cell->UnlockNumber(number, direction)) return;
  play(boltSound);
  ++activeCellNum;
  showArrow();
  if (activeCellNum == Cells.size()) WinMiniGame();
}

void Safe::WinMiniGame() {
  if (end(true)) Open->setInteractive(true);
}

void Safe::LoseMiniGame() {
  if (!end(false)) return;
  storedSettings().setText(kGameIdKey, "");
  start(closeAfterALook());
}

}  // namespace Minigames::SafeLockpicking
