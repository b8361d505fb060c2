/*
 * Checks that a request for two bandages is met when some of the stock sits in the pocket and not
 * in the bag. A table pairs a name with a callback for each way of asking: barter, wish list and
 * popup. One loop sets up the same stock for each, runs the callback and counts what is left.
 */
#include "game/quests/belongings.h"

#include "game/npcs/exchanges/barter.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/vendors/wish_list.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "tests/game/world/world_test.h"

namespace {

using Corvane::Inventory::Barter;
using Corvane::Inventory::BarterPartner;

class BelongingsTest : public WorldTest {
 protected:
  static constexpr ItemName kWanted = ItemName::Heal_Bandages;

  static ItemAmountRow wanted(uint32_t amount) { return {ItemManager::database()->item(kWanted), amount}; }
  static ItemAmountRow pay() { return {ItemManager::database()->item(ItemName::Resources_Rope), 1}; }

  static bool trades(BarterPartner partner) {
    return Barter{partner, {wanted(2)}, pay()}.Trade(*GameManager::Instance);
  }
};

// Medicine goes into its pocket by itself, so nobody may say that he has none.
TEST_F(BelongingsTest, WhoeverAsksForSomethingTakesItOutOfThePocketToo) {
  beginWith();
  const std::pair<const char*, std::function<bool()>> askers[] = {
      {"the wanderer", [] { return trades(BarterPartner::Trader); }},
      {"Jill", [] { return trades(BarterPartner::Quest); }},
      {"Larson", [] { return trades(BarterPartner::Larson); }},
      {"the chief", [] { return trades(BarterPartner::BattlePassVillage); }},
      {"smith, alchemist and medic", [] { return WishList({wanted(2)}).settle(pay(), 0); }},
      {"a popup", [this] {
         return GiveQuestItemsPopup::Open({{kWanted, 2}}) && press("okButton");
       }}};
  for (const auto& [who, asks] : askers) {
    SCOPED_TRACE(who);
    Inventory::RemoveAllItemsInventory(false);
    carry(kWanted, 3);
    // Puts part of the three into the pocket; the journal's count below must still come to 3, so
    // it has to add both places.
    Inventory::SetCurrentSkillbarItem(kWanted, 2, 2);
    EXPECT_EQ(QuestUtilities::GetItemCount(static_cast<uint32_t>(kWanted), false), 3u) << "the journal";
    EXPECT_TRUE(asks());
    // Three carried less two asked for leaves one.
    EXPECT_EQ(countOnHim(kWanted), 1);
    advance(1);
    // Takes the last one too, so that no asker leaves anything over for the next.
    takeFromHim(kWanted, 1);
  }
}

}  // namespace
