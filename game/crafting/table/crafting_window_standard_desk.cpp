/*
 * Carries out desk jobs: each is checked, paid for from the crafting stock and then either
 * finished at once or put on a line to be picked up later. Assembly uses the line chosen among
 * assemblyLines and repair its own repairLine, while universal assembly and disassembly have no
 * line and end within the click. Handlers run the same checks that painting uses, so a stale
 * button does nothing. After a disassembly showsReceived_ keeps the details as they are until
 * another cell is chosen.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/animation/clip_player.h"
#include "engine/text/numbers.h"
#include "game/building/stock.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/crafting/benches/speed_up.h"
#include "game/crafting/improving/repair_rules.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/crafting/table/disassembly.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot_static.h"
#include "quest_runtime/messages.h"

// The work of desks: assembling, repairing and taking apart.

namespace Corvane::Inventory {

using Framework::Inventory::InventoryNoticeMessage;

namespace {

constexpr float kSecondsPerReveal = 0.25f;
constexpr float kNothingAlpha = 0.25f;

// The notice names the first thing that lacks.
bool canPay(const CraftingWindowStandard::Rows& price, const Blueprint& blueprint, InventoryNoticeMessage* notice) {
  const Stock stock = Stock::forCrafting();
  if (stock.has(price)) return true;
  // The stock has already refused the price as a whole, so this search is only for the notice;
  // rows are tried in the order of the price.
  const auto lacking =
      std::ranges::find_if(price, [&](const auto& row) { return stock.count(row.item->ID()) < row.amount; });
  if (notice && lacking != price.end()) {
    notice->Show({lacking->item->nameLocalize(), lacking->item->description(), blueprint.nameLocalize()});
  }
  return false;
}

}  // namespace

// Null for desks that work without a line, which makes busyLine() null there too, so their buttons
// are not held back by a running job.
TableLine* CraftingWindowStandard::currentLine() const {
  if (isDesk(TableType::Repair)) return repairLine;
  return isDesk(TableType::Craft) ? assemblyLines.at(static_cast<size_t>(currentAssemblyLine)).get() : nullptr;
}

TableLine* CraftingWindowStandard::busyLine() const {
  TableLine* line = currentLine();
  return line && line->Busy() ? line : nullptr;
}

void CraftingWindowStandard::SelectAssemblyLines(int num) {
  currentAssemblyLine = num;
  showHead();
  UpdateItemDetails();
}

// The same weapon stays chosen, in its other tier.
void CraftingWindowStandard::SelectTierLines(int num) {
  // The number counts from zero and tiers from one, so 0 lists the weapons of tier 1.
  currentTierLine = num;
  const Blueprints variants = uniqueWeaponsOfTier(num + 1);
  const auto same =
      std::ranges::find(variants, currentBlueprint ? currentBlueprint->_ID_group : 0, &Blueprint::_ID_group);
  // Variants of one weapon share _ID_group. If the new tier lacks that weapon its first one is
  // chosen, and an empty tier leaves no choice at all.
  currentBlueprint = same != variants.end() ? *same : variants.empty() ? nullptr : variants.front();
  showHead();
  Repaint();
}

// Reads *currentBlueprint, so callers must have made sure that something is chosen.
std::optional<CraftRefusal> CraftingWindowStandard::whyNotAssemble() const {
  return isDesk(TableType::Craft) ? whyNotAtDesk(*currentBlueprint, level) : whyNotUniqueWeapon(*currentBlueprint);
}

// Payment is tested last, so the notice about lacking things appears only when nothing else stands
// in the way. Painting passes false to stay silent, a click passes true.
bool CraftingWindowStandard::CanAssembly(bool msg) const {
  if (!currentBlueprint || busyLine() || whyNotAssemble()) return false;
  return canPay(price(), *currentBlueprint,
                msg ? &InventoryManager::langDatabase().craftingDontHaveRequiredItems : nullptr);
}

void CraftingWindowStandard::OnAssemblyButtonClicked() {
  if (!CanAssembly(true)) return;
  Blueprint& blueprint = *currentBlueprint;
  const bool isAtOnce = isDesk(TableType::UniversalAssembly);
  // Only work done at once needs room now. A job on a line brings its things at pick-up, and
  // OnPickUpButtonClicked checks the room then.
  if (isAtOnce && !hasRoomFor(blueprint.resultItems, price())) {
    return tellBagIsFull(blueprint.nameLocalize(), blueprint.description());
  }
  // Taken after the last check that can refuse, so a full bag costs nothing.
  Stock::forCrafting().take(price());
  if (isAtOnce) {
    handOver(blueprint.resultItems);
  } else {
    assemblyLines.at(static_cast<size_t>(currentAssemblyLine))->Start(blueprint, categoryTable->ID);
  }
  playSound("sounds/craft");
  reportWork(titleWndEng, productOf(blueprint));
  SavedGame::askForSave();
  UpdateItemDetails();
}

void CraftingWindowStandard::OnSpeedUpButtonClicked() {
  TableLine* line = busyLine();
  if (!line || line->isDone()) return;
  const int gold = line->CountCostSpeedUp();
  // Without the gold the line stays as it was and this window closes.
  if (!payForSpeedUp(gold)) return window()->Hide();
  line->FinishNow();
  if (line != repairLine) reportSpeedUp(titleWndEng, productOf(*line->blueprint), gold);
  SavedGame::askForSave();
  UpdateItemDetails();
}

void CraftingWindowStandard::OnPickUpButtonClicked() {
  TableLine* line = busyLine();
  if (!line || !line->isDone()) return;
  // Bound before the line is emptied, because the messages at the end still name the product.
  const Blueprint& blueprint = *line->blueprint;
  const bool isRepair = line == repairLine;
  // A repair gives back one piece, whereas resultItems may hold several for one order. With a full
  // bag the finished job simply stays on the line.
  if (!hasRoomFor(isRepair ? Rows{{&productOf(blueprint), 1}} : blueprint.resultItems)) {
    return tellBagIsFull(blueprint.nameLocalize(), blueprint.description());
  }
  isRepair ? handOver(repairLine->CreateItem()) : handOver(blueprint.resultItems);
  // Emptied only after the handover, since CreateItem() builds the mended piece from what the line
  // holds.
  line->Empty();
  playSound("sounds/pickup");
  SavedGame::askForSave();
  if (isRepair) {
    QuestRuntime::sendComposite(this, QuestMessages::kRepaired + productOf(blueprint).name());
    return chooseFirst();
  }
  announceCraft(*this, productOf(blueprint));
  UpdateItemDetails();
}

bool CraftingWindowStandard::CanRepair(bool msg) const {
  if (!isDesk(TableType::Repair) || busyLine() || !currentItem || !currentItem->itemCollection || !currentBlueprint)
    return false;
  return gainsByRepair(*currentItem, incrementRepair) &&
         canPay(price(), *currentBlueprint,
                msg ? &InventoryManager::langDatabase().repairDontHaveRequiredItems : nullptr);
}

// The price is worked out first because it depends on the state of currentItem, which is let go
// before the stock pays.
void CraftingWindowStandard::OnRepairButtonClicked() {
  if (!CanRepair(true)) return;
  const Rows cost = price();
  // One piece goes on the line; the rest of its stack stays as it is.
  Item& mended = currentItem->CreateCopy();
  currentItem->itemCollection->RemoveUnits(*currentItem, 1);
  currentItem = nullptr;
  Stock::forCrafting().take(cost);
  // Mended before the line starts, so the line is given the piece in its new state. The copy's
  // object can then go, as pick-up makes the item through CreateItem().
  repairItem(mended, incrementRepair);
  repairLine->Start(*currentBlueprint, craftingCategoryOf(mended).value(), mended);
  destroyNow(&mended.object());
  playSound("sounds/craft");
  SavedGame::askForSave();
  Repaint();
}

void CraftingWindowStandard::OnDisassembleButtonClicked() {
  if (!isDesk(TableType::Disassemble) || !currentItem || showsReceived_) return;
  const Blueprint& blueprint = *currentBlueprint;
  const auto received = disassemble(*currentItem);
  // An empty result means there was no room, and the choice is left untouched. An empty list of
  // things would still count as a success.
  if (!received) return tellBagIsFull(blueprint.nameLocalize(), blueprint.description());

  currentItem = nullptr;
  // Set before the coroutine starts, so that a call to UpdateItemDetails() does not refill the
  // slots that are being lit.
  showsReceived_ = true;
  fillGrid();
  reveal_ = start(reveal(*received));
  const Item& product = productOf(blueprint);
  showText(counterText, toText(Stock::inBag().count(product.ID())));
  reportWork(titleWndEng, product, "make out");
  QuestRuntime::sendComposite(this, fmt::format("DisassembleTrash:{}:1", textOf(static_cast<ItemName>(product.ID()))));
}

// One slot after the other lights up and tells how much it has brought.
Routine CraftingWindowStandard::reveal(Rows received) {
  if (disassembleButton) disassembleButton->setInteractive(false);
  setShown(disassembleMessage, false);
  playSound("sounds/disassemble");
  const auto slots = blueprintRequiredItemsPool.used();
  for (size_t place = 0; place < std::min(slots.size(), received.size()); ++place) {
    auto& slot = dynamic_cast<Framework::Inventory::ItemCollectionSlotUIStatic&>(*slots[place]);
    // Waits before each slot, so four slots take one second in all.
    co_await realSeconds(kSecondsPerReveal);
    showKind(slot, *received[place].item, toText(received[place].amount), itemsAvailableColor);
    // A kind that brought nothing still gets its turn and shows 0, but dimmed and without flash or
    // sound.
    if (slot.icon && !received[place].amount) slot.icon->setAlpha(kNothingAlpha);
    if (!received[place].amount) continue;
    if (auto* flash = slot.highlight ? slot.highlight->find<ClipPlayer>() : nullptr) flash->play("HighlightPlay");
    playSound("sounds/pickup");
  }
  setShown(disassembleButton, false);
  showNote("Inventory/ItemsSentToBackpack_Label");
}

}  // namespace Corvane::Inventory
