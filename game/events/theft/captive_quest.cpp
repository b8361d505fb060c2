/*
 * Offers the captive quest after a setback, and later tells it that the captive may escape. Two
 * stored flags carry the state from one start to the next: a noted death waits until an offer or a
 * toss uses it up, and a first offer made turns later deaths over to the toss. The message sent by
 * the listener is the one for which the escape condition waits.
 */
#include "game/events/theft/captive_quest.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/characters/hero/captivity.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/store/store.h"
#include "quest_runtime/journal.h"

REGISTER(CaptiveQuestContoller)
REGISTER(CaptiveQuestMessage)
REGISTER(EscapeOfCaptiveCondition)

namespace {

constexpr StoredValue<bool> kWasOffered{"FirstStartOfCaptive"};
constexpr const char* kQuestBeforeCaptive = "Main_MinistryStash";
constexpr int kLastLevelOfBeginner = 9;
constexpr float kSecondsUntilEscape = 1.8f;

bool isBeginnerWhoDied() {
  return CaptiveQuestContoller::kHasDied.exists() && !Store::IsPayingPlayer() &&
         GameManager::Instance->LVL() <= kLastLevelOfBeginner;
}

}  // namespace

// Not before he has fetched what he lost when he died: who is carried off can't.
void CaptiveQuestContoller::onStart() {
  if (!GameManager::Instance || !kHasDied.exists() || HeroLootManager::isAnyBagWaiting()) return;
  kWasOffered.exists() ? ActivateRandom() : FirstStartOfQuest();
}

void CaptiveQuestContoller::RunCaptiveQuest() {
  restartUnlessActive();
  logInfo("Optional_captive_activated");
}

void CaptiveQuestContoller::FirstStartOfQuest() {
  // Leaving here keeps the death noted, so a later start tries again, for instance once the
  // earlier quest has succeeded.
  if (kWasOffered.exists() || !isQuestSuccessful(kQuestBeforeCaptive) || !isBeginnerWhoDied()) return;
  giveQuest(firstOptionalQuest);
  logInfo("FirstStartOfquest");
  kWasOffered.set(true);
  DeleteKey();
}

void CaptiveQuestContoller::ActivateRandom() {
  if (dice().whole(1, 2) == 1) SecondStartOfQuest();
  // Comes after the toss because `SecondStartOfQuest` still needs the noted death, and runs
  // however the toss falls, so a death gets one toss at most.
  DeleteKey();
}

void CaptiveQuestContoller::SecondStartOfQuest() {
  if (isBeginnerWhoDied() && playerQuest(firstOptionalQuest->id)) restartUnlessActive();
}

void CaptiveQuestContoller::DeleteKey() {
  CaptiveQuestContoller::kHasDied.remove();
}

void CaptiveQuestContoller::restartUnlessActive() {
  if (playerJournal() && !isQuestActive(firstOptionalQuest->id)) playerJournal()->restart(firstOptionalQuest);
}

void CaptiveQuestMessage::OnMessage(const QuestRuntime::Message&) {
  callLater(this, &CaptiveQuestMessage::FirstMessage, kSecondsUntilEscape);
}

void CaptiveQuestMessage::FirstMessage() {
  tellQuests(this, "Escape:Captive");
}

void CaptiveQuestMessage::SecondMessage() {
  alertPlayer(secondMessage);
}

void EscapeOfCaptiveCondition::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault&) {
  message = "Escape";
  parameter = "Captive";
}

void EscapeOfCaptiveCondition::OnMessage(const QuestRuntime::Message& heard) {
  const std::string captors = Captivity::kCaptors.get();
  // If no captors are noted, the message counts for whichever quest holds this condition;
  // otherwise only for the quest whose id is stored.
  if (captors.empty() || captors == holder().id) MessageCondition::OnMessage(heard);
}
