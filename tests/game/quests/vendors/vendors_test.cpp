/*
 * Tests the counters of the alchemist, the medic and the smith: who is served when, what a
 * delivery or a craft costs, and what outlasts a restart. A test begins with an empty bag and 500
 * gold, so that sums and counts can be compared exactly. Alerts starts a request, QuestItems and
 * GetRewardItem show its two sides, exchange settles it and UpdateQuestItemsToContinueQuest moves
 * on to the next. Time passes by moving the wall clock, after which the game must run a little to
 * notice.
 */
#include <gtest/gtest.h>

#include "engine/widgets/controls/control.h"
#include "game/core/game_clock.h"
#include "game/core/player/player_quests.h"
#include "game/core/scene_scripts/windows_ui_trigger.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/quests/vendors/alchimist_ui.h"
#include "game/quests/vendors/smith.h"
#include "tests/location_test.h"

namespace {

using Framework::General::UI::isOpen;
using Framework::Inventory::AlchimistUI;

class VendorsTest : public LocationTest {
 protected:
  static constexpr TypeCharacter kAlchemist = TypeCharacter::Alchemist;
  static constexpr TypeCharacter kMedic = TypeCharacter::Medic;

  static AlchimistQuestController& supplies() { return *AlchimistQuestController::Instance; }
  static float gold() { return GameManager::Instance->gold(); }
  static uint32_t held(const ItemAmountRow& row) { return InventoryManager::GetItemCountLike(*row.item, false); }
  static void bring(const WishList::Rows& rows) { ASSERT_TRUE(InventoryManager::RemoveItemsThenAdd(rows, {})); }

  void arriveEmptyHanded() {
    beginWith();
    InventoryManager::RemoveAllItemsInventory(false);
    GameManager::Instance->SaveGold(500);
  }

  void enterInPeace() {
    hearOut();
    supplies().TimeToStartQuests();
    advance(1);
  }

  // Seconds may be negative, which sets the clock back.
  void letPass(int seconds) {
    run().clock.setWall(run().clock.wall() + std::chrono::seconds(seconds));
    advance(1.5);
  }

  static bool opensCounter(const char* name) {
    // A counter left open by an earlier call would otherwise pass for the new one. The trigger is
    // told whose counter it is only by the name of its object.
    GameManager::Instance->HideInventoryWindows(false);
    int wear = 1;
    createObject(name).add<WindowsUITrigger>().ApplyInteraction(RequiredInstrument::IronAxe, wear);
    return isOpen<AlchimistUI>();
  }
};

TEST_F(VendorsTest, TheAlchemistSpeaksUpFromLevel15AndAsksForSuppliesOnceHeIsFound) {
  for (const float level : {14.0f, 15.0f}) {
    // The level is stored before the game starts anew; the run at level 15 is the one that the
    // rest of the test goes on with.
    restart([&] { storedSettings().setFloat("LVL", level); });
    arriveEmptyHanded();
    supplies().toEnableAlchemist = true;
    enterInPeace();
    EXPECT_EQ(isQuestActive("Side_FindAlchemist"), level == 15);
  }
  EXPECT_TRUE(supplies().AtAlchemistDoor());
  EXPECT_FALSE(playerQuest("Side_FindAlchemist"));
  enterInPeace();
  EXPECT_TRUE(isQuestActive("AlchemistSupply"));

  // The request has lapsed after two hours, and coming back at once brings no new one. It takes
  // the further day.
  letPass(2 * kSecondsInHour);
  EXPECT_FALSE(playerQuest("AlchemistSupply"));
  enterInPeace();
  EXPECT_FALSE(playerQuest("AlchemistSupply"));
  letPass(kSecondsInDay);
  enterInPeace();
  EXPECT_TRUE(isQuestActive("AlchemistSupply"));
}

TEST_F(VendorsTest, TheMedicsCounterOpensAndHerRequestAndPromiseSurviveARestart) {
  arriveEmptyHanded();
  EXPECT_FALSE(opensCounter("MedicNPC"));
  supplies().Alerts(kMedic);
  // Kept as text and number, since the items themselves belong to the run that is about to end.
  const std::string request = WishList::inWords(supplies().QuestItems(kMedic).wanted, "{0}{1}");
  const uint32_t promised = supplies().GetRewardItem(kMedic).item->ID();
  restart();
  arriveEmptyHanded();
  GameManager::Instance->SetLVL(60);
  EXPECT_TRUE(opensCounter("MedicNPC"));
  EXPECT_EQ(WishList::inWords(supplies().QuestItems(kMedic).wanted, "{0}{1}"), request);
  EXPECT_EQ(supplies().GetRewardItem(kMedic).item->ID(), promised);

  // The hours are hers: looking in on the alchemist gives him no request.
  EXPECT_TRUE(opensCounter("AlchemistNPC"));
  EXPECT_FALSE(opensCounter("Hermit"));
  EXPECT_TRUE(supplies().QuestItems(kAlchemist).wanted.empty());
}

TEST_F(VendorsTest, AClockSetBackDoesNotPutOffTheNextSupplies) {
  arriveEmptyHanded();
  supplies().Alerts(kAlchemist);
  EXPECT_EQ(supplies().SupplyQuestState(), SupplyQuestState::Active);
  // About eleven and a half days back. The next request is due at once instead of waiting for the
  // clock to catch up with the old time.
  letPass(-1'000'000);
  EXPECT_EQ(supplies().SupplyQuestState(), SupplyQuestState::TimeToStart);
}

TEST_F(VendorsTest, EveryDeliveryIsPaidOnceAndNoRewardComesTwiceInARound) {
  for (const TypeCharacter who : {kAlchemist, kMedic}) {
    // An empty save gives each of the two a fresh round, so rewards are compared within one round
    // alone.
    restart([] { storedSettings().setText("AlchimistSaveData", "{}"); });
    arriveEmptyHanded();
    supplies().Alerts(who);
    std::set<uint32_t> rewards;
    for (int delivery = 0; delivery < 6; ++delivery) {
      const WishList::Rows wanted = supplies().QuestItems(who).wanted;
      ASSERT_GE(wanted.size(), 2u);
      ASSERT_LE(wanted.size(), 4u);
      // On the first delivery he has 500 gold and none of the things, and is still refused: money
      // fills gaps, it does not replace the whole.
      EXPECT_FALSE(supplies().exchange(who));

      // Every other time he brings only the first thing, and pays for the rest.
      const bool isWhole = delivery % 2 == 0;
      bring(isWhole ? wanted : WishList::Rows{wanted.front()});
      const ItemAmountRow reward = supplies().GetRewardItem(who);
      const float before = gold();
      ASSERT_TRUE(supplies().exchange(who));
      EXPECT_FALSE(supplies().exchange(who));
      EXPECT_EQ(gold() == before, isWhole);
      EXPECT_LE(before - gold(), std::ceil(WishList::valueOf(reward)));
      EXPECT_EQ(held(reward), reward.amount);
      EXPECT_EQ(held(wanted.front()), 0u);
      // insert reports false for a number already in the set, so six deliveries need six different
      // rewards.
      EXPECT_TRUE(rewards.insert(reward.item->ID()).second);
      InventoryManager::RemoveAllItemsInventory(false);
      supplies().UpdateQuestItemsToContinueQuest(who);
    }
  }
}

TEST_F(VendorsTest, TheSmithChargesForWhatIsMissingAndForNothingThatFindsNoRoom) {
  arriveEmptyHanded();
  ASSERT_EQ(Smith::Instance->catalogue().size(), Smith::Instance->craftingItemsCatalog.size());
  const CraftingBlueprint& machete = *Smith::Instance->catalogue().front();
  const ItemAmountRow product = machete.resultItems.front();
  bring(machete.requiredItems);
  ASSERT_TRUE(Smith::Instance->sell(machete));
  EXPECT_EQ(gold(), 500 - product.item->Coins());
  EXPECT_EQ(held(machete.requiredItems.front()), 0u);

  // The first sale used up the materials, so this price covers them as well. The bag is then
  // filled until nothing more fits, and the refused sale must leave the gold as it was.
  const int dearer = Smith::priceOf(machete);
  EXPECT_GE(dearer, product.item->Coins() + WishList::valueOf(machete.requiredItems));
  while (InventoryManager::CanAddItem(product)) bring({product});
  EXPECT_FALSE(Smith::Instance->sell(machete));
  EXPECT_EQ(gold(), 500 - product.item->Coins());
}

TEST_F(VendorsTest, AnOrderLastsUntilItIsBoughtOrFiveDaysOld) {
  arriveEmptyHanded();
  Smith::Instance->order(*Smith::Instance->catalogue()[0]);
  ASSERT_TRUE(Smith::Instance->Start_OrderQuest());
  restart();
  arriveEmptyHanded();
  const auto catalogue = Smith::Instance->catalogue();
  ASSERT_TRUE(Smith::Instance->sell(*catalogue[1]));
  // Buying something else leaves the order open; buying the ordered entry closes it.
  EXPECT_TRUE(isQuestActive("SmithOrder"));
  ASSERT_TRUE(Smith::Instance->sell(*catalogue[0]));
  EXPECT_FALSE(playerQuest("SmithOrder"));

  Smith::Instance->order(*catalogue[2]);
  letPass(5 * kSecondsInDay);
  EXPECT_FALSE(Smith::Instance->Start_OrderQuest());
  EXPECT_FALSE(Smith::Instance->ordered());
}

}  // namespace
