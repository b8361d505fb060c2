#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/place_saving/saved.h"
#include "game/core/saving/save_item.h"
#include "quest_runtime/messages.h"

class NpcMovementController;
struct NPC_questSO;

// Somebody whom quests direct by messages that carry his name: he lies down, runs, patrols, follows, dies or is gone.
// He is there only while his quest is active.
class Quest_NpcController : public Component, public Saved<NPC_questSO>, public QuestRuntime::MessageListener {
 public:
  using Points = std::vector<std::string>;

  // The quest, his name, whether he sets off at once, and the names of the points.
  static inline PerRun<Event<const std::string&, const std::string&, bool, const Points&>> SetPatrolPointsAction;
  static void SetPatrolPointsExecuteAction(const std::string& questID, const std::string& npcName, bool startPatrolling,
                                           const Points& points) {
    SetPatrolPointsAction(questID, npcName, startPatrolling, points);
  }
  void SetPatrolPoints(const std::string& questID, const std::string& npcName, bool startPatrolling,
                       const Points& points);

  void OnMessage(const QuestRuntime::Message& message) override;
  void OnLyingNpc(bool state);
  void OnDestroyNPC(float delay);
  void OnDieNPC(float delay);

  void SaveData() { Save(); }
  void ClearSaveData();  // until he is saved again

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  std::string questID;
  std::string npcName;
  bool isDied = false;
  int itemEqupNum = 0;
  std::vector<SaveItem> lootItems;

  FIELDS(questID, npcName, isDied, itemEqupNum, lootItems)
  OPERATIONS(OnLyingNpc, OnDestroyNPC, OnDieNPC, SaveData, ClearSaveData)

 protected:
  bool walks() const override { return true; }
  void write(NPC_questSO& record) const override;
  void read(const NPC_questSO& record) override;

 private:
  void vanish();

  Ref<NpcMovementController> npcMovement;
};
