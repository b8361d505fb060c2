/*
 * Gives the survivor the raiders' main quest and tasks by adding a copy of a quest to his journal,
 * writing the drawn place, thing, count or deadline into it, and only then setting it active. What
 * a task wants is read back from those same tags and counters, so giving and asking must agree on
 * their names. A task is known by its id, compared with the five sets of data held here; the main
 * quest isn't among them. Later steps reach the quests as messages. A journal and the raider event
 * manager must exist before a quest is given.
 */
#include "game/events/raider_event/raider_quest_giver_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/locations/location_manager.h"
#include "quest_runtime/journal.h"

REGISTER(RaiderEventSystem::RaiderQuestData)
REGISTER(RaiderEventSystem::RaiderQuestGiverController)
REGISTER(RaiderEventSystem::RaiderQuestGiver_OnApplyInteraction)

namespace RaiderEventSystem {

namespace {

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

constexpr const char* kLocationTag = "{location}";
constexpr const char* kItemIdTag = "itemId";
constexpr const char* kCounterOfThings = "CountMade";

// A name that a task shows: the tag with its term, and the one with its text.
struct NameInTask {
  // The term is kept beside the text because `translate` needs it to write the name again in
  // another language.
  void write(Quest& task, const std::string& term) const {
    task.setTag(termTag, term);
    task.setTag(textTag, localisation().textOrTerm(term));
  }
  void translate(Quest& task) const {
    if (const std::string term = task.tag(termTag); !term.empty()) write(task, term);
  }

  const char* termTag;
  const char* textTag;
};
constexpr NameInTask kNameOfPlace{"location_LocalizeKey", "{location_Localize}"};
constexpr NameInTask kNameOfThing{"item_LocalizeKey", "{item_Localize}"};

void showInJournal(Quest& quest, const std::string& picture) {
  const auto& contents = quest.contents(QuestState::Active, QuestRuntime::Category::Journal);
  if (auto* icon = QuestRuntime::first<QuestRuntime::IconContent>(contents)) icon->picture = picture;
}

// Gives `_Unknow` for a null task and for a tag that names no scene.
SceneName placeOf(const Quest* task) {
  return parseEnum<SceneName>(task ? task->tag(kLocationTag) : "").value_or(SceneName::_Unknow);
}

}  // namespace

// With what is drawn for it, the copy is saved as a quest of its own.
Quest& RaiderQuestGiverController::AddedQuestHowProcedure(const Quest& questBase) {
  Quest& copy = *playerJournal()->add(&questBase);
  copy.clearAsset();
  copy.icon = RaiderEventManager::Instance->GetAllyFactionIconForQuestJournal();
  return copy;
}

void RaiderQuestGiverController::GiveMainQuest() {
  Quest& quest = AddedQuestHowProcedure(*mainQuest);
  showInJournal(quest, quest.icon);
  // The timer looks the quest up in the journal by its id, so the copy has to be added before
  // this.
  SetTimerForMainQuest(RaiderEventManager::TIME_LIVE_RAID_CAMP_1);
  quest.setState(QuestState::Active);
}

// Searches again after each removal until no quest with this id is left, so duplicates go too.
void RaiderQuestGiverController::DeleteMainQuest() {
  while (const Quest* quest = playerQuest(mainQuest->id)) playerJournal()->remove(quest);
}

// Stores a moment in UTC, not the time left: 3600 seconds set at 12:00 give 13:00. A second call
// counts from its own now and replaces the earlier deadline; without the quest in the journal
// nothing happens.
void RaiderQuestGiverController::SetTimerForMainQuest(int seconds) {
  if (Quest* quest = playerQuest(mainQuest->id))
    quest->setTag(QuestTags::kTimeExpiredWithoutDelete, toText(trustedUtcNow() + TimeSpan::ofSeconds(seconds)));
}

void RaiderQuestGiverController::tellMainQuest(const char* step) {
  QuestRuntime::send(this, "RaiderMain", step);
}

void RaiderQuestGiverController::SendMessage_GiveCoordinates() {
  SetTimerForMainQuest(RaiderEventManager::TIME_LIVE_ROBBERY_LOCATION);
  tellMainQuest("GiveCoordinates");
}

void RaiderQuestGiverController::StartQuestHow(RaidFactions faction) {
  QuestRuntime::send(this, "StartRaidQuestHow", textOf(faction));
}

// A static place counts only if `IsSaveOf` accepts it, a resource place without a check. Tasks in
// the journal, whatever their state, then strike out their places while more than one is left:
// with A and B on offer and tasks at both, A goes, the next task strikes out nothing, and B is
// drawn.
void RaiderQuestGiverController::GiveQuest_Killing(const RaiderQuestData_Killing& data) {
  std::vector<SceneName> places;
  std::ranges::copy_if(data.staticLocations, std::back_inserter(places), LocationManager::IsSaveOf);
  places.insert(places.end(), data.resourcesLocations.begin(), data.resourcesLocations.end());
  // Tasks spread over the places for as long as there is a choice.
  for (const Quest* other : tasksInJournal()) {
    if (places.size() > 1) std::erase(places, placeOf(other));
  }

  const SceneName place = dice().pick(places);
  Quest& task = AddedQuestHowProcedure(*data.quest);
  task.setTag(kLocationTag, textOf(place));
  kNameOfPlace.write(task, GameManager::GetSceneNameLocalizationKey(place));
  task.setState(QuestState::Active);
}

// Draws one set, then a count within its bounds, which becomes the counter's goal. The drawn item
// must be in the database. The journal shows the item's picture, while the quest's own icon stays
// that of the faction.
void RaiderQuestGiverController::GiveQuest_Item(const RaiderQuestData_Item& data) {
  const ItemsSetData wanted = dice().pick(data.itemSets);
  const InventoryItemBase& item = *ItemManager::database()->item(wanted.item);
  Quest& task = AddedQuestHowProcedure(*data.quest);
  task.setTag(kItemIdTag, toText(item.ID()));
  task.setTag("{item_Name}", textOf(wanted.item));
  task.counter(kCounterOfThings)->max = dice().whole(wanted.minCount, wanted.maxCount);
  kNameOfThing.write(task, "Items_Name/Item_" + toText(item.ID()));
  showInJournal(task, item.icon());
  task.setState(QuestState::Active);
}

// The result points at a field of this controller and is valid no longer than the controller; null
// means that the quest is none of their tasks.
const RaiderQuestData* RaiderQuestGiverController::dataOf(std::string_view idQuest) const {
  for (const RaiderQuestData* data : std::initializer_list<const RaiderQuestData*>{
           &questsData_Killing, &questsData_Killing_Dop1, &questsData_Killing_Dop2, &questsData_FindAndBring,
           &questsData_Crafting}) {
    if (data->quest->id == idQuest) return data;
  }
  return nullptr;
}

// The list is separate from the journal's, so `DeleteRaidQuests` can remove quests while it walks
// through it. Without a journal it is empty.
std::vector<Quest*> RaiderQuestGiverController::tasksInJournal() const {
  std::vector<Quest*> tasks = playerJournal() ? playerJournal()->quests() : std::vector<Quest*>();
  std::erase_if(tasks, [this](const Quest* quest) { return !IsRaiderQuest(quest->id); });
  return tasks;
}

void RaiderQuestGiverController::DeleteRaidQuests() {
  for (const Quest* task : tasksInJournal()) playerJournal()->remove(task);
}

bool RaiderQuestGiverController::AreActiveQuests() const {
  return std::ranges::any_of(tasksInJournal(), [](const Quest* task) { return task->state() == QuestState::Active; });
}

int RaiderQuestGiverController::GetAmountSkipFor(std::string_view idQuest) const {
  const RaiderQuestData* data = dataOf(idQuest);
  return data ? data->amountGoldSkip : 0;
}

// Asks after the first killing task only, not the two `Dop` ones, and gives `_Unknow` unless it is
// active.
SceneName RaiderQuestGiverController::GetSceneKillingQuest() const {
  const std::string& id = questsData_Killing.quest->id;
  return placeOf(isQuestActive(id) ? playerQuest(id) : nullptr);
}

bool RaiderQuestGiverController::IsActiveQuest_FindAndBring() const {
  return isQuestActive(questsData_FindAndBring.quest->id);
}

// The count is the number asked for, not the number brought so far. No task gives id 0 and count
// 0.
ItemPack RaiderQuestGiverController::GetItemPack_FindAndBring() const {
  const Quest* task = playerQuest(questsData_FindAndBring.quest->id);
  if (!task) return {};
  return {fromText<int>(task->tag(kItemIdTag)).value_or(0), task->counter(kCounterOfThings)->max};
}

void RaiderQuestGiverController::CompleteQuestFindAndBring() {
  QuestRuntime::send(this, "BringItemForRaiders");
}

void RaiderQuestGiverController::OnLocalize() {
  for (Quest* task : tasksInJournal()) {
    kNameOfPlace.translate(*task);
    kNameOfThing.translate(*task);
  }
}

void RaiderQuestGiver_OnApplyInteraction::OnApply() {
  if (RaiderEventManager::Instance) RaiderEventManager::Instance->Raiders_SpeakWith();
}

}  // namespace RaiderEventSystem
