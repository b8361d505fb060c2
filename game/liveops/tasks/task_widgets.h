#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Label;
class Slider;

namespace GameTasks {

class BaseGameTask;

// Tells the player in passing that it is done, and what it has brought.
void announceDone(const BaseGameTask& task);

// One task in a list: what it is, how far he has come, and what it brings.
class BaseTaskButtonUI : public Component {
 public:
  void show(const BaseGameTask& task, bool isLocked = false);
  virtual void OnClick() {}

  std::string taskID;
  Ref<Image> icon, prizeIcon;
  Ref<Label> title, amount, prize;
  Ref<Slider> progress;
  Ref<Object> tick, lock;

  FIELDS(icon, prizeIcon, title, amount, prize, progress, tick, lock)
  OPERATIONS(OnClick)
};

}  // namespace GameTasks
