/*
 * Lets the survivor lay out things for a quest and hands over as much of each as is still needed.
 * The wishes are kept by slot number, from 0 upwards, and setting up, repainting and handing over
 * all go by that number. A quest sets them before the window opens; showing it, a change in its
 * collection or a hand-in repaints the slots, and handing in lowers the wishes until none is left
 * and the window closes.
 */
#include "game/quest_scenes/stone_head_ui.h"

#include <fmt/format.h>

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Framework::Inventory::StoneHeadUI)

namespace Framework::Inventory {

namespace {

constexpr float kOpacityOfWhatIsMissing = 0.5f;

}  // namespace

void StoneHeadUI::onCreate() {
  Instance = this;
  HandInWindow::onCreate();
  // Kept so that a later quest without a picture or title of its own gets these back. It has to
  // happen before the first SetCorrectID, which overwrites both.
  if (FonImage) ownPicture_ = FonImage->sprite();
  if (Title) ownTitle_ = Title->term();
}

void StoneHeadUI::onStart() {
  changesOf(*mainItemsCollection).add(this, &StoneHeadUI::repaint);
}

void StoneHeadUI::SetCorrectID(const ItemCollectionBase::Rows& reqItems, const std::string& questName, bool hideFon,
                               const std::string& replaceFon, const std::string& replaceTitle) {
  // The new wishes aren't painted here: that happens when the window is next shown or its
  // collection changes.
  window()->Hide();
  QuestName = questName;
  if (FonImage) {
    FonImage->object().setActive(!hideFon);
    FonImage->setSprite(replaceFon.empty() ? ownPicture_ : replaceFon);
  }
  if (Title) Title->setTerm(replaceTitle.empty() ? ownTitle_ : "<none>");
  if (Title && !replaceTitle.empty()) Title->object().find<Label>()->setText(replaceTitle);

  currentBlueprintItems.clear();
  // Amounts of zero take no slot, so the numbers stay without gaps: 3, 0 and 2 fill slots 0 and 1.
  for (const auto& [item, amount] : reqItems) {
    if (amount == 0) continue;
    const int slot = static_cast<int>(currentBlueprintItems.size());
    currentBlueprintItems[slot] = {item->ID(), static_cast<int>(amount), item->icon()};
  }
}

void StoneHeadUI::CheckItems() {
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    const auto* wanted = wantedIn(slot);
    Item* given = mainItemsCollection->itemAt(slot);
    if (!wanted || !given || given->ID() != wanted->ID || wanted->amount <= 0) continue;
    // The smaller of both: of 8 given for 5 wanted, 5 go and 3 stay his; 3 given for 5 leave a
    // wish of 2. The cast is sound because wishes of zero or less were skipped above.
    const uint32_t amount = std::min(given->currentStackSize, static_cast<uint32_t>(wanted->amount));
    currentBlueprintItems[static_cast<int>(slot)].amount -= static_cast<int>(amount);
    mainItemsCollection->RemoveUnits(*given, amount);
    tellQuests(this, fmt::format("Increment Quest Counter:{}_{}:{}", QuestName, wanted->ID, amount));
    SavedGame::askForSave();
  }
  repaint();
  const auto isWanted = [](const auto& wish) { return wish.second.amount > 0; };
  // An empty list of wishes closes the window as well.
  if (std::ranges::none_of(currentBlueprintItems, isWanted)) Framework::General::UI::windowOf(*this)->Hide();
}

void StoneHeadUI::UseChosen(Item& item) {
  if (Corvane::Inventory::LiesInBag(item)) SendTapped(item);
}

void StoneHeadUI::repaint() {
  bool isAnyThere = false;
  for (uint32_t slot = 0; slot < mainItemsCollection->collectionSize(); ++slot) {
    // The cast is to a reference, so a slot of another type throws std::bad_cast.
    auto& widget = dynamic_cast<Corvane::Inventory::ItemCollectionSlotTrader&>(mainItemsCollection->Item(slot));
    const auto* wanted = wantedIn(slot);
    widget.object().setActive(wanted && wanted->amount > 0);
    if (!wanted || wanted->amount <= 0) continue;
    widget.amountInfo = toText(wanted->amount);
    widget.Repaint();
    widget.iconInfo->setSprite(wanted->icon);
    widget.iconInfo->setAlpha(widget.item() ? 1 : kOpacityOfWhatIsMissing);
    isAnyThere = isAnyThere || widget.item();
  }
  blueprintCraftButton->setInteractive(isAnyThere);
}

}  // namespace Framework::Inventory
