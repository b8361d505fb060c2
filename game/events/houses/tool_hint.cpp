/*
 * Answers what happens around breakable walls. TriggerMessage lays a round area about a wall, and
 * when the hero enters it without being able to work on that wall, it shows a hint and raises
 * OnMessageShow, which MessageFlag counts. The other two components listen to RaidBuildingObject
 * while they are enabled: one shuts down a conversation and drops its saved state when a building
 * piece is destroyed, the other notes in the save that the raid on the current neighbour has
 * begun.
 */
#include "game/events/houses/tool_hint.h"

#include "engine/localisation/localisation.h"
#include "engine/physics/collider.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/the_hero.h"
#include "game/events/houses/raid_building_object.h"
#include "game/global_map/classic/classic_values.h"
#include "game/ui/hud/status.h"
#include "game/world/interaction/npc_interaction_object.h"

REGISTER(TriggerMessage)
REGISTER(MessageFlag)
REGISTER(RemoveObjectByEventBehaviour)
REGISTER(RaidFlag)

namespace {

constexpr const char* kToolIsNeeded = "Raiders/Message_NeeddedAxeorVizudoz";
constexpr StoredValue<int> kTimesTold{"NumberMessagesVizudoz"};

}  // namespace

void TriggerMessage::onStart() {
  if (!AnothersObject) AnothersObject = object().find<RaidBuildingObject>();
  if (!AnothersObject) return;
  auto& area = object().add<SphereCollider>();
  area.isArea = true;
  area.radius = ColliderRadius;
}

void TriggerMessage::onAreaEnter(Collider& other) {
  // The wall is checked at each entry, since it may have been broken after the area was laid.
  if (!isHero(other) || !AnothersObject || AnothersObject->IsBroken()) return;
  if (PlayerMainCharacterController::Instance->CanInteract(AnothersObject.get())) return;
  if (Status::Instance) Status::Instance->AddQuestMessage(localisation().textOrTerm(kToolIsNeeded));
  OnMessageShow();
}

void MessageFlag::OnMessageShow() {
  // exchange hands back the old flag, so only the first hint in this component's life counts:
  // three hints take a stored 4 to 5, not to 7.
  if (!std::exchange(_showFlag, true)) kTimesTold.set(cappedSum(kTimesTold.get(), 1));
}

void RemoveObjectByEventBehaviour::onEnable() {
  RaidBuildingObject::BuildingDestroyed.add(this, &RemoveObjectByEventBehaviour::goDead);
}

void RemoveObjectByEventBehaviour::onDisable() {
  RaidBuildingObject::BuildingDestroyed.remove(this);
}

void RemoveObjectByEventBehaviour::goDead() {
  if (auto* saving = object().find<LocationSavingObject>()) saving->RemoveSavedState();
  if (auto* talk = object().find<NPC_InteractionObject>()) talk->canInteract = false;
  if (auto* area = object().findBelow<SphereCollider>()) area->setEnabled(false);
}

void RaidFlag::onEnable() {
  RaidBuildingObject::OnHit.add(this, [] { SetFlag(); });
}

void RaidFlag::onDisable() {
  RaidBuildingObject::OnHit.remove(this);
}

void RaidFlag::SetFlag() {
  const std::string& owner = GameManager::Instance->CurrentNeighbor;
  // Written once for each owner; later strokes find the key and leave the save alone.
  if (!Classic::kRaidHasBegun.exists(owner)) Classic::kRaidHasBegun.set(owner, true);
}
