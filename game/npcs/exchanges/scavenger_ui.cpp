/*
 * Runs the window for selling to a scavenger and the trigger that opens it. ScavengerTrigger sets
 * which scavenger it is before opening, OnWindowShown() catches up with the clock and paints, and
 * a change in a line's collection or the next frame paints again. Click() asks CanExchange() and
 * either sells or shows a dialog, whose consent leads to the same Exchange(). Prices and line
 * states come from Scavenger; the window only keeps which one it shows.
 */
#include "game/npcs/exchanges/scavenger_ui.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/npcs/exchanges/scavenger_dialogs.h"
#include "game/npcs/shops/shop_profile.h"

REGISTER(Corvane::Inventory::ScavengerLine)
REGISTER(Corvane::Inventory::ScavengerUI)
REGISTER(Corvane::Inventory::ScavengerTrigger)

namespace Corvane::Inventory {

namespace {

constexpr float kOpacityOfNoPay = 0.35f;

}  // namespace

void ScavengerLine::LineRepaint(const Scavenger& scavenger, int line) {
  const Scavenger::Line state = scavenger.GetStateScavengerLine(line);
  setShown(whileOpen, state == Scavenger::Line::Open);
  setShown(dealButton, state == Scavenger::Line::Closed);
  setShown(timerContainer, state == Scavenger::Line::Used);
  costOpen->setText(toText(GameManager::Instance->costOpenScavenger));

  // The price ignores the allowance, so the button stays usable when he cannot pay in full, and
  // Click() then shows a dialog about it.
  const int pay = Scavenger::CalculateCap(*itemsCollection);
  PreviewIcon->setSprite(Purse::iconOf(scavenger.currency()));
  PreviewIcon->setAlpha(pay > 0 ? 1 : kOpacityOfNoPay);
  rewardText->setText(toText(pay));
  // Goods worth 12.7 pay 12 and leave 0.7 on the slider.
  sliderCalculateCap->setValue(Scavenger::CalculateCapFloat(*itemsCollection) - static_cast<float>(pay));
  exchangeButton->setInteractive(pay > 0);
}

void ScavengerUI::onStart() {
  Framework::General::UI::windowOf(*this)->OnShow.add(this, &ScavengerUI::OnWindowShown);
  for (const ScavengerLine* one : lines) changesOf(*one->itemsCollection).add(this, &ScavengerUI::RepaintLayout);
}

void ScavengerUI::OnWindowShown() {
  // Comes before painting, or the window would first show an allowance that is already due for
  // renewal.
  scavenger.catchUp();
  traderName->setTerm(scavenger.isCapCoins ? "Trader/Scavenger_Name" : "Trader/Credit_Scavenger_Name_Deal");
  IconTrader->setSprite(faceOf(scavenger));
  capIcon->setSprite(Purse::iconOf(scavenger.currency()));
  RepaintLayout();
}

void ScavengerUI::onFrame() {
  if (!Framework::General::UI::isOpen<ScavengerUI>()) return;
  scavenger.catchUp();
  RepaintLayout();  // an offer of the adventurer's may open lines and raise what he pays, also in the middle of a sale
  for (const ScavengerLine* one : lines) one->timer->setText(timeAsClock(scavenger.secondsOfVisit()));
}

void ScavengerUI::RepaintLayout() {
  cap->setText(toText(scavenger.allowance()));
  for (int number = 1; number <= Scavenger::kLines; ++number) line(number).LineRepaint(scavenger, number);
}

bool ScavengerUI::isLine(const ItemCollectionBase* things) const {
  return std::ranges::any_of(lines, [things](const auto& one) { return one->itemsCollection == things; });
}

// What a quest needs is not for sale, also not by changing places with something that is.
bool ScavengerUI::AllowsDrag(const SlotDrag& drag) const {
  const auto mayGoTo = [this](const InventoryItemBase* item, const ItemCollectionBase& place) {
    return !item || !item->isUniqueQuestItem || !isLine(&place);
  };
  // A swap moves two items, so each is checked against the place it would land in. An empty end
  // slot passes, as there is no item to hold back.
  return mayGoTo(drag.item, drag.to()) && mayGoTo(drag.endItem, drag.from());
}

// A tap on something in a line sends it back; otherwise it goes to the first open line with room.
// A quest item fails the loop's condition at once and gets the refusal sound.
bool ScavengerUI::SendTapped(InventoryItemBase& item) {
  if (isLine(item.itemCollection)) return InventoryManager::AddItemAndRemove(&item);
  for (int number = 1; number <= Scavenger::kLines && !item.isUniqueQuestItem; ++number) {
    ItemCollectionBase& things = *line(number).itemsCollection;
    if (scavenger.GetStateScavengerLine(number) == Scavenger::Line::Open && things.CanAddItem(item))
      return things.AddItemAndRemove(&item);
  }
  playSound("sounds/refuse");
  return false;
}

void ScavengerUI::Click(int numLine) {
  switch (scavenger.CanExchange(*line(numLine).itemsCollection)) {
    case Scavenger::Answer::Agrees:
      return Exchange(numLine);
    case Scavenger::Answer::OffersTheRest:
      // The sale waits for consent. Exchange() works out the pay anew then, so an allowance or
      // goods changed in the meantime are taken into account.
      return ScavengerCapDialog::Instance->ShowDialog(scavenger, ScavengerCapDialog::Mode::OffersTheRest,
                                                      [this, numLine] { Exchange(numLine); });
    case Scavenger::Answer::AllowanceIsUsedUp:
      return OnCapButtonClicked();
  }
}

void ScavengerUI::Exchange(int numLine) {
  ScavengerLine& sold = line(numLine);
  // A return of 0 means that nothing was sold, so no payment is shown; the repaint follows either
  // way.
  if (scavenger.Exchange(numLine, *sold.itemsCollection, *this) > 0)
    Purse::showReceiving(scavenger.currency(), sold.PreviewIcon->object().position());
  RepaintLayout();
}

void ScavengerUI::OnDealButtonClicked(int numLine) {
  ScavengerDialog::Instance->ShowDialog(scavenger, numLine);
}

void ScavengerUI::OnCapButtonClicked() {
  using enum ScavengerCapDialog::Mode;
  ScavengerCapDialog::Instance->ShowDialog(scavenger, scavenger.allowance() == 0 ? UsedUp : TellsTheRest);
}

void ScavengerTrigger::ShowWindow() {
  endHint();
  ScavengerUI* window = find<ScavengerUI>("Scavenger");
  if (!window) return;
  // Set before open(), because OnWindowShown() picks name, face and coins by it.
  window->scavenger = Scavenger(isCapCoins());
  open(*window);
}

// Reads the greeting flag of the shop with the same currency; without a stored value he counts as
// not introduced.
bool ScavengerTrigger::isIntroduced() const {
  return SettingsExtension::GetBool(
      ShopProfile::of(isCapCoins() ? TypeShop::CapShop : TypeShop::CreditShop).greetingKey, false);
}

}  // namespace Corvane::Inventory
