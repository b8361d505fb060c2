#pragma once

#include <string>
#include <vector>

#include "game/liveops/tasks/game_task.h"

namespace DailyTasks {

// What is saved of a task. All the rest comes back from its template.
struct DailyTaskSaveData {
  std::string id;
  GameTasks::TaskType taskType = GameTasks::TaskType::None;
  Tier tier = Tier::None;
  int amountCurrent = 0;
  GameTasks::GameTaskState state = GameTasks::GameTaskState::None;

  FIELDS(id, taskType, tier, amountCurrent, state)
};

// Today's tasks, in their order.
struct SaveData {
  std::vector<DailyTaskSaveData> dailyTaskSaveDataList;

  FIELDS(dailyTaskSaveDataList)
};

// Where the daily tasks are kept between two runs.
class ISaveSystem {
 public:
  virtual ~ISaveSystem() = default;

  virtual void Save(const SaveData& data) = 0;
  virtual SaveData Load() = 0;
};

// Keeps them as one JSON document of the saved game. One that can't be read is kept aside, and counts as empty.
class JsonSaveSystem : public ISaveSystem {
 public:
  void Save(const SaveData& data) override;
  SaveData Load() override;

 private:
  std::string _keySave = "DailyTasksSave";
};

}  // namespace DailyTasks
