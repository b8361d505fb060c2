/*
 * Counts a mini-game's time down in real seconds and reports a loss when it runs out. InitTimer
 * has to come before TimerRoutine, as it sets the time, the full length of the bar and the game to
 * be told.
 */
#include "game/environment/minigames/mini_game_timer_controller.h"

#include "engine/core/clock.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/if_present.h"
#include "game/environment/minigames/mini_game_window.h"

REGISTER(Minigames::MiniGameTimerController)

namespace Minigames {

namespace {

constexpr int kSecondsOfHurry = 10;

}  // namespace

void MiniGameTimerController::InitTimer(float time, IMiniGame& locker) {
  _miniGameTime = _timer = time;
  _locker = &locker;
  showText(TimerText, minutesText(towardZero(time)));
}

Routine MiniGameTimerController::TimerRoutine() {
  for (float sinceShown = 0; _timer > 0;) {
    co_await nextFrame();
    sinceShown += time().realDelta();
    _timer -= time().realDelta();
    if (sinceShown >= 1) {
      sinceShown = 0;
      // After about a second of 60 some 58.99 are left, which rounds to 59; cutting off would show
      // 58.
      showSeconds(halfToEven(_timer));
    }
    // The last step can take the time below zero, hence the clamp.
    if (TimerBar) TimerBar->object().setLocalScale({clamp01(_timer / _miniGameTime), 1, 1});
  }
  showText(TimerText, minutesText(0));
  // StopTimer ends the routine before it gets here, so a finished game isn't lost afterwards.
  if (_locker) _locker->LoseMiniGame();
}

void MiniGameTimerController::showSeconds(int left) {
  showText(TimerText, minutesText(left));
  if (left > kSecondsOfHurry) return;
  if (TimerText) TimerText->setColour(theme().colour("bad"));
  playOnWindow(object(), hurrySound);
}

}  // namespace Minigames
