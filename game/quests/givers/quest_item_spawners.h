#pragma once

#include <string>

#include "engine/core/component.h"

namespace QuestRuntime {
class Database;
class Quest;
}  // namespace QuestRuntime

// Hides what an errand asks for in the place that it names: in some box, or in the pockets of some enemy. The quest's
// node "SpawnItem" remembers that; only a place that was renewed gets the thing again.
class QuestItemsSpawner : public Component {
 public:
  void onStart() override { start(awaitPlace()); }

 protected:
  virtual void spawn() = 0;
  void hideThingOf(const QuestRuntime::Quest& errand, const std::string& report);

 private:
  Routine awaitPlace();
};

// For the errand of a trader.
class TraderQuestsItemsSpawner : public QuestItemsSpawner {
 public:
  std::string traderNameKey = "Adventurer";  // or "Larson"

  FIELDS(traderNameKey)

 protected:
  void spawn() override;
};

// For the ferryman's loads.
class JohnnyForkBoat2WayItemsSpawner : public QuestItemsSpawner {
 public:
  Ref<QuestRuntime::Database> questDatabase;

  FIELDS(questDatabase)

 protected:
  void spawn() override;
};
