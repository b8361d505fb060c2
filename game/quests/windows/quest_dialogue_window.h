#pragma once

#include "quest_runtime/windows/dialogue_window.h"

class GiveSuppliesDialogUI;
class QuestRewardStrip;
class SpeakerPicture;

// A giver's offer: he stands on the left, the survivor answers from the right. Below their words stands what the next
// tap will do, and before the last one what the quest pays.
class QuestDialogueWindow : public QuestRuntime::DialogueWindow {
 public:
  void refresh() override;
  void onDisable() override;

  Ref<SpeakerPicture> giverImage, heroImage;
  Ref<Label> giverNameText, giverMessageText, heroNameText, heroMessageText;
  Ref<Label> TextTouch;
  Ref<GiveSuppliesDialogUI> supplies;  // for a giver who asks for something
  Ref<QuestRewardStrip> reward;

  FIELDS(giverImage, giverNameText, giverMessageText, heroImage, heroNameText, heroMessageText, TextTouch, supplies,
         reward)

 protected:
  void showSpeaker() override;

 private:
  std::string tapHint() const;
};
