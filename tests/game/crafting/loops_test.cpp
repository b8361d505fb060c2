// Making, taking apart, using up and trading in turn is no source of things, however long the way round.

#include <cmath>
#include <map>

#include "game/crafting/table/disassembly.h"
#include "game/npcs/exchanges/scavenger.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

class LoopsTest : public WorkshopTest {
 protected:
  using Amounts = std::map<std::string, double>;

  struct Deed {
    std::string name;
    Amounts takes, gives;
  };

  static std::string nameOf(const Item& item) { return textOf(static_cast<ItemName>(item.ID())); }

  static Amounts amountsOf(const Stock::Rows& rows) {
    Amounts amounts;
    for (const auto& [item, amount] : rows) amounts[nameOf(*item)] += amount;
    return amounts;
  }

  static std::vector<Deed> allDeeds() {
    std::vector<Deed> deeds;
    for (const auto* category : ItemManager::database()->craftingCategories) {
      const auto id = static_cast<Category>(category->ID);
      // These are paid in gold or deeds, and once a day at most.
      if (id == Category::Trader || id == Category::Quest) continue;
      for (const Blueprint* recipe : category->blueprints) {
        if (!recipe->resultItems.empty())
          deeds.push_back({"make " + recipe->name(), amountsOf(recipe->requiredItems), amountsOf(recipe->resultItems)});
      }
    }
    for (Item* item : ItemManager::database()->items) {
      if (!item) continue;
      const std::string name = nameOf(*item);
      if (item->leaves) deeds.push_back({"use up " + name, {{name, 1}}, {{nameOf(*item->leaves), 1}}});
      Amounts yields;
      const Blueprint* recipe = Corvane::Inventory::blueprintOf(*item);
      for (const auto& row : recipe ? recipe->requiredItems : Stock::Rows()) {
        const int best = Corvane::Inventory::GetDisassembleAmount(row, 1, recipe->resultItems.front().amount).second;
        if (best > 0) yields[nameOf(*row.item)] += best;
      }
      if (!yields.empty()) deeds.push_back({"take apart " + name, {{name, 1}}, yields});
    }
    return deeds;
  }
};

TEST_F(LoopsTest, NobodyBuysBackWhatHeHasSoldForMore) {
  using Corvane::Inventory::Scavenger;
  for (const Item* item : ItemManager::database()->items) {
    if (!item) continue;
    const float paid = Scavenger::GetCoins(*item);
    EXPECT_TRUE(item->ProbabilityCapShop() <= 0 || paid <= static_cast<float>(item->CapCoins())) << nameOf(*item);
    EXPECT_TRUE(item->ProbabilityCreditShop() <= 0 || paid <= static_cast<float>(item->CreditCoins())) << nameOf(*item);
  }
}

// Where every thing can have a price at which no deed makes anything dearer, there is no such way. The prices are found
// by making dearer what is worth too little, and cheaper what comes of it.
TEST_F(LoopsTest, NoWayRoundEndsWithMoreThanItBeganWith) {
  constexpr int kRounds = 6000;
  constexpr double kTolerance = 1.005;
  const std::vector<Deed> deeds = allDeeds();
  ASSERT_GT(deeds.size(), 500u);
  std::map<std::string, double> price;
  const auto worthOf = [&](const Amounts& things) {
    double worth = 0;
    for (const auto& [name, amount] : things) worth += amount * price.try_emplace(name, 1).first->second;
    return worth;
  };
  const auto change = [&](const Amounts& things, double factor) {
    const double worth = worthOf(things);
    for (const auto& [name, amount] : things) price[name] *= std::pow(factor, amount * price[name] / worth);
  };
  std::map<std::string, double> gains;
  for (int round = 0; round < kRounds && (round == 0 || !gains.empty()); ++round) {
    gains.clear();
    for (const Deed& deed : deeds) {
      const double gain = worthOf(deed.gives) / worthOf(deed.takes);
      if (gain <= kTolerance) continue;
      gains[deed.name] = gain;
      const double step = std::sqrt(std::min(gain, 2.0));
      change(deed.takes, step);
      change(deed.gives, 1 / step);
    }
  }
  for (const auto& [deed, gain] : gains) ADD_FAILURE() << deed << " gains " << gain;
}

}  // namespace
