/*
 * Turns a task into the words and picture names that the radio windows show. It keeps no state:
 * each call reads the task, looks up its terms in the current language and fills in place, thing
 * and numbers. Progress is capped at the count for display, so a survivor who carries more than
 * was asked sees a full task. Missing translations come out as empty text.
 */
#include "game/quests/radio/task_words.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/radio/radio_task.h"

namespace TaskWords {

namespace {

constexpr const char* kBunkerYard = "bunker_01";

std::string translated(std::string_view term) {
  return localisation().textOr(term, "");
}

const InventoryItemBase* thingOf(const TaskQuestOld& task) {
  // Null means that the task asks for no thing, which told() and icon() allow for.
  return task.item ? ItemManager::database()->item(task.item->index) : nullptr;
}

// The adventurer's texts write "{item}", the raiders' "{[item]}".
std::string told(std::string_view term, const TaskQuestOld& task) {
  const InventoryItemBase* thing = thingOf(task);
  const Localisation::Parameters values{{"location", place(task)},
                                        {"item", thing ? thing->nameLocalize() : ""},
                                        {"count", toText(task.row().count)},
                                        {"countFact", toText(std::min(task.progress(), task.row().count))}};
  std::string text = localisation().filled(translated(term), values);
  // The first pass fills the bracketed form and this loop the plain one. The braces are part of
  // the search, so "{count}" doesn't touch "{countFact}".
  for (const auto& [name, value] : values) text = replaced(text, "{" + name + "}", value);
  return text;
}

}  // namespace

std::string place(const TaskQuestOld& task) {
  if (!task.location) return "";
  const std::string name = translated(task.location->title);
  // Only the raiders' tasks name the part above ground; an adventurer's task in the same scene
  // shows the bare title.
  const bool isOnlyTheYard = task.isOfRaiders() && task.location->scene == kBunkerYard;
  return isOnlyTheYard ? name + " " + translated("Destinations_Name/TerrestrialPart") : name;
}

std::string line(const TaskQuestOld& task) {
  // An adventurer's task must have its thing by now, from the table or from a draw, as the pointer
  // is used unchecked.
  if (!task.isOfRaiders()) return thingOf(task)->nameLocalize();
  const std::string words = told(task.row().messageShort, task);
  const int count = task.row().count;
  // With 7 carried of 5 wanted this ends in "5/5". Tasks without a thing show just their short
  // words.
  return task.item ? fmt::format("{} - {}/{}", words, std::min(task.progress(), count), count) : words;
}

std::string story(const TaskQuestOld& task) {
  if (task.status == QuestStatus::Success) return translated("Raiders/Quest_Success");
  // Once the thing is found, a common text replaces the message that was drawn for the task.
  return told(task.status == QuestStatus::TakeItem ? "Quest_Popup/TakeItem" : task.message, task);
}

std::string goal(const TaskQuestOld& task) {
  if (!task.isOfRaiders()) return told("Quest_Popup/TaskConclusion", task);
  if (task.isStepOfDeal()) return "";
  return told(task.item ? "Raiders/YourMission" : task.row().messageShort, task);
}

std::string icon(const TaskQuestOld& task) {
  if (const InventoryItemBase* thing = thingOf(task)) return thing->icon();
  // This needs a place in the task, and it must precede the last line, which would make
  // "QuestImage/All" of this type.
  if (task.type() == QuestType::Kill_All) return "QuestImage/" + task.location->scene;
  if (task.type() == QuestType::CompleteQuestAdventurer) return "QuestImage/Adventurer";
  // Kill_Headcrab becomes "QuestImage/Headcrab"; a type without the prefix keeps its whole name.
  return "QuestImage/" + replaced(textOf(task.type()), "Kill_", "");
}

std::string timeLeft(double seconds) {
  // A deadline that has passed shows as zero. For 93784 seconds the result has 1 day and 02 hours;
  // the remaining minutes are dropped.
  const int left = static_cast<int>(std::max(seconds, 0.0));
  return fmt::format("{}{} {:02}{}", left / kSecondsInDay, translated("DefaultPattern/Day_Char"),
                     left % kSecondsInDay / kSecondsInHour, translated("DefaultPattern/Hour_Char"));
}

}  // namespace TaskWords
