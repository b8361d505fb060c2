#pragma once

#include <deque>
#include <string>

#include "quest_runtime/windows/talk_window.h"

namespace QuestRuntime {

// Tells the player something, and may ask a question. Alerts wait for each other.
class AlertWindow : public TalkWindow {
 public:
  // With the id of the quest that fills the texts, or without one.
  void showAlert(const std::string& questId, Contents contents);
  // Ends the alert without an answer.
  void close();

  void onDisable() override;

  OPERATIONS(close)

 protected:
  // For the game to fill in what only it knows, before anything shows.
  virtual void onAlertStarted(Quest*, Contents&) {}
  // After the last tap or an answer; the window goes half a second later.
  virtual void onAlertEnded() {}
  void onTalkEnded() override;

 private:
  struct Alert {
    std::string questId;
    Contents contents;
    std::shared_ptr<const Quest> asItWas;
  };

  void showNext();
  Routine leave();

  std::deque<Alert> waiting_;
  bool leaving_ = false;
};

}  // namespace QuestRuntime
