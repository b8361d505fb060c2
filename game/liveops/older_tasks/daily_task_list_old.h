#pragma once

#include "engine/core/component.h"
#include "engine/core/routine.h"

class Button;
class Image;
class Label;
class Translation;
struct DailyTask;

// One of the older tasks of the day, with how far he is and the button that pays it.
class DailyTaskItemOld : public Component {
 public:
  void show(const DailyTask& task, std::size_t place);
  void GetReward();
  void Reclama();

  Ref<Translation> description;
  Ref<Image> icon, percentSlider;
  Ref<Label> percentText, rewardText;
  Ref<Object> progress;
  Ref<Button> buttonAction, buttonVideo;

  FIELDS(description, icon, percentSlider, percentText, rewardText, progress, buttonAction, buttonVideo)
  OPERATIONS(GetReward, Reclama)

 private:
  std::size_t place_ = 0;
};

// The older tasks of the day, as a page of the radio's window.
class DailyTaskListOld : public Component {
 public:
  void ShowTasksList();

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

  Ref<Object> content, allDone;
  Ref<DailyTaskItemOld> dailyTaskItem;
  Ref<Label> timer, EffectReward;

  FIELDS(content, allDone, dailyTaskItem, timer, EffectReward)

 private:
  Routine showReward(int gold);

  RoutineHandle reward_;
};
