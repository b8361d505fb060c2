/*
 * Runs the blueprint window from opening to closing, either as the plain list or at a desk. ShowAt
 * copies the desk's settings into the window before showing it; OnWindowShown then subscribes to
 * events, builds the tabs if needed and makes a first choice, and OnWindowHidden undoes the desk's
 * state and lets go of the desk. While the window is visible, onFrame refreshes stale details and
 * keeps the timer running.
 */
#include "game/crafting/table/crafting_window_standard.h"

#include "engine/text/numbers.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/improving/upgrade_dialog.h"
#include "game/crafting/table/crafting_table_trigger.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(Corvane::Inventory::CraftingWindowStandard)

namespace Corvane::Inventory {

namespace {

constexpr int kLevelOfFirstLine = 2;

}  // namespace

void CraftingWindowStandard::onCreate() {
  Instance = this;
  for (const std::string& name : _craftingCategories) {
    // A name in _craftingCategories that is no BlueprintCategory throws here, at creation.
    const auto id = parseEnum<BlueprintCategory>(name).value();
    craftingCategories.emplace_back(ItemManager::database()->craftingCategories[static_cast<size_t>(id)]);
  }
  CraftingWindowStandardUI::onCreate();
  wireButtons();
  // These events only set a mark, so several in one frame lead to one refresh in onFrame.
  const auto changed = [this](auto&&...) { isStale_ = true; };
  OnCraftStart.add(this, changed);
  OnCraftSuccess.add(this, changed);
  OnCraftFailed.add(this, changed);
  OnCraftCancelled.add(this, changed);
}

void CraftingWindowStandard::wireButtons() {
  const auto wire = [this](Button* button, std::function<void()> deed) {
    // Buttons that the layout leaves out are skipped.
    if (button) button->tapped.add(this, std::move(deed));
  };
  wire(blueprintLearnButton, [this] { OnLearnButtonClicked(); });
  wire(assemblyButton, [this] { OnAssemblyButtonClicked(); });
  wire(speedUpButton, [this] { OnSpeedUpButtonClicked(); });
  wire(pickUpButton, [this] { OnPickUpButtonClicked(); });
  wire(disassembleButton, [this] { OnDisassembleButtonClicked(); });
  wire(repairButton, [this] { OnRepairButtonClicked(); });
  wire(TipsPartsFindButton, [this] { OnTipsPartsFindButtonClicked(); });
  wire(TipsPartsFindStoreButton, [this] { OnTipsPartsFindStoreButtonClicked(); });
  wire(upgradeButton, [this] { UpgradeDialog::Instance->Open(window(), uniqueName, itemID); });
  wire(goldButton, [this] {
    GameManager::Instance->OpenStore("Gold button blueprints", "coins");
    window()->Hide();
  });
  for (const auto& line : assemblyLines) {
    // The number is copied into the handler, because the loop's reference to the line is gone by
    // the time of a tap.
    if (line) wire(line->object().find<Button>(), [this, num = line->num] { SelectAssemblyLines(num); });
  }
  for (const auto& line : tierLines) {
    if (line) wire(line->object().find<Button>(), [this, num = line->num] { SelectTierLines(num); });
  }
  if (blueprintCraftAmountInput)
    blueprintCraftAmountInput->finished.add(this, [this](const std::string&) { ChangeAmount(0); });
}

void CraftingWindowStandard::ShowAt(CraftingTableTrigger& desk) {
  // Hiding comes first so that a desk still open is wound up by OnWindowHidden. Done later, that
  // would wipe the settings made below.
  window()->Hide();
  desk_ = &desk;
  craftTable = true;
  tableType = desk.tableType;
  categoryTable = desk.category();
  weaponType = desk.weaponType;
  level = desk.level;
  uniqueName = desk.uniqueName();
  itemID = desk.itemID();
  const Item* deskItem = ItemManager::database()->item(static_cast<int64_t>(itemID));
  titleWndEng = deskItem ? deskItem->name() : desk.object().name();
  // The choice in the plain list is set aside here and put back when the desk's window closes.
  currentBlueprint_save = std::exchange(currentBlueprint, nullptr);
  currentAssemblyLine = currentTierLine = 0;

  auto* saver = desk.object().find<ObjectSaverLoader>();
  for (const auto& line : assemblyLines) {
    line->SetDisabled(line->num > static_cast<int>(level) - kLevelOfFirstLine);
    line->Init(saver);
  }
  repairLine->Init(saver);
  // Showing comes last, since the head and the first choice are built from the fields set above.
  window()->Show();
}

bool CraftingWindowStandard::isAt(const CraftingTableTrigger& desk) const {
  // desk_ keeps its value after the window closes, so craftTable has to be asked as well.
  return craftTable && desk_ == &desk;
}

void CraftingWindowStandard::OnWindowShown() {
  followSurvivor(true);
  if (UIWindow* warning = InventoryManager::instance->playerDamageTaken) warning->Hide();
  // Tabs are built on the first showing and afterwards only when the flag has been set again.
  if (std::exchange(regenerateBlueprints, false)) makeTabs();
  showHead();
  chooseFirst();
  PlayerDeeds::OpenedBlueprints();
}

void CraftingWindowStandard::OnWindowHidden() {
  CraftingWindowStandardUI::OnWindowHidden();
  followSurvivor(false);
  reveal_.stop();
  showsReceived_ = false;
  if (UIWindow* warning = InventoryManager::instance->playerDamageTaken) warning->Hide();
  // craftTable is cleared before the desk is let go below. From then on isAt answers false, so the
  // desk's own handler does not hide the window a second time.
  if (std::exchange(craftTable, false)) {
    currentBlueprint = currentBlueprint_save;
    currentItem = nullptr;
    for (const auto& line : assemblyLines) line->Clear();
    repairLine->Clear();
    tableType = TableType::Craft;
    uniqueName.clear();
    itemID = -1;
    // Who closes the window leaves the desk.
    auto* trigger = desk_ ? desk_->object().find<TriggerBase>() : nullptr;
    // If the survivor has already let go, which is what closed the window, there is nothing left
    // to release.
    if (trigger && trigger->isUsed()) trigger->UnUse();
  }
  SavedGame::askForSave();
  PlayerDeeds::ClosedBlueprints();
}

void CraftingWindowStandard::followSurvivor(bool follows) {
  auto* player = PlayerManager::inventoryPlayer();
  auto* levelStat = player ? player->stats().Get(ItemManager::database()->stat("statLVL")) : nullptr;
  // Old subscriptions are removed in either case, so calling this twice with true does not make a
  // handler run twice. Without a player there is no level to follow, but the other events still
  // are.
  EventManager::StopListening(GameEvents::kPlayerDamageTaken, this, &CraftingWindowStandard::PlayerDamageTaken);
  EventManager::StopListening(TableLine::kFinished, this, &CraftingWindowStandard::UpdateItemDetails);
  if (levelStat) levelStat->OnValueChanged.remove(this);
  if (!follows) return;
  EventManager::StartListening(GameEvents::kPlayerDamageTaken, this, &CraftingWindowStandard::PlayerDamageTaken);
  EventManager::StartListening(TableLine::kFinished, this, &CraftingWindowStandard::UpdateItemDetails);
  if (levelStat) levelStat->OnValueChanged.add(this, &CraftingWindowStandard::StatLVLChanged);
}

void CraftingWindowStandard::StatLVLChanged(IStat*) {
  // At a desk a new level does not repaint the window.
  if (!craftTable) Repaint();
}

void CraftingWindowStandard::PlayerDamageTaken() {
  UIWindow* warning = InventoryManager::instance->playerDamageTaken;
  if (warning && window()->isVisible()) warning->Show();
}

void CraftingWindowStandard::showHead() {
  // At a desk the title comes from the item's own term: itemID 12 gives "Items_Name/Item_12".
  showTerm(titleWnd, craftTable ? "Items_Name/Item_" + toText(itemID) : "Inventory/Blueprints_Name");
  setShown(tabsContainer, !craftTable);
  setShown(pointsBox, !craftTable);
  setShown(craftTableContainer, craftTable);
  setShown(deskAdvice, isDesk(TableType::Disassemble) || isDesk(TableType::Repair));
  showTerm(deskAdvice,
           isDesk(TableType::Repair) ? "Inventory/RepairAdvice_Label" : "Inventory/DisassembleAdvice_Label");
  setShown(upgradeButton, isDesk(TableType::Craft) && UpgradeDialog::Instance && UpgradeDialog::targetOf(itemID));
  setShown(infoButton, isDesk(TableType::Disassemble));
  for (const auto& line : assemblyLines) {
    setShown(line, isDesk(TableType::Craft));
    line->Repaint(currentAssemblyLine);
  }
  for (const auto& line : tierLines) {
    setShown(line, isDesk(TableType::UniversalAssembly));
    line->Repaint(currentTierLine);
  }
}

// However many things come and go in one frame, the window looks at the bag once.
void CraftingWindowStandard::onFrame() {
  if (!window() || !window()->isVisible()) return;
  if (isStale_) UpdateItemDetails();
  // A craft by hand has the timer before any line. A duration of 40 at a progress of 0.25 leaves
  // 30; rounding up keeps the display from reaching zero while a fraction remains.
  if (const CraftInfo* order = progressContainer()->activeCraft()) {
    const float left = order->blueprint->craftingTimeDuration * (1 - progressContainer()->currentCraftProgress);
    return showText(timer, timeInWords(roundedUp(left)));
  }
  const TableLine* line = busyLine();
  // A finished line has nothing left to count down, so timer, price and slider are left as they
  // are.
  if (!line || line->isDone()) return;
  showText(timer, timeInWords(static_cast<int>(line->counter)));
  showText(costSpeedUp, toText(line->CountCostSpeedUp()));
  if (slider) slider->setPart(line->progress());
}

}  // namespace Corvane::Inventory
