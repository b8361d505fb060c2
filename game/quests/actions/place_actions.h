#pragma once

#include <string>
#include <vector>

#include "game/quests/actions/follower_settings.h"
#include "quest_runtime/action.h"

// What quests do in the location where the survivor is. A spot is named by the object that marks it, hidden or not.

class LootGeneratorSettings;
class LootLevelDependingSettings;

// Puts a copy of a template on a spot.
class InstantiateResourcePrefabQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string resourcePath;
  Ref<Object> prefab;  // instead of the path
  std::string m_locationTransform;

  FIELDS(resourcePath, prefab, m_locationTransform)

 protected:
  virtual void furnish(Object&, QuestRuntime::Quest&) {}
};

// A container, filled from a table.
class InstantiateResourceContainerPrefabQuestAction : public InstantiateResourcePrefabQuestAction {
 public:
  Ref<LootGeneratorSettings> lootTable;

  FIELDS(lootTable)

 protected:
  void furnish(Object& copy, QuestRuntime::Quest&) override;
};

// A container that the location saves, with what is stored under a key.
class InstantiateResourceLootCollectionPrefabQuestAction : public InstantiateResourcePrefabQuestAction {
 public:
  std::string lootCollectionKey;

  FIELDS(lootCollectionKey)

 protected:
  void furnish(Object& copy, QuestRuntime::Quest&) override;
};

// A container that the location saves, filled from the table for the survivor's tier.
class InstantiateResourceTierBaseContainerQuestAction : public InstantiateResourcePrefabQuestAction {
 public:
  Ref<LootLevelDependingSettings> _lootTables;

  FIELDS(_lootTables)

 protected:
  void furnish(Object& copy, QuestRuntime::Quest&) override;
};

// Other names that quests know them by.
class InstantiateResourceTierBaseSealedContainerQuestAction : public InstantiateResourceTierBaseContainerQuestAction {};
class InstantiateTierBaseContainerQuestAction : public InstantiateResourceTierBaseContainerQuestAction {};
class InstantiateContainerPrefabQuestAction : public InstantiateResourceContainerPrefabQuestAction {};

// A person. A follower learns who he is, and what stands on him hears the messages that carry his id.
class InstantiateResourceNpcQuestAction : public InstantiateResourcePrefabQuestAction {
 public:
  FollowerSettings follower;

  FIELDS(follower)

 protected:
  void furnish(Object& copy, QuestRuntime::Quest&) override;
};

// Gives one of this quest's people the spots of his round.
class SetNpcPatrolPointsQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string npc;
  bool startPatrolling = false;
  std::vector<std::string> points;

  FIELDS(npc, startPatrolling, points)
};

// Sends a follower on a round over the named spots.
class SetNpcPatrollingQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string npc_ID;
  std::vector<std::string> patrolPointsList;

  FIELDS(npc_ID, patrolPointsList)
};

// Puts the survivor on a named spot of the scene, facing another.
class SetHeroPositionQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string m_locationTransform;
  std::string m_Look_At;

  FIELDS(m_locationTransform, m_Look_At)
};

ENUM(PlayableDirectorAction, Play, Pause, Stop, Resume)

// Plays or stops the cutscene on an object.
class PlayableDirectorQuestAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;

  std::string m_gameObjectName;
  PlayableDirectorAction m_action = PlayableDirectorAction::Play;

  FIELDS(m_gameObjectName, m_action)
};
