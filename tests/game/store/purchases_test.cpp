/*
 * Checks that what was paid for arrives once, whether it is bought through the platform's store or
 * on the web checkout. Goods are compared as maps from name to count: contentsOf() says what a
 * list of products owes, owned() what the player has, and gainedSince() the difference. Tests cut
 * the game off at a chosen step, start it again and compare the two. For the checkout a server on
 * this machine answers for the payment service, and a payment stays pending until an answer
 * settles it.
 */
#include "engine/web/web.h"
#include "game/quests/stolen_goods/return_stolen_by_raiders_controller.h"
#include "game/services/mobile_in_app_purchaser.h"
#include "game/start/locating.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/payment/products.h"
#include "game/store/payment/web_pay_sdk.h"
#include "tests/game/store/store_test.h"
#include "tests/loopback_server.h"

namespace {

using PaltrixWebPaySDK::WebPaySDK;
using PaltrixWebPaySDK::WebPaySDKSettings;
using Goods = std::map<std::string, int>;

// Where the game is killed: the money is gone and the game doesn't know; it has delivered and not saved; it has saved.
enum class Step { Paid, Delivered, Saved };

class PurchasesTest : public StoreTest {
 protected:
  // All that the store delivers itself.
  static std::vector<Product> wholeCatalogue() {
    std::vector<Product> products = allProducts();
    // Promo packs stay in whatever they cost. Others need an entry that costs money, and the order
    // of ProductKind matters, because kinds after PromoPack are dropped.
    std::erase_if(products, [](const Product& product) {
      if (product.kind == ProductKind::PromoPack) return false;
      const PackConfig* config = StorePacks::Instance->storePacksConfig->find(product.id);
      return !config || !config->costsMoney() || product.kind > ProductKind::PromoPack;
    });
    return products;
  }

  // Counts what buying each product once should bring. A promo pack is looked up by its full id
  // and is no purchase, while others go by their short id and add one to the purchases. Boxes
  // count as boxes, since their contents are not known before they are opened: a product with 3
  // boxes adds 3 under its short id and none of its lines.
  static Goods contentsOf(const std::vector<Product>& products) {
    Goods goods;
    for (const Product& product : products) {
      const bool isPromo = product.kind == ProductKind::PromoPack;
      if (!isPromo) ++goods["purchases"];
      if (product.boxes > 0) {
        goods[shortIdOf(product.id)] += product.boxes;
        continue;
      }
      for (const StoreItem& line : StorePacks::contents(isPromo ? product.id : shortIdOf(product.id)).pack)
        goods[textOf(line.item)] += line.number;
    }
    return goods;
  }

  // Wherever each kind of thing is kept.
  static Goods owned() {
    // The names must be those that textOf() and shortIdOf() give, or the same thing would stand
    // under two names and the maps would differ. An experience boost is counted in whole days.
    // Rounding makes up for the moments played since it began, so 2.99 days left are still 3, and
    // one that has run out counts as 0.
    Goods goods{
        {"purchases", Store::PurchasersCountHaveBought.get()},
        {"Resources_Gold", static_cast<int>(game().gold())},
        {"Heal_Reanimator", game().reanimator()},
        {"Trash_MaraudersCoordinatesPurchase", ReturnStolenByRaidersController::MaraudersCoordinatesBought.get()},
        {"Resources_XpBoosters", std::max(0, halfUp((game().ExperienceTime() - trustedLocalNow()).totalDays()))}};
    for (const auto& [item, count] : mailed()) goods[textOf(item)] += count;
    for (const auto& [id, data] : StorePacks::Instance->packs) {
      goods[id] = LootBoxes::owned(id);
      // Days that are kept with a pack and not yet running are added to those that run.
      goods["Resources_XpBoosters"] += Store::ExperienceDays.get(id);
    }
    return goods;
  }

  // Subtracts name by name, so a loss shows as a negative number even when the name is gone now.
  // Zeros are removed because a map with an extra zero entry is not equal to one without it.
  static Goods gainedSince(const Goods& before) {
    Goods goods = owned();
    for (const auto& [name, count] : before) goods[name] -= count;
    std::erase_if(goods, [](const auto& entry) { return entry.second == 0; });
    return goods;
  }

  // Pulls the plug from inside the news of a delivery, when the things are given and not yet
  // saved. Call it after play has begun, as it needs the Purchaser, and before the frames that
  // deliver.
  void killWhenDelivered() {
    Purchaser::Instance->Delivered.add([this](const Purchase&) { pullThePlug(); });
  }
};

TEST_F(PurchasesTest, TheWholeCatalogueArrivesOnceWhereverTheGameIsKilled) {
  for (const Step step : {Step::Paid, Step::Delivered, Step::Saved}) {
    SCOPED_TRACE(static_cast<int>(step));
    playOnDisk();
    // Gives each step a billing of its own, so that the orders of the step before are not told
    // again and the count at the end starts from zero.
    billing = nullptr;
    beginWithBilling();
    const Goods before = owned();
    const std::vector<Product> products = wholeCatalogue();
    // Guards against a filter that leaves too little, with which the comparisons below would prove
    // nothing.
    ASSERT_GT(products.size(), 190u);

    for (const Product& product : products) ASSERT_TRUE(Purchaser::Instance->BuyProductID(product.id)) << product.id;
    // No frame has run since the orders were made, so they are paid for and the game has delivered
    // nothing.
    if (step == Step::Paid) pullThePlug();
    if (step == Step::Delivered) killWhenDelivered();
    advance(0.1);
    // The first start must bring what is still owed, and the second must not bring it again.
    for (int starts = 0; starts < 2; ++starts) {
      startAgain();
      beginWithBilling();
      EXPECT_EQ(gainedSince(before), contentsOf(products));
    }
    EXPECT_EQ(billing->orders.size(), products.size());
  }
}

TEST_F(PurchasesTest, EachUnitOfAnOrderCountsAndAProductMayHaveANameOfItsOwn) {
  // The store knows this product as coins.small while the game goes on calling it pack_20_1. The
  // order must carry the one name and the delivery find the other.
  content("store/prices.json", R"({ "class": "StorePacksConfig",
    "packs": [{ "pack": "pack_20_1", "idGP": "coins.small", "priceUSD": 0.99 }] })");
  beginWithBilling();
  const float gold = game().gold();
  ASSERT_TRUE(Purchaser::Instance->BuyPack(Pack::pack_20_1));
  frame();
  // The same order is told a second time within the run and counts as one more unit: 50 + 50 = 100
  // gold, and the price is added twice.
  billing->bought(&billing->orders.at(0));

  EXPECT_EQ(billing->orders.at(0).id, "coins.small");
  EXPECT_EQ(game().gold(), gold + 100);
  EXPECT_EQ(Store::TotalAmountPaid.get(), 0.99f + 0.99f);
}

TEST_F(PurchasesTest, WhatCannotBeDeliveredYetIsKept) {
  beginWithBilling();
  // This pack has no contents yet, so there is nothing to deliver. The order is also put in the
  // billing's list, from which it can be told again after the restart.
  const StoreProduct order{.id = "pack_74_1", .transaction = "one"};
  billing->orders.push_back(order);
  billing->bought(&order);
  frame();
  // An order that could not be delivered must not count as a purchase either, or it would pass for
  // done.
  EXPECT_EQ(Store::PurchasersCountHaveBought.get(), 0);

  content("store/packs.json", R"({ "pack_74": { "pack": ["Heal_Splint x2"] } })");
  restart();
  beginWithBilling();
  advance(3);
  EXPECT_EQ(mailed()[ItemName::Heal_Splint], 2);
}

TEST_F(PurchasesTest, WithAnUnreadableListOfDeliveriesAPurchaseIsGivenAgain) {
  beginWithBilling();
  Purchaser::Instance->BuyPack(Pack::pack_87_1);
  frame();
  // Without a readable list the game cannot know that pack_87_1 was given. It gives the pack
  // again, as a thing too many is better than a paid one lost, so there are two backpacks. The
  // broken text is kept aside.
  restart([] { storedSettings().setText("transactions", "<ArrayOfStr"); });
  beginWithBilling();
  EXPECT_EQ(mailed()[ItemName::Clothes_TacticalBackpack], 2);
  EXPECT_TRUE(std::ranges::any_of(storedSettings().keysOf<std::string>(), &StoredSettings::isKeptAside));
}

TEST_F(PurchasesTest, WhoAsksForHisPurchasesBeforeTheStoreHasToldOfThemStillGetsThem) {
  beginWithBilling();
  // The answer comes after a delay, and the restart falls in between, so the purchase is made but
  // untold.
  billing->answer = BillingStandIn::Answer::late;
  ASSERT_TRUE(Purchaser::Instance->BuyPack(Pack::pack_20_1));
  restart();
  beginWithBilling();
  const float gold = game().gold();
  MakerKit::Sdk::InApps::MobileInAppPurchaser::ForcePurchasesRefresh();
  // Twice the delay leaves room for the refresh and for the store's own news. The gain must be 50
  // and not 100, though both may tell of the same purchase.
  advance(2 * BillingStandIn::kSecondsLate);
  EXPECT_EQ(game().gold(), gold + 50);
}

TEST_F(PurchasesTest, APurchaseThatCannotBeginSaysWhy) {
  beginWith();
  EXPECT_FALSE(Purchaser::Instance->BuyPack(Pack::pack_20_1));
  EXPECT_TRUE(isShown("StoreLockWindow(Clone)"));

  restart();
  beginWithBilling();
  web().setReachable(false);
  EXPECT_FALSE(Purchaser::Instance->BuyPack(Pack::pack_20_1));
  EXPECT_TRUE(isShown("noInternet_popup"));
  // A purchase refused for want of a connection must not have placed an order.
  EXPECT_TRUE(billing->orders.empty());
}

// Takes the place of the browser page. It shows nothing and keeps the address it was asked to
// open; the tests themselves report where the page has gone.
class PageStandIn : public WebView {
 public:
  bool isAvailable() const override { return true; }
  // The comma stores the address first and then returns true.
  bool open(const std::string& opened, float) override { return address = opened, true; }
  std::string address;
};

class CheckoutTest : public PurchasesTest {
 protected:
  // The key comes from the environment, so it has to be set before the game begins. The destructor
  // takes it away again, because the environment is shared by the whole process and later tests
  // would otherwise find a key.
  CheckoutTest() { setenv(WebPaySDKSettings::kKeyInEnvironment, "secret", 1); }
  ~CheckoutTest() override { unsetenv(WebPaySDKSettings::kKeyInEnvironment); }

  // Settings and page must be in place before play begins, and the country is set after it, with a
  // frame for the store to take it up. The apiUrl leads to the server in this test. Both listed
  // products cost 79, and one title has an ampersand, which has to be escaped in the page's
  // address. A shorter answerSeconds makes a silent service give up sooner.
  void beginInRussia(double answerSeconds = 20) {
    content("WebPaySDKSettings.json",
            fmt::format(R"({{ "class": "WebPaySDKSettings", "shopId": "7", "serverUrl": "https://shop.test/webpay",
              "apiUrl": "{}", "answerSeconds": {}, "WebPayCountryCodeList": ["RU"], "roublesPerDollar": 100,
              "products": [{{ "id": "pack_20_1", "title": "Gold & more", "price": 79 }},
                           {{ "id": "pack_21_1", "title": "Gold", "price": 79 }}] }})",
                        server.address(""), answerSeconds));
    services().webView = page = std::make_shared<PageStandIn>();
    beginWith();
    Locating::LocatingCountry = std::string("RU");
    frame();
  }

  // Fills the number up with zeros to 36 characters, so that 7 becomes 35 zeros and a 7. Payment
  // and server path are thus tied by one number.
  static std::string paymentId(std::size_t number) { return fmt::format("{:036}", number); }
  static std::string pathOf(std::size_t number) { return "/v3/payments/" + paymentId(number); }
  // The rest is put straight after the last field and must therefore begin with a comma, as
  // amount() does. The field paid is true whatever the status, so an answer that says pending or
  // canceled shows that the status decides.
  static std::string answerAbout(std::size_t number, std::string_view status, std::string_view rest = "") {
    return fmt::format(R"({{"id":"{}","status":"{}","paid":true{}}})", paymentId(number), status, rest);
  }
  // Two decimals in quotes: 79 becomes "79.00".
  static std::string amount(float value, std::string_view currency = "RUB") {
    return fmt::format(R"(,"amount":{{"value":"{:.2f}","currency":"{}"}})", value, currency);
  }
  static std::size_t pending() { return WebPaySDK::Instance().transactions().Transactions().size(); }

  // The game learns the payment's id from the orderId in the address that the page reports. A
  // failed ASSERT leaves this helper only, and the test goes on.
  void beginPayment(const std::string& product, std::size_t number) {
    ASSERT_TRUE(Purchaser::Instance->BuyPack(product)) << product;
    page->pageStarted("https://pay.test/contract?orderId=" + paymentId(number));
  }
  // Reaching the success address proves no payment. The goods wait for the service's own answer.
  void leavePage() { page->pageStarted("https://shop.test/success"); }

  // Lets the next pass begin, and waits for the real answers while the game's time all but stands still.
  void askTheService(const std::function<bool()>& isDone) {
    if (!isDone()) advance(30);
    EXPECT_TRUE(happensMeanwhile(isDone, 0.001));
  }

  LoopbackServer server;
  std::shared_ptr<PageStandIn> page;
};

TEST_F(CheckoutTest, TheWholeCatalogueArrivesOnceWhereverTheGameIsKilled) {
  for (const Step step : {Step::Paid, Step::Delivered, Step::Saved}) {
    SCOPED_TRACE(static_cast<int>(step));
    playOnDisk();
    beginInRussia();
    const Goods before = owned();
    std::vector<Product> products = wholeCatalogue();
    std::erase_if(products, [](const Product& product) { return product.kind == ProductKind::PromoPack; });

    for (std::size_t number = 0; number < products.size(); ++number) {
      // The page of the payment before is left first; the first payment has none.
      if (number > 0) leavePage();
      beginPayment(products[number].id, number);
      const float price = WebPaySDK::Instance().GetProduct(products[number].id)->price;
      // Filled in the first step alone. The server outlives the steps and the numbers start from 0
      // each time, so the later steps find the same answers.
      if (step == Step::Paid) server.pages[pathOf(number)] = answerAbout(number, "succeeded", amount(price));
    }
    frame();  // the last page is still open
    if (step == Step::Delivered) killWhenDelivered();
    // After Step::Paid the answers are not waited for in this run, which leaves the delivery to
    // the next start.
    if (step != Step::Paid) askTheService([] { return pending() == 0; });
    for (int starts = 0; starts < 2; ++starts) {
      startAgain();
      beginInRussia();
      askTheService([] { return pending() == 0; });
      EXPECT_EQ(gainedSince(before), contentsOf(products));
    }
  }
}

TEST_F(CheckoutTest, OnlyAClearYesAboutThisPaymentAtItsPriceDelivers) {
  // The place in the list is the payment's number. In turn: not finished, not JSON, about another
  // payment, 1 instead of 79, the right sum in the wrong currency, and two good answers that do
  // not arrive whole or in time.
  const std::string doubtful[] = {answerAbout(0, "pending"),
                                  "<html>Bad gateway</html>",
                                  answerAbout(99, "succeeded"),
                                  answerAbout(3, "succeeded", amount(1)),
                                  answerAbout(4, "succeeded", amount(79, "KZT")),
                                  answerAbout(5, "succeeded"),   // cut off
                                  answerAbout(6, "succeeded")};  // late
  // Seven doubtful answers take the numbers 0 to 6, so canceled is 7 and paid is 8.
  const std::size_t canceled = std::size(doubtful), paid = canceled + 1;
  for (std::size_t number = 0; number < canceled; ++number) server.pages[pathOf(number)] = doubtful[number];
  server.cutOff = pathOf(5);
  server.silent = pathOf(6);
  server.pages[pathOf(canceled)] = answerAbout(canceled, "canceled");
  server.pages[pathOf(paid)] = answerAbout(paid, "succeeded");
  // Two seconds instead of twenty, so that the silent payment does not hold up the test.
  beginInRussia(2);
  const float gold = game().gold();
  for (std::size_t number = 0; number <= paid; ++number) {
    beginPayment("pack_20_1", number);
    leavePage();
  }
  EXPECT_EQ(page->address, "https://shop.test/webpay/index.php?price=79&title_product=Gold%20%26%20more&shopID=7");
  EXPECT_EQ(StorePacks::Instance->prices.at("pack_20_1"), "79 RUB");
  // All nine pages have reached the success address by now, and still nothing may be delivered.
  EXPECT_FALSE(isShown("successPanel"));

  askTheService([&] { return isShown("successPanel"); });
  EXPECT_EQ(game().gold(), gold + 50);
  // The paid and the canceled payment are settled. The seven doubtful ones stay, so that they can
  // be asked about again.
  EXPECT_EQ(pending(), std::size(doubtful));

  // The same page once more brings nothing more, neither of this nor of another product at its price.
  for (const char* product : {"pack_20_1", "pack_21_1"}) {
    beginPayment(product, paid);
    leavePage();
    // The payment is used up, so the new entry goes and the count returns to 7 without any goods.
    askTheService([&] { return pending() == std::size(doubtful); });
  }
  EXPECT_EQ(Store::PurchasersCountHaveBought.get(), 1);
  EXPECT_EQ(game().gold(), gold + 50);
}

TEST_F(CheckoutTest, AnUnreadablePaymentCostsNoOtherAndWithoutAKeyNothingIsSold) {
  // Two records: the first names a product, the second does not. One payment is therefore pending,
  // and the unreadable text is kept aside.
  storedSettings().setText("WebPayTransactions", "a=pack_20_1;;c");
  beginInRussia();
  EXPECT_EQ(pending(), 1u);
  EXPECT_TRUE(std::ranges::any_of(storedSettings().keysOf<std::string>(), &StoredSettings::isKeptAside));
  EXPECT_TRUE(Store::sells());

  unsetenv(WebPaySDKSettings::kKeyInEnvironment);
  restart();
  beginInRussia();
  EXPECT_FALSE(Store::sells());
  // Without a key nothing can be asked about the payments, so the stored text must stay as it is,
  // or a paid one would be lost.
  EXPECT_EQ(storedSettings().getText("WebPayTransactions"), "a=pack_20_1;;c");
}

}  // namespace
