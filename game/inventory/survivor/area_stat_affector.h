#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/stat_definition.h"

class Object;
class Sound;

namespace Framework::Inventory {

class ICharacterStats;

// An area that changes a stat of whoever enters, stays and leaves: a fire burns, a day in the wild makes hungry. The
// survivor's perks and his furniture stretch the time between two steps of hunger and thirst.
class AreaStatAffector : public Component {
 public:
  Event<ICharacterStats*, IStat*> OnEnter;
  Event<ICharacterStats*, IStat*> OnStay;
  Event<ICharacterStats*, IStat*> OnExit;

  Ref<StatDefinition> stat;
  bool changeOnEnter = true;
  float enterChangeAmount = 10;
  bool changeOnStay = true;
  float onStayChangeInterval = 1;  // seconds
  float onStayChangeAmount = 2;
  bool changeOnExit = true;
  float onExitChangeAmount = 2;
  Ref<Sound> _audioClipOnDamage;
  Ref<Object> _particleEffect;
  Vector3 _particleOffset;

  void SetOnStayChangeInterval(float seconds) { onStayChangeInterval = seconds; }
  void SetHungerStayReduction(float additionalPercentage);  // by what stands at home: 0.05 is 5 percent

  virtual void ChangeStat(IStat& statToChange, const Vector3& place, float amount);

  void onCreate() override;
  void onStart() override;
  void onDisable() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  FIELDS(stat, changeOnEnter, enterChangeAmount, changeOnStay, onStayChangeInterval, onStayChangeAmount, changeOnExit,
         onExitChangeAmount, _audioClipOnDamage, _particleEffect, _particleOffset)

 private:
  static ICharacterStats* characterOf(const Collider& collider);
  Routine _OnStay(ICharacterStats* character, Ref<Collider> collider);
  void fitInterval();

  float onStayChangeIntervalBase = 0;  // not known before it is created
  float furniture_ = 0;                // percent
  Ref<Collider> inside_;
  RoutineHandle staying_;
};

}  // namespace Framework::Inventory
