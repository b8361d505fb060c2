#include "engine/scenery/light.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/not_built.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/world/interaction_object.h"

REGISTER(PlayerMainCharacterController)

using Hero = PlayerMainCharacterController;

void Hero::onCreate() {
  Instance = this;
  BaseCharacterController::onCreate();
  movementController = object().find<PlayerMovementController>();
}
void Hero::onStart() {
  BaseCharacterController::onStart();
}
void Hero::onEnable() {}
void Hero::onDisable() {}
void Hero::onFrame() {}
void Hero::SetStartHealth() {
  Health = StartHealth;
}
int Hero::TakeDamage(int damage, DamageType, bool, bool, float) {
  Health -= damage;
  return damage;
}
bool Hero::CanInteract(InteractionObject* thing) {
  return !thing->needsInstrument();
}
bool Hero::CanInteract(InteractionObject* thing, RequiredInstrument&) {
  return CanInteract(thing);
}
bool Hero::CanInteract(InteractionObject* thing, RequiredInstrument&, float&) {
  return CanInteract(thing);
}
bool Hero::CheckInteractionWithInstruments(const std::vector<RequiredInstrument>&, RequiredInstrument&, float&) {
  return false;
}
bool Hero::LooseInteractionDurability(InteractionObject*, int) {
  return false;
}
void Hero::LoadCharacterBody(MainCharacterBodyType) {
  notBuilt("The survivor");
}
void Hero::FlashlightState(bool, bool, float) {
  notBuilt("The survivor");
}
void Hero::ChangeFlashlightIntensity(float) {
  notBuilt("The survivor");
}
void Hero::LightingState(bool) {
  notBuilt("The survivor");
}
void Hero::OnNewSceneLoaded(Scene&) {
  notBuilt("The survivor");
}
void Hero::ArrivalCompleted(bool) {
  notBuilt("The survivor");
}
void Hero::Attack(bool, bool) {
  notBuilt("The survivor");
}
void Hero::ApplyForce(Vector3, float) {
  notBuilt("The survivor");
}
void Hero::ReduceArmorDurabilityOnHit(DamageType) {
  notBuilt("The survivor");
}
void Hero::OnMessage(const QuestRuntime::Message&) {
  notBuilt("The survivor");
}
void Hero::StartSleep() {
  notBuilt("The survivor");
}
void Hero::SetSleeping() {
  notBuilt("The survivor");
}
void Hero::StopSleep() {
  notBuilt("The survivor");
}
void Hero::PlayIdleAnimation() {
  notBuilt("The survivor");
}
void Hero::IdleCompleted() {
  notBuilt("The survivor");
}
void Hero::CheckArrival() {
  notBuilt("The survivor");
}
void Hero::ArrivalUnmountCompleted() {
  notBuilt("The survivor");
}
void Hero::StopArrivePush() {
  notBuilt("The survivor");
}
void Hero::FindClosestTargets() {
  notBuilt("The survivor");
}
void Hero::DeselectAllObjects() {
  notBuilt("The survivor");
}
void Hero::Auto() {
  notBuilt("The survivor");
}
void Hero::DisableAuto() {
  notBuilt("The survivor");
}
void Hero::StopAttack() {
  notBuilt("The survivor");
}
void Hero::StopMovingToEnemy() {
  notBuilt("The survivor");
}
void Hero::Sneak() {
  notBuilt("The survivor");
}
void Hero::Hit() {
  notBuilt("The survivor");
}
void Hero::Shoot() {
  notBuilt("The survivor");
}
void Hero::HitAtEnemy() {
  notBuilt("The survivor");
}
void Hero::Aim() {
  notBuilt("The survivor");
}
void Hero::Relax() {
  notBuilt("The survivor");
}
void Hero::ResetAttackTriggers() {
  notBuilt("The survivor");
}
void Hero::ChangeDurabilityWeapon() {
  notBuilt("The survivor");
}
void Hero::Interact() {
  notBuilt("The survivor");
}
void Hero::StopInteract() {
  notBuilt("The survivor");
}
void Hero::PickUpOrInteractionCompleted() {
  notBuilt("The survivor");
}
void Hero::AttackCompleted() {
  notBuilt("The survivor");
}
void Hero::StopSitting() {
  notBuilt("The survivor");
}
void Hero::StopSunbathing() {
  notBuilt("The survivor");
}
void Hero::StartBuilding() {
  notBuilt("The survivor");
}
void Hero::EndBuilding() {
  notBuilt("The survivor");
}
void Hero::HideInteractionItems() {
  notBuilt("The survivor");
}
void Hero::PlayInstrumentEffect() {
  notBuilt("The survivor");
}
void Hero::WeaponSwitch() {
  notBuilt("The survivor");
}
void Hero::CalculateWeaponStats() {
  notBuilt("The survivor");
}
void Hero::CalculateMovementSpeed() {
  notBuilt("The survivor");
}
void Hero::UpdateWeaponUI() {
  notBuilt("The survivor");
}
void Hero::UpdateArmorUI() {
  notBuilt("The survivor");
}
void Hero::PocketChange() {
  notBuilt("The survivor");
}
void Hero::ActivateGenom() {
  notBuilt("The survivor");
}
void Hero::DeactivateGenom() {
  notBuilt("The survivor");
}
void Hero::Applyf() {
  notBuilt("The survivor");
}
void Hero::StandUp() {
  notBuilt("The survivor");
}
void Hero::StandUpCompleted() {
  notBuilt("The survivor");
}
void Hero::Die() {
  notBuilt("The survivor");
}
void Hero::Reanimate() {
  notBuilt("The survivor");
}
void Hero::ReanimateCompleted() {
  notBuilt("The survivor");
}
void Hero::DisableReanimationEffect() {
  notBuilt("The survivor");
}
void Hero::Ressurect() {
  notBuilt("The survivor");
}
float Hero::gapTo(const BaseCharacterController& other) const {
  return distance(object().position(), other.object().position());
}
