#pragma once

#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/npcs/window_trigger.h"

class Button;
class FollowerCharacterController;
class Image;
class Label;
class Slider;
class Translation;

namespace Corvane::Inventory {

// The slot of a follower's window from which he is given medicine.
class NPCMedicineCollectionContainer : public ItemCollectionBase {
 public:
  static bool heals(const InventoryItemBase& item);

  bool CanGive(const FollowerCharacterController& follower) const;
  void Heal(FollowerCharacterController& follower);  // with one piece

  bool OverrideUseMethod(InventoryItemBase*) override { return true; }
};

// The window in which the survivor looks after a follower: he arms him, heals him, and tells him to come or to wait.
// Its own slot is for the weapon that he is about to give.
class NpcUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  static inline PerRun<Ref<NpcUI>> Instance;

  NpcUI() : WindowBesideBag(*this, {.drag = 80, .tap = 80}) {}

  InventoryItemBase* inventoryWeapon() const;  // that the follower holds; none without one
  bool CanGive() const;
  void Give();
  void Heal();
  void Follow();
  void Stop();

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;
  bool LetsUse(const InventoryItemBase&) const override { return false; }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  Ref<FollowerCharacterController> npcController;  // set before it opens

  Ref<Translation> title;
  Ref<Image> portrait;
  Ref<Label> HealthValueText;
  Ref<Slider> HealthSlider;
  Ref<Label> DamageValueText, AttackSpeedValueText;
  Ref<Object> weaponOffer;  // the slot and its button, while he has no weapon
  Ref<Object> weaponHeld;   // else the card of his own
  Ref<NPCMedicineCollectionContainer> medicine;
  Ref<Button> giveButton, healButton, followButton, stopButton;

  FIELDS(title, portrait, HealthValueText, HealthSlider, DamageValueText, AttackSpeedValueText, weaponOffer, weaponHeld,
         medicine, giveButton, healButton, followButton, stopButton)
  OPERATIONS(Give, Heal, Follow, Stop)

 private:
  void OnWindowShown();
  void RepaintLayout();
  void tellThatArmed();
};

// Stands below a follower, and opens his window.
class NpcTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;
};

}  // namespace Corvane::Inventory
