/*
 * Runs the small behaviours of things in a base: doors, piles on the floor, the carpet where the
 * hero is put, obstacles, the radio and ruins. Two door zones, one for each way, open the door
 * through open and swing, and leaving the door's area closes it through swing. Ruins go from
 * ApplyInteraction over PickupItem to a routine that removes them after a wait.
 * BuildingAssistant::Instance may be missing and is tested before each use.
 */
#include "game/building/base_scripts.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/physics/collider.h"
#include "engine/storage/stored_settings.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"

REGISTER(BuildingDoorZone)
REGISTER(BuildingDoorForwardWayController)
REGISTER(BuildingDoorBackwardWayController)
REGISTER(BuildingDoorController)
REGISTER(FloorController)
REGISTER(CarpetHeroRelocate)
REGISTER(ObstacleCellController)
REGISTER(ObstacleForBuilding)
REGISTER(ImprovedRadioController)
REGISTER(BuildingDestroyedController)
REGISTER(BuildingDestroyingController)

namespace {

constexpr const char* kForwards = "IsOpenForward";
constexpr const char* kBackwards = "IsOpenBackward";
constexpr const char* kPileKey = "pileRotation";  // of this device alone

// Null when there is no building above, when it has no item, or when that item is not ruined.
// Enabling, starting and finishing a clearance all ask here.
std::shared_ptr<BuildingItem> ruinAround(const Object& rubble) {
  const auto* building = rubble.findAbove<BuildingItemController>();
  return building && building->buildingItem && building->buildingItem->isRuined() ? building->buildingItem : nullptr;
}

}  // namespace

bool BuildingDoorZone::isOpen(const char* way) const {
  // The animator's flags are the door's only state, so the door has to carry an Animator.
  return door->find<Animator>()->flag(way);
}

void BuildingDoorZone::open(const Collider& visitor, const char* way, const char* otherWay, Sound* sound) {
  // A hero who walks through an open door also enters the zone on the other side. The test of the
  // other way keeps that zone from opening the door a second time.
  if (isHero(visitor) && !isOpen(otherWay)) swing(way, true, sound);
}

void BuildingDoorZone::swing(const char* way, bool opens, Sound* sound) {
  // Without a change there is neither movement nor sound. onAreaExit relies on this: it closes
  // both ways, and just the one that was open reacts.
  if (isOpen(way) == opens) return;
  door->find<Animator>()->setFlag(way, opens);
  // The passage object is active while the door is shut and goes when it opens.
  passageWay->setActive(!opens);

  auto* source = door->find<SoundSource>();
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(source);
  if (source) source->playOnce(sound);
}

void BuildingDoorForwardWayController::onAreaEnter(Collider& other) {
  open(other, kForwards, kBackwards, doorSoundOpen);
}

void BuildingDoorBackwardWayController::onAreaEnter(Collider& other) {
  open(other, kBackwards, kForwards, doorSoundOpen);
}

void BuildingDoorController::onAreaExit(Collider& other) {
  if (!isHero(other)) return;
  swing(kForwards, false, doorSoundClose);
  swing(kBackwards, false, doorSoundClose);
}

int FloorController::pileRotation() {
  return storedSettings().getInt(kPileKey, 0);
}

void FloorController::onStart() {
  std::vector<int> others = pilesRotation;
  // The last angle is taken out, so the piles never lie the same way twice running: with 0, 90 and
  // 180 listed and 90 stored, the choice is 0 or 180. At the first start the stored angle counts
  // as 0.
  std::erase(others, pileRotation());
  const int angle = dice().pick(others);
  storedSettings().setInt(kPileKey, angle);
  piles->setLocalRotation(Rotation::about(kUp, static_cast<float>(angle)));
}

void CarpetHeroRelocate::onStart() {
  const auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero || !BuildingAssistant::Instance || BuildingAssistant::Instance->isBuildingMode) return;
  auto* agent = hero->object().find<Agent>();
  // The agent is off while the hero is put on the carpet, and on again afterwards whatever it was
  // before.
  if (agent) agent->setEnabled(false);
  hero->object().setPosition(object().position());
  if (agent) agent->setEnabled(true);
}

void ObstacleForBuilding::onStart() {
  if (!BuildingAssistant::Instance || !go) return;
  BuildingAssistant::Instance->BuildingDataModel->changed.add(this, &ObstacleForBuilding::makeWay);
  // The event reports later changes; this call deals with what is already built.
  makeWay();
}

void ObstacleForBuilding::makeWay() {
  if (!BuildingAssistant::Instance || !go) return;
  const Cell cell = BuildingAssistant::Instance->addressOf(object().position());
  const BuildingItems& built = BuildingAssistant::Instance->BuildingDataModel->GetAllBuildingItems();
  // The object shows as long as no building's footprint covers its cell, so with nothing built it
  // is shown.
  go->setActive(
      std::none_of(built.begin(), built.end(), [&](const auto& item) { return item->footprint().covers(cell); }));
}

void ImprovedRadioController::onStart() {
  Stored::kRadioIsImproved.set(true);
}

// It may have been repaired, and have come down again.
void BuildingDestroyedController::onEnable() {
  // Set before the base class is enabled, so that the new value already holds there.
  canInteract = ruinAround(object()) != nullptr;
  InteractionObject::onEnable();
}

void BuildingDestroyedController::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  // Clearing a ruin costs the instrument no durability.
  instrumentDurabilityLoss = 0;
  PickupItem();
  // Blocks a second interaction while the routine is still waiting; onEnable decides anew.
  canInteract = false;
}

void BuildingDestroyedController::PickupItem() {
  if (ruinAround(object())) start(RemoveDestroyedObject());
}

Routine BuildingDestroyedController::RemoveDestroyedObject() {
  co_await seconds(InteractionTime);
  // Looked up again after the wait, as the building may have been repaired or removed meanwhile.
  // The shared pointer keeps the item alive during its own removal.
  const auto ruin = ruinAround(object());
  if (ruin && BuildingAssistant::Instance) BuildingAssistant::Instance->RemoveDestroyedObject(*ruin);
}

void BuildingDestroyingController::ShowDestroyedModel() {
  object().setActive(false);
  setShown(destroyedModel, true);
}
