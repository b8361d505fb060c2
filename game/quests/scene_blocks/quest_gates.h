#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/hero_area.h"

namespace QuestRuntime {
class Quest;
}

// Things of a place that are there or not by the state of a quest. They look at the journal once, when they start; a
// `StoryGate` goes on looking.

// Shows a thing to those who have finished a quest.
class SimpleQuestCheck : public Component {
 public:
  void onStart() override;

  std::string FirstQuestID;
  Ref<Object> QuestGameObject;

  FIELDS(FirstQuestID, QuestGameObject)
};

// Shows the things of a running quest; without it, it goes itself.
class SimpleQuestHelper : public Component {
 public:
  void onStart() override;

  Ref<Object> questObjects;
  Ref<QuestRuntime::Quest> quest;

  FIELDS(questObjects, quest)
};

// Shows somebody while his quest runs.
class QuestNpcController : public Component {
 public:
  void Spawn();

  void onStart() override { Spawn(); }

  std::string quest;
  Ref<Object> Npc;

  FIELDS(quest, Npc)
};

// Takes a turret away while one of these quests runs.
class QuestTurretController : public Component {
 public:
  void onStart() override;

  Ref<Object> Turret;
  std::vector<Ref<QuestRuntime::Quest>> quests;

  FIELDS(Turret, quests)

 private:
  void hideForQuests();
};

// Base of the gates that put something out of the way.
class QuestHiding : public Component {
 public:
  void onStart() override;

  std::string QuestID;
  bool flagSetInactive = true;
  bool flagDestroy = false;

  FIELDS(QuestID, flagSetInactive, flagDestroy)

 protected:
  virtual void judge() = 0;  // only where there is a survivor with a journal
  void putAway(Object* hidden, Object* destroyed) const;
};

class HideObjectWithActiveQuest : public QuestHiding {
 public:
  Ref<Object> stageObject;  // is hidden; what is destroyed is the gate's own object

  FIELDS(stageObject)

 private:
  void judge() override;
};

class HideObjectWithInactiveQuest : public QuestHiding {
  void judge() override;
};

class HideObjectWithInactiveQuestNode : public QuestHiding {
 public:
  Ref<Object> _object;
  std::vector<std::string> nodesArray;  // it is shown while one of them is active; empty: as long as the quest is

  FIELDS(_object, nodesArray)

 private:
  void judge() override;
};

// Areas that begin something when the survivor walks in.

// Gives a quest to him who did not have it when he came.
class SimpleQuestStart : public HeroArea {
 public:
  void onStart() override;

  Ref<QuestRuntime::Quest> quest_0;

  FIELDS(quest_0)

 private:
  void heroEntered() override;

  Ref<QuestRuntime::Quest> addedQuest_0;
};

// Gives several, and takes down the mark that has led him there.
class StartQuestOnTrigger : public HeroArea {
 public:
  std::vector<Ref<QuestRuntime::Quest>> questsStart;
  Ref<Object> exclamation;

  FIELDS(questsStart, exclamation)

 private:
  void heroEntered() override;
};

// Switches on an object whose timeline plays by itself.
class TestTimelineActivator : public HeroArea {
 public:
  Ref<Object> timeline;

  FIELDS(timeline)

 private:
  void heroEntered() override;
};

// Marks what a scene holds only for those who build it.
class DestroyGameobjectMain : public Component {
 public:
  void onCreate() override;
};
