#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/interaction/interaction_object.h"
#include "game/locations/spawners/quest_spawn.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "quest_runtime/quest.h"

// What the story puts into places. None of it keeps anything: each asks the journal, so a place that was renewed, a
// death or a restart leave the story where it was. A step is written "Main_MeetJill/Talk"; without a node it is the
// whole quest.

bool isStepActive(std::string_view step);
// And nothing that has led to it has come undone.
bool isStepOpen(std::string_view step);

// Its children are there only at some time of the story, or always but for some of it where it names nothing but
// `unless`. What is put away during a step stays away until the next one. One that begins switched off is left to the
// script that switches it on, and a box that he has opened stays for as long as something lies in it.
class StoryGate : public Component, public QuestRuntime::MessageListener {
 public:
  bool isOpen() const;

  void onCreate() override;
  void onStart() override;

  std::vector<std::string> during;  // any of these steps
  std::string after;                // or once this quest has succeeded
  std::string until;                // and until he has taken this one
  std::vector<std::string> unless;  // but not while these steps need them elsewhere, nor before his next visit
  Ref<QuestRuntime::Quest> offers;  // or as long as he could take this one and has not
  bool stays = false;               // nobody vanishes before the survivor's eyes
  bool leads = false;               // a mark: not to a step while what has led to it has come undone

  FIELDS(during, after, until, unless, offers, stays, leads)

 private:
  void OnMessage(const QuestRuntime::Message&) override;
  void show(bool shown);
  void seeWhoIsNeeded();
  std::vector<std::string> activeSteps() const;

  bool isElsewhere_ = false;
  bool isShown_ = false;
  std::vector<std::string> shownDuring_;  // of its steps
  std::vector<Ref<Object>> leftToScripts_;
};

// What somebody wants to be handed during a step.
struct StoryWish {
  std::string step;
  std::vector<ItemSet> items;

  FIELDS(step, items)
};

// Somebody to talk to. The quests hear "NPC_PLAYER_INTERACTED" with his name. Where none of them answers, he asks for
// what he waits for, and they hear "HandedOver"; or he offers what his `QuestGiver` has, or has a word of his own.
class StoryPerson : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  std::string npcName;
  std::vector<StoryWish> wishes;
  std::string speaksAs;                 // who the player sees speaking, if that has another name
  std::vector<std::string> smallTalk;   // terms, one after the other
  std::vector<std::string> afterwards;  // those that take its place once the story has been told
  bool turnsRound = true;

  FIELDS(npcName, speaksAs, wishes, smallTalk, afterwards, turnsRound)

 private:
  bool offerErrand();

  int said_ = 0;
};

// The fight of a step. It begins when the survivor is near, unless those of last time are still there. The quests hear
// its `QuestName` with "Begins" and "Won".
class StoryFight : public QuestSpawn {
 public:
  // Whether one is going on here, or can begin near him. What chance brings keeps away until it is won.
  static bool isAnyDue();

  void onStart() override { start(awaitHero()); }

  std::string step;
  float reach = 9;

  FIELDS(step, reach)

 private:
  // Each has a place of his own, as long as there are enough.
  const Object* placeOfNext() const override {
    return SpawnPoints[static_cast<size_t>(spawnedCount) % SpawnPoints.size()];
  }
  Routine awaitHero();
  bool isHeroWithin(float metres) const;
  bool isHeroInReach() const;
  bool isAnyAlive() const;
  std::string victory() const { return QuestName + ":Won"; }
  void oweVictory(EnemyCharacterController& fallen);

  bool isOfLastTime_ = false;  // its step had begun before this visit
  bool isWon_ = false;         // on this visit
};
