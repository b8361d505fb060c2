#pragma once

#include <functional>

#include "engine/widgets/component_pool.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/slots/item_collection_slot_static.h"

namespace Corvane::Inventory {

// The three lists of recipes. Where something burns, each leaves the fuel out, with exceptions of its own.
enum class RecipeListKind { BenchSheet, RecipeWindow, Disassembly };

// What a list shows of the things that a recipe needs.
std::vector<ItemAmountRow> shownIngredients(const CraftingBlueprint& recipe, const CraftingCategory& category,
                                            RecipeListKind list);

// One line of such a list: what is made, of what, and how long it takes.
class RecipeBlueprint : public Component {
 public:
  Ref<ItemCollectionSlotUI> itemResult;
  Ref<Label> itemName;
  Ref<Label> timeDuration;
  Ref<Object> requiredContainer;

  FIELDS(itemResult, itemName, timeDuration, requiredContainer)
};

// The lines for the recipes that the survivor knows of one category.
class RecipeList : public Component {
 public:
  using Recipe = CraftingBlueprint;

  Ref<Object> blueprintsContainer;
  Ref<RecipeBlueprint> recipeBlueprintPrefab;
  Ref<ItemCollectionSlotUI> recipeItemPrefab;

  Event<Recipe&> tapped;

  void Fill(const CraftingCategory& category, RecipeListKind kind);

  FIELDS(blueprintsContainer, recipeBlueprintPrefab, recipeItemPrefab)

 private:
  void addLine(Recipe& recipe, const CraftingCategory& category, RecipeListKind kind);

  ComponentPool<RecipeBlueprint> recipeBlueprintPool;
  ComponentPool<ItemCollectionSlotUI> recipeItemsPool;
};

// All recipes of the open bench on one page.
class RecipeWindow : public RecipeList {
 public:
  void Show();

  void onCreate() override;
};

// Tells at the table for taking things apart what they are made of.
class DisassembleInfoDialog : public RecipeList {
 public:
  std::string currentCategory;  // a BlueprintCategory

  void CreateReceipies();

  void onCreate() override;

  FIELDS(currentCategory)
};

}  // namespace Corvane::Inventory
