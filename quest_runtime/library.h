#pragma once

#include "quest_runtime/quest.h"

// The quests that the game's content holds: one file each in "quests/".
namespace QuestRuntime {

// A named list of quests, for whoever gives them or looks among them. "quests/databases.json" says what is in which.
class Database : public Referable {
 public:
  // The first with that id, or of that file; none for an empty one.
  Quest* quest(std::string_view id) const;
  Quest* questNamed(std::string_view name) const;

  std::string name;
  std::vector<Ref<Quest>> quests;
};

// Any quest, whether a database lists it or not.
Quest* findQuest(const std::string& id);
Database* findDatabase(std::string_view name);
std::vector<Database*> allDatabases();  // in the order of their table

}  // namespace QuestRuntime
