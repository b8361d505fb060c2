#pragma once

#include <string>

#include "game/core/interaction/interaction_object.h"

class Image;
class Label;
class Translation;

// The adventurer in his camp. He takes what the survivor has found for him, or tells what he wants next.
class RadioAdventurer : public EventOnApplyInteraction {
 public:
  void OnApply() override;
};

// The window in which he offers a task.
class QuestTask : public Component {
 public:
  void QuestInfo(int index);  // opens it
  void OnAgreeQuest();
  void OnRejectQuest() { object().setActive(false); }

  void onCreate() override;

  Ref<Label> title, description, goal;
  Ref<Image> icon;

  FIELDS(title, description, goal, icon)
  OPERATIONS(OnAgreeQuest, OnRejectQuest)

 private:
  void showOffer();

  int offered_ = 0;
};

// A few words from somebody who gives tasks.
class QuestDialog : public Component {
 public:
  void Message(const std::string& key);
  void say(std::string_view face, std::string_view nameTerm, std::string_view wordsTerm);
  void Hide() { object().setActive(false); }

  Ref<Image> avatar;
  Ref<Translation> title, dialog;

  FIELDS(avatar, title, dialog)
  OPERATIONS(Hide)
};
