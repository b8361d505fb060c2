#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

class Sound;

namespace Framework::Inventory {

// Food, drink and medicine: used up, and felt at once or for a while. Some teach a blueprint, and some leave an empty
// bottle.
class ConsumableInventoryItem : public InventoryItemBase {
 public:
  // What perks may make better.
  MEMBER_ENUM(Fare, Other, Drink, Fruit, CannedFood, FreshMeat)

  Ref<Sound> audioClipWhenUsed;
  Fare fare = Fare::Other;
  bool isEffectKept = true;  // it goes on working after a restart

  // What raw meat does to someone who knows how to eat it.
  float perk_FreshMeatHealthRecovery1_HP = 0;
  float perk_FreshMeatHealthRecovery1_Hunger = 0;
  float perk_FreshMeatHealthRecovery1_Water = 0;
  float perk_FreshMeatHealthRecovery1_Radiation = 0;

  int Use() override;
  void NotifyItemUsed(uint32_t amount, bool alsoNotifyCollection) override;

  FIELDS(audioClipWhenUsed, fare, isEffectKept, perk_FreshMeatHealthRecovery1_HP, perk_FreshMeatHealthRecovery1_Hunger,
         perk_FreshMeatHealthRecovery1_Water, perk_FreshMeatHealthRecovery1_Radiation)

 private:
  bool isFood() const;
  bool isWanted() const;
  bool canLearn() const;
  bool isStillInAction() const;
  void tell(const std::string& news) const;
  void tellWhyNot(const std::string& reason) const;
  std::vector<StatDecorator> statsWithPerks() const;
  void startEffects();
  void learnBlueprint();
  static void keepBelowRadiation();
};

// A mark on an item: something of its own happens when it is used.
class EventOnItemUse : public Component {
 public:
  virtual bool comeToHand() { return true; }  // false, with the reason told, where it can't be used from
  virtual void OnUse() = 0;
  virtual bool keepsItem() const { return false; }  // it is only looked at
};

// A mark on an item: who uses enough of them knows the blueprint.
class LearnBlueprintByUsingItem : public Component {
 public:
  Ref<CraftingBlueprint> blueprint;
  uint32_t blueprintCount = 1;

  FIELDS(blueprint, blueprintCount)
};

}  // namespace Framework::Inventory
