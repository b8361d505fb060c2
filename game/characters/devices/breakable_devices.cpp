/*
 * Lets machines be broken once and brings them back broken from a saved record. A blow goes
 * through takeBare to Die, which sets isBroken, calls the virtual Breaking for the looks and then
 * tells the quests. A loaded record goes from read straight to Breaking, without Die and its
 * message. The derived classes add their own objects to Breaking and pass on to the base version.
 */
#include "game/characters/devices/breakable_devices.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/scene.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/combat.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/saved_record.h"
#include "quest_runtime/messages.h"

REGISTER(BreakableDevice)
REGISTER(ExplodingDeviceCharacterController)
REGISTER(StationaryDeviceCharacterController)

void BreakableDevice::onStart() {
  BaseCharacterController::onStart();
  joinLocation();
  start(StationaryCalculateDistanceToPlayer());
}

std::string BreakableDevice::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

int BreakableDevice::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  takeBare(*this, damage, tDamage);
  // Saved after the blow has had its full effect, so the record holds the new health and, if this
  // was the last blow, the broken state too.
  Save();
  return damage;
}

void BreakableDevice::Die() {
  BaseCharacterController::Die();
  // Only the first call gets past this line. The flag has to be set before Breaking, which reads
  // it to tell a fresh break from a loaded one.
  if (std::exchange(isBroken, true)) return;
  Breaking();
  QuestRuntime::sendComposite(this, QuestMessages::kEnemyDead + LocalizationNameKey + ":" + scenes().active().name());
}

void BreakableDevice::Breaking() {
  // Set on the way from Die and on the way from read alike, which is why write stores this flag
  // and not isBroken.
  looksBroken_ = true;
  retire(*this);
  if (!animator) return;
  // What comes back broken has had its bang.
  isBroken ? animator->setTrigger("Die") : animator->play("Broken");
}

void BreakableDevice::write(StationaryDevice_DataSO& record) const {
  record.questName = QuestName;
  record.isBroken = looksBroken_;
  record.health = Health;
}

void BreakableDevice::read(const StationaryDevice_DataSO& record) {
  SetHealth(record.health);
  QuestName = record.questName;
  if (record.isBroken) Breaking();
}

void ExplodingDeviceCharacterController::Breaking() {
  BreakableDevice::Breaking();
  setShown(objectSolidState, false);
  // With a time of 3, a fresh wreck stays for 3 seconds so that its end can be seen, while one
  // loaded as broken goes without delay.
  if (timeDestroyAfterDie > 0) destroy(&object(), isBroken ? timeDestroyAfterDie : 0);
}

bool isExplosive(const BaseCharacterController* character) {
  return dynamic_cast<const ExplodingDeviceCharacterController*>(character) != nullptr;
}

void StationaryDeviceCharacterController::onCreate() {
  BreakableDevice::onCreate();
  // The base class plays its breaking clips on animator, so this sends them to BreakingState.
  if (BreakingState) animator = BreakingState;
}

void StationaryDeviceCharacterController::Breaking() {
  // Shown before the base version starts a clip, as BreakingState is also the animator that plays
  // it.
  setShown(BreakingState, true);
  if (BreakingStateOff) setShown(BreakingStateOn, true);
  setShown(BreakingStateOff, false);
  setShown(Explosion, isBroken);
  BreakableDevice::Breaking();
}

void StationaryDeviceCharacterController::read(const StationaryDevice_DataSO& record) {
  BreakableDevice::read(record);
  // Must come after the base read: Breaking runs in there and would take the load for a fresh
  // break, explosion included. Once set, it keeps a later Die from telling the quests again.
  isBroken = looksBroken_;
}

void StationaryDeviceCharacterController::SwapContainer() {
  setShown(BreakingState, false);
  setShown(BrokenState, true);
}

void StationaryDeviceCharacterController::BreakSoundStart() {
  if (auto* sound = object().findBelow<SoundSource>()) sound->play();
}
