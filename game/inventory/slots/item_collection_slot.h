#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

namespace Corvane::Inventory {

constexpr const char* kNameOfPockets = "Skillbar";  // of their collection
constexpr int kMedicinePocket = 2;                  // the third of them
constexpr uint32_t kBestRarity = 9;

// The slot of nearly every window: besides the item it shows wear, repairs, rarity and what is wanted for a quest. What
// a tap or a drag does is for the window beside the bag to say.
class ItemCollectionSlot : public ItemCollectionSlotUI {
 public:
  using Item = InventoryItemBase;
  using Collection = ItemCollectionBase;

  Ref<Image> icon2;        // a second picture, for empty slots that wait for something
  Ref<Label> amountText2;  // and how much of it
  std::string startIconSprite;
  std::string spriteBg1;  // of an empty slot
  std::string spriteBg2;  // of a filled one
  Ref<Image> amountBg;
  Ref<Label> description;
  Ref<Slider> sliderStrength;
  bool hideSliderWhenFull = true;
  Ref<Image> tierImg;
  Ref<Label> tierText;
  Ref<Image> tierIcon;  // of the best there is
  Ref<Image> questIcon;
  Ref<Toggle> toggle;  // chooses the slot, so that buttons know what they are for
  Event<> RepaintAction;

  void Repaint() override;
  void RepaintCooldown() override;
  void TriggerUse() override;
  bool CheckMobileInput(Framework::Inventory::MobileUIActions tap, Framework::Inventory::EventType eventUsed,
                        const PointerEvent& eventData) override;

  void Click();
  void ChooseUse();

  // Moving between the slots of a bench, where a stack may be filled up by part of another one.
  virtual bool SwapOrMergeSlot(Collection* handler1, uint32_t slot1, Collection* handler2, uint32_t slot2,
                               bool repaint);
  virtual bool CanMergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2) const;
  virtual bool MergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                             bool repaint, bool fireEvents);
  virtual bool SwapSlots2(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                          bool repaint, bool fireEvents);

  // The third pocket only takes medicine.
  static bool IsMedicinePocketInvolved(const Collection& collectionStart, int startIndex,
                                       const Collection& collectionEnd, int endIndex, const Item* endItem);
  static Item* ItemGoingIntoMedicinePocket(const Collection& collectionEnd, int endIndex, Item* startItem,
                                           Item* endItem);
  static bool SuitsMedicinePocket(const Framework::Inventory::UI::UIDragModel& drag, Item* startItem, Item* endItem);

  void onStart() override;
  void onDisable() override;
  void onDragEnd(PointerEvent& event) override;

  // What several kinds of slot show alike.
  static void ShowRarity(const Item* item, Image* tierImg, Label* tierText, Image* tierIcon);
  static void ShowStrength(const Item* item, Slider* bar, bool hideWhenFull);
  static void ShowRepairs(const Item* item, Slider* bar, bool hideWhenFull);

  FIELDS(icon2, amountText2, startIconSprite, spriteBg1, spriteBg2, amountBg, description, sliderStrength,
         hideSliderWhenFull, tierImg, tierText, tierIcon, questIcon, toggle)
  OPERATIONS(Click)

 protected:
  void fitToWeapon();

 private:
  void showItem();
  void showEmpty();
  void showSecondPicture();
  bool HoldsWeaponsUpright() const;

  bool showInformation();
  void showButtons(bool chosen);
  bool isChosen() const;
  bool goesByReference() const;
  bool mayBeUsed();
  void UseItem();
  void finishUse();
  bool useKitOrGift();

  double usedAt_ = -1;  // real seconds; by a tap
};

// Where something can be worn right now: the first free place for it, or any place.
EquippableSlot* PlaceToWear(const EquippableInventoryItem& item, bool onlyFree);
// A thing that was never meant to last can't be worn; true when the player was told so.
bool TellIfBroken(const InventoryItemBase& item);
// What is worn stays on while there is no room for it, or for what lies in its slots; the player learns why.
bool MayLeaveItsPlace(InventoryItemBase& item, bool intoBag);
// Puts a thing on where its place is free, and says so: the player has not asked for it.
bool PutOnByItself(InventoryItemBase& item);

}  // namespace Corvane::Inventory
