#include "game/characters/devices/signal_jammer.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "game/characters/combat.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/place_saving/location_saving_object.h"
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
  anim->setEnabled(currentDate() < Stored::kGeneratorTime.get());
}

std::string SignalJammerDamageController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

int SignalJammerDamageController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  takeBare(*this, damage, tDamage);
  Save();
  return damage;
}

void SignalJammerDamageController::Die() {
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
  if (BreakingStateOff) setShown(BreakingStateOn, true);
  setShown(BreakingStateOff, false);
  if (animator) animator->setTrigger("Die");
}

void SignalJammerDamageController::BreakSoundStart() {
  if (auto* sound = object().findBelow<SoundSource>()) sound->play();
}

std::optional<std::string> SignalJammerDamageController::CreateSaveState(const std::vector<SaveItem>&) {
  auto record = iSO->record<StationaryDevice_DataSO>();
  record.questName = QuestName;
  record.isBroken = isBroken;
  record.health = Health;
  return toJson(record);
}

void SignalJammerDamageController::Load(const std::string& dataJson) {
  if (dataJson.empty()) return destroy(&object());
  const auto record = fromJson<StationaryDevice_DataSO>(dataJson);
  object().setPosition(record.position);
  object().setRotation(record.rotation);
  SetHealth(record.health);
  QuestName = record.questName;
  isBroken = isDie = record.isBroken;
  if (isBroken) Breaking();
}
