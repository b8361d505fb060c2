#include "game/crafting/table/blueprint_views.h"

#include "engine/text/numbers.h"
#include "game/core/event_manager.h"
#include "game/core/game_events.h"
#include "game/core/game_manager.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/ui/windows/ui_window.h"

REGISTER(Framework::Inventory::UI::InventoryCraftingBlueprintUI)
REGISTER(Corvane::Inventory::InventoryCraftingCategory)
REGISTER(Corvane::Inventory::ResetPointsWindow)

namespace Framework::Inventory::UI {

using Corvane::Inventory::ItemCollectionSlot;
using Corvane::Inventory::showIf;
using Corvane::Inventory::write;

void InventoryCraftingBlueprintUI::Repaint(CraftingBlueprint* shown, InventoryItemBase* thing) {
  blueprint = shown;
  item = thing;
  const InventoryItemBase* seen = thing ? thing : shown ? &Corvane::Inventory::productOf(*shown) : nullptr;
  object().setName(seen ? seen->icon() : "Empty");
  button->setInteractive(seen);
  showIf(blueprintIcon, seen);
  if (seen) blueprintIcon->setSprite(seen->icon());
  ItemCollectionSlot::ShowRarity(seen, tierImg, tierText, tierIcon);

  const bool isPlan = shown && !thing, isTooHigh = isPlan && Corvane::Inventory::isAboveLevel(*shown);
  showIf(labelIcon, isPlan && !isTooHigh && Corvane::Inventory::waitsForLearning(*shown));
  showIf(accessLevel->object().parent(), isTooHigh);
  if (isTooHigh) accessLevel->setText(toText(shown->accessLevel));

  const uint32_t amount = thing ? thing->currentStackSize : shown ? shown->resultItems.front().amount : 0;
  write(amountText, amount > 1 ? toText(amount) : "");
  showIf(sliderDurability, false);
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
  RecalculateCountBlueprintsNotLearning();
}

void InventoryCraftingCategory::onDisable() {
  EventManager::StopListening(GameEvents::kLearnableChanged, this,
                              &InventoryCraftingCategory::RecalculateCountBlueprintsNotLearning);
}

void InventoryCraftingCategory::Show(Framework::Inventory::CraftingCategory& shown) {
  category = &shown;
  object().setName("Tab " + shown.name);
  Repaint(shown, nullptr);
  if (icon) icon->setSprite(shown.icon);
  const bool isEmpty = blueprintsForTab(shown).empty();
  showIf(disabledImage, isEmpty);
  categoryButton->setInteractive(!isEmpty);
  RecalculateCountBlueprintsNotLearning();
}

void InventoryCraftingCategory::RecalculateCountBlueprintsNotLearning() {
  const int count = category ? GameManager::Instance->GetCountBlueprintsNotLearning(category->ID) : 0;
  showIf(amountBg, count > 0);
  write(amountText, toText(count));
}

void ResetPointsWindow::onCreate() {
  windowOf(*this)->OnShow.add(this, [this] { write(costReset, toText(GameManager::Instance->costResetPoints)); });
}

void ResetPointsWindow::ResetButton() {
  windowOf(*this)->Hide();
  CraftingWindowStandard* blueprints = CraftingWindowStandard::Instance;
  if (forgetAllBlueprints()) {
    if (blueprints) blueprints->Repaint();
    return;
  }
  GameManager::Instance->OpenStore("Reset points blueprints", "coins");
  if (blueprints) blueprints->window()->Hide();
}

}  // namespace Corvane::Inventory
