/*
 * Hands out the quests by which the survivor earns his entry to an arena, and takes them back.
 * GiveQuests removes earlier copies, adds the side quest unless the main one is active, adds a
 * killing quest with a place drawn by lot, and then owes the news through PlaceDebts. The drawn
 * place is kept in the quest's tags, from which later calls read it back. When the language
 * changes, the readable name of the place is written anew.
 */
#include "game/events/arena/arena_quest_giver.h"

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/events/arena/arena_controller.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/place_debts.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(Arena::ArenaQuestGiverController)
REGISTER(Arena::ArenaQuestGiver_OnApplyInteraction)
REGISTER(ArenaMapArrowController)

namespace Arena {

namespace {

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

constexpr int kPriceOfSkipping = 150;
constexpr const char* kPlaceTag = "{location}";
constexpr const char* kPlaceTermTag = "location_LocalizeKey";
constexpr const char* kPlaceNameTag = "{location_Localize}";

std::vector<Quest*> copiesOf(const std::string& id) {
  // The list is the caller's own, so takeBack can remove quests from the journal while it goes
  // through it. Without a journal it is empty.
  std::vector<Quest*> copies = playerJournal() ? playerJournal()->quests() : std::vector<Quest*>();
  std::erase_if(copies, [&](const Quest* quest) { return quest->id != id; });
  return copies;
}

// So that it can be given again, also after a restart.
void takeBack(const std::string& id) {
  // If there are no copies the loop does not run, so the journal is not touched when there is
  // none.
  for (const Quest* quest : copiesOf(id)) {
    playerJournal()->remove(quest);
    std::erase(playerJournal()->deletedIds(), id);
  }
}

void namePlace(Quest& quest) {
  const std::string term = quest.tag(kPlaceTermTag);
  // The readable name is derived from the term tag, which must therefore be set first. A quest
  // without a term keeps its tags as they are.
  if (!term.empty()) quest.setTag(kPlaceNameTag, localisation().textOrTerm(term));
}

}  // namespace

int ArenaQuestGiverController::GetAmountSkipFor(const std::string& idQuest) {
  return idQuest == "ArenaClearing" || idQuest == "Arena2Clearing" ? kPriceOfSkipping : 0;
}

void ArenaQuestGiverController::onCreate() {
  // The signal tells only of later changes, so quests already in the journal are named once here.
  OnLocalize();
  localisation().changed.add(this, &ArenaQuestGiverController::OnLocalize);
}

void ArenaQuestGiverController::OnLocalize() {
  for (Quest* quest : GetActiveQuestOf(*questsData_Killing.quest)) namePlace(*quest);
}

void ArenaQuestGiverController::GiveQuests(const std::string& arenaIndex) {
  logInfo("Взяли квесты");
  // The old quests go first, because placesFor would otherwise count their places as taken when
  // the new one is drawn.
  DeleteQuests();
  GiveMainQuest();
  GiveQuest_Killing(questsData_Killing);
  SendMessage_GiveQuest(arenaIndex);
}

void ArenaQuestGiverController::DeleteQuests() {
  for (const Quest* quest : questDatabase->quests) {
    // The main quest is spared, so its progress survives a new round of tasks.
    if (quest->id != mainQuest->id) takeBack(quest->id);
  }
}

void ArenaQuestGiverController::DeleteMainQuest() {
  takeBack(mainQuestSide->id);
}

void ArenaQuestGiverController::GiveMainQuest() {
  if (!isQuestActive(mainQuest->id)) giveQuest(mainQuestSide);
}

// It is saved whole, with the place that was drawn for it.
Quest* ArenaQuestGiverController::AddedQuestHowProcedure(const Quest* questBase) {
  Quest* quest = playerJournal()->add(questBase);
  quest->clearAsset();
  return quest;
}

void ArenaQuestGiverController::GiveQuest_Killing(const KillingQuestData& data) {
  if (!data.quest) return;
  // The place is drawn before the new quest joins the journal, so placesFor sees only the places
  // of quests given earlier.
  const SceneName place = dice().pick(placesFor(data));
  Quest& quest = *AddedQuestHowProcedure(data.quest);
  quest.icon = iconResourcesForQuestJournal;
  // The place is stored as the text of its enum value, which placesFor and GetSceneKillingQuest
  // parse back.
  quest.setTag(kPlaceTag, textOf(place));
  quest.setTag(kPlaceTermTag, GameManager::GetSceneNameLocalizationKey(place));
  namePlace(quest);
  // The quest becomes active last, when its icon and all its tags are in place.
  quest.setState(QuestState::Active);
}

// Not where another quest of this arena leads, as long as one is left.
std::vector<SceneName> ArenaQuestGiverController::placesFor(const KillingQuestData& data) const {
  std::vector<SceneName> places;
  // Static locations count only if LocationManager::IsSaveOf accepts them, while the resource
  // locations are added without a test.
  std::ranges::copy_if(data.staticLocations, std::back_inserter(places), &LocationManager::IsSaveOf);
  places.insert(places.end(), data.resourcesLocations.begin(), data.resourcesLocations.end());
  for (const Quest* asset : questDatabase->quests) {
    for (const Quest* quest : copiesOf(asset->id)) {
      const std::optional<SceneName> taken = parseEnum<SceneName>(quest->tag(kPlaceTag));
      // With two places left and both taken, the first match is struck out and the second stays,
      // since one must remain to draw from. Copies in any state count as taking a place, not just
      // active ones.
      if (taken && places.size() > 1) std::erase(places, *taken);
    }
  }
  return places;
}

void ArenaQuestGiverController::SendMessage_GiveQuest(const std::string& arenaIndex) {
  oweNews(MESSAGE_MAIN + arenaIndex + ":" + PARAMETR_GIVE_QUEST);
}

void ArenaQuestGiverController::SendMessage_QuestsCompleted(const std::string& arenaIndex) {
  oweNews(MESSAGE_MAIN + arenaIndex + ":" + PARAMETR_QUESTS_COMPLETED);
}

// It comes with the next frame.
void ArenaQuestGiverController::oweNews(const std::string& message) {
  PlaceDebts::owe(this, message, 0);
  // Quests of the second arena know it by either spelling.
  if (message == "ArenaMain2:QuestsCompleted") PlaceDebts::owe(this, "Arena2Main:QuestsCompleted", 0);
}

std::vector<Quest*> ArenaQuestGiverController::GetActiveQuestOf(const Quest& quest) const {
  std::vector<Quest*> active = copiesOf(quest.id);
  std::erase_if(active, [](const Quest* copy) { return copy->state() != QuestState::Active; });
  return active;
}

SceneName ArenaQuestGiverController::GetSceneKillingQuest() const {
  const std::vector<Quest*> active = GetActiveQuestOf(*questsData_Killing.quest);
  // No active quest and a tag that cannot be parsed both give the default scene, so a caller
  // cannot tell the two apart. If there are several active copies, the first decides.
  return active.empty() ? SceneName{} : parseEnum<SceneName>(active.front()->tag(kPlaceTag)).value_or(SceneName{});
}

bool ArenaQuestGiverController::AreActiveQuests() const {
  return std::ranges::any_of(questDatabase->quests, [this](const Quest* quest) {
    // The main and the side quest are left out, so this tells whether any of the smuggler's other
    // tasks is still open.
    return quest->id != mainQuest->id && quest->id != mainQuestSide->id && isQuestActive(quest->id);
  });
}

std::string ArenaQuestGiverController::GetMainQuestID() const {
  return mainQuest->id;
}

std::string ArenaQuestGiverController::GetMainSideQuestID() const {
  return mainQuestSide->id;
}

std::string ArenaQuestGiverController::GetKillingQuestID() const {
  return questsData_Killing.quest->id;
}

void ArenaQuestGiver_OnApplyInteraction::OnApply() {
  ArenaController::Instance->Smuggler_SpeakWith();
}

}  // namespace Arena

void ArenaMapArrowController::onStart() {
  // Both nodes are looked at once, on start, so a quest that moves on later does not change the
  // arrow by itself.
  if (isNodeActive(MainQuestID, "CompleteQuest") &&
      isNodeActive(ClearQuestID, Arena::ArenaQuestGiverController::kWayBack))
    Arrow->setActive(true);
}
