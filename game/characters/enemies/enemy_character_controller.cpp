/*
 * Carries an enemy through his fighting life: it sets him up, takes blows off his health, kills
 * him, and strikes when a clip calls. TakeDamage() reduces a blow by armour, may cut limbs off and
 * calls Die() once no health is left. Die() passes through beginDeath(), whose isDie flag lets a
 * death run only once, however it was caused. His own blows first check that he and his target are
 * alive. News of his death is owed to PlaceDebts rather than sent on the spot, and SendMessage()
 * pays what is owed.
 */
#include "game/characters/enemies/enemy_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/looks/silhouette.h"
#include "engine/scenery/particles.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/enemies/enemy_looks.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/experience_levels.h"
#include "game/characters/visuals/extended_search.h"
#include "game/characters/weapon_controller.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/names/tags.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/place_debts.h"
#include "game/quests/radio/quest_old.h"
#include "game/scripts/motion.h"
#include "game/world/interaction/explosives.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/messages.h"

using QuestRuntime::sendComposite;

REGISTER(EnemyCharacterController)

namespace {

constexpr int kMostArmour = 95;
constexpr int kMostDamage = 9999;
constexpr float kFallingSeconds = 1.8f;
constexpr float kSecondsUntilMessage = 1;
constexpr int kLevelsBelowHero = 2;
constexpr int kLevelsAboveHero = 5;

// Quests listen for differently shaped texts, so one death owes several. A quest enemy and a
// common one get different sets, while the last two kinds go out for both, with one message for
// each classification. A common "Wolf" killed in "Farm" gives "EnemyDead_Wolf:Farm" among others.
// Changing a text here breaks whatever waits for it.
void oweNewsOfDeath(EnemyCharacterController& dead) {
  const auto tell = [&](std::string message) { PlaceDebts::owe(&dead, std::move(message), kSecondsUntilMessage); };
  const std::string& key = dead.LocalizationNameKey;
  const std::string scene = scenes().active().name();
  if (dead.QuestEnemy) {
    tell("QuestEnemyDead:" + key + ":" + scene);
    tell("QuestEnemyDead:" + dead.QuestName + "_" + key);
    tell("QuestEnemyDead:" + scene);
    logInfo("Quest mob killed: {}", key);
    logInfo("QuestEnemyDead:{}_{}", dead.QuestName, key);
  } else {
    tell(QuestMessages::kEnemyDead + key + ":" + scene);
    tell("EnemyDead_" + key + ":" + scene);
    tell(QuestMessages::kEnemyDead + scene);
  }
  tell("EnemyDeadForQuest:" + key + ":" + dead.QuestName);
  for (const Classification kind : dead.Classifications) tell("EnemyDeadClassification:" + textOf(kind) + ":" + scene);
}

}  // namespace

void EnemyCharacterController::onCreate() {
  LootCharacterController::onCreate();
  movementController = object().find<EnemyMovementController>();
  enemyAudioController = object().find<EnemyAudioController>();
  dismemberController = object().find<DismemberEnemyController>();
  weaponController = object().findBelow<WeaponController>();
  // The field is overwritten with the converted reward, which beginDeath() later hands out, so
  // this must not run twice on the same enemy.
  Experience = ExperienceLevels::forBeating(Experience);
}

void EnemyCharacterController::onStart() {
  LootCharacterController::onStart();
  makeBloodEffect();
  if (animator) animator->setValue("AttackSpeedMultiplayer", HitAttackSpeed);
  start(movementController ? CalculateDistanceToPlayer() : StationaryCalculateDistanceToPlayer());
  if (animator && MovingPatternsCount > 1) animator->setNumber("MovingPattern", dice().whole(1, MovingPatternsCount));
  // The sum may leave the range of 0 to 95. TakeDamage() clamps it at each blow, so Armor itself
  // can stay as it is.
  if (LocationSettings::Instance) Armor += LocationSettings::Instance->EnemyArmorChange;
  joinLocation();
  EnemyLevel = ConvertHeroLvlInEnemyLvl(survivorLevel());
}

void EnemyCharacterController::makeBloodEffect() {
  const bool isRobot = std::ranges::count(Classifications, Classification::Robot) > 0;
  Object* blood = loadTemplate(isRobot ? "BloodRobot" : "Blood");
  Object* bloodPoint = ExtendedSearch::SearchHierarchyForBone(object(), "BloodPoint");
  if (!blood || !bloodPoint) return;
  bloodEffect = instantiate(*blood, bloodPoint).find<Particles>();
  // Whatever the new effect has begun to show is wiped, so that no blood appears before bleed()
  // plays it.
  bloodEffect->stop();
  bloodEffect->clear();
}

std::string EnemyCharacterController::Name() const {
  return nameOfNpc(LocalizationNameKey) + " " + EnemyLevel + " " + localisation().textOr("DefaultPattern/LVL", "");
}

std::string EnemyCharacterController::ConvertHeroLvlInEnemyLvl(int heroLvl) {
  // A hero of level 10 meets levels 8 to 15. For one of level 1 the lower end would be -1, so it
  // is raised to 1 and the roll runs from 1 to 6.
  return toText(dice().whole(std::max(heroLvl - kLevelsBelowHero, 1), heroLvl + kLevelsAboveHero));
}

std::string EnemyCharacterController::ConvertTierInLvl(Tier tier) {
  if (tier == Tier::T0) return " 1 ";
  if (tier < Tier::T1 || tier > Tier::T6) return "";
  // A tier numbered 2 gives next = 20 and a level from 17 to 19. T1 alone may also roll next
  // itself.
  const int next = static_cast<int>(tier) * 10;
  return fmt::format(" {} ", dice().whole(next - 3, tier == Tier::T1 ? next : next - 1));
}

void EnemyCharacterController::bleed(DamageType type) {
  if (bloodEffect) bloodEffect->play();
  // A corpse still bleeds when struck, but no longer shows the hit.
  if (!isDie) showHit(type);
}

int EnemyCharacterController::TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit,
                                         float headshotChance) {
  lastDamageType = tDamage;
  bleed(tDamage);
  // Damage of type None goes past armour altogether.
  if (tDamage != DamageType::None) clearDamage = afterArmour(clearDamage, clamp(Armor, 0, kMostArmour));
  // Even a blow that armour swallows whole costs 1 point. The clamped figure is also what is shown
  // and returned, though health may have been lower: 50 damage against 30 health leaves 0 and
  // still returns 50.
  const int damage = clamp(clearDamage, 1, kMostDamage);
  Health = std::max(Health - damage, 0);
  // Limbs are cut before the death check, so the killing blow counts towards the total as well.
  if (isPlayerHit) DismemberEnemy(tDamage, damage);

  // beginDeath() takes the enemy tag away, so a blow on a corpse does not call Die() again. It
  // falls to the other branch, where isDie keeps it silent.
  if (Health < 1 && object().tag() == Tags::kEnemy) {
    Die();
    if (isPlayerHit && dismemberController) {
      dismemberController->DismemberPartsActiveOnDie();
      if (dice().happens(headshotChance)) dismemberController->DismemberHead();
    }
  } else if (playSound && enemyAudioController && !isDie) {
    enemyAudioController->PlayTakeDamage();
    if (movementController) movementController->HasTakenDamage = true;
  }

  Save();
  showDamage(damage);
  if (auto* decorations = object().find<EnemyVisualDecorations>()) decorations->PlayeVisualEffect();
  return damage;
}

void EnemyCharacterController::DismemberEnemy(DamageType typeDamage, int damage) {
  if (typeDamage != DamageType::Hit || !DismemberEnemyController::CanWeaponDismembering()) return;
  // The total grows even for an enemy without a dismemberController. It is measured against
  // StartHealth, not the health he has left: with 100 at the start, two cuts of 30 make 60 of 100.
  TakenDamageFromHit += damage;
  if (dismemberController) dismemberController->DismemberParts(TakenDamageFromHit, StartHealth);
}

bool EnemyCharacterController::beginDeath() {
  if (isDie) return false;
  isDie = true;
  // Whatever hides a corpse may hide it.
  if (auto* silhouette = object().find<Silhouette>()) silhouette->setEnabled(false);
  // Die() can come while health is left. It must be 0 before saving, because read() takes any
  // record with health for a living enemy.
  Health = 0;
  object().setTag(Tags::kUntagged);
  if (BaseMovementController* movement = MovementController()) movement->Die();
  hideMarkers(object());
  stopBeingThrownAt();
  if (GameManager::Instance) GameManager::Instance->AddExperience(Experience);
  if (QuestOld::Instance) QuestOld::Instance->RaiderQuestKillFinish(LocalizationNameKey);
  if (enemyAudioController) enemyAudioController->PlayDie();
  if (auto* sinking = object().find<FallingObject>()) sinking->Activate();
  sayGoodRiddance();
  return true;
}

void EnemyCharacterController::stopBeingThrownAt() {
  if (auto* target = object().find<ThrowInteractionObject>()) target->canInteract = false;
}

void EnemyCharacterController::Die() {
  // This has to stand before beginDeath(), which sets isDie and would make the test fail.
  if (!isDie && lastDamageType == DamageType::Trap)
    sendComposite(this, fmt::format("EnemyKilledByTrap:{}:{}", LocalizationNameKey, StartHealth));
  if (!beginDeath()) return;
  enableLoot();
  fall(kFallingSeconds);
  logInfo("*** mob killed: {}", object().name());

  oweNewsOfDeath(*this);

  // Not every death comes from a blow that saves him.
  Save();
  LootCharacterController::Die();
  // Listeners hear of it last, when the body has been saved and the base class has finished its
  // part.
  AnyDied(*this);
}

void EnemyCharacterController::SendMessage() {
  PlaceDebts::payThoseOf(*this);
}

BaseCharacterController* EnemyCharacterController::victim() {
  BaseCharacterController* hunted = movementController ? movementController->characterToHunt.get() : nullptr;
  // Callers get null unless both are alive, so a clip that is still running after either death
  // does no harm to anyone.
  return hunted && !hunted->isDead() && !isDead() ? hunted : nullptr;
}

void EnemyCharacterController::Hit() {
  // The weapon reacts only when there is someone to strike. HitD() looks for the victim again
  // because clips also call it directly.
  if (weaponController && victim()) weaponController->OnHit(true);
  HitD();
}

void EnemyCharacterController::HitD() {
  BaseCharacterController* hunted = victim();
  if (!hunted) return;
  if (enemyAudioController) enemyAudioController->PlayAtack(true);
  strike(*this, *hunted, HitDamage, DamageType::Hit);
}

void EnemyCharacterController::ForceHit() {
  // This blow goes for the living hero, whoever is being hunted. With a CloseAttackRange of 2 it
  // reaches as far as 2 + 1.75 = 3.75. Out of reach it still sounds, with the clip for a miss, but
  // does nothing more.
  BaseCharacterController* hero = livingHero();
  const bool reaches = hero && !isDead() && movementController &&
                       movementController->distanceToPlayer <= movementController->CloseAttackRange + kLongBlowReach;
  if (enemyAudioController) enemyAudioController->PlaySpecialAtack(reaches);
  if (!reaches) return;
  if (weaponController) weaponController->OnHit(true);
  strike(*this, *hero, HitDamage, DamageType::Hit);
  knockHeroOver(object());
}

void EnemyCharacterController::JumpLanded() {
  if (enemyAudioController) enemyAudioController->PlayJumpLand();
}

void EnemyCharacterController::IdleCompleted() {
  const BaseMovementController* movement = MovementController();
  if (!movement || movement->State != BaseMovementController::CharacterState::Idle) return;
  if (!IsAnimatorContainsHash("Idle") || animator->isChanging()) return;
  // An override of 1 or more wins over the roll. The number is set before the trigger, so that the
  // change of idle already finds the new choice.
  animator->setNumber("Idle", OverridedIdleNum >= 1 ? OverridedIdleNum : dice().whole(1, IdlesCount));
  animator->setTrigger("IdleChangeTrigger");
}
