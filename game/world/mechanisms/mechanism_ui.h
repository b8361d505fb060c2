#pragma once

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/hand_in_window.h"
#include "game/world/mechanisms/repair_steps.h"

class Image;
class Translation;

namespace Corvane::Inventory {

// The window of a machine that can be repaired with the right things: its picture, and around it a slot for each part.
// What is built in stays in, and belongs to the mechanism until all is there.
class MechanismUI : public HandInWindow {
 public:
  static constexpr const char* kFinished = "MechanismFinished";
  static inline PerRun<Ref<MechanismUI>> Instance;

  MechanismUI() : HandInWindow({.drag = 20, .tap = 40}) {}

  bool CanCraft() const;
  void OnCraftButtonClicked() override;
  void OnFillButtonClicked();  // with whatever the bag has of the parts
  void OnTipsPartsFindButtonClicked();
  void OnTipsPartsFindStoreButtonClicked();
  std::string CheckTipsWithout() const;  // names the rare part that is in already
  void RepaintLayout();

  void SetCraftingCategory(CraftingCategory* category) override;
  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(Item& item) override;

  void onCreate() override;
  void onStart() override;

  // Of the mechanism that has opened it.
  std::string uniqueName;
  Ref<CraftingBlueprint> mechanismBlueprint;
  int level = 1;
  std::string icon;

  Ref<Image> mechanismIcon;
  Ref<Translation> mechanismTitle;
  Ref<Object> needLVL;  // in place of the button, while the pier is too small for the boat
  Ref<Translation> needLVLText;
  Ref<Button> fillButton;
  Ref<Button> TipsPartsFindButton;
  Ref<Button> TipsPartsFindStoreButton;
  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};
  // The middles of the slots from the upper left corner: for up to ten parts, up to eight, and up to six.
  std::vector<Vector2> posItems{{265, -100}, {440, -100}, {615, -100}, {768, -292}, {768, -466},
                                {615, -650}, {440, -650}, {265, -650}, {118, -466}, {118, -292}};
  std::vector<Vector2> posItems8{{118, -292}, {340, -100}, {560, -100}, {768, -292},
                                 {768, -466}, {560, -650}, {340, -650}, {118, -466}};
  std::vector<Vector2> posItems6{{118, -370}, {340, -100}, {560, -100}, {768, -370}, {560, -650}, {340, -650}};

  FIELDS(mechanismIcon, mechanismTitle, needLVL, needLVLText, fillButton, TipsPartsFindButton, TipsPartsFindStoreButton,
         itemsAvailableColor, itemsNotAvailableColor, posItems, posItems8, posItems6)

 protected:
  void OnWindowShown() override { RepaintLayout(); }
  void OnWindowHidden() override;

 private:
  RepairStep step() const { return {uniqueName, level}; }
  void handBackStrays();
  void placeSlots();
  void showTitle();
  void repaintSlot(uint32_t slot, const CurrentBlueprintItems& part);
  uint32_t builtIn(uint32_t slot) const;
  std::string tipsName() const;
};

}  // namespace Corvane::Inventory
