#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/text/date_time.h"

class Label;

namespace Arena {

struct RoundStatistic;

std::string numbered(const char* term, int number);  // "Round 2"
std::string stopwatchText(int seconds);              // "1:05"
int recordSecondsOf(const RoundStatistic& round);

// Counts down to a round on the label beside it, and then hides.
class TimerBeforeRound : public Component {
 public:
  void onFrame() override;

  float time = 0;  // seconds left
  Ref<Label> timerBeforeRoundText;

  FIELDS(timerBeforeRoundText)
};

// The running clock of a round, on the label beside it.
class TimerRoundUI : public Component {
 public:
  void StartTimer(const DateTime& since);

  bool stop = false;

  FIELDS(stop)

 private:
  Routine tick();

  DateTime startTime;
  RoutineHandle ticking_;
};

// The board that the announcer holds up for a moment before each round.
class RingGirl : public Component {
 public:
  void onEnable() override { start(holdUp()); }

  Ref<Label> text;
  float delay = 3;

  FIELDS(text, delay)

 private:
  Routine holdUp();
};

// What the HUD shows of a round: its number and a countdown, and then its clock, its record and who is left.
class RoundAndTimerUI : public Component {
 public:
  void Show();
  void StartTimerRound();

  void onFrame() override;

  Ref<Label> numberRoundText, recordRoundText, enemiesLeftText;
  Ref<Object> textBackground, timerRoundPanel, recordRoundPanel, ringGirl;
  Ref<TimerRoundUI> timerRoundText;
  Ref<TimerBeforeRound> timerBeforeRound;
  float delayBeforeShowTimer = 3;

  FIELDS(numberRoundText, recordRoundText, enemiesLeftText, textBackground, timerRoundPanel, recordRoundPanel, ringGirl,
         timerRoundText, timerBeforeRound, delayBeforeShowTimer)

 private:
  Routine countDownSoon();
};

}  // namespace Arena
