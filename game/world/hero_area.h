#pragma once

#include <vector>

#include "engine/core/component.h"

enum class DamageType : int;

// Base of every area that waits for the survivor. However many colliders he has, he comes once and leaves once.
class HeroArea : public Component {
 public:
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;
  void onDisable() override { inside_.clear(); }

 protected:
  virtual void heroEntered() = 0;
  virtual void heroLeft() {}
  virtual bool isAwaited(const Collider& other) const;
  bool isHeroInside() const;

 private:
  std::vector<Ref<Collider>> inside_;
};

// What the world does to him. Without a survivor nothing happens.

Object* heroObject();
bool isHero(const Collider& collider);
bool isHeroDead();
bool isHeroSneaking();
void hurtHero(int damage, DamageType kind);
void knockHeroAwayFrom(Vector3 place, float force);

enum class Shake { Light, Heavy };
void shakeCamera(Shake shake);
