#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/name_hash.h"
#include "engine/navigation/navigation_path.h"
#include "game/core/names/classification.h"

class Agent;
class Animator;
class BaseMovementController;
class NavigationObstacle;
class ResourceController;

ENUM(DamageType, None, Hit, Shoot, Radiation, ToxicGas, Trap)

// The distance of whoever has no way to his goal.
constexpr float kUnreachable = std::numeric_limits<float>::max();

// The term under which the texts hold the name of a kind of character.
inline std::string termOfNpc(const std::string& key) {
  return "NPCs/" + key;
}

// Everyone who can fight and be hurt: the survivor, enemies, animals, raiders, turrets. This half knows his health and
// how far he has to walk to the survivor; the `BaseMovementController` beside it walks.
class BaseCharacterController : public Component {
 public:
  virtual std::string Name() const { return object().name(); }
  virtual std::string GetLocalizationNameKey() const { return {}; }  // of those whom the HUD names
  virtual void SetName(std::string name) { object().setName(std::move(name)); }
  virtual BaseMovementController* MovementController();
  ResourceController* GetResourceController();  // his marker; may be none
  bool isDead();
  virtual bool canBeKilled() const { return true; }
  virtual bool isHarmless() const { return false; }  // whatever is done to him

  // Hurts the character by his own rules of armour, health and death, and answers what he really took. Only the
  // survivor's own blows are a `isPlayerHit`, with a chance for the head.
  virtual int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance);
  virtual void Die();
  void OnDeathEvent() { OnDeath(this); }  // for those who die without leaving the location's list
  virtual void SetStartHealth() {}
  void SetHealth(int value);  // from a saved game: the start leaves it alone

  // Clips call these at the moment when a shot leaves or a blow lands.
  virtual void Shoot() {}
  virtual void Hit() {}

  // What is seen of a hit, and changes nothing else: he flashes, holds his pose for a moment and sways away from the
  // place that it came from, which is the survivor's unless given.
  void showHit(DamageType type);
  void showHit(DamageType type, Vector3 from);
  void showDamage(int damage);  // the number that rises above him

  // These keep `DistanceToPlayer` true until he dies: one for those who walk, one for those who don't.
  virtual Routine CalculateDistanceToPlayer();
  virtual Routine StationaryCalculateDistanceToPlayer();
  virtual bool isPathToPlayerAvailable() const { return pathToPlayer_.complete(); }
  const NavigationPath& PathToPlayer() const { return pathToPlayer_; }
  static float GetPathLengths(const NavigationPath& path);

  bool IsAnimatorContainsHash(NameHash parameterHash) const;

  // The location lists those who are tagged "Enemy".
  void Register();
  void UnRegister();

  void onCreate() override;
  void onStart() override;
  void onDisable() override { UnRegister(); }

  Event<BaseCharacterController*> OnDeath;
  Event<> OnDamageTaken;

  Ref<Object> ProxyNavigationObject;  // where the ways of one who stands off the ground begin
  Vector3 StartPosition;              // zero: where he stands at his start
  bool startUpdateHealth = true;
  int StartHealth = 100;
  int Health = 0;
  int ShowingClassificationsCount = 0;
  std::vector<Classification> Classifications;

  // Since he last noticed the survivor: what he has dealt, and what of it got through.
  int TotalDealtDamage = 0;
  int TotalDealtPassedDamage = 0;
  int TakenDamageFromHit = 0;  // from the survivor's blows; it costs limbs
  float DistanceToPlayer = kUnreachable;

  Ref<Agent> navAgent;
  Ref<NavigationObstacle> navObstacle;
  Ref<Animator> animator;

  FIELDS(ProxyNavigationObject, StartPosition, startUpdateHealth, StartHealth, Health, ShowingClassificationsCount,
         Classifications, DistanceToPlayer)
  OPERATIONS(Shoot, Hit, Die)

 private:
  // The length of the way, which becomes `PathToPlayer`. Nothing is searched while neither end nor the ground changes.
  float measure(Vector3 from, Vector3 to);

  Ref<BaseMovementController> movement_;
  Ref<ResourceController> marker_;
  NavigationPath pathToPlayer_;
  Vector3 measuredFrom_;
  Vector3 measuredTo_;
  unsigned measuredGround_ = 0;
};
