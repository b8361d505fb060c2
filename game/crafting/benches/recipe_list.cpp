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

// Lists leave out what a recipe only burns. In these it is also a part of the product, and is shown.
struct FuelShown {
  RecipeListKind list;
  int firstID, lastID;
  bool alsoInLastRow;
};
constexpr FuelShown kFuelShown[] = {{RecipeListKind::RecipeWindow, 250, 252, false},
                                    {RecipeListKind::BenchSheet, 13006, 13006, true}};

// Nobody shall be tempted to melt these down.
bool isFineWeapon(const ItemAmountRow& row) {
  const auto id = static_cast<ItemName>(row.item->ID());
  return (id >= ItemName::Weapons_BatWithChains && id <= ItemName::Weapons_ElectricTomahawk) ||
         (id >= ItemName::Weapons_RareGun && id <= ItemName::Weapons_TitaniumGun);
}

bool isListed(const RecipeList::Recipe& recipe, RecipeListKind list) {
  if (!recipe.playerLearnedBlueprint || recipe.resultItems.empty()) return false;
  if (list == RecipeListKind::Disassembly) return true;
  if (list == RecipeListKind::RecipeWindow && std::ranges::any_of(recipe.requiredItems, isFineWeapon)) return false;
  return std::ranges::any_of(recipe.blueprintLayouts, &Framework::Inventory::CraftingBlueprintLayout::enabled);
}

}  // namespace

std::vector<ItemAmountRow> shownIngredients(const CraftingBlueprint& recipe, const CraftingCategory& category,
                                            RecipeListKind list) {
  if (!burnsFuel(category)) return recipe.requiredItems;
  const auto* exception = std::ranges::find_if(kFuelShown, [&](const FuelShown& one) {
    return one.list == list && recipe._ID >= one.firstID && recipe._ID <= one.lastID;
  });
  const bool isException = exception != std::end(kFuelShown);
  const auto& rows = recipe.requiredItems;
  std::vector<ItemAmountRow> shown;
  for (const ItemAmountRow& row : rows) {
    if (!row.item->fuel || (isException && (exception->alsoInLastRow || &row != &rows.back()))) shown.push_back(row);
  }
  // Where everything could burn, the first thing is the one that is worked on.
  if (shown.empty() && !isException && !rows.empty()) shown.push_back(rows.front());
  return shown;
}

void RecipeList::Fill(const CraftingCategory& category, RecipeListKind kind) {
  if (!recipeBlueprintPool) {
    recipeBlueprintPool = {*recipeBlueprintPrefab, blueprintsContainer};
    recipeItemsPool = {*recipeItemPrefab, blueprintsContainer};
  }
  recipeItemsPool.giveBackAll();
  recipeBlueprintPool.giveBackAll();
  for (Recipe* recipe : category.blueprints) {
    if (isListed(*recipe, kind)) addLine(*recipe, category, kind);
  }
  if (auto* view = blueprintsContainer->findAbove<ScrollView>(Inactive::Include)) view->setVertical(1);
}

void RecipeList::addLine(Recipe& recipe, const CraftingCategory& category, RecipeListKind kind) {
  RecipeBlueprint& line = recipeBlueprintPool.get();
  const auto& [product, amount] = recipe.resultItems.front();
  line.object().setName("Recipe " + product->icon());
  const auto least = leastCatch(category);
  const std::string made = least && *least < amount ? fmt::format("{} - {}", *least, amount)
                           : amount > 1             ? std::to_string(amount)
                                                    : "";
  showKind(*line.itemResult, *product, made, Colour(1, 1, 1));
  showText(line.itemName, recipe.nameLocalize());
  showText(line.timeDuration,
           kind == RecipeListKind::Disassembly ? "" : timeInWords(static_cast<int>(recipe.craftingTimeDuration)));
  for (const auto& [needed, count] : shownIngredients(recipe, category, kind)) {
    auto& slot = recipeItemsPool.get();
    slot.object().setParent(line.requiredContainer, Keep::Local);
    showKind(slot, *needed, count);
  }
  if (auto* button = line.object().find<Button>()) {
    button->tapped.clear();
    button->tapped.add(this, [this, &recipe] { tapped(recipe); });
  }
}

void RecipeWindow::onCreate() {
  windowOf(*this)->OnShow.add(this, &RecipeWindow::Show);
}

void RecipeWindow::Show() {
  const CraftingWindowLayout* bench = CraftingWindowLayout::Instance;
  if (bench && bench->currentCategory) Fill(*bench->currentCategory, RecipeListKind::RecipeWindow);
}

void DisassembleInfoDialog::onCreate() {
  windowOf(*this)->OnShow.add(this, &DisassembleInfoDialog::CreateReceipies);
}

void DisassembleInfoDialog::CreateReceipies() {
  const auto id = static_cast<size_t>(parseEnum<BlueprintCategory>(currentCategory).value());
  Fill(*ItemManager::database()->craftingCategories[id], RecipeListKind::Disassembly);
}

}  // namespace Corvane::Inventory
