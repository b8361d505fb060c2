/*
 * Builds the category tabs and the grid of cells, and keeps track of which cell is chosen.
 * entries() lists blueprints or bag items depending on the desk, fillGrid() turns them into pooled
 * cells and pads the page, and a tap ends in choose(), which sets currentBlueprint and currentItem
 * together and refreshes the details. Cells and tabs are reused, so their handlers are cleared
 * before new ones are added.
 */
#include <algorithm>

#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/layout.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/blueprint_views.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/player_deeds.h"

// The tabs and the grid.

namespace Corvane::Inventory {

namespace {

constexpr int kColumns = 5;
constexpr float kOutOfReachAlpha = 0.7f, kEmptyAlpha = 0.4f, kBeforeFirstAxeAlpha = 0.4f;

// Empty cells fill the page.
int leastCells(bool atDesk) {
  // Each result is a multiple of kColumns, so the padding ends on a full row.
  const Ratio screen = GameManager::GetRatio();
  if (screen == Ratio::_4x3) return atDesk ? 35 : 30;
  return atDesk && screen != Ratio::_2n ? 30 : 25;
}

bool canBeRepairedAtDesk(const InventoryItemBase& item) {
  // Things of the first tier are left out, and so is whatever is neither weapon nor clothing.
  return (item.IsOf(ItemNameCategory::Weapons) || item.IsOf(ItemNameCategory::Clothes)) && tierOf(item) > 1;
}

}  // namespace

std::vector<Blueprint*> CraftingWindowStandard::GetBlueprints(Category* category) {
  return category ? knownBlueprints(*category) : Blueprints();
}

void CraftingWindowStandard::makeTabs() {
  if (!categoryPool) return;
  categoryPool.giveBackAll();
  for (const auto& category : craftingCategories) {
    auto& tab = dynamic_cast<InventoryCraftingCategory&>(categoryPool.get());
    tab.object().setParent(tabsContainer, Keep::Local);
    tab.Show(*category);
    // A reused tab would otherwise still answer for the category it showed before.
    tab.categoryButton->tapped.clear();
    tab.categoryButton->tapped.add(this, [this, category] { OnCategoryButtonClicked(*category); });
  }
}

void CraftingWindowStandard::OnCategoryButtonClicked(Category& category) {
  const Blueprints listed = blueprintsForTab(category);
  // A tab with nothing to list cannot be opened, so there is always a first blueprint to remember.
  if (listed.empty()) return;
  currentCategory = &category;
  // chooseFirst() searches by this ID, so it must be set before that call.
  GameManager::Instance->selectCraftBlueprint = listed.front()->_ID;
  chooseFirst();
  PlayerDeeds::ChoseBlueprintTab(category.ID);
}

std::vector<CraftingWindowStandard::Entry> CraftingWindowStandard::entries() const {
  std::vector<Entry> all;
  const auto list = [&](const Blueprints& blueprints) {
    for (Blueprint* blueprint : blueprints) all.push_back({blueprint, nullptr});
  };
  if (!craftTable && currentCategory) list(blueprintsForTab(*currentCategory));
  if (isDesk(TableType::Craft) && categoryTable) list(blueprintsForDesk(*categoryTable, weaponType));
  if (isDesk(TableType::UniversalAssembly)) list(uniqueWeaponsOfTier(currentTierLine + 1));
  // The desks above list blueprints without items. Only disassembly and repair go on to the bag,
  // where each entry carries its own item and things without a blueprint are passed over.
  if (!isDesk(TableType::Disassemble) && !isDesk(TableType::Repair)) return all;

  for (const auto& item : InventoryManager::GetItemInventory()) {
    Blueprint* blueprint = blueprintOf(*item);
    if (blueprint && (tableType == TableType::Disassemble || canBeRepairedAtDesk(*item)))
      all.push_back({blueprint, item});
  }
  return all;
}

void CraftingWindowStandard::fillGrid() {
  if (!blueprintPool) return;
  blueprintPool.giveBackAll();
  for (const Entry& entry : entries()) addCell(entry.blueprint, entry.item);
  const int least = leastCells(craftTable);
  // Pads to the least count and then to a full row: with a least of 30, 12 entries become 30 cells
  // and 32 become 35.
  for (auto cells = std::ssize(blueprintPool.used()); cells < least || cells % kColumns; ++cells)
    addCell(nullptr, nullptr);
  markChoice();
}

void CraftingWindowStandard::addCell(Blueprint* blueprint, Item* item) {
  Button& button = blueprintPool.get();
  Cell* cell = button.object().find<Cell>();
  cell->Repaint(blueprint, item);
  cell->SetColorSlot(!blueprint ? kEmptyAlpha : item ? 1 : alphaOf(*blueprint));
  button.tapped.clear();
  button.tapped.add(this, [this, cell] {
    // The piece under repair has left the bag, so other cells cannot be chosen until the line is
    // free.
    if (!isDesk(TableType::Repair) || !busyLine()) choose(cell);
  });
}

float CraftingWindowStandard::alphaOf(const Blueprint& blueprint) const {
  if (isDesk(TableType::Craft)) return whyNotAtDesk(blueprint, level) ? kOutOfReachAlpha : 1;
  if (craftTable) return whyNotUniqueWeapon(blueprint) ? kOutOfReachAlpha : 1;
  // Tested before the level, so a blueprint that waits for the axe gets the fainter look even if
  // it is also above the level.
  if (waitsForFirstAxe(blueprint)) return kBeforeFirstAxeAlpha;
  return isAboveLevel(blueprint) ? kOutOfReachAlpha : 1;
}

CraftingWindowStandard::Cell* CraftingWindowStandard::cellOf(const Blueprint& blueprint) const {
  for (const auto& button : blueprintPool.used()) {
    if (Cell* cell = button->object().find<Cell>(); cell->blueprint == &blueprint) return cell;
  }
  return nullptr;
}

void CraftingWindowStandard::Repaint() {
  if (!window()->isVisible()) return;
  fillGrid();
  UpdateItemDetails();
}

// By hand it is the blueprint that was looked at last, on its own tab.
void CraftingWindowStandard::chooseFirst() {
  const Blueprint* remembered = nullptr;
  // Desks have no tabs, so for them the loop runs over nothing and the first cell is taken.
  for (const auto& category : craftTable ? std::vector<Ref<Category>>() : craftingCategories) {
    if (!currentCategory) currentCategory = category;
    const Blueprints listed = blueprintsForTab(*category);
    const auto found = std::ranges::find(listed, GameManager::Instance->selectCraftBlueprint, &Blueprint::_ID);
    if (found == listed.end()) continue;
    remembered = *found;
    // Set before fillGrid(), so that the remembered blueprint is in the grid when cellOf() looks
    // for it.
    currentCategory = category;
  }
  fillGrid();
  if (blueprintPool.used().empty()) return;
  const Cell* cell = remembered ? cellOf(*remembered) : blueprintPool.used().front()->object().find<Cell>();
  if (auto* view = blueprintsContainer->findAbove<ScrollView>()) {
    // The cells were just handed out, so they need a layout before the view can scroll to one.
    layoutNow(*blueprintsContainer);
    view->show(*cell->object().find<Rectangle>());
  }
  choose(cell);
}

void CraftingWindowStandard::choose(const Cell* cell) {
  // Stopped first, or a reveal still running would go on writing into slots that the new choice
  // refills.
  reveal_.stop();
  showsReceived_ = false;
  currentItem = cell->item;
  if (blueprintCraftAmountInput) blueprintCraftAmountInput->setTextSilently("1");
  // Set directly, because the call below ignores null and an empty cell has to clear the former
  // choice.
  currentBlueprint = cell->blueprint;
  UpdateItemDetailsBlueprint(nullptr);
  PlayerDeeds::ChoseBlueprint();
}

void CraftingWindowStandard::markChoice() {
  for (const auto& button : blueprintPool.used()) {
    const Cell& cell = *button->object().find<Cell>();
    // The item is compared too, since two pieces of one kind share a blueprint. The null test
    // keeps the empty cells unmarked when nothing is chosen.
    setShown(cell.selectedImage, cell.blueprint && cell.blueprint == currentBlueprint && cell.item == currentItem);
  }
  for (const auto& heading : categoryPool.used()) {
    const auto& tab = dynamic_cast<InventoryCraftingCategory&>(*heading);
    setShown(tab.selectedImage, tab.category == currentCategory);
  }
}

}  // namespace Corvane::Inventory
