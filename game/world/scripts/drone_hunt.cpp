/*
 * Takes a fallen drone through its stages, first from the quest's counter and then from messages.
 * onStart reads the counter once, and showStage puts the matching objects in place after a delay.
 * From then on OnMessage drives the scene: a used screwdriver leads to a draw, which answers the
 * quests and shows the place for mending or for taking apart. Only onStart and allowScrewdriver
 * write questState, so it doesn't follow the later stages.
 */
#include "game/world/scripts/drone_hunt.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/quest.h"

REGISTER(DroneHunt_Controller)

namespace {

constexpr const char* kMessages[] = {"ScrewdriverFined",  QuestMessages::kScrewdriverUsed, "EnableRepairDrone",
                                     "EnableBrokenDrone", QuestMessages::kDroneRepaired,   QuestMessages::kDroneBroken};
constexpr float kSecondsUntilStageShows = 2;
constexpr float kSecondsUntilOutcome = 1;

void play(const Object* drone, std::string_view state) {
  if (auto* animator = drone ? drone->find<Animator>() : nullptr) animator->play(state);
}

Tier survivorTier() {
  return GameManager::Instance ? GameManager::Instance->Tier() : Tier{};
}

}  // namespace

void DroneHunt_Controller::onStart() {
  for (const char* message : kMessages) listen(this, message);
  const QuestRuntime::Quest* quest = playerQuest(questID);
  const QuestRuntime::Counter* stage = quest ? quest->counter("QuestState") : nullptr;
  // Messages are already heard by now, so without the quest or its counter the scene still answers
  // them from Fallen.
  if (!stage) return;
  // The counter's number is the stage itself, so the order of Stage must match the quest's
  // counting: 0 is Fallen, 4 is BeyondRepair. A number above 6 fits no case in showStage and shows
  // nothing.
  questState = static_cast<Stage>(stage->value());
  callLater(this, &DroneHunt_Controller::showStage, kSecondsUntilStageShows);
}

void DroneHunt_Controller::onDisable() {
  HeroArea::onDisable();
  unlisten(this);
}

void DroneHunt_Controller::heroEntered() {
  tellQuests(this, "Found:Cargo");
  tellQuests(this, "CargoFound:" + questID);
}

void DroneHunt_Controller::showStage() {
  switch (questState) {
    case Stage::Fallen:
      return;
    case Stage::ScrewdriverFound:
      return allowScrewdriver();
    case Stage::Mendable:
      return EnableRepairDrone();
    case Stage::FlownOff:
      return setShown(DroneObject, false);
    case Stage::BeyondRepair:
      return setShown(BrokenObject, true);
    case Stage::TakenApart:
      return showParts();
    case Stage::ChestBrought:
      return setShown({DroneParts, ChestObject}, true);
  }
}

void DroneHunt_Controller::OnMessage(const QuestRuntime::Message& message) {
  const std::string& news = message.text;
  // Heeded once, since allowScrewdriver moves the stage on.
  if (news == "ScrewdriverFined" && questState == Stage::Fallen) allowScrewdriver();
  if (news == QuestMessages::kScrewdriverUsed)
    callLater(this, &DroneHunt_Controller::drawOutcome, kSecondsUntilOutcome);
  if (news == "EnableRepairDrone") EnableRepairDrone();
  if (news == "EnableBrokenDrone") setShown(BrokenObject, true);
  if (news == QuestMessages::kDroneRepaired) play(DroneObject, "RepairedDroneFly");
  if (news == QuestMessages::kDroneBroken) takeApart();
}

void DroneHunt_Controller::allowScrewdriver() {
  questState = Stage::ScrewdriverFound;
  if (auto* drone = DroneObject ? DroneObject->find<InteractionObject>() : nullptr) drone->canInteract = true;
}

void DroneHunt_Controller::drawOutcome() {
  // A tier without an entry keeps the default of 50; if one is listed twice, the last entry
  // counts.
  int beyondRepair = TierProb().prob;
  for (const TierProb& entry : TierProbs) {
    if (entry.tier == survivorTier()) beyondRepair = entry.prob;
  }
  // With 50 percent, a throw of 70 goes to FirstVariant, and one of 20 goes on to the parts.
  if (dice().below(0, 100) > beyondRepair) return FirstVariant();
  tellQuests(this, "DeconstructDrone");
  setShown(BrokenObject, true);
}

void DroneHunt_Controller::FirstVariant() {
  tellQuests(this, "RepairDroneNext");
  EnableRepairDrone();
}

void DroneHunt_Controller::EnableRepairDrone() {
  setShown(RepairObject, true);
}

void DroneHunt_Controller::takeApart() {
  // Loot is made here and not in showParts, because showStage also calls that one for a survivor
  // who comes back, and the parts would be filled again.
  showParts();
  auto* parts = DroneParts ? DroneParts->find<ContainerObject>() : nullptr;
  if (!parts) return;
  parts->generateLoot();
  parts->Save();
}

void DroneHunt_Controller::showParts() {
  setShown({DroneParts, MrSDrone}, true);
  play(MrSDrone, "MrSDroneFly");
}

void DroneHunt_Controller::EnableChest() {
  auto* generator = ChestObject ? ChestObject->find<InventoryItemPercentageLootGenerator>() : nullptr;
  if (!generator) return;
  // Chosen before the loot is made, as the generator draws from these settings. Without Loot it
  // keeps its own.
  if (Loot) generator->GeneratorSettings = Loot->tableFor(survivorTier());
  ChestObject->setActive(true);
  generator->GenerateLoot();
  if (auto* chest = ChestObject->find<ContainerObject>()) chest->Save();
  tellQuests(this, "ChestReady");
}
