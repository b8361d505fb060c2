#pragma once

#include <deque>
#include <string>

#include "quest_runtime/windows/talk_window.h"

namespace QuestRuntime {

// Tells the player something, and may ask a question. Alerts wait for each other.
class AlertWindow : public TalkWindow {
 public:
  static constexpr const char* HIDE_ALLERT_MESSAGE = "HideAlert";  // sent when the window has gone

  // With the id of the quest that fills the texts, or without one.
  void showAlert(const std::string& questId, Contents contents);
  // Ends the alert without an answer.
  void close();
  // Begins the next alert, if the window is free and it need not wait.
  void showNext();
  bool isIdle() const { return !isVisible() && alertMessagesList.empty(); }

  void onDisable() override;

  OPERATIONS(close)

 protected:
  // Whether this is a bad moment for an alert of that quest. Who says so calls `showNext` again later.
  virtual bool mustWait(const std::string&) const { return false; }
  // For the game to fill in what only it knows, before anything shows.
  virtual void onAlertStarted(Quest*, Contents&) {}
  // After the last tap or an answer; the window goes half a second later.
  virtual void onAlertEnded() {}
  void onTalkEnded() override;

 private:
  struct AlertMessage {
    std::string questId;
    Contents contents;
    std::shared_ptr<const Quest> asItWas;
  };

  Routine leave();

  std::deque<AlertMessage> alertMessagesList;  // those that wait
  bool isShowed = false;                       // from an alert's first text until the window has gone
};

}  // namespace QuestRuntime
