#pragma once

#include <string>

#include "game/core/saving/stored_value.h"
#include "game/global_map/timed/timed_places.h"
#include "quest_runtime/messages.h"

// The cargo ship, which runs aground somewhere when a quest says so: "ShowLocation:FieldLaboratory:600".
class CargoShipManager : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr int QuestLocationTimeLife = 1800;

  void Init();  // once for each opening of the map
  // It is there for at least that many seconds from now; without a timer until further notice.
  void CreateOrUpdateLocation(int locationTimeLife, bool disableTimer);
  void OnMessage(const QuestRuntime::Message& message) override;

  GlobalMap::Positions Locations;
  Ref<GlobalMap::BaseLocation> secondIslandLocation;  // once the bridge is repaired

  FIELDS(Locations, secondIslandLocation)

 private:
  GlobalMap::BaseLocation& position() const;

  bool isInit_ = false;
};

// The Salty Witch, a ship of traders. Once the survivor has heard of her she lies at a shore for two hours, is away for
// one, and comes to another shore with new goods. A quest can call her: "ShowLocation:SaltyWitch:600".
class SaltyWitchManager : public Component, public QuestRuntime::MessageListener {
 public:
  static constexpr StoredValue<int> kEnd{"SaltyWitchDeathTime"};  // of her stay
  static constexpr int DEATH_DELAY = 7200;
  static constexpr int ENABLE_DELAY = 3600;
  static constexpr int QUEST_LOCATION_TIMELIFE = 1800;

  void Init();
  void OnMessage(const QuestRuntime::Message& message) override;

  void onEnable() override;

  std::string idQuestOpeningLocation;
  GlobalMap::Positions Locations;
  Ref<GlobalMap::BaseLocation> secondIslandLocation;

  FIELDS(idQuestOpeningLocation, Locations, secondIslandLocation)

 private:
  Routine EnableLockDelay(int delay, int lifeTime);
  GlobalMap::BaseLocation& position() const;

  bool isInit_ = false;
  std::optional<QuestRuntime::Message> early_;  // quests know of the map before its places have come up
  RoutineHandle coming_;
};
