#include <algorithm>
#include <ranges>

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/platform/device.h"
#include "game/building/building_assistant.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/enemies/fauna_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/interaction/interaction_object.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_settings.h"
#include "game/quests/tracker/mark_on_use_button.h"
#include "game/ui/hud/status.h"
#include "game/world/resource_controller.h"
#include "game/world/traps/requirement_triggers.h"

// Whom the attack button and what the use button are for, and auto mode, which presses them by itself.

using State = BaseMovementController::CharacterState;

namespace {

constexpr float kEnemyRange = 7.5f;
constexpr float kThingRange = 10;
constexpr float kAutoRange = 500;
constexpr float kLongestWayToHunter = 12;  // auto mode leaves its work for a hunter who is nearer
constexpr double kSecondsOutOfReach = 1;   // until the way to a thing is searched again
constexpr float kLongestChase = 4;
constexpr double kSecondsAfterVainChase = 90;
constexpr float kStepAside = 0.5f;
constexpr float kExitToGround = 6;

void mark(ResourceController* marker, bool on) {
  if (marker && marker->isActiveMark != on) marker->Marked(on);
}

// Walls are round him, and a door that only he opens.
bool isShutIn(Vector3 place, int areas) {
  const auto isCutOff = [&](const LocationExit* exit) {
    const auto ground = navigation().nearest(exit->object().position(), kExitToGround, areas);
    return ground && wayLength(place, *ground, areas) == kUnreachable;
  };
  const auto exits = findEvery<LocationExit>();
  return !exits.empty() && std::ranges::all_of(exits, isCutOff);
}

// By himself he gathers; he opens, breaks and switches nothing, and he takes no rest.
bool isGathered(const InteractionObject& thing) {
  using enum InteractionType;
  const InteractionType type = thing.interactionType;
  return !thing.IgnoreAuto() && (type == PickUp || type == Mining || type == Felling || type == Throw);
}

}  // namespace

void PlayerMainCharacterController::FindClosestTargets() {
  const LocationSettings* location = LocationSettings::Instance;
  if (!location || (LocationLoader::Instance && LocationLoader::Instance->IsWorked())) return candidates_.clear();
  std::erase_if(outOfReach_, [](const auto& entry) { return entry.second < time().now(); });
  // His last blow goes where it was aimed, and the work that he has begun or set out for stays his.
  if (!is(State::Attacking) || AttackFlag) chooseEnemy(*location);
  const bool atWork = is(State::Interacting) && InteractionFlag;
  if (!atWork && (AutoFlag || (!LockInteractionTarget && !IsMovingToInteract))) chooseThing(*location);
}

void PlayerMainCharacterController::chooseEnemy(const LocationSettings& location) {
  // The nearest first. Whom nothing kills comes last: he would keep him from those with whom the fight ends. So would a
  // deer while somebody is upon him.
  const auto rankOf = [this](const BaseCharacterController& enemy) {
    const bool isPrey = HuntingEnemiesCount > 0 && dynamic_cast<const FaunaCharacterController*>(&enemy);
    return std::pair(isPrey || !enemy.canBeKilled(), enemy.DistanceToPlayer);
  };
  BaseCharacterController* before = enemyTargetCharacterController;
  BaseCharacterController* closest = nullptr;
  for (BaseCharacterController* enemy : location.EnemyBaseControllers) {
    if (!enemy || !enemy->isPathToPlayerAvailable() || enemy->isDead()) continue;
    // One press too many would take him to a barrel, and blow it up beside him.
    if (isExplosive(enemy) && gapTo(*enemy) >= currentWeaponRange) continue;
    // In the middle of a fight he turns to no barrel. Whoever means it presses anew.
    const bool isFighting = AutoFlag || AttackFlag || IsMovingToAttack;
    if (isFighting && isExplosive(enemy) && (AutoFlag || enemy != before)) continue;
    if (AutoFlag && leavesAlone(*enemy)) continue;
    const float way = enemy->DistanceToPlayer;
    if (way == 0 || way > targetSearchRange || std::ranges::count(EnemyTag, enemy->object().tag()) == 0) continue;
    if (!closest || rankOf(*enemy) < rankOf(*closest)) closest = enemy;
  }

  if (before && before != closest) mark(before->GetResourceController(), false);
  enemyTargetCharacterController = closest;
  enemyTarget = closest ? &closest->object() : nullptr;
  if (closest) mark(closest->GetResourceController(), true);

  const bool isNear = closest && closest->DistanceToPlayer < std::max(kEnemyRange, currentWeaponRange);
  if (Status::Instance) Status::Instance->ShowEnemyTargetStat(isNear ? closest : nullptr);
}

// E means the nearest thing, once each has added the metres by which it says to stand aside, a mark has taken one off,
// and what he has just heard out has added one. Auto mode goes by the true distance alone, and keeps to its goal, or he
// would waver between two that lie on either side of a wall.
float PlayerMainCharacterController::metresTo(const InteractionObject& thing) const {
  if (AutoFlag) return IsMovingToInteract && interactionObject.get() == &thing ? 0 : thing.DistanceToPlayer;
  float metres = thing.DistanceToPlayer + static_cast<float>(thing.metresAside());
  if (MarkOnUseButton::isMarked(thing)) metres -= 1;
  if (heardOut_.get() == &thing && distance(object().position(), heardFrom_) < kStepAside) metres += 1;
  return metres;
}

void PlayerMainCharacterController::chooseThing(const LocationSettings& location) {
  candidates_.clear();
  for (InteractionObject* thing : location.Interactables) {
    if (!thing) continue;
    thing->DistanceToPlayer = distance(thing->GetPosition(), object().position());
    if (!thing->canInteract || thing->DistanceToPlayer >= resourcesSearchRange || (AutoFlag && !isGathered(*thing)))
      continue;
    if (const float metres = metresTo(*thing); metres < resourcesSearchRange) candidates_.emplace_back(metres, thing);
  }
  std::ranges::sort(candidates_, {}, &Candidate::first);

  const auto chosen = std::ranges::find_if(candidates_, [this](const Candidate& one) { return canUse(*one.second); });
  InteractionObject* thing = chosen == candidates_.end() ? nullptr : chosen->second;
  if (chosenThing_ && chosenThing_ != thing) mark(chosenThing_->GetResourceController(), false);
  chosenThing_ = thing;
  interactionTarget = thing ? &thing->object() : nullptr;
  // A builder picks by himself, and a ring would mislead him.
  const bool isBuilding = BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode;
  if (thing) mark(thing->GetResourceController(), !isBuilding);
  showUseIcon(thing && thing->DistanceToPlayer <= 2 * thing->MaximumInteractionDistance ? thing : nullptr);
}

bool PlayerMainCharacterController::canUse(InteractionObject& thing) {
  if (leavesAlone(thing)) return false;
  InteractionObject::ResetInventoryCheck();
  if (!CanInteract(&thing) || !thing.CheckInventory()) return false;
  if (canWalkTo(thing)) return true;
  leaveAlone(thing, kSecondsOutOfReach);
  return false;
}

void PlayerMainCharacterController::leaveAlone(Component& target, double seconds) {
  outOfReach_.emplace_back(&target, time().now() + seconds);
}

bool PlayerMainCharacterController::leavesAlone(const Component& target) const {
  return std::ranges::any_of(outOfReach_, [&](const auto& entry) { return entry.first.get() == &target; });
}

void PlayerMainCharacterController::showUseIcon(InteractionObject* thing) {
  Status* hud = Status::Instance;
  if (!hud) return;
  const Tool tool = thing ? findTool(thing->GetRequiredInstruments()) : Tool();
  if (tool.item) {
    hud->SetInteractionIcon(tool.item->icon(), tool.item->DurabilityPercentage());
  } else {
    hud->SetInteractionIcon(thing ? thing->GetInteractionIcon() : "");
  }
}

void PlayerMainCharacterController::DeselectAllObjects() {
  LocationSettings* location = LocationSettings::Instance;
  if (!location) return;
  std::erase(location->Interactables, nullptr);
  for (InteractionObject* thing : location->Interactables) mark(thing->GetResourceController(), false);
  if (enemyTargetCharacterController) mark(enemyTargetCharacterController->GetResourceController(), false);
}

void PlayerMainCharacterController::Auto() {
  if (AutoFlag) {
    DisableAuto();
    movementController->Stop();
    StopMovingToInteractable();
    StopMovingToEnemy();
  } else if (!IsArriving && is(State::Idle)) {
    stopSneaking();
    if (interactionObject) interactionObject->BrakeInteraction();
    AutoFlag = device().staysAwake = true;
    targetSearchRange = resourcesSearchRange = kAutoRange;
  }
  if (AutoHintShown && Status::Instance && !std::exchange(AutoHintDone, true)) Status::Instance->DisableAutoHint();
}

void PlayerMainCharacterController::DisableAuto() {
  AutoFlag = AttackFlag = InteractionFlag = device().staysAwake = false;
  targetSearchRange = kEnemyRange;
  resourcesSearchRange = kThingRange;
}

void PlayerMainCharacterController::playByHimself() {
  BaseCharacterController* enemy = enemyTargetCharacterController;
  const bool isPressed =
      enemy && HuntingEnemiesCount > 0 && enemy->DistanceToPlayer < kLongestWayToHunter &&
      distance(enemy->object().position(), object().position()) < std::max(kEnemyRange, currentWeaponRange);
  if (enemy && (isPressed || !interactionTarget)) {
    goAfter(*enemy);
  } else if (interactionTarget) {
    if (!attackPrepare) Interact();
  } else if (!InteractionFlag && !AttackFlag && !is(State::Attacking) && !is(State::Interacting)) {
    movementController->Stop();
    // Rocks may still stand about, and only his pick has broken, or his bag is full.
    const bool lacksSomething = std::ranges::any_of(candidates_ | std::views::values, [this](InteractionObject* thing) {
      return !leavesAlone(*thing) && canWalkTo(*thing) && tellWhatIsLacking(*thing);
    });
    const char* term = isShutIn(object().position(), navAgent->areas) ? "EventShowMessage/Message_DoorIsShut"
                                                                      : "EventShowMessage/Message_ThatIsForNow";
    if (!lacksSomething && Status::Instance) Status::Instance->AddMessage(localisation().textOrTerm(term));
    DisableAuto();
  }
}

// A deer outruns him, and he would follow it round the place for ever.
void PlayerMainCharacterController::goAfter(BaseCharacterController& enemy) {
  const BaseMovementController* legs = enemy.MovementController();
  const bool getsAway = is(State::Moving) && legs && legs->State == State::Moving && !legs->huntsTheHero();
  if (is(State::Attacking)) secondsOfChase_ = 0;
  if (getsAway) secondsOfChase_ += time().delta();
  if (secondsOfChase_ < kLongestChase) return Attack(true, false);
  secondsOfChase_ = 0;
  leaveAlone(enemy, kSecondsAfterVainChase);
}
