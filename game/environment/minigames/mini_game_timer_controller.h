#pragma once

#include "engine/core/component.h"

class IMiniGame;
class Label;
class Rectangle;
class Sound;

namespace Minigames {

// The time that is left for a mini-game, as a clock and as a bar. The game is lost when it has run out.
class MiniGameTimerController : public Component {
 public:
  void InitTimer(float time, IMiniGame& locker);  // shows the full time, and stands still
  Routine TimerRoutine();
  void StopTimer() { stopRoutines(); }

  Ref<Label> TimerText;
  Ref<Rectangle> TimerBar;
  Ref<Sound> hurrySound;  // each of the last seconds
  float _miniGameTime = 30;
  float _timer = 0;

  FIELDS(TimerText, TimerBar, hurrySound, _miniGameTime, _timer)

 private:
  void showSeconds(int left);

  IMiniGame* _locker = nullptr;  // the window on which this lies
};

}  // namespace Minigames
