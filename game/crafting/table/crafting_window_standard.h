#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_standard_ui.h"
#include "game/crafting/table/table_kinds.h"

namespace Framework::Inventory::UI {
class InventoryCraftingBlueprintUI;
}

namespace Corvane::Inventory {

class CraftingTableTrigger;
class InventoryAssemblyLine;
class InventoryRepairLine;
class InventoryTierLine;
class TableLine;
enum class CraftRefusal;

// The window for blueprints: a grid on the left, and on the right all about the chosen cell. Opened by itself it lists
// what the survivor can learn and make by hand. Opened at a desk it shows that desk's work: assembling on its lines,
// taking apart, unique weapons or repairs.
class CraftingWindowStandard : public Framework::Inventory::CraftingWindowStandardUI {
 public:
  using Blueprint = CraftingBlueprint;
  using Category = CraftingCategory;
  using Item = InventoryItemBase;
  using Cell = Framework::Inventory::UI::InventoryCraftingBlueprintUI;
  using Rows = std::vector<ItemAmountRow>;

  static inline PerRun<Ref<CraftingWindowStandard>> Instance;

  std::vector<std::string> _craftingCategories;  // of its tabs; each is a BlueprintCategory
  std::vector<Ref<Category>> craftingCategories;
  bool regenerateBlueprints = true;  // its tabs have to be made anew
  int incrementRepair = 10;          // percent of its best condition that a thing loses by a repair
  float percentBlueprintRepair = 0.75f;

  // Of the desk at which it is open.
  bool craftTable = false;
  TableType tableType = TableType::Craft;
  Ref<Category> categoryTable;
  WeaponType weaponType = WeaponType::None;
  LevelTable level = LevelTable::Level0;
  std::string uniqueName;
  std::string titleWndEng;  // for the analytics
  int itemID = -1;
  int currentAssemblyLine = -1;
  int currentTierLine = -1;
  Ref<Item> currentItem;  // that is to be taken apart or repaired

  // The left side.
  Ref<Translation> titleWnd;
  Ref<Object> tabsContainer;
  Ref<Object> pointsBox;
  Ref<Label> pointsText;
  Ref<Label> goldText;
  Ref<Button> goldButton;
  Ref<Button> upgradeButton;
  Ref<Button> infoButton;
  Ref<Translation> deskAdvice;      // where a desk has no lines to choose from
  Ref<Object> craftTableContainer;  // holds all lines
  std::vector<Ref<InventoryAssemblyLine>> assemblyLines{5};
  std::vector<Ref<InventoryTierLine>> tierLines{5};
  Ref<InventoryRepairLine> repairLine;

  // The right side.
  Ref<Object> details;
  Ref<Translation> noItemsText;
  Ref<ItemCollectionSlotUI> resultSlot;
  Ref<Label> counterText;  // how many of it the bag holds
  Ref<Object> statContainer;
  Ref<Object> statPrefab;
  Ref<Translation> requiredTitle;
  Ref<Label> missingText;  // what lacks, and where it is to be had
  Ref<Button> TipsPartsFindButton;
  Ref<Button> TipsPartsFindStoreButton;
  Ref<Object> repairInfo;
  std::vector<Ref<Slider>> repairSlider{4};
  std::vector<Ref<Label>> repairPercent{4};
  Ref<Object> disassembleMessage;  // says that chance has a part in it
  Ref<Object> finishedBox;         // shows what waits to be picked up
  Ref<Image> assemblyIcon;
  Ref<Label> timer;
  Ref<Slider> slider;

  // Of these one is seen: what can be done, or why not.
  Ref<Button> blueprintLearnButton;
  Ref<Label> pointsLearnText;
  Ref<Object> amountBox;  // beside the button for crafting
  Ref<Button> assemblyButton;
  Ref<Button> disassembleButton;
  Ref<Button> repairButton;
  Ref<Button> speedUpButton;
  Ref<Label> costSpeedUp;
  Ref<Button> pickUpButton;
  Ref<Object> needLVL;
  Ref<Label> needLVLText;
  Ref<Object> craftToFurniture;
  Ref<Translation> craftToFurnitureText;

  void ShowAt(CraftingTableTrigger& desk);
  bool isAt(const CraftingTableTrigger& desk) const;

  // The lists (…_lists.cpp).
  void SetCraftingCategory(Category*) override {}  // it builds its lists itself
  void OnCategoryButtonClicked(Category& category);
  void Repaint();
  std::vector<Blueprint*> GetBlueprints(Category* category) override;
  Cell* cellOf(const Blueprint& blueprint) const;

  // The chosen cell (…_details.cpp).
  void SetCraftingBlueprint(Blueprint* blueprint) override;
  void UpdateItemDetailsBlueprint(Blueprint* blueprint);
  void UpdateItemDetails();
  void HideButton();
  void OnTipsPartsFindButtonClicked();
  void OnTipsPartsFindStoreButtonClicked();

  // By hand (…_hand.cpp).
  void OnLearnButtonClicked();
  bool CanCraft() const;
  void OnCraftButtonClicked() override;
  void ChangeAmount(int by);
  bool CanRemoveRequiredItems(CraftInfo& craftInfo) override;
  bool CanAddItemsRewardItems(CraftInfo& craftInfo) override;
  void RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) override;
  void GiveCraftReward(CraftInfo& craftInfo) override;

  // At a desk (…_desk.cpp).
  void SelectAssemblyLines(int num);
  void SelectTierLines(int num);
  bool CanAssembly(bool msg) const;
  void OnAssemblyButtonClicked();
  void OnSpeedUpButtonClicked();
  void OnPickUpButtonClicked();
  bool CanRepair(bool msg) const;
  void OnRepairButtonClicked();
  void OnDisassembleButtonClicked();

  void onCreate() override;
  void onFrame() override;

  FIELDS(_craftingCategories, incrementRepair, percentBlueprintRepair, titleWnd, tabsContainer, pointsBox, pointsText,
         goldText, goldButton, upgradeButton, infoButton, deskAdvice, craftTableContainer, assemblyLines, tierLines,
         repairLine, details, noItemsText, resultSlot, counterText, statContainer, statPrefab, requiredTitle,
         missingText, TipsPartsFindButton, TipsPartsFindStoreButton, repairInfo, repairSlider, repairPercent,
         disassembleMessage, finishedBox, assemblyIcon, timer, slider, blueprintLearnButton, pointsLearnText, amountBox,
         assemblyButton, disassembleButton, repairButton, speedUpButton, costSpeedUp, pickUpButton, needLVL,
         needLVLText, craftToFurniture, craftToFurnitureText)
  OPERATIONS(ChangeAmount)

 protected:
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  struct Entry {
    Blueprint* blueprint;
    Item* item;
  };

  bool isDesk(TableType type) const { return craftTable && tableType == type; }
  void wireButtons();
  void followSurvivor(bool follows);
  void StatLVLChanged(IStat* stat);
  void PlayerDamageTaken();
  void showHead();

  void makeTabs();
  std::vector<Entry> entries() const;
  void fillGrid();
  void addCell(Blueprint* blueprint, Item* item);
  float alphaOf(const Blueprint& blueprint) const;
  void choose(const Cell* cell);
  void chooseFirst();
  void markChoice();

  TableLine* currentLine() const;  // none where the window has no lines
  TableLine* busyLine() const;
  Rows price() const;
  void showProduct(Blueprint& blueprint, Item* thing);
  void SetRequiredItems(const Rows& rows);
  void showYields();
  void showTips(const Blueprint& blueprint);
  void showJob(const TableLine& line);
  void showOffer();
  void showHandOffer();
  void showRefusal(CraftRefusal refusal);
  void sayWhere(CraftRefusal refusal);
  void showNote(std::string_view term);

  void showFirstUseHint(const Blueprint& blueprint);
  std::optional<CraftRefusal> whyNotAssemble() const;
  Routine reveal(Rows received);

  Ref<CraftingTableTrigger> desk_;
  Ref<Blueprint> currentBlueprint_save;  // of the plain list, while it is open at a desk
  RoutineHandle reveal_;
  bool showsReceived_ = false;  // what came of taking something apart, until the next choice
  bool isStale_ = false;        // the bag has changed in this frame
};

}  // namespace Corvane::Inventory
