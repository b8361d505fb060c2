/*
 * Shows alerts one after another. `showAlert` queues them and `showNext` begins the first if the
 * window is free; when its talk ends, `leave` hides the window after a pause and calls `showNext`
 * again.
 */
#include "quest_runtime/windows/alert_window.h"

#include "quest_runtime/journal.h"

REGISTER(QuestRuntime::AlertWindow)

namespace QuestRuntime {

namespace {

// In real time, since the game all but stands still.
constexpr double kSecondsToLeave = 0.5;

Quest* playersQuest(const std::string& id) {
  const Journal* journal = Journal::find(kPlayer);
  return journal ? journal->quest(id) : nullptr;
}

}  // namespace

void AlertWindow::showAlert(const std::string& questId, Contents contents) {
  const Quest* quest = playersQuest(questId);
  // The likeness is taken now, since the quest may change while the alert waits.
  alertMessagesList.push_back({questId, std::move(contents), quest ? quest->likeness() : nullptr});
  showNext();
}

void AlertWindow::showNext() {
  // Only the first alert is asked about, so one that must wait holds back those behind it and the
  // order stays.
  if (isShowed || alertMessagesList.empty() || mustWait(alertMessagesList.front().questId)) return;
  // Set before the game's hook runs, so that an alert raised there queues up.
  isShowed = true;
  AlertMessage alert = std::move(alertMessagesList.front());
  alertMessagesList.pop_front();
  Quest* quest = playersQuest(alert.questId);
  guarded("start of an alert", this, [&] { onAlertStarted(quest, alert.contents); });
  talk(std::move(alert.contents), quest, std::move(alert.asItWas));
}

void AlertWindow::close() {
  if (isTalking()) onTalkEnded();
}

void AlertWindow::onTalkEnded() {
  stopTalking();
  refresh();
  guarded("end of an alert", this, [&] { onAlertEnded(); });
  start(leave());
}

Routine AlertWindow::leave() {
  co_await realSeconds(kSecondsToLeave);
  // Must come first: `showNext` does nothing until `onDisable` has reset `isShowed`.
  hide();
  showNext();
}

// Also when somebody else hides the window in the middle of an alert.
void AlertWindow::onDisable() {
  TalkWindow::onDisable();
  isShowed = false;
  send(this, HIDE_ALLERT_MESSAGE);
}

}  // namespace QuestRuntime
