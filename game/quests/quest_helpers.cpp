/*
 * Joins quests to what surrounds them: journals that callers hold themselves, alerts, bound
 * content and the current language. A message event listens for its text while it is enabled and
 * runs its binding when the parameter fits. On a change of language the bridge sets the quest
 * settings first, then rewrites translated tags in the player's journal and passes the change on
 * to the quest givers. The training question sends a stored answer at once, or puts up an alert
 * whose buttons send the same message.
 */
#include "game/quests/quest_helpers.h"

#include "engine/localisation/localisation.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/quest_values.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"

REGISTER(QuestGraphMessageEvent)
REGISTER(QuestGraphMessageEventCave)
REGISTER(QuestTextLocalizeBridge)
REGISTER(QuestionNeedsTraining)

using QuestRuntime::Quest;

namespace {

constexpr std::string_view kTermTagEnding = "_LocalizeKey";

// "location_LocalizeKey" keeps the term of which "{location_Localize}" is the text.
void translateNames(Quest& quest) {
  // Walks a copy, because setTag changes the quest's tags while the loop runs.
  const auto tags = quest.tags;
  for (const auto& [key, term] : tags) {
    if (key.ends_with(kTermTagEnding) && !term.empty())
      quest.setTag("{" + key.substr(0, key.size() - std::string_view("Key").size()) + "}",
                   localisation().textOrTerm(term));
  }
}

}  // namespace

Quest* QuestGraphHelper::GetQuestFromJounral(const Journal* questJournal, std::string_view questID,
                                             QuestRuntime::QuestState questState) {
  if (!questJournal) return nullptr;
  for (Quest* quest : questJournal->quests()) {
    if (quest->id == questID && quest->state() == questState) return quest;
  }
  return nullptr;
}

void QuestGraphHelper::AddQuest(Journal& questJournal, const Quest& quest) {
  // A quest that is already held keeps whatever state it has, so adding it twice does not start it
  // again.
  if (!questJournal.quest(quest.id)) questJournal.add(&quest)->setState(QuestRuntime::QuestState::Active);
}

void QuestGraphHelper::RemoveQuest(Journal& questJournal, const Quest& quest) {
  questJournal.remove(quest.id);
}

void QuestGraphHelper::ShowAllert(std::vector<std::string> messagesKeys) {
  std::erase(messagesKeys, "");
  QuestUtilities::ShowAllert(messagesKeys);
}

void QuestGraphHelper::ShowAllert(const std::string& message) {
  if (!message.empty()) QuestUtilities::ShowAllert({message});
}

void QuestGraphMessageEvent::onEnable() {
  if (!messageText.empty()) QuestRuntime::listen(this, messageText);
}

void QuestGraphMessageEvent::OnMessage(const QuestRuntime::Message& message) {
  if (parameterText.empty() || message.parameter == parameterText) RunEvent();
}

void QuestGraphMessageEvent::RunEvent() {
  onMessage(*this);
}

void QuestTextLocalizeBridge::onEnable() {
  localisation().changed.add(this, &QuestTextLocalizeBridge::OnLocalize);
  // A language chosen while this was disabled reached no listener here, so the texts are brought
  // up to date once.
  OnLocalize();
}

void QuestTextLocalizeBridge::onDisable() {
  localisation().changed.remove(this);
}

void QuestTextLocalizeBridge::OnLocalize() {
  QuestRuntime::QuestSettings::current().setLanguage(localisation().language());
  // Without a player journal the loop gets an empty list, and the givers below are still told.
  for (Quest* quest : playerJournal() ? playerJournal()->quests() : std::vector<Quest*>()) translateNames(*quest);
  if (AdventurerGiverController::Instance) AdventurerGiverController::Instance->OnLocalize();
  if (LarsonGiverController::Instance) LarsonGiverController::Instance->OnLocalize();
  if (const auto& raiders = RaiderEventSystem::RaiderQuestGiverController::Instance) raiders->OnLocalize();
}

void QuestionNeedsTraining::AskNeedsTraining() {
  const QuestsController* quests = QuestsController::Instance;
  // The stored value defaults to true, so get() alone could not tell an unanswered question from a
  // yes.
  if (Stored::kFlagTrainingNeed.exists()) {
    const char* answer = Stored::kFlagTrainingNeed.get() ? QuestMessages::kYes : QuestMessages::kNo;
    return QuestRuntime::send(this, QuestMessages::kTrainingNeed, answer);
  }
  // The controller only supplies the icons. A stored answer is therefore sent even without it, and
  // only the question is dropped.
  if (!quests) return;
  QuestUtilities::ShowAllert(
      {"Tutorial/QuestionIsTheTrainingNeed"},
      {{"DefaultPattern/Yes", quests->greenButtonIcon, QuestMessages::kTrainingNeed, QuestMessages::kYes},
       {"DefaultPattern/No", quests->redButtonIcon, QuestMessages::kTrainingNeed, QuestMessages::kNo}});
}
