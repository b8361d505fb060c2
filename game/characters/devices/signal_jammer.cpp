/*
 * Switches a jammer's animation by the clock and lets a jammer be broken like an enemy. The first
 * class compares the date with the generator's stored time at regular looks; the second takes
 * damage through the shared combat helper and saves itself after each hit. Breaking() serves both
 * a fresh death and a record read back as broken, while the explosion and the messages belong to
 * Die() alone.
 */
#include "game/characters/devices/signal_jammer.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/scene.h"
#include "game/characters/combat.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/saving/shared_values.h"
#include "quest_runtime/messages.h"

REGISTER(SignalJammerController)
REGISTER(SignalJammerDamageController)

namespace {

constexpr float kSecondsBetweenLooks = 3;

}  // namespace

void SignalJammerController::onStart() {
  callRepeatedly(this, &SignalJammerController::followGenerator, kSecondsBetweenLooks, kSecondsBetweenLooks);
}

void SignalJammerController::followGenerator() {
  // The comparison is made afresh at each look, so a later stored time starts the animation again,
  // up to three seconds late.
  anim->setEnabled(currentDate() < Stored::kGeneratorTime.get());
}

std::string SignalJammerDamageController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

int SignalJammerDamageController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  takeBare(*this, damage, tDamage);
  // Saved after the damage, so that the record holds the health this hit has left.
  Save();
  return damage;
}

void SignalJammerDamageController::Die() {
  // The flag is set before any other step, so a second call, even from within these steps, ends
  // here. A jammer read back as broken is stopped here too.
  if (std::exchange(isBroken, true)) return;
  EnemyCharacterController::Die();
  Breaking();
  setShown(Explosion, true);
  // At once, and not again a moment later. Of a quest's own enemies that message would not be sent.
  if (QuestEnemy)
    QuestRuntime::sendComposite(this, QuestMessages::kEnemyDead + LocalizationNameKey + ":" + scenes().active().name());
  SendMessage();
}

void SignalJammerDamageController::Breaking() {
  retire(*this);
  // Without an intact look to replace, the broken one is not shown either.
  if (BreakingStateOff) setShown(BreakingStateOn, true);
  setShown(BreakingStateOff, false);
  if (animator) animator->setTrigger("Die");
}

void SignalJammerDamageController::BreakSoundStart() {
  if (auto* sound = object().findBelow<SoundSource>()) sound->play();
}

void SignalJammerDamageController::write(StationaryDevice_DataSO& record) const {
  record.questName = QuestName;
  record.isBroken = isBroken;
  record.health = Health;
}

void SignalJammerDamageController::read(const StationaryDevice_DataSO& record) {
  SetHealth(record.health);
  QuestName = record.questName;
  // The record has no field for isDie; it follows isBroken, so that inherited code finds a loaded
  // wreck dead.
  isBroken = isDie = record.isBroken;
  if (isBroken) Breaking();
}
