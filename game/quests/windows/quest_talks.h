#pragma once

#include "engine/maths/colour.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/dialogue_window.h"

class GiveSuppliesDialogUI;

// One line of an alert, with its speaker's name: bright while it is said, faint once it is over.
class AlertTextTemplate : public Component {
 public:
  void SetState(bool active);

  bool isActive = false;
  std::string headerTextLocalize;  // the term of the name
  Colour colorHeaderTextActive, colorHeaderTextInactive, colorBodyTextActive, colorBodyTextInactive;
  std::string spriteBGActive, spriteBGInactive;
  Ref<Image> BG;
  Ref<Label> headerText, bodyText;

  FIELDS(colorHeaderTextActive, colorHeaderTextInactive, colorBodyTextActive, colorBodyTextInactive, spriteBGActive,
         spriteBGInactive, BG, headerText, bodyText)
};

// What people say to the survivor. A quest does not speak into a loading screen, an open window, his blows or
// his death.
class QuestAlertWindow : public QuestRuntime::AlertWindow {
 public:
  static bool isPlayerBusy();
  // Once a frame, also while it is hidden.
  void awaitItsTurn();

  void refresh() override;
  void onFrame() override;

  Ref<AlertTextTemplate> line;

  FIELDS(line)

 protected:
  bool mustWait(const std::string& questId) const override;
  void onAlertStarted(QuestRuntime::Quest* quest, QuestRuntime::Contents& contents) override;
  void onAlertEnded() override;

 private:
  double calmFrom_ = 0;
};

// A giver's offer. Its last line tells what the next tap will do.
class QuestDialogueWindow : public QuestRuntime::DialogueWindow {
 public:
  void refresh() override;
  void onDisable() override;

  Ref<Label> TextTouch;
  Ref<GiveSuppliesDialogUI> supplies;  // for a giver who asks for something

  FIELDS(TextTouch, supplies)
};
