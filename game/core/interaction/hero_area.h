#pragma once

#include <vector>

#include "engine/core/component.h"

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
