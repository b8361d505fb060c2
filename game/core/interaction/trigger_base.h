#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

class SphereCollider;

namespace Framework::General {

class TriggerRangeHandler;

// What stands on the same object and does something when its trigger is used.
class ITriggerCallbacks {
 public:
  virtual ~ITriggerCallbacks() = default;
  virtual void OnTriggerUsed(Player* player) = 0;
  virtual void OnTriggerUnUsed(Player* player) = 0;
};

// Lets the survivor use a thing in the world while he stands near it: a chest, a bench, a trader. He uses one at a
// time.
class TriggerBase : public Component {
 public:
  bool useWhenPlayerComesInRange = false;
  Ref<TriggerRangeHandler> rangeHandler;  // without one, whoever sets `inRange` decides

  static TriggerBase* active();

  bool inRange() const;
  void SetInRange(bool isInRange) { inRange_ = isInRange; }
  bool isUsed() const { return active() == this; }

  void Use();  // by the current player
  // By a survivor who is known to stand in front of it, because he has just walked there.
  void UseFromHere();
  void UnUse();
  void Toggle();
  virtual bool CanUse(Player* player) const;
  virtual bool CanUnUse(Player* player) const;
  virtual bool Use(Player* player);
  virtual bool UnUse(Player* player);
  virtual void NotifyCameInRange(Player* player);
  virtual void NotifyWentOutOfRange(Player* player);

  void onDisable() override;

  FIELDS(useWhenPlayerComesInRange, rangeHandler)
  OPERATIONS(Toggle)

 private:
  std::vector<ITriggerCallbacks*> callbacks() const;

  bool inRange_ = false;
};

// What stands above the space around a thing, and wants to know when the survivor comes near.
class IRangeListener {
 public:
  virtual ~IRangeListener() = default;
  virtual void PlayerIsInRange() = 0;
  virtual void PlayerIsOutRange() = 0;
};

// The space around a thing from which it can be used.
class TriggerRangeHandler : public Component {
 public:
  float useRange = 10;

  Event<> PlayerIsInRange;
  Event<> PlayerIsOutRange;

  void SetUseRange(float metres);
  bool IsPlayerInRange(const Player* player) const;
  const std::vector<Ref<Player>>& playersInRange() const { return playersInRange_; }

  void onCreate() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  FIELDS(useRange)

 private:
  void Tell(void (IRangeListener::*change)()) const;

  Ref<TriggerBase> trigger_;
  std::vector<Ref<Player>> playersInRange_;
};

}  // namespace Framework::General
