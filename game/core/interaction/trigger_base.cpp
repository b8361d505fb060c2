/*
 * Lets one thing in the world be in use at a time: `activeTrigger` names it, and using a second
 * one first closes the first. The sphere of a range handler keeps the list of survivors inside and
 * tells its trigger when that changes. The trigger may then be used at once or by a later call.
 * Both ways lead to the virtual `Use` and `UnUse`, which change `activeTrigger` before they call
 * the callbacks on the same object.
 */
#include "game/core/interaction/trigger_base.h"

#include <algorithm>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/core/game_manager.h"
#include "game/core/player/the_hero.h"
#include "game/core/windows/input_manager.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(Framework::General::TriggerBase)
REGISTER(Framework::General::TriggerRangeHandler)

namespace Framework::General {

namespace {

PerRun<Ref<TriggerBase>> activeTrigger;

// The survivor's body comes with each scene; what he carries is his all the same.
Player* playerOf(const Collider& other) {
  // A collider with no `Player` above it still counts when it is the hero's body; the current
  // player then stands for it.
  if (auto* own = other.object().findAbove<Player>()) return own;
  return isHero(other) ? PlayerManager::currentPlayer() : nullptr;
}

}  // namespace

TriggerBase* TriggerBase::active() {
  return activeTrigger;
}

bool TriggerBase::inRange() const {
  // Either source is enough: the flag, or the handler's own list. A null current player is never
  // found in that list.
  return inRange_ || (rangeHandler && rangeHandler->IsPlayerInRange(PlayerManager::currentPlayer()));
}

void TriggerBase::Use() {
  Use(PlayerManager::currentPlayer());
}

void TriggerBase::UseFromHere() {
  // `CanUse` asks `inRange()`, so the flag is raised for this one call and then put back as it
  // was.
  const bool wasInRange = std::exchange(inRange_, true);
  Use();
  inRange_ = wasInRange;
}

void TriggerBase::UnUse() {
  UnUse(PlayerManager::currentPlayer());
}

void TriggerBase::Toggle() {
  isUsed() ? UnUse() : Use();
}

bool TriggerBase::CanUse(Player*) const {
  // What the dead put away would lie in their dropped bag as well.
  if (GameManager::DoRestartHeroAfterDeath()) return false;
  // A trigger already in use isn't asked about input, so a repeated `Use` gets past this and
  // answers true.
  return isRunning() && inRange() && (isUsed() || InputManager::CanReceiveUIInput(object()));
}

bool TriggerBase::CanUnUse(Player*) const {
  return isUsed();
}

std::vector<ITriggerCallbacks*> TriggerBase::callbacks() const {
  std::vector<ITriggerCallbacks*> all;
  for (Component* component : object().components()) {
    if (auto* callback = dynamic_cast<ITriggerCallbacks*>(component)) all.push_back(callback);
  }
  return all;
}

bool TriggerBase::Use(Player* player) {
  if (!CanUse(player)) return false;
  if (isUsed()) return true;
  // The old trigger must go while `activeTrigger` still names it, because its `CanUnUse` asks
  // `isUsed()`.
  if (activeTrigger) activeTrigger->UnUse(player);
  activeTrigger = this;
  for (ITriggerCallbacks* callback : callbacks()) callback->OnTriggerUsed(player);
  return true;
}

bool TriggerBase::UnUse(Player* player) {
  if (!CanUnUse(player)) return false;
  // Emptied before the callbacks run: one that calls `UnUse` again is refused instead of going
  // round in circles.
  activeTrigger = nullptr;
  for (ITriggerCallbacks* callback : callbacks()) callback->OnTriggerUnUsed(player);
  return true;
}

void TriggerBase::NotifyCameInRange(Player* player) {
  inRange_ = true;
  if (useWhenPlayerComesInRange) Use(player);
}

void TriggerBase::NotifyWentOutOfRange(Player* player) {
  UnUse(player);
  inRange_ = false;
}

// What is gone or hidden can't stay open.
void TriggerBase::onDisable() {
  UnUse();
}

void TriggerRangeHandler::onCreate() {
  trigger_ = object().findAbove<TriggerBase>(Inactive::Include);
  if (!object().find<Body>()) object().add<Body>().isKinematic = true;
  auto* area = object().find<SphereCollider>();
  if (!area) area = &object().add<SphereCollider>();
  area->isArea = true;
  area->radius = useRange;
}

void TriggerRangeHandler::SetUseRange(float metres) {
  useRange = metres;
  auto* area = object().find<SphereCollider>();
  if (!area) return;
  area->radius = metres;
  area->onFieldsWritten();
}

bool TriggerRangeHandler::IsPlayerInRange(const Player* player) const {
  return player && std::count(playersInRange_.begin(), playersInRange_.end(), player);
}

void TriggerRangeHandler::Tell(void (IRangeListener::*change)()) const {
  for (const Object* above = &object(); above; above = above->parent()) {
    // Walks a copy, so a listener that adds a component doesn't upset the loop.
    for (Component* component : std::vector(above->components())) {
      if (auto* listener = dynamic_cast<IRangeListener*>(component)) (listener->*change)();
    }
  }
}

void TriggerRangeHandler::onAreaEnter(Collider& other) {
  auto* player = playerOf(other);
  // Several colliders can lead to the same survivor; he is listed and announced once.
  if (!player || IsPlayerInRange(player)) return;
  playersInRange_.emplace_back(player);
  if (trigger_) trigger_->NotifyCameInRange(player);
  PlayerIsInRange();
  Tell(&IRangeListener::PlayerIsInRange);
}

void TriggerRangeHandler::onAreaExit(Collider& other) {
  auto* player = playerOf(other);
  if (!player || !IsPlayerInRange(player)) return;
  std::erase(playersInRange_, player);
  if (trigger_) trigger_->NotifyWentOutOfRange(player);
  PlayerIsOutRange();
  Tell(&IRangeListener::PlayerIsOutRange);
}

}  // namespace Framework::General
