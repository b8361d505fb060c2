/*
 * Keeps a list of those who hold the pause and slows the clock as long as it has entries. Messages
 * add and remove senders, and a regular clean-up drops those who can no longer send one. Both ways
 * of letting go end in unpause(), which alone decides whether the world runs again.
 */
#include "game/quests/time_scale_for_message.h"

#include "engine/core/run.h"
#include "game/core/names/quest_names.h"

REGISTER(TimeScaleForMessage)

namespace {

constexpr float kPausedScale = 0.01f;

}  // namespace

void TimeScaleForMessage::onCreate() {
  Instance = this;
  timeScaleQuests = time().scale();
  QuestRuntime::listen(this, QuestMessages::kPause);
  QuestRuntime::listen(this, QuestMessages::kUnpause);
}

void TimeScaleForMessage::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == QuestMessages::kPause) {
    senderList.emplace_back(message.sender.object());
    setScale(kPausedScale);
  } else {
    // Removes all entries of this sender, so whoever asked twice lets go with one message.
    std::erase(senderList, message.sender.object());
    unpause();
  }
}

// Whoever is gone, or hidden, without a word holds the pause no longer.
void TimeScaleForMessage::onFrame() {
  // Counted in real time: at a scale of 0.01, three seconds of the slowed world would last 300.
  timer -= time().realDelta();
  if (timer >= 0) return;
  timer = kSecondsBetweenCleanUps;
  std::erase_if(senderList, [](const Object* holder) { return !holder || !holder->activeInScene(); });
  unpause();
}

void TimeScaleForMessage::unpause() {
  // With two holders, the first to let go changes nothing; the scale returns to 1 with the second.
  if (senderList.empty()) setScale(1);
}

void TimeScaleForMessage::setScale(float scale) {
  timeScaleQuests = scale;
  time().setScale(scale);
}
