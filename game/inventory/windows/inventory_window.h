#pragma once

#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/survivor/stat.h"

namespace Framework::Inventory {
class InventoryPlayer;
}

namespace Corvane::Inventory {

class ItemCollectionSlot;

// A collection whose items can't be used from where they lie.
class ItemCollectionContainer : public Framework::Inventory::ItemCollectionBase {
 public:
  bool OverrideUseMethod(Framework::Inventory::InventoryItemBase* item) override;
};

// The window with the survivor's bag. It also knows which stat stands for what, keeps the survivor's numbers here and
// in the game manager the same, and lets boosts run out.
class InventoryWindow : public Component {
 public:
  using Item = Framework::Inventory::InventoryItemBase;
  using Collection = Framework::Inventory::ItemCollectionBase;
  using IStat = Framework::Inventory::IStat;
  using Stat = Ref<Framework::Inventory::StatDefinition>;
  static inline PerRun<Ref<InventoryWindow>> Instance;

  // What the game manager tells it of the survivor's numbers.
  void SetGold(float gold);
  void SetHP(float HP, bool fireEvents) { SetStat(statHP, HP, fireEvents); }
  void SetLVL(float lvl, bool fireEvents) { SetStat(statLVL, lvl, fireEvents); }
  void SetExperience(float experience, bool fireEvents) { SetStat(statExperience, experience, fireEvents); }
  void SetEnergy(float energy, bool fireEvents) { SetStat(statEnergy, energy, fireEvents); }
  void SetRadiation(float radiation, bool fireEvents);
  void SetHunger(float hunger, bool fireEvents) { SetStat(statHunger, hunger, fireEvents); }
  void SetWater(float water, bool fireEvents) { SetStat(statWater, water, fireEvents); }

  // The current player's live stat of that definition; none without a player, a definition or such a stat.
  IStat* statOfPlayer(const Framework::Inventory::StatDefinition* definition) const;

  // The buttons; they are for the chosen slot.
  ItemCollectionSlot* ChosenSlot() const;
  void ChooseButton();
  void BuildButton();
  void SeparateButton();
  void SortButton();
  void DropButton();
  void CloseButton();
  void ChooseButtonStatus(const Item* item);

  // What lies in the home's boxes and can be used at the open bench.
  void GetItemsFromBoxes();
  void AddItemToCollection(const Item& item);

  void RebuildScrollAreas();
  void PlayerDamageTaken();

  // Boosts.
  void TinctureTimers();
  void RestartTinctureTimers();
  void StopInvisibleGenomTimer();
  void SetBoosterStats();
  // A boost is of no use while an equal or stronger one of its kind runs.
  bool CanBoost(const Item& item) const;
  // Begins what the item boosts. A running boost becomes stronger; its end stays.
  void StartBoosts(const Item& item);

  Ref<Button> chooseButton;
  Ref<Button> buildButton;
  Ref<Button> separateButton;
  Ref<Button> sortButton;
  Ref<Button> dropButton;
  Ref<Button> closeButton;
  Ref<Button> goldButton;
  Ref<Button> capButton;
  Ref<Button> creditButton;
  Ref<Label> count;  // filled slots and all
  Ref<Label> gold;
  Ref<Label> cap;
  Ref<Label> credit;
  Ref<Label> arenaCredit;
  Ref<Label> arenaCredit2;
  Ref<Collection> craftFromBoxCollection;
  Ref<Slider> sliderRadiation;
  std::string currencyGold = "Gold";

  // Which stat stands for what.
  Stat statEnergy, statHP, statLVL, statExperience, statRadiation, statHunger, statWater;
  Stat statDamage, statArmor, statMovementSpeed, statAttackSpeed, statStealthDamage, statDodge, statAttackRange,
      statAccuracy, statWeaponType, statRadiationDefense, statGasDefense;
  Stat statDamage2, statArmor2, statMovementSpeed2, statAttackSpeed2;
  Stat statDurability, statCoins;
  Stat statMeleeWeaponDamageAmplification, statMeleeWeaponDamageAmplificationDuration,
      statDamageResistanceAmplification, statDamageResistanceAmplificationDuration, statHealthRegenerator,
      statHealthRegeneratorDuration, statInvisibleGenom, statInvisibleGenomDuration, statSpeedAccelerator,
      statSpeedAcceleratorDuration, statEnergyRecovery, statEnergyRecoveryDuration, statUnarmedDamageAmplification,
      statUnarmedDamageAmplificationDuration, invulnerability;
  Stat zaderadePerk_ExperienceBoost, zaderadePerk_HungerFrequencyReduction, zaderadePerk_FruitsEfficiency,
      zaderadePerk_DrinkEfficiency, zaderadePerk_MapFastTravelCostReduction, zaderadePerk_HomeHealthRecovery,
      zaderadePerk_HungerReduction, zaderadePerk_HungerRecovery, zaderadePerk_HomeHungerReduction,
      zaderadePerk_MovementSpeedIncrease, zaderadePerk_FreshMeatHealthRecovery,
      zaderadePerk_CannedFoodEfficiencyIncrease, zaderadePerk_AdvancedFelling, zaderadePerk_AdvancedMining,
      zaderadePerk_AdvancedFruitGather;
  Stat meleePerk_UnarmedFlatDamageIncrease, meleePerk_DamageIncrease, meleePerk_AttackSpeedIncrease,
      meleePerk_StealthDamageIncrease, meleePerk_EnemyArmorPenetration;
  Stat craftingPerk_SalvagingWearoutEffectReduction, communicationPerk_TradersPrices,
      endurancePerk_NoArmorDamageReduction, endurancePerk_MeleeDamageReduction, endurancePerk_MaximumHitpointsIncrease;

  // Boosts that run, and the seconds they have left.
  bool startTinctureTimer_0 = false, startTinctureTimer_1 = false, invisibleGenomTimer = false,
       healthRegeneratorTimer = false, speedAcceleratorTimer = false, unarmedDamageTimer = false,
       energyRecoveryTimer = false;
  float tinctureTotalTime_0 = 0, tinctureTotalTime_1 = 0, invisibleGenomTotalTime = 0, healthRegeneratorTotalTime = 0,
        speedAcceleratorTotalTime = 0, unarmedDamageTotalTime = 0, energyRecoveryTotalTime = 0;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override { TinctureTimers(); }

  FIELDS(chooseButton, buildButton, separateButton, sortButton, dropButton, closeButton, goldButton, capButton,
         creditButton, count, gold, cap, credit, arenaCredit, arenaCredit2, craftFromBoxCollection, currencyGold,
         statEnergy, statHP, statLVL, statExperience, statRadiation, statHunger, statWater, statDamage, statArmor,
         statMovementSpeed, statAttackSpeed, statStealthDamage, statDodge, statAttackRange, statAccuracy,
         statWeaponType, statRadiationDefense, statGasDefense, statDamage2, statArmor2, statMovementSpeed2,
         statAttackSpeed2, statDurability, statCoins, statMeleeWeaponDamageAmplification,
         statMeleeWeaponDamageAmplificationDuration, statDamageResistanceAmplification,
         statDamageResistanceAmplificationDuration, statHealthRegenerator, statHealthRegeneratorDuration,
         statInvisibleGenom, statInvisibleGenomDuration, statSpeedAccelerator, statSpeedAcceleratorDuration,
         statEnergyRecovery, statEnergyRecoveryDuration, statUnarmedDamageAmplification,
         statUnarmedDamageAmplificationDuration, invulnerability, zaderadePerk_ExperienceBoost,
         zaderadePerk_HungerFrequencyReduction, zaderadePerk_FruitsEfficiency, zaderadePerk_DrinkEfficiency,
         zaderadePerk_MapFastTravelCostReduction, zaderadePerk_HomeHealthRecovery, zaderadePerk_HungerReduction,
         zaderadePerk_HungerRecovery, zaderadePerk_HomeHungerReduction, zaderadePerk_MovementSpeedIncrease,
         zaderadePerk_FreshMeatHealthRecovery, zaderadePerk_CannedFoodEfficiencyIncrease, zaderadePerk_AdvancedFelling,
         zaderadePerk_AdvancedMining, zaderadePerk_AdvancedFruitGather, meleePerk_UnarmedFlatDamageIncrease,
         meleePerk_DamageIncrease, meleePerk_AttackSpeedIncrease, meleePerk_StealthDamageIncrease,
         meleePerk_EnemyArmorPenetration, craftingPerk_SalvagingWearoutEffectReduction, communicationPerk_TradersPrices,
         endurancePerk_NoArmorDamageReduction, endurancePerk_MeleeDamageReduction,
         endurancePerk_MaximumHitpointsIncrease)
  OPERATIONS(ChooseButton, BuildButton, SeparateButton, SortButton, DropButton, CloseButton)

 private:
  struct Booster;
  static const std::vector<Booster>& boosters();

  void FindStats();
  void FollowPlayer();
  void FollowCollections();
  void WireButtons();
  void SetStat(const Stat& definition, float value, bool fireEvents);
  void TakeOverNumbers();

  void StatEnergyChanged(IStat* stat);
  void StatRadiationChanged(IStat* stat);
  void StatHungerChanged(IStat* stat);
  void StatWaterChanged(IStat* stat);

  static bool Counts(const Booster& booster);
  void FollowBoosters();
  void BoosterChanged(const Booster& booster, const IStat& stat);
  void EndBooster(const Booster& booster);
  void ForgetBooster(const Booster& booster);

  void OnOnAddItem(const Collection::Items& items, uint32_t amount, bool cameFromCollection);
  void ShowCount();
  void WindowOnShow();
  void WindowOnHide();
  void EmptyMaterials();
  std::vector<Item*> ItemsInBoxes() const;
  void BuyGold();
  void BuyCurrency();
  void ShowButtons();

  float radiation_save = 0;
};

}  // namespace Corvane::Inventory
