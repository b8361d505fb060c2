/*
 * Paints the cells and tabs of the blueprint window and handles the button that resets learned
 * blueprints. A cell draws whatever it is handed and works out its marks from the blueprint rules.
 * A tab recounts its badge when it is shown or enabled and whenever kLearnableChanged is raised,
 * which learning and resetting both do.
 */
#include "game/crafting/table/blueprint_views.h"

#include "engine/text/numbers.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/slots/item_collection_slot.h"

REGISTER(Framework::Inventory::UI::InventoryCraftingBlueprintUI)
REGISTER(Corvane::Inventory::InventoryCraftingCategory)
REGISTER(Corvane::Inventory::ResetPointsWindow)

namespace Framework::Inventory::UI {

void InventoryCraftingBlueprintUI::Repaint(CraftingBlueprint* shown, InventoryItemBase* thing) {
  blueprint = shown;
  item = thing;
  // A thing from the bag takes precedence over a blueprint; with neither, the cell is drawn empty
  // and cannot be tapped.
  const InventoryItemBase* seen = thing ? thing : shown ? &Corvane::Inventory::productOf(*shown) : nullptr;
  object().setName(seen ? seen->icon() : "Empty");
  button->setInteractive(seen);
  setShown(blueprintIcon, seen);
  if (seen) blueprintIcon->setSprite(seen->icon());
  ItemCollectionSlot::ShowRarity(seen, tierImg, tierText, tierIcon);

  // Level and learning marks are for plain blueprints only. A level that is too high hides the
  // learning mark, so the two are not seen together.
  const bool isPlan = shown && !thing, isTooHigh = isPlan && Corvane::Inventory::isAboveLevel(*shown);
  setShown(labelIcon, isPlan && !isTooHigh && Corvane::Inventory::waitsForLearning(*shown));
  setShown(accessLevel->object().parent(), isTooHigh);
  if (isTooHigh) accessLevel->setText(toText(shown->accessLevel));

  const uint32_t amount = thing ? thing->currentStackSize : shown ? shown->resultItems.front().amount : 0;
  showText(amountText, amount > 1 ? toText(amount) : "");
  // Cells are painted again with other contents, so the bar is hidden first and left to
  // ShowStrength for things alone.
  setShown(sliderDurability, false);
  if (thing) ItemCollectionSlot::ShowStrength(thing, sliderDurability, true);
}

void InventoryCraftingBlueprintUI::SetColorSlot(float alpha) {
  if (auto* plate = object().find<Image>()) plate->setAlpha(alpha);
  // Dark as well as pale: a grey thing on a grey plate would hardly change.
  blueprintIcon->setColour(Colour(alpha * alpha, alpha * alpha, alpha * alpha, alpha));
}

}  // namespace Framework::Inventory::UI

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;

void InventoryCraftingCategory::onEnable() {
  EventManager::StartListening(GameEvents::kLearnableChanged, this,
                               &InventoryCraftingCategory::RecalculateCountBlueprintsNotLearning);
  // Changes raised while the tab was disabled went unheard, so it counts again here.
  RecalculateCountBlueprintsNotLearning();
}

void InventoryCraftingCategory::onDisable() {
  EventManager::StopListening(GameEvents::kLearnableChanged, this,
                              &InventoryCraftingCategory::RecalculateCountBlueprintsNotLearning);
}

void InventoryCraftingCategory::Show(CraftingCategory& shown) {
  category = &shown;
  object().setName("Tab " + shown.name);
  Repaint(shown, nullptr);
  if (icon) icon->setSprite(shown.icon);
  const bool isEmpty = blueprintsForTab(shown).empty();
  setShown(disabledImage, isEmpty);
  categoryButton->setInteractive(!isEmpty);
  RecalculateCountBlueprintsNotLearning();
}

void InventoryCraftingCategory::RecalculateCountBlueprintsNotLearning() {
  // The tab can be enabled before Show has given it a category; it then counts 0 and hides the
  // badge.
  const int count = category ? GameManager::Instance->GetCountBlueprintsNotLearning(category->ID) : 0;
  setShown(amountBg, count > 0);
  showText(amountText, toText(count));
}

void ResetPointsWindow::onCreate() {
  // The price is read each time the window is shown, so it is current even if it has changed since
  // creation.
  windowOf(*this)->OnShow.add(this, [this] { showText(costReset, toText(GameManager::Instance->costResetPoints)); });
}

void ResetPointsWindow::ResetButton() {
  windowOf(*this)->Hide();
  CraftingWindowStandard* blueprints = CraftingWindowStandard::Instance;
  // With enough gold the grid is painted anew and the player stays there. Otherwise the shop for
  // coins opens and the blueprint window makes way for it.
  if (forgetAllBlueprints()) {
    if (blueprints) blueprints->Repaint();
    return;
  }
  GameManager::Instance->OpenStore("Reset points blueprints", "coins");
  if (blueprints) blueprints->window()->Hide();
}

}  // namespace Corvane::Inventory
