#pragma once

#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/messages.h"
#include "quest_runtime/text.h"

// Small things that put somebody in his place.

// Shows the shepherd to a survivor who is far enough along and has none of his quests yet.
class ShepherdSpawner : public Component {
 public:
  void onStart() override { callLater(this, &ShepherdSpawner::decide, 0); }
  void onAreaEnter(Collider& other) override;

  Ref<Object> Shepherd;
  std::vector<Ref<QuestRuntime::Quest>> questsShepherd;
  QuestRuntime::Text firstMessage;
  QuestRuntime::Text secondMessage;

  FIELDS(Shepherd, questsShepherd, firstMessage, secondMessage)

 private:
  void decide();
};

// Switches an object on when a quest says so.
class SurvivorSpawner : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message&) override { trigger->setActive(true); }

  void onEnable() override { QuestRuntime::listen(this, QuestMessage); }
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestMessage;
  Ref<Object> trigger;

  FIELDS(QuestMessage, trigger)
};

// Where the survivor comes back who left on foot by the exit of that name.
class StoredExitPoint : public Component {
 public:
  void onStart() override;

  std::string ExitName;

  FIELDS(ExitName)
};

// Knows whether an enemy stands on its point.
class SpawnPointController : public Component {
 public:
  bool AreaFree() const { return _areaFree; }

  void onAreaStay(Collider& other) override;
  void onAreaExit(Collider& other) override;

 private:
  bool _areaFree = false;
};
