#pragma once

#include <string>

#include "engine/core/component.h"

class Label;

// The time that a quest has left, running down in real time. Once it is over, the events of the map are looked at.
class QuestCountdown : public Component {
 public:
  // It is seen only if there is time left.
  void StartTimer(double timeLeft);

  void onFrame() override;

  Ref<Label> timeLeftText;

  FIELDS(timeLeftText)

 protected:
  virtual std::string inWords(double seconds) const;

 private:
  void show();

  double timeLeft_ = 0;
};

// In the journal's list, with days if need be: "1d 01h 00m", "01:06:40".
class QuestButtonTimer : public QuestCountdown {
 protected:
  std::string inWords(double seconds) const override;
};

// The same for the time in which what raiders have stolen can be won back.
class ToRobberyLeftPanel : public QuestButtonTimer {
 public:
  void showFor(const std::string& questID);
};
