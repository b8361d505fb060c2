#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Animator;
class Image;
class Label;

// The tile of one boost: what it is, how strong, and for how long yet. It goes when the boost has ended.
class TinctureItem : public Component {
 public:
  void Parameters();
  void SetIcon(int _itemID);
  void TinctureTimer(float totalSeconds);

  void onFrame() override;

  Ref<Image> tinctureIcon;
  Ref<Label> timer;
  Ref<Label> parameter;
  int id = 0;  // which of the seven boosts

  FIELDS(tinctureIcon, timer, parameter)

 private:
  int shownAt_ = 0;
};

// The tile of the double experience.
class XpItem : public Component {
 public:
  void ShowBooster();
  void UpdateLabel(float totalTime);  // in minutes

  void onEnable() override { ShowBooster(); }

  Ref<Label> timer;
  float chekTime = 60;  // seconds between two looks at the clock

  FIELDS(timer, chekTime)

 private:
  Routine UpdateTimer(float waitTime);

  RoutineHandle counting_;
};

// The row of boosts that are at work. It can be folded away, and is only there while one of them is.
class BoosterMenu : public Component {
 public:
  static inline PerRun<Ref<BoosterMenu>> Instance;

  void CheckBoosters();
  void CheckXpBooster();
  void ShowMenu();
  void SwitchMenu();

  // Each shows its tile, if the boost is at work.
  void UpResistanceDamage() { refresh(tinctureItem_0, 0); }
  void UpDamageColdWeapons() { refresh(tinctureItem_1, 1); }
  void UpInvisibleGenom() { refresh(invisibleGenomBooster, 2); }
  void UpHealthRegenerator() { refresh(healthRegeneratorBooster, 3); }
  void UpSpeedAccelerator() { refresh(speedAcceleratorBooster, 4); }
  void UpUnarmedDamage() { refresh(unarmedDamageBooster, 5); }
  void UpEnergyRecovery() { refresh(energyRecoveryBooster, 6); }
  void OnTincture(TinctureItem& item, int itemID, int time, int tinctureID);

  void onCreate() override;

  bool open = true;
  Ref<Animator> menuAimator;
  Ref<TinctureItem> tinctureItem_0, tinctureItem_1, invisibleGenomBooster, healthRegeneratorBooster;
  Ref<TinctureItem> speedAcceleratorBooster, unarmedDamageBooster, energyRecoveryBooster;
  Ref<XpItem> xpBooster;

  FIELDS(open, menuAimator, tinctureItem_0, tinctureItem_1, invisibleGenomBooster, healthRegeneratorBooster,
         speedAcceleratorBooster, unarmedDamageBooster, energyRecoveryBooster, xpBooster)
  OPERATIONS(SwitchMenu)

 private:
  void refresh(TinctureItem* tile, int tinctureID);
};
