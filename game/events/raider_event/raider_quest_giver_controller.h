#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/names/raid_factions.h"
#include "game/core/scene_name.h"
#include "game/inventory/items/item_name.h"

namespace QuestRuntime {
class Quest;
}

namespace RaiderEventSystem {

// One kind of task that raiders set, and the gold that spares him it.
struct RaiderQuestData {
  Ref<QuestRuntime::Quest> quest;
  int amountGoldSkip = 0;

  FIELDS(quest, amountGoldSkip)
};

// To kill in a place.
struct RaiderQuestData_Killing : RaiderQuestData {
  std::vector<SceneName> resourcesLocations;
  std::vector<SceneName> staticLocations;  // only once he has been there

  FIELDS(resourcesLocations, staticLocations)
};

struct ItemsSetData {
  ItemName item{};
  int minCount = 1;
  int maxCount = 1;

  FIELDS(item, minCount, maxCount)
};

// To make something, or to bring it.
struct RaiderQuestData_Item : RaiderQuestData {
  std::vector<ItemsSetData> itemSets;

  FIELDS(itemSets)
};

struct ItemPack {
  int itemId = 0;
  int count = 0;
};

// Puts the quests of a deal with the raiders into the journal, each with a place or a thing drawn for it, and takes
// them out again.
class RaiderQuestGiverController : public Component {
 public:
  using Quest = QuestRuntime::Quest;

  static inline PerRun<Ref<RaiderQuestGiverController>> Instance;

  // The quest that leads through the whole deal.
  void GiveMainQuest();
  void DeleteMainQuest();
  void SetTimerForMainQuest(int seconds);
  void SendMessage_GiveQuest() { tellMainQuest("GiveQuest"); }
  void SendMessage_GiveCoordinates();
  void SendMessage_EnterOnRobberyLocation() { tellMainQuest("EnterOnRobberyLocation"); }
  void SendMessage_ShareWithRaiders() { tellMainQuest("ShareWithRaiders"); }
  void StartQuestHow(RaidFactions faction);

  // Their tasks.
  void GiveQuest_Killing(const RaiderQuestData_Killing& data);
  void GiveQuest_Item(const RaiderQuestData_Item& data);
  void DeleteRaidQuests();
  bool AreActiveQuests() const;
  bool IsRaiderQuest(std::string_view idQuest) const { return dataOf(idQuest); }
  int GetAmountSkipFor(std::string_view idQuest) const;  // in gold; 0 for any other quest
  SceneName GetSceneKillingQuest() const;
  bool IsActiveQuest_FindAndBring() const;
  ItemPack GetItemPack_FindAndBring() const;
  void CompleteQuestFindAndBring();  // he has handed the things over

  void OnLocalize();  // writes the names of places and things anew

  void onCreate() override { Instance = this; }
  void onStart() override { OnLocalize(); }

  Ref<Quest> mainQuest;
  RaiderQuestData_Killing questsData_Killing, questsData_Killing_Dop1, questsData_Killing_Dop2;
  RaiderQuestData_Item questsData_Crafting, questsData_FindAndBring;

  FIELDS(mainQuest, questsData_Killing, questsData_Killing_Dop1, questsData_Killing_Dop2, questsData_Crafting,
         questsData_FindAndBring)

 private:
  static Quest& AddedQuestHowProcedure(const Quest& questBase);
  const RaiderQuestData* dataOf(std::string_view idQuest) const;
  std::vector<Quest*> tasksInJournal() const;
  void tellMainQuest(const char* step);
};

// Stands on their chief, who speaks when he is spoken to.
class RaiderQuestGiver_OnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;
};

}  // namespace RaiderEventSystem
