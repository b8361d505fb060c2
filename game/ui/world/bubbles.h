#pragma once

#include <string>

#include "engine/core/component.h"

class Label;

// What somebody says, over his head for five seconds.
class ChatBubble : public Component {
 public:
  // From a template such as "ChatBubble/ChatBubble"; none where there is no such template.
  static Object* Create(const std::string& path, Object& parent, const std::string& text);
  void Setup(const std::string& text);

  Ref<Label> words;

  FIELDS(words)
};

// A countdown that stays over a thing of the world, and goes when it has run out.
class TimeBubble : public Component {
 public:
  // From a template such as "ChatBubble/TimeBubble"; none where there is no such template.
  static Object* Create(const std::string& path, Object& target, int time);
  void Setup(int time, Object& target);
  std::string FormatTime(float time) const;

  void onLateFrame() override;

  Ref<Label> timeText;
  Vector3 offset;
  std::string _timeFormat;  // as in "hh\:mm\:ss"; empty: minutes and seconds

  FIELDS(timeText, offset, _timeFormat)

 private:
  Routine countDown();

  Ref<Object> targetPoint;
  float _time = 0;
};
