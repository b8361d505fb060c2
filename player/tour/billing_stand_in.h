/*
 * Sells the catalogue's packs without any real payment and keeps the orders in memory. The public
 * answer decides how the next purchase ends, and each result is handed on later instead of from
 * within the call, so callers must be ready to wait.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/core/enumeration.h"
#include "engine/platform/late_answer.h"
#include "engine/platform/services.h"
#include "game/store/catalogue/store_packs.h"

// A store for tours and tests, which asks the catalogue's prices in play money. Like a real one it outlives the game,
// and reports its orders again at every start.
class BillingStandIn : public Billing {
 public:
  MEMBER_ENUM(Answer, confirms, refuses, late)
  static constexpr double kSecondsLate = 5;

  void initialise(const std::vector<std::string>& consumables, const std::vector<std::string>& lasting,
                  const std::vector<std::string>& subscriptions) override {
    for (const auto* ids : {&consumables, &lasting, &subscriptions}) {
      for (const std::string& id : *ids) {
        const PackConfig* config = StorePacks::Instance->storePacksConfig->find(id);
        const double price = config ? config->priceUSD : 0;
        // Starting again replaces the entries. A product without a pack in the catalogue costs 0.
        products_[id] = {id, fmt::format("{:.2f} €", price), id, "EUR", price};
      }
    }
    Billing::initialise(consumables, lasting, subscriptions);
  }

  const StoreProduct* product(const std::string& id) const override {
    const auto found = products_.find(id);
    return found == products_.end() ? nullptr : &found->second;
  }

  bool buy(const std::string& id, bool) override {
    if (answer == Answer::refuses) {
      answerLater([this] { bought(nullptr); });
      // True although nothing is sold: the refusal itself comes later, as a null order.
      return true;
    }
    StoreProduct order = products_.at(id);
    // Counted before the order is added, so the first is order-1.
    order.transaction = fmt::format("order-{}", orders.size() + 1);
    orders.push_back(order);
    // Holds its own copy, since the list may grow before the answer comes.
    answerLater([this, order] { bought(&order); }, delay());
    return true;
  }

  void fetchPurchases(std::function<void(const StoreProduct&)> tell) override {
    for (const StoreProduct& order : orders) answerLater([tell, order] { tell(order); }, delay());
  }

  Answer answer = Answer::confirms;
  std::vector<StoreProduct> orders;  // all that were paid for

 private:
  double delay() const { return answer == Answer::late ? kSecondsLate : 0; }

  std::map<std::string, StoreProduct> products_;
};
