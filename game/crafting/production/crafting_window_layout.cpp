/*
 * Shows one bench at a time in a shared window and passes taps on to it. Bind ties a bench to the
 * window, and OnWindowHidden lets it go. A change in the collections only sets hasChanged_; the
 * next onLateFrame calls RepaintSlots, which reads the recipe, tells the bench through
 * kBenchGridChanged and repaints slots and result. showWork follows in each late frame and takes
 * time, price and state from the bench. A recipe picked from the sheet is kept in hinted_ and
 * shown until RepaintSlots finds the bench at work or Bind clears it.
 */
#include "game/crafting/production/crafting_window_layout.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/benches/recipe_list.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/items/item_shape.h"
#include "game/services/ad_manager.h"

REGISTER(Corvane::Inventory::CraftingWindowLayout)

namespace Corvane::Inventory {

namespace {

// Where the fire goes in a bench that makes things. A generator burns what lies in slot 0 instead.
constexpr uint32_t kFuelPlace = 1;
constexpr size_t kHelpEntries = 10;

// Each fuel that the bench takes, once, with the amount of the first recipe that burns it.
std::vector<LaidRecipe::Need> fuelsOf(const CraftingCategory& category, uint32_t place) {
  std::vector<LaidRecipe::Need> fuels;
  for (const Blueprint* recipe : recipesAt(category)) {
    for (const auto& pattern : recipe->blueprintLayouts) {
      for (const auto& need : needsOf(pattern)) {
        const bool isNew = !std::ranges::count(fuels, need.kind, &LaidRecipe::Need::kind);
        if (need.slot == place && need.kind->fuel && isNew) fuels.push_back(need);
      }
    }
  }
  return fuels;
}

}  // namespace

void CraftingWindowLayout::onCreate() {
  Instance = this;
  CraftingWindowLayoutUI::onCreate();
  const auto wire = [this](Button* button, std::function<void()> deed) {
    if (button) button->tapped.add(this, std::move(deed));
  };
  wire(craftingTab, [this] { CraftingTabClick(); });
  wire(recipeTab, [this] { RecipeTabClick(); });
  wire(helpButton, [this] { HelpButtonClick(); });
  wire(helpClose, [this] { HelpCloseClick(); });
  // `bench` is looked up at the tap and not here, since it changes with each Bind.
  wire(speedUpButton, [this] { bench->SpeedUpButton(); });
  wire(reclamaButton, [this] { bench->ReclamaButton(); });
  if (recipeSheet) recipeSheet->tapped.add(this, &CraftingWindowLayout::ShowHints);
}

// The bench hears of it when the frame is over: halfway through a move, the grid is no recipe.
void CraftingWindowLayout::onStart() {
  for (const auto& collection : {mainItemsCollection, storeRewardUIItemsInCollection}) {
    if (collection) Framework::Inventory::changesOf(*collection).add(this, [this] { hasChanged_ = true; });
  }
}

void CraftingWindowLayout::onLateFrame() {
  if (!bench) return;
  // Comes before showWork, so that text and progress already tell of the recipe the bench has just
  // taken up.
  if (hasChanged_) RepaintSlots();
  showWork();
}

// `generator` has to be set beforehand, as CraftingLayout::OnTriggerUsed does, and currentCategory
// must not be null: both decide which fuels are listed.
void CraftingWindowLayout::Bind(CraftingLayout& shown) {
  // Set before RepaintSlots sends its event, because the bench answers it only if the window is
  // bound to it.
  bench = &shown;
  hinted_ = nullptr;
  wasUseless_ = false;
  fuelItems.clear();
  for (const auto& fuel : fuelsOf(*currentCategory, generator ? 0 : kFuelPlace)) fuelItems.emplace_back(fuel.kind);
  if (const auto* model = shown.object().find<ItemShape>(); benchIcon) {
    benchIcon->setSprite(model && model->item ? model->item->icon() : currentCategory->icon);
  }
  setShown(storeRewardUIItemsInCollection, !generator && shown.craftingRewardItemsCollection);
  setShown(energyImage, generator);
  CraftingTabClick();
  // Called directly instead of waiting for a change, so that things already in the grid are taken
  // up at once.
  RepaintSlots();
  showWork();
}

void CraftingWindowLayout::OnWindowHidden() {
  CraftingWindowLayoutUI::OnWindowHidden();
  bench = nullptr;
}

void CraftingWindowLayout::SetCraftingCategory(Category* category) {
  currentCategory = category;
  if (!category) return;
  showTerm(categoryTitle, "Inventory/CraftingCategory/" + category->name);
  setShown(helpButton, category->burnsFuel());
}

CraftingWindowLayout::Blueprint* CraftingWindowLayout::GetBlueprintFromCurrentLayout(ItemCollectionBase* collection,
                                                                                     Category* category) {
  const auto laid = collection && category ? recipeIn(*collection, *category) : std::nullopt;
  return laid ? laid->blueprint : nullptr;
}

void CraftingWindowLayout::showSheet(bool recipes) {
  const auto showTab = [this](Button* tab, bool isOpen) {
    if (auto* plate = tab ? tab->object().find<Image>() : nullptr) plate->setSprite(isOpen ? activeTab : normalTab);
  };
  showTab(craftingTab, !recipes);
  showTab(recipeTab, recipes);
  setShown(craftingSheet, !recipes);
  setShown(recipeSheet, recipes);
  if (recipes && recipeSheet && currentCategory) recipeSheet->Fill(*currentCategory, RecipeListKind::BenchSheet);
  HelpCloseClick();
}

void CraftingWindowLayout::RepaintSlots() {
  // Cleared first, so that a change made while the event below is handled sets it again and is
  // painted in the next late frame.
  hasChanged_ = false;
  currentBlueprint = GetBlueprintFromCurrentLayout(mainItemsCollection, currentCategory);
  // Sent before isCrafting is asked, since the bench may begin or stop its cycle in answer to it.
  EventManager::TriggerEvent(GameEvents::kBenchGridChanged);
  if (bench && bench->isCrafting()) hinted_ = nullptr;
  PreRepaintSlot();
  RepaintResultContainer();
}

void CraftingWindowLayout::ShowHints(Blueprint& recipe) {
  hinted_ = &recipe;
  // Only an idle bench is cleared for the hint; one at work keeps what it is working on.
  if (bench && !bench->isCrafting()) clearWayForHint();
  CraftingTabClick();
  PreRepaintSlot();
  RepaintResultContainer();
}

CraftingWindowLayout::Item* CraftingWindowLayout::AwaitedIn(const ItemCollectionBase& collection, uint32_t slot) const {
  // Only the ingredient grid has hints, and a slot past the end of the recipe's list gets none.
  const bool isHinted = &collection == mainItemsCollection && hinted_ && slot < hinted_->requiredItems.size();
  return isHinted ? hinted_->requiredItems[slot].item.get() : nullptr;
}

void CraftingWindowLayout::PreRepaintSlot() {
  for (const auto& place : mainItemsCollection->items()) {
    auto* slot = dynamic_cast<ItemCollectionSlot*>(place.get());
    if (!slot) continue;
    const Item* hint = AwaitedIn(*mainItemsCollection, slot->index());
    const bool wantsFuel = !fuelItems.empty() && slot->index() == (generator ? 0 : kFuelPlace);
    // The hinted item goes before the fuel sign, as it says more exactly what belongs in the slot.
    if (slot->icon2) slot->icon2->setSprite(hint ? hint->icon() : wantsFuel ? iconFuel : "");
    // A hint means that AwaitedIn has found hinted_ set and the index in range, so both can be
    // used here without another test.
    showText(slot->amountText2, hint ? toText(hinted_->requiredItems[slot->index()].amount) : "");
    slot->Repaint();
  }
}

void CraftingWindowLayout::RepaintResultContainer() {
  const Blueprint* coming = currentBlueprint ? currentBlueprint : hinted_;
  // The picture stands in for a product to come, so it gives way once something lies among the
  // rewards. The title below stays.
  const bool isShown = coming && !generator && storeRewardUIItemsInCollection->isEmpty();
  setShown(resultIcon, isShown);
  if (isShown && resultIcon) resultIcon->setSprite(productOf(*coming).icon());
  showText(blueprintTitle, coming ? coming->nameLocalize() : "");
}

// A recipe with what lies there also wants a fire. For charcoal the wood does alone.
bool CraftingWindowLayout::isUnlit() const {
  const auto lying = mainItemsCollection->AllItems();
  const auto burns = [&](const auto& pattern) {
    const auto needs = needsOf(pattern);
    return std::ranges::count(needs, kFuelPlace, &LaidRecipe::Need::slot) &&
           std::ranges::all_of(lying, [&](const auto& there) {
             return std::ranges::any_of(
                 needs, [&](const auto& need) { return need.slot == there->index && need.kind->ID() == there->ID(); });
           });
  };
  return !fuelItems.empty() && !mainItemsCollection->itemAt(kFuelPlace) &&
         std::ranges::any_of(recipesAt(*currentCategory), [&](const Blueprint* recipe) {
           return std::ranges::any_of(recipe->blueprintLayouts, burns);
         });
}

std::string_view CraftingWindowLayout::stateTerm() const {
  // The first case that fits wins, so the order counts: a recipe that is laid while the bench
  // stands idle is shown as full, and a hint goes before any word on missing fuel.
  if (bench->isCrafting()) return generator ? "Inventory/Bench/Running" : "Inventory/Bench/Working";
  if (currentBlueprint) return "Inventory/Bench/Full";
  if (hinted_) return "Inventory/Bench/Hinted";
  if (generator) return "Inventory/Bench/NoFuel";
  if (mainItemsCollection->isEmpty()) return wasUseless_ ? "Inventory/Bench/Useless" : "Inventory/Bench/Empty";
  return isUnlit() ? "Inventory/Bench/Unlit" : "Inventory/Bench/NoRecipe";
}

void CraftingWindowLayout::showWork() {
  const bool works = bench->isCrafting(), canHurry = works && !generator;
  if (stateText && stateText->term() != stateTerm()) stateText->setTerm(stateTerm());
  showText(timer, works ? timeInWords(static_cast<int>(bench->secondsLeft())) : "");
  // 15 seconds left of 60 give 1 - 0.25 = 0.75. An idle bench gets 0 without the division, as its
  // secondsInAll is 0 after a stop.
  blueprintCraftingProgress.Repaint(works ? clamp01(1 - bench->secondsLeft() / bench->secondsInAll()) : 0, 1);
  if (energyImage) energyImage->setSprite(works ? iconEnergyActive : iconEnergyNormal);
  setShown(speedUpButton, canHurry);
  setShown(reclamaButton, canHurry);
  // Price and advert are of use only for a cycle that can be hurried; a generator's cannot, and
  // SpeedUpButton and ReclamaButton turn it away as well.
  if (!canHurry) return;
  showText(costSpeedUp, toText(bench->CountCostSpeedUp()));
  showText(timerReclama,
           AdvertPause::isOn() ? timeAsClock(AdvertPause::secondsLeft()) : localisation().textOr("Map/Advert", ""));
  if (reclamaButton) reclamaButton->setInteractive(AdManager::Instance && !AdvertPause::isOn());
}

void CraftingWindowLayout::HelpButtonClick() {
  if (!helpItemsContainer || !helpItemPrefab || !currentCategory) return;
  setShown(helpContainer, true);
  // The entries are made anew at each opening, so the old ones have to go first.
  clearChildren(*helpItemsContainer);
  const auto fuels = fuelsOf(*currentCategory, kFuelPlace);
  // Fills up with blank slots to at least ten: 3 fuels leave 7 blank, while 12 fuels get 12 slots.
  for (size_t entry = 0; entry < std::max(fuels.size(), kHelpEntries); ++entry) {
    Slot& slot = instantiate(*helpItemPrefab, helpItemsContainer);
    entry < fuels.size() ? showKind(slot, *fuels[entry].kind, fuels[entry].amount) : slot.Repaint();
  }
}

void CraftingWindowLayout::HelpCloseClick() {
  setShown(helpContainer, false);
}

}  // namespace Corvane::Inventory
