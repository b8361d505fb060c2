#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "engine/text/date_time.h"

class Label;

// The time that a quest has left. It goes by the calendar, and so also runs while nobody looks at it.
class QuestCountdown {
 public:
  void start(double seconds);  // without any it is off
  bool timerOn() const { return endsAt_.has_value(); }
  double timeLeft() const;
  // A second after its end, the quests' controller is asked to clear the map of what is over.
  void expireEventsOnceOver() const;

 private:
  std::optional<DateTime> endsAt_;
};

// A countdown in the journal's list: "1d 01h 00m", "00:06:40". It is seen only if there is time left.
class QuestButtonTimer : public Component {
 public:
  void StartTimer(double timeLeft);

  void onFrame() override;

  Ref<Label> timeLeftText;
  float rowHeight = 0;  // of its row, where that has to grow for it

  FIELDS(timeLeftText, rowHeight)

 protected:
  virtual std::string inWords(int seconds) const;

 private:
  void showTime();

  QuestCountdown countdown_;
};

// The time in which what raiders have stolen can be won back. In its last hour it counts minutes and seconds only.
class ToRobberyLeftPanel : public QuestButtonTimer {
 public:
  // Nothing for a quest that is about something else.
  void showFor(const std::string& questID);

 protected:
  std::string inWords(int seconds) const override;
};
