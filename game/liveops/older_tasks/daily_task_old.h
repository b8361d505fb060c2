#pragma once

#include <string>
#include <vector>

#include "engine/core/enumeration.h"

// Tasks that are done by watching an advert are no longer given, but a saved game may hold one.
ENUM(DailyTaskType, None, Video, CollectItems, Craft)
// Open; done and to be taken; paid.
ENUM(DailyTaskStatus, None, Agree, Reward, Success)

// One of the older tasks of the day: to have so many of a thing in the bag. They stay there when it is paid.
struct DailyTask {
  bool isOpen() const { return status == DailyTaskStatus::Agree || status == DailyTaskStatus::Reward; }
  bool asksForItem() const { return type == DailyTaskType::CollectItems || type == DailyTaskType::Craft; }
  int progress() const;
  bool canBePaid() const;
  bool operator==(const DailyTask&) const = default;

  int index = 0;        // of the table that it is from, from 1
  std::string message;  // a term
  DailyTaskType type = DailyTaskType::None;
  int itemID = 0;
  int count = 0;
  int countFact = 0;
  DailyTaskStatus status = DailyTaskStatus::None;
  int reward = 0;  // gold
};

// The list as the saved game has it. Reading drops tasks of an unknown kind or item, and raises for any other fault.
std::string dailyTasksToXml(const std::vector<DailyTask>& tasks);
std::vector<DailyTask> dailyTasksFromXml(const std::string& text);
