/*
 * Gives those who fight a shared set of free functions for finding the survivor, dealing blows and
 * clearing away the fallen. livingHero is the gate for heroToHunt and hurtHero, so neither reaches
 * him once he is dead or gone. A blow on somebody without armour runs through takeBare, which
 * calls the character's own Die; the devices' Die or Breaking then hands over to retire.
 */
#include "game/characters/combat.h"

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/physics/physics.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/names/tags.h"
#include "game/core/player/the_hero.h"
#include "game/locations/map_marker.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/world_space_notifications.h"
#include "game/world/resource_controller.h"

namespace {

constexpr float kChestHeight = 1.25f;
constexpr float kNumberHeight = 2;
constexpr float kKnockingForce = 500;
constexpr int kFarewells = 7;
PerRun<int> farewells;

}  // namespace

BaseCharacterController* livingHero() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  return hero && !hero->isDead() ? hero : nullptr;
}

BaseCharacterController* heroToHunt() {
  return PlayerMainCharacterController::IsArriving ? nullptr : livingHero();
}

// TakeDamage returns what got through, so the two totals can differ: a blow of 20 of which 15 is
// returned adds 20 to TotalDealtDamage and 15 to TotalDealtPassedDamage. Other victims are hurt
// just the same, but nothing is counted.
void strike(BaseCharacterController& attacker, BaseCharacterController& victim, int damage, DamageType type) {
  const int passed = victim.TakeDamage(damage, type, true, false, 0);
  if (&victim != PlayerMainCharacterController::Instance.get()) return;
  attacker.TotalDealtDamage += damage;
  attacker.TotalDealtPassedDamage += passed;
}

void hurtHero(int damage) {
  if (BaseCharacterController* hero = livingHero()) hero->TakeDamage(damage, DamageType::None, true, false, 0);
}

void knockHeroOver(const Object& attacker) {
  knockHeroAwayFrom(attacker.position(), kKnockingForce);
}

bool isLineBlocked(const Object& from, const Object& to, float reach) {
  const Vector3 way = to.position() - from.position();
  // Two objects on the same spot have no direction between them to cast a ray along.
  if (way == Vector3()) return false;
  const Ray line{from.position() + kUp * kChestHeight, way.normalised()};
  // The ray ends at the nearer of the two limits, so what stands behind the target does not count:
  // with a reach of 10 and a target 4 away it is 4 long.
  const Seeing solid{std::min(reach, way.length()), kAllLayers, Areas::Skip};
  return std::ranges::any_of(physics().castRayThrough(line, solid), [&](const RayHit& hit) {
    return !hit.object().isBelow(to) && !hit.object().isBelow(from);
  });
}

// The share is worked out in floats, since 25 / 100 in whole numbers would be 0. A blow of 20 on
// armour of 25 loses 5 and leaves 15.
int afterArmour(int damage, int armour) {
  return damage - halfToEven(static_cast<float>(armour) / 100 * static_cast<float>(damage));
}

void takeBare(BaseCharacterController& character, int damage, DamageType type) {
  character.Health -= damage;
  character.showHit(type);
  character.showDamage(damage);
  // Health may fall below zero, and each further blow on a fallen character calls Die again, so a
  // Die that must act once needs its own guard.
  if (character.Health < 1) character.Die();
}

void retire(BaseCharacterController& character) {
  character.UnRegister();
  character.object().setTag(Tags::kUntagged);
  hideMarkers(character.object());
  if (BaseMovementController* movement = character.MovementController())
    movement->State = BaseMovementController::CharacterState::Dead;
}

void showHealing(Object& character, const std::string& amount) {
  WorldSpaceNotifications::ShowNotification(amount, character.position() + kUp * kNumberHeight, &character,
                                            NotificationType::Heal);
}

void hideMarkers(Object& character) {
  if (auto* radar = character.find<ResourceController>()) radar->SetOff();
  if (auto* marker = character.find<MapMarker>()) {
    marker->hide();
    marker->isActive = false;
  }
}

// Seldom the same words twice in one evening.
void sayGoodRiddance() {
  if (!Status::Instance) return;
  // The first term has no number and the others run from 2 to 7, so the eighth call starts again
  // with the bare one. The count moves on only when there is a Status to show the words.
  const int which = farewells++ % kFarewells;
  const std::string number = which == 0 ? "" : std::to_string(which + 1);
  Status::Instance->AddZombyMessage(localisation().textOrTerm("EventShowMessage/Message_GoToHell" + number));
}

std::string nameOfNpc(const std::string& key) {
  return localisation().textOr(termOfNpc(key), key);
}
