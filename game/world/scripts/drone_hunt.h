#pragma once

#include "game/core/interaction/hero_area.h"
#include "game/core/names/tier.h"
#include "quest_runtime/messages.h"

class LootLevelDependingSettings;

// The place where a drone has fallen. With a screwdriver it turns out to be mendable, and flies off, or good for parts
// only, and then a cargo drone brings a chest. The quest counts the stages; this shows them.
class DroneHunt_Controller : public HeroArea, public QuestRuntime::MessageListener {
 public:
  // How often the drone is beyond repair for a survivor of that tier, in percent.
  struct TierProb {
    Tier tier{};
    int prob = 50;

    FIELDS(tier, prob)
  };

  void OnMessage(const QuestRuntime::Message& message) override;
  void FirstVariant();
  void EnableChest();
  void EnableRepairDrone();

  void onStart() override;
  void onDisable() override;

  std::vector<TierProb> TierProbs;
  Ref<Object> DroneObject;
  Ref<Object> ChestObject;
  Ref<LootLevelDependingSettings> Loot;
  Ref<Object> RepairObject;  // where it is mended
  Ref<Object> BrokenObject;  // where it is taken apart
  Ref<Object> MrSDrone;      // the cargo drone
  Ref<Object> DroneParts;
  std::string questID = "Event_DroneHunt";

  FIELDS(TierProbs, DroneObject, ChestObject, Loot, RepairObject, BrokenObject, MrSDrone, DroneParts, questID)
  OPERATIONS(FirstVariant, EnableChest, EnableRepairDrone)

 protected:
  void heroEntered() override;

 private:
  enum class Stage { Fallen, ScrewdriverFound, Mendable, FlownOff, BeyondRepair, TakenApart, ChestBrought };

  void showStage();
  void allowScrewdriver();
  void drawOutcome();
  void takeApart();
  void showParts();

  Stage questState = Stage::Fallen;
};
