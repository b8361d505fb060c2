/*
 * Decides which game messages move which kind of task, and by how much. One table joins a message
 * to the kinds that count it, to the parameter it must carry and to its worth. worthOf looks a
 * message up there, and make uses the same table to tell delivery tasks from the rest. Titles,
 * descriptions and icons come from the task's template, with its item to fill what the template
 * leaves empty.
 */
#include "game/liveops/tasks/game_task.h"

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "quest_runtime/messages.h"

namespace GameTasks {

namespace {

// What a message's parameter has to be.
enum class Names { Anything, Target, ItemByName, ItemByNumber };

// One message that some kinds of task count.
struct Counting {
  // A kind can stand under several messages: the building kinds are listed both for placing a
  // building and for taking it back.
  bool isFor(TaskType kind) const { return std::ranges::find(kinds, kind) != kinds.end(); }

  std::string_view message;
  Names names;
  // A fixed worth wins over any number in the message.
  std::optional<int> worth;  // none: its value
  std::vector<TaskType> kinds;
};

constexpr std::string_view kDelivered = "DailyTaskDelivery";
// An empty optional, which tells worthOf to take the number that the message brings.
constexpr std::optional<int> kItsValue;

const std::vector<Counting>& countings() {
  using enum TaskType;
  // Built on the first call and never changed, so pointers into it stay good. Taking a building
  // back is worth -1, which undoes the 1 for placing it.
  static const std::vector<Counting> all = {
      {"ArrivedTo", Names::Target, 1, {VisitToLocation}},
      {"GetResourceID", Names::ItemByNumber, kItsValue, {MinedResources}},
      {"Craft", Names::ItemByName, kItsValue, {CraftItems, CraftMedicine}},
      {"UseItem", Names::ItemByName, kItsValue, {Eat, Drink, UseMedicine}},
      {"EnemyDeadForQuest", Names::Target, 1, {KillEnemy}},
      {"KilledAll", Names::Target, 1, {KillAllOnLocation, ClearingLocation}},
      {"DisassembleTrash", Names::ItemByName, kItsValue, {DisassembleTrash}},
      {"WeaponModificationInstalled", Names::Anything, 1, {WeaponModification}},
      {"BuildingCreated", Names::Target, 1, {BuildingInVillage, BuildingInChristmasVillage}},
      {"BuildingPutInBackpack", Names::Target, -1, {BuildingInVillage, BuildingInChristmasVillage}},
      {"CloseScavengerQuest", Names::Anything, 1, {CompleteAdventureQuests}},
      {"CloseLarsonQuest", Names::Anything, 1, {CompleteLarsonQuests}},
      {"SaleToJill", Names::Anything, kItsValue, {SaleToJill}},
      {"ArenaEndStage", Names::Anything, 1, {ArenaChallenge}},
      {kDelivered,
       Names::ItemByNumber,
       kItsValue,
       {DeliveryVegetables, DeliveryResource, DeliveryFish, DeliveryMedicine, DeliveryFood, DeliveryItems,
        ChristmasDeliveryVegetables, ChristmasDeliveryResource, ChristmasDeliveryFish, ChristmasDeliveryMedicine,
        ChristmasDeliveryFood, ChristmasDeliveryItems}}};
  return all;
}

// Message and kind must both match: "UseItem" is found for Eat but not for CraftItems, which gives
// null.
const Counting* countingOf(TaskType kind, std::string_view message) {
  const auto found = std::ranges::find_if(
      countings(), [&](const Counting& counting) { return counting.message == message && counting.isFor(kind); });
  return found == countings().end() ? nullptr : &*found;
}

// A template that names no target or no item accepts any parameter. Otherwise the match is exact:
// an item with the number 12 is met by "12" where messages carry numbers, and by its name where
// they carry names.
bool isMeant(const TaskTemplate& task, Names names, const std::string& parameter) {
  if (names == Names::Anything) return true;
  if (names == Names::Target) return task.target.empty() || parameter == task.target;
  if (!task.item) return true;
  return parameter == (names == Names::ItemByName ? textOf(*task.item) : toText(static_cast<int>(*task.item)));
}

// Null when the template names no item, so callers have to test it.
const InventoryItemBase* itemOf(const TaskTemplate& task) {
  return task.item ? ItemManager::database()->item(*task.item) : nullptr;
}

// For the type "Eat" and the ending "_selection" the term is "BattlePass/Type_Eat_selection". The
// name of the item or target then replaces the placeholder in the text found.
std::string textOfKind(const TaskInfo& info, std::string_view ending) {
  const std::string term = "BattlePass/Type_" + info.taskType + std::string(ending);
  return replaced(localisation().textOrTerm(term), "{[name]}", info.taskNameParam);
}

}  // namespace

std::shared_ptr<BaseGameTask> BaseGameTask::make(const TaskTemplate& from, TaskType kind, Tier tier) {
  // Asks the table and not a list of its own, so a delivery kind has to stand under the delivery
  // message there to get its class.
  if (countingOf(kind, kDelivered)) return std::make_shared<DailyTasks::DailyTaskDelivery>(from, kind, tier);
  if (kind == TaskType::ArenaChallenge) return std::make_shared<DailyTasks::DailyTaskArenaChallenge>(from, kind, tier);
  return std::make_shared<BaseGameTask>(from, kind, tier);
}

// The amount grows with the tier's number: 10 with 5 more per tier needs 25 at number 3. The clamp
// stops the growth at T7.
BaseGameTask::BaseGameTask(const TaskTemplate& from, TaskType kind, Tier forTier)
    : written(from),
      id(from.id),
      taskType(kind),
      tier(forTier),
      isPremium(from.isPremium),
      amountNeed(from.amount + from.morePerTier * static_cast<int>(std::clamp(forTier, Tier::None, Tier::T7))) {}

// One name for each row of the table, so a new row is included without a change here.
std::vector<std::string_view> BaseGameTask::countedMessages() {
  std::vector<std::string_view> messages;
  for (const Counting& counting : countings()) messages.push_back(counting.message);
  return messages;
}

// Zero means that the message doesn't count for this task. A craft of the wanted item with the
// number 3 is worth 3, and without a number it is worth 1.
int BaseGameTask::worthOf(const QuestRuntime::Message& message) const {
  const Counting* counting = countingOf(taskType, message.text);
  if (!counting || !isMeant(written, counting->names, message.parameter)) return 0;
  return counting->worth.value_or(message.number().value_or(1));
}

TaskInfo BaseGameTask::GetInfoTask() const {
  const InventoryItemBase* item = itemOf(written);
  // The template's own term comes first, then the item's name. With neither, the term is empty.
  const std::string term = written.named.empty() && item ? item->nameKeyLocalize() : written.named;
  return {textOf(taskType), localisation().textOr(term, "")};
}

std::string BaseGameTask::title() const {
  return textOfKind(GetInfoTask(), "_selection");
}

std::string BaseGameTask::description() const {
  return textOfKind(GetInfoTask(), "_description");
}

// The item's icon is used only when the template has none. Without an item the empty icon is
// returned.
const std::string& BaseGameTask::icon() const {
  const InventoryItemBase* item = itemOf(written);
  return written.icon.empty() && item ? item->icon() : written.icon;
}

}  // namespace GameTasks
