/*
 * Fills lists of recipes with pooled lines, each showing the product, its name, the time and the
 * ingredients. The recipe window and the disassembly dialog both call Fill when their window is
 * shown, and differ in where the category comes from and in the RecipeListKind they pass. That
 * kind decides which recipes are listed, which ingredients appear and whether a time is given. A
 * tap on a line is passed on through the list's own tapped event.
 */
#include "game/crafting/benches/recipe_list.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/widgets/controls/scroll_view.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/production_rules.h"

REGISTER(Corvane::Inventory::RecipeBlueprint)
REGISTER(Corvane::Inventory::RecipeList)
REGISTER(Corvane::Inventory::RecipeWindow)
REGISTER(Corvane::Inventory::DisassembleInfoDialog)

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;

namespace {

bool isTooGood(const ItemAmountRow& row) {
  return row.item->isTooGoodToMelt;
}

// Disassembly lists everything. The other two need at least one enabled layout, and the recipe
// window also drops a recipe if a single ingredient is too good to melt.
bool isListed(const RecipeList::Recipe& recipe, RecipeListKind list) {
  if (list == RecipeListKind::Disassembly) return true;
  if (list == RecipeListKind::RecipeWindow && std::ranges::any_of(recipe.requiredItems, isTooGood)) return false;
  return std::ranges::any_of(recipe.blueprintLayouts, &Framework::Inventory::CraftingBlueprintLayout::enabled);
}

}  // namespace

std::vector<ItemAmountRow> shownIngredients(const CraftingBlueprint& recipe, const CraftingCategory& category,
                                            RecipeListKind list) {
  // Fuel is filtered out just for categories that burn it; elsewhere the ingredients are returned
  // unchanged.
  if (!category.burnsFuel()) return recipe.requiredItems;
  using FuelShown = CraftingBlueprint::FuelShown;
  const bool isAtBench = list == RecipeListKind::BenchSheet && recipe.fuelShown == FuelShown::AtBench;
  const bool isInWindow = list == RecipeListKind::RecipeWindow && recipe.fuelShown == FuelShown::InRecipeWindow;
  const auto& rows = recipe.requiredItems;
  std::vector<ItemAmountRow> shown;
  // The rows are taken by reference because the last one is recognised by its address. With wood
  // and coal both burnable and fuel shown in the window, wood stays and coal goes. If the same
  // fuel stands in two rows, the earlier one is still shown.
  for (const ItemAmountRow& row : rows) {
    // In the window the last thing is what burns, whatever the others are.
    if (!row.item->fuel || isAtBench || (isInWindow && &row != &rows.back())) shown.push_back(row);
  }
  // Where everything could burn, the first thing is the one that is worked on.
  if (shown.empty() && !isInWindow && !rows.empty()) shown.push_back(rows.front());
  return shown;
}

void RecipeList::Fill(const CraftingCategory& category, RecipeListKind kind) {
  // The pools are made on the first Fill and reused afterwards.
  if (!recipeBlueprintPool) {
    recipeBlueprintPool = {*recipeBlueprintPrefab, blueprintsContainer};
    recipeItemsPool = {*recipeItemPrefab, blueprintsContainer};
  }
  // Both pools are emptied before any line is built, so slots and lines of the previous list are
  // free to be handed out again.
  recipeItemsPool.giveBackAll();
  recipeBlueprintPool.giveBackAll();
  for (Recipe* recipe : recipesAt(category)) {
    if (isListed(*recipe, kind)) addLine(*recipe, category, kind);
  }
  // Each fill resets the scroll position, so the place reached in the previous list is not kept.
  // The search also accepts a scroll view that is inactive at that moment.
  if (auto* view = blueprintsContainer->findAbove<ScrollView>(Inactive::Include)) view->setVertical(1);
}

void RecipeList::addLine(Recipe& recipe, const CraftingCategory& category, RecipeListKind kind) {
  RecipeBlueprint& line = recipeBlueprintPool.get();
  // The first result alone stands for the recipe, so there has to be at least one.
  const auto& [product, amount] = recipe.resultItems.front();
  line.object().setName("Recipe " + product->icon());
  // A category with a least catch of 1 shows an amount of 3 as "1 - 3". Without one, or if both
  // are equal, it shows "3", and a single product gets no number.
  const uint32_t least = category.leastCatch;
  const std::string made = least && least < amount ? fmt::format("{} - {}", least, amount)
                           : amount > 1            ? std::to_string(amount)
                                                   : "";
  showKind(*line.itemResult, *product, made, Colour(1, 1, 1));
  showText(line.itemName, recipe.nameLocalize());
  showText(line.timeDuration,
           kind == RecipeListKind::Disassembly ? "" : timeInWords(static_cast<int>(recipe.craftingTimeDuration)));
  for (const auto& [needed, count] : shownIngredients(recipe, category, kind)) {
    auto& slot = recipeItemsPool.get();
    // The pool creates its slots below the common container, so each has to be moved into the line
    // it belongs to.
    slot.object().setParent(line.requiredContainer, Keep::Local);
    showKind(slot, *needed, count);
  }
  if (auto* button = line.object().find<Button>()) {
    // A reused line still has the handler of its former recipe; without clearing, one tap would
    // report both. The new handler refers to the recipe without copying it, so the recipe must
    // outlive the line.
    button->tapped.clear();
    button->tapped.add(this, [this, &recipe] { tapped(recipe); });
  }
}

void RecipeWindow::onCreate() {
  windowOf(*this)->OnShow.add(this, &RecipeWindow::Show);
}

void RecipeWindow::Show() {
  const CraftingWindowLayout* bench = CraftingWindowLayout::Instance;
  // Without an open bench or a chosen category the list stays as it was.
  if (bench && bench->currentCategory) Fill(*bench->currentCategory, RecipeListKind::RecipeWindow);
}

void DisassembleInfoDialog::onCreate() {
  windowOf(*this)->OnShow.add(this, &DisassembleInfoDialog::CreateReceipies);
}

void DisassembleInfoDialog::CreateReceipies() {
  // The text must name a BlueprintCategory, whose numeric value serves as the index into the
  // database's categories.
  const auto id = static_cast<size_t>(parseEnum<BlueprintCategory>(currentCategory).value());
  Fill(*ItemManager::database()->craftingCategories[id], RecipeListKind::Disassembly);
}

}  // namespace Corvane::Inventory
