#pragma once

#include <vector>

#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/names/short_names.h"
#include "game/locations/loot_generator_settings.h"

class ContainerObject;
class ExitLocationPopupController;
class Label;
class Translation;

// The cargo that is defended. It calls the waves when the survivor comes near, and opens after the last of them, also
// if the dead have beaten its case to pieces by then.
class DefendBoxControler : public Component {
 public:
  void TakeDamage(float amount);
  bool isDestroyed() const { return health <= 0; }
  void ChoiseLoot();  // fills it, and shows it
  void EnableLoot();
  void hideLoot();
  void SetPremiumLoot();

  void onStart() override { health = static_cast<float>(startHealth); }
  void onFrame() override;

  int startHealth = 2000;
  float health = 1;
  float maxDistanceToPlayer = 5.5f;
  Ref<Object> modelBox;
  Ref<ContainerObject> Loot;                     // switched off at first
  std::vector<LootLevelDepending> LootSettings;  // by the survivor's tier; else the first
  std::vector<Ref<InventoryItemBase>> PremiumLoot;

  FIELDS(startHealth, health, maxDistanceToPlayer, modelBox, Loot, LootSettings, PremiumLoot)
  OPERATIONS(ChoiseLoot, SetPremiumLoot)
};

// One who has come for the cargo. He beats it for as long as the survivor keeps away, and it holds.
class AdditionalRefWaveEnemiesController : public EnemyMovementController {
 public:
  void HauntPlayer(BaseCharacterController& prey, float distanceToHunt) override;

 private:
  void MoveToLoad(DefendBoxControler& box);
  void HitOnLoad(DefendBoxControler& box);

  double nextBlow_ = 0;
};

// The clock above the cargo: green before a wave, red during it. Above it stands what he is to do meanwhile.
class ViewRefWave : public Component {
 public:
  void ShowPopUpExit();  // what becomes of the cargo if he goes

  void onFrame() override;

  Ref<Object> plate;
  Ref<Label> txtTimers;
  Ref<Translation> task;
  Ref<ExitLocationPopupController> popUpExit;

  FIELDS(plate, txtTimers, task, popUpExit)
  OPERATIONS(ShowPopUpExit)
};
