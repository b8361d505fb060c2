#pragma once

#include <string>
#include <vector>

#include "engine/looks/ragdoll.h"

class Animator;

// The bones of a character's figure, and which of them the deadly blow pushes.
class RagdollLoader : public Ragdoll {
 public:
  std::vector<std::string> bodyWithForce{"hips", "chest", "head"};  // joints; all of them where none of these is

  FIELDS(bodyWithForce)
};

// Hands a character from his clips to his weight: he falls away from the blow, and may get up again.
class RagdollDie : public Component {
 public:
  // Without a direction he falls away from the survivor.
  void EnableRagdoll(float forceValue, float forceDirectionX = 0, float forceDirectionY = 0, float forceDirectionZ = 0);
  void DisableRagdoll();
  bool isLoose() const { return loader && loader->isLoose(); }
  // However far he was thrown, he lies where his object is.
  void pullBack();
  // A corpse that has come to rest need not cost anything: at once, or slowing down over some seconds.
  void DeleteRagdollPhysic();
  void DeleteRagdollPhysic(float delay);

  void onCreate() override;

  bool useForceFromHero = true;
  Ref<Animator> animator;     // left out: that of this object
  Ref<RagdollLoader> loader;  // left out: the first one here or below
  float pushForceY = 15;
  Ref<Object> mainRoot_TempFix;  // goes back to its origin when he gets up

  FIELDS(useForceFromHero, animator, loader, pushForceY, mainRoot_TempFix)
  OPERATIONS(DisableRagdoll)

 private:
  bool hasLoader() const;
  Routine slowDown(float delay);
};
