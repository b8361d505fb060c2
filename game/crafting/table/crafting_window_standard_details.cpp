/*
 * Fills the details for the current choice and picks the action to offer. UpdateItemDetails() is
 * the way in: it hides the earlier buttons and notes, lets a job on the busy line go before the
 * chosen cell, shows the product, then its needs or yields, and last the button or the reason why
 * there is none. price() supplies the amounts for the needs, the desk payments and the tips popup
 * alike, so these agree. Needs and yields share blueprintRequiredItemsPool and give its slots back
 * before filling it.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/building/stock.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/improving/repair_rules.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/crafting/table/disassembly.h"
#include "game/crafting/table/item_sources.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/quests/story/chapters.h"
#include "game/store/store.h"
#include "game/ui/popups/tips_parts.h"

// The right side: what the chosen cell is, what it takes, and the one thing that can be done with it.

namespace Corvane::Inventory {

namespace {

// Keeps the text about missing things short; the slots still show every need.
constexpr int kMostMissingNamed = 3;
constexpr std::string_view kNotLearned = "Inventory/BlueprintNoLearned_Label";

std::string_view termOf(CraftRefusal refusal) {
  switch (refusal) {
    case CraftRefusal::NeedsArmorDesk:
      return "Inventory/CraftingArmorNeeded_Name";
    case CraftRefusal::NeedsWeaponDesk:
      return "Inventory/CraftingWeaponNeeded_Name";
    case CraftRefusal::NeedsMedicalTable:
      return "Inventory/CraftingMedicalNeeded_Name";
    case CraftRefusal::DeskTooLow:
      return "Inventory/CraftingUpgradeNeeded_Name";
    // Level and NotLearned have their own display in showRefusal(), so what arrives here is a
    // refusal without a bench to name.
    default:
      return kNotLearned;
  }
}

// Where the story teaches it; none, if that is up to him.
const Chapter* chapterThatTeaches(const Blueprint& blueprint) {
  // Plans are compared by address, so a step must point at this very blueprint and not at an equal
  // one.
  const auto teaches = [&](const StoryStep& step) { return std::ranges::count(step.plans, &blueprint) > 0; };
  const auto chapter =
      std::ranges::find_if(chapters(), [&](const Chapter& one) { return std::ranges::any_of(one.quests, teaches); });
  return chapter == chapters().end() ? nullptr : &*chapter;
}

std::string tipsNameOf(const Blueprint& blueprint) {
  return "Item_" + toText(productOf(blueprint).ID());
}

// An impossible action stays visible but cannot be tapped, so the player sees that it exists.
void offer(Button* button, bool possible) {
  setShown(button, true);
  if (button) button->setInteractive(possible);
}

}  // namespace

// Only marks the details as stale instead of drawing them; UpdateItemDetails() clears the mark.
void CraftingWindowStandard::SetCraftingBlueprint(Blueprint* blueprint) {
  currentBlueprint = blueprint;
  isStale_ = true;
}

void CraftingWindowStandard::UpdateItemDetailsBlueprint(Blueprint* blueprint) {
  // Null means keep the present choice, which is how choose() calls it after setting the choice
  // itself.
  if (blueprint) currentBlueprint = blueprint;
  // Remembered for crafting by hand alone, where chooseFirst() looks it up again. Desks must not
  // overwrite it.
  if (currentBlueprint && !craftTable) GameManager::Instance->selectCraftBlueprint = currentBlueprint->_ID;
  markChoice();
  UpdateItemDetails();
}

// Can be called at any time: it does nothing while the window is hidden or while the results of a
// disassembly are on show.
void CraftingWindowStandard::UpdateItemDetails() {
  isStale_ = false;
  if (!window()->isVisible() || showsReceived_) return;
  showText(pointsText, toText(GameManager::Instance->points()));
  showText(goldText, toText(static_cast<int>(GameManager::Instance->gold())));
  showText(currentCategoryTitle, !craftTable && currentCategory ? currentCategory->nameLocalize() : "");

  const TableLine* job = busyLine();
  const bool listsThings = isDesk(TableType::Disassemble) || isDesk(TableType::Repair);
  // Disassembly and repair need an actual item, not just its blueprint. Without one nothing is
  // shown, which also keeps price() and showYields() from reading a null currentItem.
  Blueprint* const shown = job ? job->blueprint.get() : listsThings && !currentItem ? nullptr : currentBlueprint.get();
  // Everything goes first, because the branches below only switch things on.
  HideButton();
  setShown(details, shown);
  setShown(noItemsText, !shown);
  showTerm(noItemsText, isDesk(TableType::Repair) ? "Inventory/RepairNoItems_Text" : "Inventory/CraftingNoItems_Text");
  if (!shown) return;

  // During a job the blueprint's own product is shown, as the chosen item is not what the line is
  // working on.
  showProduct(*shown, job ? nullptr : currentItem.get());
  setShown(finishedBox, job);
  setShown(requiredTitle, !job);
  setShown(repairInfo, isDesk(TableType::Repair) && !job);
  setShown(blueprintDescription, !isDesk(TableType::Repair) || job);
  // Hidden before showYields(), which turns it on again if some amount is uncertain.
  setShown(disassembleMessage, false);
  showTips(*shown);
  if (job) return showJob(*job);

  const bool isAtOnce = isDesk(TableType::Disassemble) || isDesk(TableType::UniversalAssembly);
  // A repair has a least duration even if its blueprint takes no time, so its slider always
  // appears.
  const float duration =
      std::max(shown->craftingTimeDuration, isDesk(TableType::Repair) ? InventoryRepairLine::kLeastSeconds : 0);
  setShown(slider, !isAtOnce && duration > 0);
  // A hand order in progress keeps its position on the slider; otherwise the bar starts from
  // nothing.
  if (slider && !progressContainer()->isCrafting()) slider->setPart(0);
  showText(timer, timeInWords(static_cast<int>(duration)));
  showTerm(requiredTitle, isDesk(TableType::Disassemble) ? "Inventory/Yields_Title" : "Inventory/Required_Title");
  isDesk(TableType::Disassemble) ? showYields() : SetRequiredItems(price());
  if (isDesk(TableType::Repair)) showRepairBars(*currentItem, incrementRepair, repairSlider, repairPercent);
  showOffer();
}

void CraftingWindowStandard::showProduct(Blueprint& blueprint, Item* thing) {
  Item& product = thing ? *thing : productOf(blueprint);
  showText(blueprintTitle, product.nameLocalize());
  showText(blueprintDescription, blueprint.description());
  showText(counterText, toText(Stock::inBag().count(product.ID())));
  // An actual item counts as one piece, even where its blueprint yields several.
  if (resultSlot) showKind(*resultSlot, product, thing ? 1 : blueprint.resultItems.front().amount);
  showStats(statContainer, statPrefab, &product);
}

// Of the whole order, or of the repair.
CraftingWindowStandard::Rows CraftingWindowStandard::price() const {
  Rows rows = currentBlueprint->requiredItems;
  for (auto& row : rows) {
    if (isDesk(TableType::Repair)) row.amount = repairCost(row.amount, percentBlueprintRepair, *currentItem);
    // Clamped before the cast, so an entry of zero or less counts as 1 and cannot wrap into a huge
    // number.
    if (!craftTable) row.amount *= static_cast<uint32_t>(clamp(GetCraftInputFieldAmount(), 1, kMostAtOnce));
  }
  return rows;
}

void CraftingWindowStandard::SetRequiredItems(const Rows& rows) {
  blueprintRequiredItemsPool.giveBackAll();
  const Stock stock = Stock::forCrafting();
  std::string missing;
  int named = 0;
  for (const auto& [kind, needed] : rows) {
    const uint32_t owned = stock.count(kind->ID());
    auto& slot = blueprintRequiredItemsPool.get();
    showNeed(slot, *kind, owned, needed, itemsAvailableColor, itemsNotAvailableColor);
    // A pooled slot may come back dimmed by reveal(), so its icon is made solid again.
    if (slot.icon) slot.icon->setAlpha(1);
    // The counter moves only for rows that fall short. With five of them the first three are
    // named, the second and third on new lines, and the last two are skipped.
    if (owned >= needed || ++named > kMostMissingNamed) continue;
    missing += fmt::format("{}<b>{}</b>: {}", named > 1 ? "\n" : "", kind->nameLocalize(), whereToFind(*kind));
  }
  showText(missingText, missing);
}

void CraftingWindowStandard::showYields() {
  // An empty list gives the slots back and clears the text about missing things.
  SetRequiredItems({});
  for (const auto& [kind, least, most] : yieldsOf(*currentItem)) {
    auto& slot = blueprintRequiredItemsPool.get();
    // Equal bounds are shown as one number, such as 3, and others as a range, such as 2 - 5.
    showKind(slot, *kind, least == most ? toText(least) : fmt::format("{} - {}", least, most), itemsAvailableColor);
    if (slot.icon) slot.icon->setAlpha(1);
    // One uncertain kind is enough to bring up the message.
    if (least != most) setShown(disassembleMessage, true);
  }
}

// What was needed has been paid already, so the slots are cleared. The action left is speeding up
// a running job or picking up a finished one.
void CraftingWindowStandard::showJob(const TableLine& line) {
  SetRequiredItems({});
  setShown(slider, !line.isDone());
  if (assemblyIcon) assemblyIcon->setSprite(productOf(*line.blueprint).icon());
  if (assemblyIcon) assemblyIcon->setAlpha(line.isDone() ? 1 : TableLine::kUnfinishedAlpha);
  offer(line.isDone() ? pickUpButton : speedUpButton, true);
}

void CraftingWindowStandard::HideButton() {
  for (Button* button : {blueprintCraftButton.get(), blueprintLearnButton.get(), assemblyButton.get(),
                         disassembleButton.get(), speedUpButton.get(), pickUpButton.get(), repairButton.get()}) {
    setShown(button, false);
  }
  // The notes and the amount box go as well, or a reason given for the last choice would stay
  // beside the new button.
  for (Object* panel : {amountBox.get(), needLVL.get(), craftToFurniture.get()}) setShown(panel, false);
}

// Runs after the busy line has been ruled out, so the choice is a free one. Where nothing can be
// gained or a rule refuses, a note takes the place of the button; where only payment fails, the
// button stays but is inactive.
void CraftingWindowStandard::showOffer() {
  if (!craftTable) return showHandOffer();
  if (tableType == TableType::Disassemble) {
    return yieldsOf(*currentItem).empty() ? showNote("Inventory/YieldsNothing_Label") : offer(disassembleButton, true);
  }
  if (tableType == TableType::Repair) {
    return gainsByRepair(*currentItem, incrementRepair) ? offer(repairButton, CanRepair(false))
                                                        : showNote("Inventory/NonRepair_Text");
  }
  const auto refusal = whyNotAssemble();
  refusal ? showRefusal(*refusal) : offer(assemblyButton, CanAssembly(false));
}

// While something is being made, the button cancels that.
void CraftingWindowStandard::showHandOffer() {
  const bool isCrafting = progressContainer()->isCrafting();
  // A refusal counts only while nothing is being made. Otherwise looking at a blueprint out of
  // reach would take away the button that cancels the running order.
  if (const auto refusal = whyNotByHand(*currentBlueprint); refusal && !isCrafting) return showRefusal(*refusal);
  offer(blueprintCraftButton, isCrafting || CanCraft());
  setShown(amountBox, !isCrafting);
  if (!blueprintCraftButton) return;
  showTerm(blueprintCraftButton->object().findBelow<Translation>(),
           isCrafting ? "Inventory/CancelCraft_Button" : "Inventory/Craft_Button");
  if (auto* plate = blueprintCraftButton->object().find<Image>())
    plate->setSprite(isCrafting ? "button" : "button_accent");
}

void CraftingWindowStandard::showRefusal(CraftRefusal refusal) {
  if (refusal == CraftRefusal::Level) {
    showText(needLVLText, toText(currentBlueprint->accessLevel));
    setShown(needLVL, true);
  } else if (refusal == CraftRefusal::NotLearned) {
    showText(pointsLearnText, toText(currentBlueprint->accessPoints));
    offer(blueprintLearnButton, true);
  } else {
    sayWhere(refusal);
  }
}

// Which bench makes it, or which chapter of the story teaches it.
void CraftingWindowStandard::sayWhere(CraftRefusal refusal) {
  const std::string_view term = termOf(refusal);
  // The story is searched only when no bench explains the refusal, and if no chapter teaches the
  // blueprint the plain label is shown.
  const Chapter* teacher = term == kNotLearned ? chapterThatTeaches(*currentBlueprint) : nullptr;
  if (!teacher) return showNote(term);
  craftToFurnitureText->setParameter("value", localisation().textOrTerm("Diary/ChapterName" + teacher->id));
  showNote("Inventory/BlueprintInChapter_Label");
}

void CraftingWindowStandard::showNote(std::string_view term) {
  showTerm(craftToFurnitureText, term);
  setShown(craftToFurniture, true);
}

// Tips are hidden during a job, and the store button needs both existing tips and a store that
// sells.
void CraftingWindowStandard::showTips(const Blueprint& blueprint) {
  const TipsPartsController* tips = TipsPartsController::Instance;
  const bool exist = tips && !busyLine() && tips->CheckExistsTips(tipsNameOf(blueprint));
  setShown(TipsPartsFindButton, exist);
  setShown(TipsPartsFindStoreButton, exist && Store::sells());
}

void CraftingWindowStandard::OnTipsPartsFindButtonClicked() {
  if (!TipsPartsController::Instance || !currentBlueprint) return;
  // The same figures as on the page behind it: a repair wants less than the whole thing did.
  const Stock stock = Stock::forCrafting();
  std::vector<CurrentFindPart> parts;
  for (const auto& [kind, amount] : price()) {
    parts.push_back({kind->ID(), static_cast<int>(amount), stock.count(kind->ID()), kind->icon()});
  }
  TipsPartsController::Instance->ShowTipsPopup(tipsNameOf(*currentBlueprint), parts);
}

void CraftingWindowStandard::OnTipsPartsFindStoreButtonClicked() {
  if (!TipsPartsController::Instance || !currentBlueprint) return;
  TipsPartsController::Instance->ShowTipsStorePopup(tipsNameOf(*currentBlueprint));
}

}  // namespace Corvane::Inventory
