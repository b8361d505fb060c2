#pragma once

#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/dialogue_window.h"

// What people say to the survivor. A quest does not speak into a loading screen, an open window, his blows or
// his death.
class QuestAlertWindow : public QuestRuntime::AlertWindow {
 public:
  static bool isPlayerBusy();
  // Once a frame, also while it is hidden.
  void awaitItsTurn();

  void onFrame() override;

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

  Ref<Label> TextTouch;

  FIELDS(TextTouch)
};
