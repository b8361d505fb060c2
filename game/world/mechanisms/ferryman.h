#pragma once

#include "game/core/names/short_names.h"
#include "game/core/saving/stored_value.h"
#include "game/core/scene_name.h"
#include "game/inventory/items/item_name.h"
#include "game/world/interaction/station_objects.h"
#include "quest_runtime/messages.h"

namespace QuestRuntime {
class Quest;
}

// So many of an item, as a quest asks for them.
struct ItemSetup {
  ItemName itemName{};
  int count = 0;

  FIELDS(itemName, count)
};

// Johnny, who has a boat. For four loads of supplies he takes the survivor across some times; the way back from the
// island he never refuses.
class JohnnyFork2WayObject : public StationObject, public QuestRuntime::MessageListener {
 public:
  static constexpr int MaxCountTravel = 6;
  static constexpr StoredValue<int> kTripsLeft{"JohnnyBoat2WayTravel"};
  static constexpr StoredValue<bool> kIsAboard{"JohnnyBoat2WayAboard"};  // until the survivor is put ashore

  JohnnyFork2WayObject() : StationObject(Kind::Person) {}

  void GiveAdditionalQuests();  // draws what each of the loads is to be
  void OnMessage(const QuestRuntime::Message& message) override;

  void onCreate() override;

  SceneName SceneNameTo = SceneName::Second_Isle_Smugglers_bay;
  std::vector<Ref<QuestRuntime::Quest>> quests;  // for the supplies
  std::vector<ItemSetup> quest01ItemsList;
  std::vector<ItemSetup> quest02ItemsList;  // also for the third
  std::vector<ItemSetup> quest04ItemsList;
  std::vector<SceneName> sceneNamesList;  // where the first and the fourth load may lie
  std::string redButtonIcon;
  std::string greenButtonIcon;

  FIELDS(SceneNameTo, quests, quest01ItemsList, quest02ItemsList, quest04ItemsList, sceneNamesList, redButtonIcon,
         greenButtonIcon)
  OPERATIONS(GiveAdditionalQuests)

 protected:
  void use() override;

 private:
  void giveFerryQuest();
  void checkSupplies();
  bool payWithTrips();  // once all loads are there
  bool offerHandIn(const QuestRuntime::Quest& load);
  void askForTravel(bool isFirstAsk);
  void depart();

  bool flagSaved = false;  // they are on their way
};
