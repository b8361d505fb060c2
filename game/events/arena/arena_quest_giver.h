#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/scene_name.h"

namespace QuestRuntime {
class Database;
class Quest;
}  // namespace QuestRuntime

namespace Arena {

// A quest to kill somewhere, and where that may be.
struct KillingQuestData {
  Ref<QuestRuntime::Quest> quest;
  std::vector<SceneName> staticLocations;  // only those that the survivor has been to
  std::vector<SceneName> resourcesLocations;

  FIELDS(quest, staticLocations, resourcesLocations)
};

// Hands out the quests by which the survivor earns his entry: the main one leads to the first, the side one to every
// later one, and both want the killing quest done.
class ArenaQuestGiverController : public Component {
 public:
  using Quest = QuestRuntime::Quest;

  static constexpr const char* MESSAGE_MAIN = "ArenaMain";
  static constexpr const char* PARAMETR_QUESTS_COMPLETED = "QuestsCompleted";
  static constexpr const char* PARAMETR_GIVE_QUEST = "GiveQuest";
  static constexpr const char* kWayBack = "GoBackToJohnny";  // the last step of a killing quest

  static int GetAmountSkipFor(const std::string& idQuest);  // in gold; 0 where it can't be skipped

  void GiveQuests(const std::string& arenaIndex);
  void DeleteQuests();  // all of this arena but the main one
  void DeleteMainQuest();
  void GiveMainQuest();
  void GiveQuest_Killing(const KillingQuestData& data);
  void SendMessage_GiveQuest(const std::string& arenaIndex);
  void SendMessage_QuestsCompleted(const std::string& arenaIndex);
  void OnLocalize();

  std::vector<Quest*> GetActiveQuestOf(const Quest& quest) const;
  SceneName GetSceneKillingQuest() const;
  bool AreActiveQuests() const;  // beside the two main ones
  std::string GetMainQuestID() const;
  std::string GetMainSideQuestID() const;
  std::string GetKillingQuestID() const;

  void onCreate() override;

  Ref<Quest> mainQuest, mainQuestSide;
  Ref<QuestRuntime::Database> questDatabase;
  std::string iconResourcesForQuestJournal;
  KillingQuestData questsData_Killing;

  FIELDS(mainQuest, mainQuestSide, questDatabase, iconResourcesForQuestJournal, questsData_Killing)

 private:
  static Quest* AddedQuestHowProcedure(const Quest* questBase);
  std::vector<SceneName> placesFor(const KillingQuestData& data) const;
  void oweNews(const std::string& message);
};

// On the smuggler. The arena decides what he has to say.
class ArenaQuestGiver_OnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;
};

}  // namespace Arena

// On the map: points the way back to an arena once its entry is earned.
class ArenaMapArrowController : public Component {
 public:
  void onStart() override;

  std::string MainQuestID, ClearQuestID;
  Ref<Object> Arrow;

  FIELDS(MainQuestID, ClearQuestID, Arrow)
};
