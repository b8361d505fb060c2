#include "game/quests/quest_helpers.h"

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/characters/hero/the_hero.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/quest_names.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/quest_values.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "game/npcs/npc_triggers.h"
#include "engine/core/scene.h"

REGISTER(QuestGraphMessageEvent)
REGISTER(QuestGraphMessageEventCave)
REGISTER(QuestTextLocalizeBridge)
REGISTER(QuestionNeedsTraining)
REGISTER(AlertController)

using QuestRuntime::Quest;

namespace {

constexpr StoredValue<bool> kHasMetLarson{"LarsonFlagFirstMessage"};
constexpr const char* kThoseWhoGreet[] = {"Larson", "Marina", "Kelly"};

void pointOut(const Component* trader) {
  if (auto* sparkle = trader ? trader->object().findBelow<Particles>() : nullptr) sparkle->play();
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
  OnLocalize();
}

void QuestTextLocalizeBridge::onDisable() {
  localisation().changed.remove(this);
}

void QuestTextLocalizeBridge::OnLocalize() {
  QuestRuntime::QuestSettings::current().setLanguage(localisation().language());
  if (AdventurerGiverController::Instance) AdventurerGiverController::Instance->OnLocalize();
  if (const auto& raiders = RaiderEventSystem::RaiderQuestGiverController::Instance) raiders->OnLocalize();
}

void QuestionNeedsTraining::AskNeedsTraining() {
  const QuestsController* quests = QuestsController::Instance;
  if (Stored::kFlagTrainingNeed.exists() || !quests) return;
  QuestUtilities::ShowAllert(
      {"Tutorial/QuestionIsTheTrainingNeed"},
      {{"DefaultPattern/Yes", quests->greenButtonIcon, QuestMessages::kTrainingNeed, QuestMessages::kYes},
       {"DefaultPattern/No", quests->redButtonIcon, QuestMessages::kTrainingNeed, QuestMessages::kNo}});
}

void AlertController::onAreaEnter(Collider& other) {
  if (isHero(other)) LarsonAlert();
}

void AlertController::LarsonAlert() {
  if (std::exchange(greetingShown, true) || std::ranges::count(kThoseWhoGreet, NameNPC) == 0) return;
  const bool isFirstMeeting = NameNPC == "Larson" && !kHasMetLarson.get();
  const int lines = static_cast<int>(greetingMessageArray.size());
  if (lines < (isFirstMeeting ? 1 : 2)) return;
  QuestUtilities::ShowAllert({greetingMessageArray[isFirstMeeting ? 0 : dice().below(1, lines)].raw()});
  if (!isFirstMeeting) return;
  kHasMetLarson.set(true);
  pointOut(findFirst<Corvane::Inventory::CapTrigger>());
  pointOut(findFirst<Corvane::Inventory::ScavengerTrigger>());
}
