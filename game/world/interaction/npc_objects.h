#pragma once

#include "game/inventory/items/quest_deal_item_base.h"
#include "game/world/interaction/station_objects.h"

class FollowerCharacterController;
class TraderQuestsGiverBaseController;

// A follower, to whom the survivor hands things, whom he brings back to life, or who has something to say.
class NPC_FollowerInteractable : public StationObject {
 public:
  NPC_FollowerInteractable() : StationObject(Kind::Person) {}

  void DisableInteraction();

  void onCreate() override;

  Ref<FollowerCharacterController> characterController;  // that of the parent, if left out
  std::vector<QuestDealItemBase> ReanimateItemsList;
  std::vector<std::string> noTasksDialogueItems;

  FIELDS(characterController, ReanimateItemsList, noTasksDialogueItems)
  OPERATIONS(DisableInteraction)

 protected:
  void use() override;

 private:
  void lookAfter(FollowerCharacterController& follower);
  void talkTo(FollowerCharacterController& follower);
};

// A trader with errands: he takes what he has asked for, or has a new one, up to a limit for some days.
class TraderQuestGiverObject : public StationObject {
 public:
  void ChekQuestTask();
  // Shortens a pause that is longer than so many days to half of them.
  void FixedTimer(float waitingTime);

  std::string traderKey;  // with which his stored values begin

  FIELDS(traderKey)
  OPERATIONS(ChekQuestTask, FixedTimer)

 protected:
  TraderQuestGiverObject(std::string key, std::string alerts);
  virtual TraderQuestsGiverBaseController* giver() const = 0;
  void use() override { ChekQuestTask(); }

 private:
  void askForErrand(TraderQuestsGiverBaseController& trader);

  std::string alerts_;  // with which the terms of his excuses begin
};

// The adventurer, as somebody who has errands to give.
class AdveturerQuestGiverObject : public TraderQuestGiverObject {
 public:
  static inline PerRun<Ref<AdveturerQuestGiverObject>> Instance;

  AdveturerQuestGiverObject() : TraderQuestGiverObject("Adveturer", "Trader/Alert/") {}

  void onCreate() override;

 protected:
  TraderQuestsGiverBaseController* giver() const override;
};

// Larson, likewise.
class LarsonQuestGiverObject : public TraderQuestGiverObject {
 public:
  LarsonQuestGiverObject() : TraderQuestGiverObject("Larson", "Larson/Alert/") {}

 protected:
  TraderQuestsGiverBaseController* giver() const override;
};

// The raider who speaks for his camp.
class RaiderObject : public StationObject {
 public:
  RaiderObject() : StationObject(Kind::Person) {}

  void IdleCompleted() {}  // his clips call it

  OPERATIONS(IdleCompleted)

 protected:
  void use() override;
};

// Any other raider: he sends the survivor to his boss.
class TalkRaiderObject : public StationObject {
 public:
  TalkRaiderObject() : StationObject(Kind::Person) {}

 protected:
  void use() override;
};
