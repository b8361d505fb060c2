/*
 * Joins the fixed table of radio tasks with what one game has drawn and stored for them. A
 * TaskQuestOld starts from its table row, then either draws what is left to chance or restores an
 * earlier draw. Its place is both the index of the row and the end of its storage keys, so
 * reordering the table would attach stored values to other tasks. The setters write through at
 * once, while draw() changes memory only and needs a save() after it.
 */
#include "game/quests/radio/radio_task.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/belongings.h"

REGISTER(RadioTables)

namespace {

constexpr int kNoThing = -1;

// The key is the place as text, so the status of task 3 belongs to "QuestStatus_" and "3".
// Changing a prefix would lose touch with existing saves.
constexpr StoredValues<QuestType> kTaskType{"QuestType_"};
constexpr StoredValues<std::string> kTaskMessage{"QuestMessage_"};
constexpr StoredValues<std::string> kTaskMessageShort{"QuestMessageShort_"};
constexpr StoredValues<std::string> kTaskLocation{"QuestLocation_"};
constexpr StoredValues<std::string> kTaskScene{"QuestScene_"};
constexpr StoredValues<int> kTaskDifficulty{"QuestDifficulty_"};
constexpr StoredValues<int> kTaskItem{"QuestItem_", kNoThing};
constexpr StoredValues<int> kTaskBlueprint{"QuestBlueprint_"};
constexpr StoredValues<QuestStatus> kTaskStatus{"QuestStatus_"};
constexpr StoredValues<QuestStarter> kTaskStarter{"QuestStater_"};
constexpr StoredValues<int> kTaskCount{"QuestCount_"};
constexpr StoredValues<int> kTaskProgress{"QuestCountFact_"};
constexpr StoredValues<std::string> kTaskDeadline{"QuestTime_"};

// A count of 0 or 1 gives the first row without using the dice, so `rows` must not be empty.
template <class T>
const T& oneOfFirst(const std::vector<T>& rows, size_t count) {
  return rows[count > 1 ? dice().index(count) : 0];
}

}  // namespace

const RadioTables& RadioTables::get() {
  return *loadAsset<RadioTables>("radio/tasks");
}

std::optional<QuestLocation> RadioTables::location(std::string_view scene) const {
  const auto found = std::ranges::find(locations, scene, &QuestLocation::scene);
  return found == locations.end() ? std::nullopt : std::optional(*found);
}

std::optional<QuestThing> RadioTables::thing(ItemName item) const {
  const auto found = std::ranges::find(items, item, &QuestThing::index);
  return found == items.end() ? std::nullopt : std::optional(*found);
}

// `place` is declared first and so is set before row() reads it for the message and status. The
// row needs at least one message.
TaskQuestOld::TaskQuestOld(int place) : place(place), message(row().messages.front()), status(row().status) {
  location = RadioTables::get().location(row().scene);
  if (row().item) item = RadioTables::get().thing(*row().item);
}

int TaskQuestOld::progress() const {
  // finishRaiderTask resets countFact to 0, so a finished task reports its full count here.
  if (status == QuestStatus::Success) return row().count;
  // Things to hand over are counted afresh on each call, so this progress falls when the survivor
  // parts with some.
  return type() == QuestType::TakeItem ? static_cast<int>(countAtHand(item->index)) : countFact;
}

void TaskQuestOld::draw() {
  const RadioTables& tables = RadioTables::get();
  message = oneOfFirst(row().messages, row().messages.size());
  // This type may get any place in the table, while `Dynamic` below keeps to the first
  // drawnLocations and drawnItems rows. Other types keep the place and thing of their row.
  if (type() == QuestType::DynamicLocation) location = oneOfFirst(tables.locations, tables.locations.size());
  if (type() == QuestType::Dynamic) {
    location = oneOfFirst(tables.locations, tables.drawnLocations);
    item = oneOfFirst(tables.items, tables.drawnItems);
  }
}

// A missing place or thing is written out too, so nothing of an earlier draw stays behind. The
// deadline isn't a member and is written only by setDeadline and putBack.
void TaskQuestOld::save() const {
  const std::string key = toText(place);
  kTaskType.set(key, type());
  kTaskMessage.set(key, message);
  kTaskMessageShort.set(key, row().messageShort);
  kTaskLocation.set(key, location ? location->title : "");
  kTaskScene.set(key, location ? location->scene : "");
  kTaskDifficulty.set(key, location ? location->difficulty : 0);
  kTaskItem.set(key, item ? static_cast<int>(item->index) : kNoThing);
  kTaskBlueprint.set(key, item ? item->blueprint : kNoThing);
  kTaskStatus.set(key, status);
  kTaskStarter.set(key, row().stater);
  kTaskCount.set(key, row().count);
  kTaskProgress.set(key, countFact);
}

bool TaskQuestOld::restore() {
  const std::string key = toText(place);
  status = kTaskStatus.get(key);
  // The stored status may lie outside the enumeration. On false the task is half read, and the
  // caller has to build it anew.
  if (status < QuestStatus::In || status > QuestStatus::Success) return false;
  if (isOfRaiders()) {
    // With a count of 5, a stored 9 becomes 5 and a stored -1 becomes 0. A stored message counts
    // only if the row still has it; otherwise the first one stays.
    countFact = std::clamp(kTaskProgress.get(key), 0, row().count);
    if (const std::string told = kTaskMessage.get(key); std::ranges::count(row().messages, told)) message = told;
    return true;
  }
  // Only the scene and the item are looked up again, so title, difficulty and blueprint come from
  // the present table, not from the save.
  location = RadioTables::get().location(kTaskScene.get(key));
  item = RadioTables::get().thing(static_cast<ItemName>(kTaskItem.get(key)));
  return location && item;
}

void TaskQuestOld::setStatus(QuestStatus next) {
  status = next;
  kTaskStatus.set(toText(place), status);
}

void TaskQuestOld::setProgress(int done) {
  countFact = done;
  kTaskProgress.set(toText(place), done);
}

std::optional<DateTime> TaskQuestOld::deadline() const {
  return fromText<DateTime>(kTaskDeadline.get(toText(place)));
}

void TaskQuestOld::setDeadline(const DateTime& date) const {
  kTaskDeadline.set(toText(place), toText(date));
}

void TaskQuestOld::putBack() {
  // The status becomes In even where the row begins with another one. The drawn message, place and
  // thing stay until the next draw().
  setStatus(QuestStatus::In);
  setProgress(0);
  kTaskDeadline.set(toText(place), "");
}
