#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/core/scene_name.h"
#include "game/inventory/items/item_name.h"

class Scene;
namespace QuestRuntime {
class Database;
class Quest;
}  // namespace QuestRuntime

// One kind of errand: its quest, and the places and things from which it is drawn.
struct TraderQuestConfig {
  std::string questID;
  std::vector<SceneName> nameSceneArray;
  std::vector<ItemName> itemNameArray;
  std::string startAfterQuestID;  // not before the journal holds this one
  bool isStartingQuest = false;

  FIELDS(questID, nameSceneArray, itemNameArray, startAfterQuestID, isStartingQuest)
};

// A trader who asks for one thing that lies in some location, one errand at a time. Place, thing and deadline are tags
// of the quest. The pause between errands is stored here, and minded by the `TraderQuestGiverObject` that is spoken to.
class TraderQuestsGiverBaseController : public Component {
 public:
  using Quest = QuestRuntime::Quest;

  Quest* errand() const;                 // the one that runs
  Quest* GetCurrentTraderQuest() const;  // for which he wants something now
  bool QuestExist() const { return GetCurrentTraderQuest() != nullptr; }
  int GetCurrentItemID() const;  // −1 while he waits for nothing
  bool IsFoundQuestItem(uint32_t item) const;

  void OpenTaskWnd();  // a new errand, unless one runs
  void GenerateQuest();
  void OpenDialogWnd(const std::string& key) const;
  void OnLocalize();  // names the place and the thing of his errands anew

  void onCreate() override;

  std::string questGiverID = "Adventurer";  // with which his stored values begin
  Ref<QuestRuntime::Database> questDatabase;
  std::vector<TraderQuestConfig> questsList;
  int questLifeHours = 1;
  double questNext = 0.5;          // days until he has a new round of errands
  std::string idQuestHelpStarted;  // while this quest runs, he gives his starting quests in turn

  FIELDS(questGiverID, questDatabase, questsList, questLifeHours, questNext, idQuestHelpStarted)

 private:
  const TraderQuestConfig* takeStartingQuest() const;
  const TraderQuestConfig* drawQuest() const;
  void describe(Quest& errand, const TraderQuestConfig& config) const;
  void onSceneLoaded(Scene&);
  void OnAddQuestItem(const std::vector<Ref<InventoryItemBase>>& items, uint32_t amount, bool camefromcollection);
};

// Jill's errands.
class AdventurerGiverController : public TraderQuestsGiverBaseController {
 public:
  static inline PerRun<Ref<AdventurerGiverController>> Instance;

  void onCreate() override;
};

// Larson's errands.
class LarsonGiverController : public TraderQuestsGiverBaseController {
 public:
  static inline PerRun<Ref<LarsonGiverController>> Instance;

  void onCreate() override;
};
