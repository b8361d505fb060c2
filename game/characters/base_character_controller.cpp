/*
 * Holds what the hero and his enemies share: health, start position, damage and death, the place
 * in the location's list of enemies, and the length of the way to the hero. Two routines keep
 * `DistanceToPlayer` up to date, one for those who walk and one for those who stand. Both take the
 * length from `measure`, which remembers its last search, and both pause longer when the hero is
 * far away. Registering happens in onStart, and Die takes the character off the list.
 */
#include "game/characters/base_character_controller.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hit_feel.h"
#include "game/core/names/quest_names.h"
#include "game/core/names/tags.h"
#include "game/locations/location_settings.h"
#include "game/ui/world/world_space_notifications.h"
#include "game/world/resource_controller.h"
#include "quest_runtime/messages.h"

REGISTER(BaseCharacterController)

namespace {

// Searching ways is the dearest thing that a character does, so those who are far off and calm do it seldom.
constexpr float kCalmSeconds = 0.25f;
constexpr float kFarForEnemies = 20;
constexpr float kMetresPerSecondOfWaiting = 25;
constexpr float kNearForStanding = 10;
constexpr float kFarForStanding = 25;
constexpr float kFarStandingSeconds = 0.75f;

constexpr float kReachToGround = 1;
constexpr float kHeightOfNumbers = 2;

}  // namespace

void BaseCharacterController::onCreate() {
  navAgent = object().find<Agent>();
  if (navAgent) navAgent->turnsItself = false;
  navObstacle = object().find<NavigationObstacle>();
  animator = object().find<Animator>();
}

void BaseCharacterController::onStart() {
  DistanceToPlayer = kUnreachable;
  if (startUpdateHealth) SetStartHealth();
  // Zero means that no start was given: he stays where he was placed, and that place becomes his
  // start. The origin itself can therefore not be asked for.
  if (StartPosition == Vector3{}) {
    StartPosition = object().position();
  } else {
    object().setPosition(StartPosition);
  }
  // The hero is of this class too, but does not belong among the enemies.
  if (this != PlayerMainCharacterController::Instance.get()) Register();
}

BaseMovementController* BaseCharacterController::MovementController() {
  if (!movement_) movement_ = object().find<BaseMovementController>();
  return movement_;
}

ResourceController* BaseCharacterController::GetResourceController() {
  if (!marker_) marker_ = object().find<ResourceController>();
  return marker_;
}

bool BaseCharacterController::isDead() {
  const BaseMovementController* movement = MovementController();
  // One without a movement controller counts as alive.
  return movement && movement->IsDead();
}

int BaseCharacterController::TakeDamage(int damage, DamageType, bool, bool, float) {
  // `Health` stays as it is here: the damage is announced and handed back unchanged.
  OnDamageTaken();
  return damage;
}

void BaseCharacterController::Die() {
  // The listeners are called while he is still on the list, so with three enemies they find three
  // and not two.
  OnDeath(this);
  UnRegister();
}

void BaseCharacterController::SetHealth(int value) {
  Health = value;
  // A value given before onStart has to outlast it, so onStart then leaves out SetStartHealth.
  startUpdateHealth = false;
}

void BaseCharacterController::showHit(DamageType type) {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Without a hero, or for the hero himself, the hit comes from a point just in front of him.
  showHit(type, hero && hero != this ? hero->object().position() : object().position() + object().forward());
}

void BaseCharacterController::showHit(DamageType type, Vector3 from) {
  HitFeel::of(object()).play(type, from);
}

void BaseCharacterController::showDamage(int damage) {
  WorldSpaceNotifications::ShowNotification(std::to_string(-damage), object().position() + kUp * kHeightOfNumbers,
                                            &object(), NotificationType::EnemyDamage);
}

bool BaseCharacterController::IsAnimatorContainsHash(NameHash parameterHash) const {
  return animator && animator->has(parameterHash);
}

void BaseCharacterController::Register() {
  LocationSettings* location = LocationSettings::Instance;
  if (!location || object().tag() != Tags::kEnemy) return;
  auto& enemies = location->EnemyBaseControllers;
  // Registering again must neither list him twice nor send the message twice.
  if (std::ranges::find(enemies, this, &Ref<BaseCharacterController>::get) != enemies.end()) return;
  QuestRuntime::send(this, QuestMessages::kEnemyAdded);
  enemies.push_back(this);
}

void BaseCharacterController::UnRegister() {
  LocationSettings* location = LocationSettings::Instance;
  if (!location) return;
  // Does nothing for one who is not listed, so it can be called more than once.
  std::erase_if(location->EnemyBaseControllers, [this](const auto& enemy) { return enemy.get() == this; });
}

float BaseCharacterController::GetPathLengths(const NavigationPath& path) {
  // Fewer than two corners make no stretch to measure, and a length of zero would pass for
  // standing right beside the hero.
  return path.corners.size() < 2 ? kUnreachable : path.length();
}

float BaseCharacterController::measure(Vector3 from, Vector3 to) {
  const unsigned ground = navigation().ground().version();
  // Searches again only when the ground or one of the ends has changed, so two who stand still
  // cost one search. The comparison is exact: the smallest step counts as a change.
  if (ground != measuredGround_ || from != measuredFrom_ || to != measuredTo_) {
    navigation().findPath(from, to, pathToPlayer_, navAgent ? navAgent->areas : kAllAreas);
    measuredGround_ = ground;
    measuredFrom_ = from;
    measuredTo_ = to;
  }
  return pathToPlayer_.complete() ? GetPathLengths(pathToPlayer_) : kUnreachable;
}

Routine BaseCharacterController::CalculateDistanceToPlayer() {
  DistanceToPlayer = kUnreachable;
  const Ref<BaseMovementController> movement = MovementController();
  while (movement && !movement->IsDead()) {
    // Calm is one who hunts the hero but is not at it now. One who does not hunt him at all is not
    // calm in this sense and keeps his avoidance.
    const bool calm = movement->huntsTheHero() && !movement->isHuntingNow();
    float straight = 0;
    if (const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) {
      straight = distance(object().position(), hero->object().position());
      // Whoever only stands about need not step aside for anybody.
      if (navAgent) navAgent->avoidance = calm ? Avoidance::Off : Avoidance::Low;
      DistanceToPlayer = measure(object().position(), hero->object().position());
      // In a jump there may be no path from where he is. The straight distance stands in, so that
      // he does not count as unreachable until he lands.
      if (DistanceToPlayer == kUnreachable && movement->isInJump()) DistanceToPlayer = straight;
    }

    if (!movement->huntsTheHero()) {
      co_await seconds(kCalmSeconds);
    } else if (calm && straight > kFarForEnemies) {
      // The pause grows with the distance: just beyond 20 it is 0.8 seconds, at 50 it is 2. A calm
      // one at 20 or nearer, and one who is hunting, measures in every frame.
      co_await seconds(straight / kMetresPerSecondOfWaiting);
    } else {
      co_await nextFrame();
    }
  }
}

Routine BaseCharacterController::StationaryCalculateDistanceToPlayer() {
  DistanceToPlayer = kUnreachable;
  if (navAgent) navAgent->avoidance = Avoidance::Off;
  // Unlike the routine above, which ends at once without a movement controller, this one then runs
  // on, since isDead says no.
  while (!isDead()) {
    const Vector3 place = (ProxyNavigationObject ? *ProxyNavigationObject : object()).position();
    bool near = false;
    if (const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) {
      // Of the rim of the hole that he cuts into the ground, the side that faces the survivor.
      const float hole = navObstacle && navObstacle->isCarved() ? navObstacle->reach() : 0;
      // With a hole of 2 and the hero 10 away, this is the point 2 from the centre on his side.
      // Without a hole it is the place itself.
      const Vector3 rim = moveTowards(place, hero->object().position(), hole);
      // A search from inside the hole would start off the ground, so the start is moved to ground
      // within 1 of the rim. If there is none, the place itself has to do.
      const Vector3 anchor = navigation().nearest(rim, kReachToGround).value_or(place);
      DistanceToPlayer = measure(anchor, hero->object().position());
      // Nearness goes by the straight line from the object itself, not from the proxy, so a hero
      // close behind a wall is still measured in every frame.
      near = distance(object().position(), hero->object().position()) < kNearForStanding;
    }

    if (near) {
      co_await nextFrame();
    } else {
      // Here the length of the way decides: a hero 12 away in a straight line but 30 on foot is
      // measured every 0.75 seconds, and with a way of 25 or less every 0.25.
      co_await seconds(DistanceToPlayer > kFarForStanding ? kFarStandingSeconds : kCalmSeconds);
    }
  }
}
