/*
 * Runs one window for five shops, told apart by TypeShop, by which profile, stock, prices and
 * currency are looked up. Opening it restocks if needed, puts the offers on the shelf and paints
 * prices and bill. While it is open, each frame compares figures() with told_, the state last
 * painted, and repaints when they differ. A purchase makes the same comparison, then lets ShopBill
 * judge and split the cost, and sell hands over and charges item by item. Gold for adverts arrives
 * later, through an event.
 */
#include "game/npcs/shops/cap_ui.h"

#include "engine/localisation/localisation.h"
#include "engine/platform/services.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/dropdown.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/share_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/shops/advert_gold.h"
#include "game/npcs/shops/cap_shop_dialog.h"
#include "game/npcs/shops/shop_bill.h"
#include "game/npcs/shops/shop_generator.h"
#include "game/npcs/shops/shop_profile.h"
#include "game/services/ad_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/helpers/button_keys.h"

REGISTER(Corvane::Inventory::CapUI)

namespace Corvane::Inventory {

using _Game::Scripts::Shops::ShopData;
using _Game::Scripts::Shops::ShopGenerator;

void CapUI::onStart() {
  ShopCounter::onStart();
  AdManager::Rewarded.add(this, [this](AdManager::RewardType reward) {
    if (reward == AdManager::RewardType::AddCoins4Ads) AdsReward();
  });
  // The adventurer's offers begin and end, and ships come in, while he stands at the counter.
  ShopGenerator::Restocked.add(this, [this](Corvane::Inventory::TypeShop shop) {
    // Here TypeShop is the member, which hides the enum of that name; only before :: does C++ look
    // for the type. That is why the parameter's type is written out in full.
    if (shop != TypeShop || !Framework::General::UI::isOpen<CapUI>()) return;
    if (shop == TypeShop::CapShop) SetRandomShopMessage();
    ShopRepaint();
  });
}

void CapUI::onFrame() {
  if (!timerContainer || !Framework::General::UI::isOpen<CapUI>()) return;
  // A full repaint updates the buttons too; otherwise they alone are refreshed, because the
  // advert's pause runs on by the second.
  figures() != told_ ? RepaintLayout() : UpdateAllButtonsState();
}

bool CapUI::isArena() const {
  return TypeShop == TypeShop::ArenaCreditShop || TypeShop == TypeShop::Arena2CreditShop;
}

int CapUI::servings() const {
  // The number is read from the option's text, not its place: with options 1, 2 and 5, place 2
  // means 5 servings. Text that is no number counts as 1.
  return fromText<int>(dropdown->options().at(static_cast<std::size_t>(dropdown->value()))).value_or(1);
}

void CapUI::OnWindowShown() {
  FillTraderProfile();
  SetRandomShopMessage();
  // Has to come before the repaint, which walks through the stock.
  stockUp();
  ShopRepaint();
}

void CapUI::OnWindowHidden() {
  ShopCounter::OnWindowHidden();
  ShopGenerator::showedBarItems.clear();
}

void CapUI::FillTraderProfile() {
  const ShopProfile& profile = ShopProfile::of(TypeShop);
  IconTrader->setSprite(profile.face);
  traderName->setTerm(profile.name);
  fundCaption->setTerm(profile.fundCaption);
  for (Image* coin : coinIcons) coin->setSprite(Purse::iconOf(profile.currency));

  const bool isBar = TypeShop == TypeShop::Bar;
  setShown(dropdown, isBar);
  setShown(UpdateFree, isBar);
  setShown(Update4Coins, !isBar);
}

void CapUI::SetRandomShopMessage() {
  // The ordinary greeting is the fallback; a share or extra pay replaces it below.
  std::string words = localisation().textOrTerm(ShopProfile::of(TypeShop).drawGreeting());
  if (TypeShop == TypeShop::CapShop && isCapShopWaitingForShare()) {
    words = ShareManager::Instance->CurrentShareMsgShort();
  } else if (TypeShop == TypeShop::CreditShop && CreditDay::ExtraPay() > 0) {
    words =
        replaced(localisation().textOrTerm("Trader/CreditShop/ExtraPay"), "{times}", toText(CreditDay::purchases()));
    words = replaced(words, "{credits}", toText(CreditDay::ExtraPay()));
  }
  messageText->setText(words);
}

// A shop that is sold out, or whose time has come, gets new goods for nothing.
void CapUI::stockUp() {
  GameManager& game = *GameManager::Instance;
  ShopGenerator::Stock& stock = ShopGenerator::stockOf(TypeShop);
  ShopGenerator::CurrentShop = ShopData{TypeShop, &stock};

  // The arenas renew by time, the other shops only when nothing is left.
  const bool isDue = isArena() ? ArenaShopLootHandler::IsTimeUpdateArenaShop(stock) : stock.empty();
  if (isDue) TypeShop == TypeShop::Bar ? game.GenerateBarMenu(servings()) : game.GenarateTheShop(stock, TypeShop);
  if (TypeShop == TypeShop::CreditShop) ShopGenerator::restockForAlchemist();
}

void CapUI::ShopRepaint() {
  clearCounter();
  for (const auto& [cell, offer] : ShopGenerator::stockOf(TypeShop)) {
    InventoryItemBase* item = putOnShelf(offer.ID, cell);
    if (!item) continue;
    if (isArena()) ArenaShopLootHandler::UseModificator(offer, *item);
    // Amount, durability and repair come from the offer and are written after the arena's
    // modification, so that the offer's values are the ones that stay.
    item->currentStackSize = static_cast<uint32_t>(offer.amount);
    item->SetDurability(offer.durability);
    item->repair = offer.repair;
  }
  RepaintLayout();
}

// What one of everything costs here, and what he has to pay with.
std::array<int, 3> CapUI::figures() const {
  // The sum is never shown; it only reveals that goods or prices have changed. Offers at 20 and 35
  // with 100 in the till currency and 7 gold give {55, 100, 7}.
  int prices = TypeShop == TypeShop::CreditShop ? CreditDay::ExtraPay() : 0;
  for (const auto& [cell, offer] : ShopGenerator::stockOf(TypeShop)) {
    const InventoryItemBase* kind = ItemManager::database()->item(int64_t{offer.ID});
    if (kind) prices += ShopBill::GetItemPrice(TypeShop, *kind);
  }
  return {prices, Purse::amountOf(ShopProfile::of(TypeShop).currency), Purse::amountOf(TypeShopCurrency::Gold)};
}

void CapUI::RepaintLayout() {
  // Without this note every frame would repaint, and the exchange button would never get past its
  // comparison.
  told_ = figures();
  showPrices([this](const InventoryItemBase& item) {
    return toText(ShopBill::GetItemPrice(TypeShop, item)) +
           localisation().textOrTerm(ShopProfile::of(TypeShop).priceSuffix);
  });
  showBill(ShopBill(TypeShop, selectedItemsCollection->AllItems()));
  UpdateAllButtonsState();
}

void CapUI::showBill(const ShopBill& bill) {
  const auto showSum = [this](Label& label, int sum) {
    label.setText(toText(sum));
    label.setColour(sum >= 0 ? itemsAvailableColor : itemsNotAvailableColor);
  };
  showSum(*shopCurrencyText, bill.fund);
  showSum(*totalPriceValueSelectedItemsText, bill.total);
  // Gold covers the gap when there is a surcharge, so the balance is 0 then. Otherwise a fund of
  // 100 against a total of 130 gives -30, in the colour for what he can't afford.
  showSum(*balanceText, bill.surcharge > 0 ? 0 : bill.fund - bill.total);

  setShown(surchargeBox, bill.surcharge > 0 && !bill.isLackCreditLimit);
  const bool hasGold = Purse::amountOf(TypeShopCurrency::Gold) >= bill.surcharge;
  // The minus sign serves only to pick the warning colour: a surcharge of 3 reads -3 when he has 2
  // gold.
  showSum(*surchargeBalanceText, hasGold ? bill.surcharge : -bill.surcharge);
  const bool isPaidInGold = ShopProfile::of(TypeShop).currency == TypeShopCurrency::Gold;
  ButtonKey::rest(*exchangeButton, isPaidInGold || bill.surcharge > 0);

  setShown(CrediLimitInfoPanel->object().parent(), bill.isLackCreditLimit);
  CrediLimitInfoPanel->setText(formatText(localisation().textOrTerm("Trader/Larson/SurchageCreditsLimitInfo"),
                                          ShopBill::surchageCreditLimitInPercent));
}

void CapUI::UpdateAllButtonsState() {
  const int pause = AdvertGold::secondsOfPause();
  // Timer and button take turns: one shows during the pause, the other after it.
  setShown(timerContainer, pause > 0);
  timer->setText(timeAsClock(pause));
  setShown(addCoins4AdsButton, pause == 0);
  addCoins4AdsButton->setInteractive(AdvertGold::isLeftToday() && AdManager::Instance && services().adverts->isReady());
}

// He pays what he has read.
void CapUI::ClickOnExchangeButton() {
  // If goods, prices or money have changed since the last painting, this click only shows the new
  // figures and sells nothing.
  if (figures() != told_) return RepaintLayout();
  // A list of its own, because selling takes things out of the selection while the places must
  // still match those in charges.
  const ItemCollectionBase::Items basket = selectedItemsCollection->AllItems();
  const ShopBill bill(TypeShop, basket);
  if (const auto reason = bill.whyNot()) return refuse(*reason);

  const std::vector<ShopCharge> charges = bill.charges();
  bool hasSold = false;
  // The |= tries each item even after one has been sold; with || the first success would end the
  // selling. An item that doesn't fit stays unpaid.
  for (std::size_t place = 0; place < basket.size(); ++place) hasSold |= sell(*basket[place], charges[place]);
  if (!hasSold) return;

  const Vector3 till = fundIcone->object().position();
  if (bill.fund > 0) Purse::showPaying(ShopProfile::of(TypeShop).currency, till);
  if (bill.surcharge > 0) Purse::showPaying(TypeShopCurrency::Gold, till);
  if (TypeShop == TypeShop::CreditShop) {
    CreditDay::ExtraPayCalculate();
    if (CreditDay::ExtraPay() > 0) SetRandomShopMessage();
  }
  RepaintLayout();
}

// False where the bag has no room for it.
bool CapUI::sell(InventoryItemBase& item, const ShopCharge& charge) {
  GameManager& game = *GameManager::Instance;
  const InventoryItemBase& kind = *ItemManager::database()->item(int64_t{item.ID()});
  // Amount and cell are noted before the item leaves the basket, since the shop's stock is reduced
  // by them afterwards.
  const uint32_t amount = item.currentStackSize;
  const std::optional<int> cell = cellOf(item);

  // These are kept as a number in the game and not in the bag, so they need no room there.
  if (item.Is(ItemName::Heal_Reanimator)) {
    game.SaveReanimator(game.reanimator() + static_cast<int>(amount));
    selectedItemsCollection->RemoveUnits(item, amount);
  } else if (!handOver(item)) {
    return false;
  }

  const TypeShopCurrency currency = ShopProfile::of(TypeShop).currency;
  // Charged only after the handover has succeeded, so a full bag costs nothing.
  Purse::pay(currency, charge.ShopCurrencyValue);
  Purse::pay(TypeShopCurrency::Gold, charge.SurchargeGoldPerItem);
  ShopGenerator::RemoveItemShop(ShopGenerator::stockOf(TypeShop), static_cast<int>(kind.ID()), static_cast<int>(amount),
                                cell);
  if (GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->ChangeShopCurrencyForItems(kind, currency, charge);
  return true;
}

void CapUI::ClickOnButtonUpdateMenu() {
  if (const auto reason = ShopBill::whyNoNewStock(TypeShop)) return refuse(*reason);
  // The bar turns off here, before the payment: its new menu is free.
  if (TypeShop == TypeShop::Bar) return ClickOnButtonUpdateBar();

  Purse::pay(TypeShopCurrency::Gold, ShopBill::priceInGoldToUpdateMenu);
  Purse::showPaying(TypeShopCurrency::Gold, updateMenuButton->object().position());
  GameManager::Instance->GenarateTheShop(ShopGenerator::stockOf(TypeShop), TypeShop);
}

void CapUI::ClickOnButtonUpdateBar() {
  GameManager::Instance->GenerateBarMenu(servings());
}

void CapUI::ClickOnAdsButton() {
  // Only starts the video; the gold comes when Rewarded reports this same reward type.
  if (AdManager::Instance) AdManager::Instance->ShowVideo(AdManager::RewardType::AddCoins4Ads);
}

void CapUI::AdsReward() {
  // Booked before the window is checked, so that he gets his gold even if he has closed the shop
  // meanwhile.
  AdvertGold::GiveReward4Ads();
  if (!Framework::General::UI::isOpen<CapUI>()) return;
  Purse::showReceiving(TypeShopCurrency::Gold, addCoins4AdsButton->object().position());
  RepaintLayout();
}

void CapUI::refuse(const char* reason) const {
  if (CapShopDialog::Instance) CapShopDialog::Instance->Show(TypeShop, reason);
}

}  // namespace Corvane::Inventory
