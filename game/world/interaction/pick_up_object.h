#pragma once

#include "game/core/names/short_names.h"
#include "game/world/interaction/resource_objects.h"

// Things that lie about and are taken with one touch: all of them together, or none. Which they are, chance decides
// when the object comes into being.
class PickUpObject : public ResourceInteractionObject {
 public:
  struct PickUpItemData {
    Ref<Item> pickupItem;
    int Chance = 100;  // in percent

    FIELDS(pickupItem, Chance)
  };

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool CheckInventory() override;
  virtual void PickupItem();

  void onCreate() override;

  int Exp = 10;
  std::vector<PickUpItemData> PickUpItems;
  Ref<Sound> SoundPick;

  FIELDS(Exp, PickUpItems, SoundPick)

 private:
  std::vector<Ref<Item>> pickUpReward;
};

struct PickUpQuestItem {
  Ref<InventoryItemBase> pickupItem;
  int amount = 1;

  FIELDS(pickupItem, amount)
};

// Something that a quest has sent the survivor for.
class PickUpQuestObject : public InteractionObject {
 public:
  PickUpQuestObject() { ignoreAuto = true; }

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool isCanPickup() const;

  std::vector<PickUpQuestItem> pickUpQuestItems;
  std::string qusetPrefabName;  // what the quests hear, where the location does not know it by a template

  FIELDS(pickUpQuestItems, qusetPrefabName)
};
