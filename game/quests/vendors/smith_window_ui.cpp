/*
 * Runs the smith's counter: lists his recipes, shows the chosen one, and hands purchases and
 * orders on to Smith, which keeps the order itself. Showing the window calls opened(), which
 * builds the entries and picks one; select() sets activeItem, and refresh() redraws the stats,
 * materials and buttons from it. While the window is open, a change in a bag leads to refresh()
 * too, so counts and price follow what the survivor carries. Closing it asks Smith for the quest
 * of the order, and may open the journal on it.
 */
#include "game/quests/vendors/smith_window_ui.h"

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/quests/belongings.h"
#include "game/quests/vendors/smith.h"
#include "game/quests/windows/quest_herald.h"
#include "game/quests/windows/wanted_items.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(SmithWindowUI)

namespace {

constexpr const char* windowUIPath = "Alchemist/Smith/WindowUI/";
constexpr double kSecondsUntilJournal = 0.5;

// A recipe is shown by its first result, which gives the name, icon, description and stats. It
// needs at least one, as front() of an empty list is undefined.
const InventoryItemBase& madeBy(const CraftingBlueprint& recipe) {
  return *recipe.resultItems.front().item;
}

}  // namespace

void SmithWindowUI::onStart() {
  UIWindow& window = *Framework::General::UI::windowOf(*this);
  window.OnShow.add(this, &SmithWindowUI::opened);
  window.OnHide.add(this, &SmithWindowUI::closed);
}

void SmithWindowUI::opened() {
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
    changesOf(*bag).add(this, &SmithWindowUI::refresh);
  // Comes before the slogan, since select() writes the description of the chosen thing into the
  // same label.
  showCatalogue();
  say("Slogan");
  refresh();
}

void SmithWindowUI::closed() {
  for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections()) changesOf(*bag).remove(this);
  const Ref<QuestRuntime::Quest> order = Smith::Instance->Start_OrderQuest();
  // Holds its own reference to the quest and uses nothing of this window. Both checks run after
  // the delay, when their answers may have changed.
  const auto showOrder = [order] {
    if (!order || !QuestHerald::isQuiet()) return;
    playerJournal()->window().firstQuest = order;
    playerJournal()->showWindow();
  };
  callLater(showOrder, kSecondsUntilJournal);
}

// He looks at what he has ordered, or else at what he looked at last.
void SmithWindowUI::showCatalogue() {
  const CraftingBlueprint* chosen = Smith::Instance->ordered() ? Smith::Instance->ordered() : activeItem;
  clearChildren(*blueprintParent);
  for (const CraftingBlueprint* recipe : Smith::Instance->catalogue()) {
    Object& entry = instantiate(*item, blueprintParent);
    entry.setName(madeBy(*recipe).name());
    entry.child("blueprintIcon")->find<Image>()->setSprite(madeBy(*recipe).icon());
    entry.find<Button>()->tapped.add(this, [this, recipe, frame = entry.find<Image>()] { select(recipe, *frame); });
    // With no order and nothing looked at before, the first recipe becomes the choice, and the
    // next line selects it.
    if (!chosen) chosen = recipe;
    if (recipe == chosen) select(recipe, *entry.find<Image>());
  }
}

void SmithWindowUI::select(const CraftingBlueprint* recipe, Image& entry) {
  // The old frame is reset before the new one is set: when the selected entry is tapped again, the
  // other order would leave it looking inactive.
  if (activeEntry_) activeEntry_->setSprite(inActiveContainer);
  activeEntry_ = &entry;
  entry.setSprite(activeContainer);
  activeItem = recipe;
  printingText->setText(madeBy(*recipe).description());
  refresh();
}

void SmithWindowUI::refresh() {
  setShown(discriptionBox, activeItem);
  if (!activeItem) return;
  itemName->setText(madeBy(*activeItem).nameLocalize());
  Corvane::Inventory::showStats(statsParent, statRow, &madeBy(*activeItem));
  clearChildren(*resourceParent);
  for (const auto& [kind, amount] : activeItem->requiredItems) {
    const uint32_t held = countAtHand(*kind);
    showItemCard(instantiate(*resource, resourceParent), *kind, heldOfNeeded(held, amount));
  }
  showButtons();
}

// Of each pair only the one shows that fits now.
void SmithWindowUI::showButtons() {
  const bool hasAll = WishList(activeItem->requiredItems).missing.empty();
  const int price = Smith::priceOf(*activeItem);
  setShown(withoutSupplementButton, hasAll);
  setShown(withSupplementButton, !hasAll);
  // Missing materials do not block the purchase, because the price includes them; only gold does.
  // At a price of 50, 49 gold disables the button and 50 enables it.
  Button& purchase = hasAll ? *withoutSupplementButton : *withSupplementButton;
  purchase.setInteractive(GameManager::Instance->gold() >= static_cast<float>(price));
  purchase.object().child("Price")->find<Label>()->setText(std::to_string(price));

  const bool hasOrdered = Smith::Instance->ordered();
  setShown(orderButton, !hasOrdered);
  setShown(cancelOrderButton, hasOrdered);
}

void SmithWindowUI::say(const std::string& line, const CraftingBlueprint* about) {
  const std::string name = about ? madeBy(*about).nameLocalize() : "";
  printingText->setText(formatText(localisation().textOrTerm(windowUIPath + line), name));
}

void SmithWindowUI::buy() {
  // A sale that fails leaves the window as it is, with no flight and no words.
  if (!activeItem || !Smith::Instance->sell(*activeItem)) return;
  flyIntoBag(*activeEntry_->object().child("blueprintIcon")->find<Image>());
  say("Deal", activeItem);
  refresh();
}

void SmithWindowUI::OrderOnClick() {
  if (!activeItem) return;
  Smith::Instance->order(*activeItem);
  say("Order", activeItem);
  refresh();
}

void SmithWindowUI::CanselOrderOnClick() {
  // The words come first because they take the name from the order that the next call cancels.
  say("CanсelOrder", Smith::Instance->ordered());
  Smith::Instance->cancelOrder();
  refresh();
}
