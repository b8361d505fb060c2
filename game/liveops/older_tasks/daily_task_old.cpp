/*
 * Turns the older daily tasks into XML text and back, and tells how far a task is and whether it
 * can be paid. Reading builds a task from each node with taskIn and then lets isKnown decide
 * whether it stays, so one unknown task doesn't cost the rest of the list. Progress of item tasks
 * is not taken from the stored number but counted at the moment of asking.
 */
#include "game/liveops/older_tasks/daily_task_old.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/content/record_values.h"
#include "engine/text/numbers.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/belongings.h"

namespace {

// By name or by number. One that this version does not know is `None`.
template <class Enum>
Enum memberIn(const pugi::xml_node& node, Enum last) {
  const std::string text = node.text().get();
  for (int value = 0; value <= static_cast<int>(last); ++value) {
    // With None, Agree, Reward and Success counted from 0, both "Reward" and "2" give Reward,
    // while "7" falls through to None.
    if (text == textOf(static_cast<Enum>(value)) || text == toText(value)) return static_cast<Enum>(value);
  }
  return Enum::None;
}

DailyTask taskIn(const pugi::xml_node& node) {
  // A child that is missing or has no text reads as 0.
  const auto number = [&node](const char* name) { return valueOf<int>(node.child(name).text().as_string("0")); };
  return {.index = valueOf<int>(node.attribute("index").as_string("0")),
          .message = node.child_value("message"),
          .type = memberIn(node.child("type"), DailyTaskType::Craft),
          .itemID = number("itemID"),
          .count = number("count"),
          .countFact = number("countFact"),
          .status = memberIn(node.child("status"), DailyTaskStatus::Success),
          .reward = number("reward")};
}

bool isKnown(const DailyTask& task) {
  // A negative reward would take gold away when paid. Item tasks need an item that the database
  // has; a Video task needs none, and type None is dropped here.
  if (task.reward < 0 || task.status == DailyTaskStatus::None) return false;
  return task.asksForItem() ? ItemManager::database()->item(int64_t{task.itemID}) != nullptr
                            : task.type == DailyTaskType::Video;
}

}  // namespace

int DailyTask::progress() const {
  return asksForItem() ? static_cast<int>(countAtHand(static_cast<ItemName>(itemID))) : countFact;
}

bool DailyTask::canBePaid() const {
  // Status Reward is enough by itself. An item task that is still at Agree must have the goods at
  // hand: with a count of 5, 4 in the bag give false and 5 give true.
  return status == DailyTaskStatus::Reward || (isOpen() && asksForItem() && progress() >= count);
}

std::string dailyTasksToXml(const std::vector<DailyTask>& tasks) {
  pugi::xml_document document;
  pugi::xml_node list = document.append_child("DailyTasks").append_child("Tasks");
  for (const DailyTask& task : tasks) {
    pugi::xml_node node = list.append_child("task");
    node.append_attribute("index") = task.index;
    node.append_child("message").text() = task.message.c_str();
    node.append_child("type").text() = textOf(task.type).c_str();
    node.append_child("itemID").text() = task.itemID;
    node.append_child("count").text() = task.count;
    node.append_child("countFact").text() = task.countFact;
    node.append_child("status").text() = textOf(task.status).c_str();
    node.append_child("reward").text() = task.reward;
  }
  std::ostringstream text;
  document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
  return text.str();
}

std::vector<DailyTask> dailyTasksFromXml(const std::string& text) {
  pugi::xml_document document;
  // Empty text fails here too, since it has no root element.
  if (const pugi::xml_parse_result parsed = document.load_string(text.c_str()); !parsed)
    throw RecordError(parsed.description());
  std::vector<DailyTask> tasks;
  for (const pugi::xml_node& list : document.document_element().children("Tasks")) {
    for (const pugi::xml_node& node : list.children()) {
      if (const DailyTask task = taskIn(node); isKnown(task)) tasks.push_back(task);
    }
  }
  return tasks;
}
