/*
 * Plays the hunt for stolen goods through two chains of quests. In the first, a loot list is
 * saved, a message starts the chain, and the gold bars are counted in the thieves' cases at the
 * event places. In the second, quests done at home lead to a theft, which a running generator puts
 * off. The steps depend on their order: the list must be saved before the message, and the wall
 * clock moved before the chain is asked again.
 */
#include "engine/text/strings.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/loot_collection.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/stolen_goods/events_return_stolen_controller.h"
#include "game/quests/stolen_goods/return_stolen_by_raiders_controller.h"
#include "game/store/offers/offers_condition.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/journal.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

class StolenGoodsTest : public LocationTest {
 protected:
  using Chain = ReturnStolenByRaidersController;

  StolenGoodsTest() {
    hasStory = true;
    PlayerPrefsExtend::SetFloat("LVL", 20);
    beginWith();
  }

  // Saves a list of one stack, or an empty one for zero bars, and then tells the chain. The
  // message carries no goods itself, so the list has to be stored first.
  static void beRobbedOf(uint32_t bars) {
    LootCollection loot;
    if (bars > 0) {
      loot.stolenItems.emplace_back().ID = static_cast<int>(ItemName::Resources_GoldBar);
      loot.stolenItems.back().amount = bars;
    }
    loot.Save("EventStolenLootCollection");
    tellQuests(nullptr, "ReturnStolenByRaiders:StartEvents");
  }

  // The clock moves between the two sessions, so the new one begins a day later and has to judge
  // what the old one left.
  void comeBackTomorrow() {
    frame();
    restart();
    run().clock.setWall(run().clock.wall() + std::chrono::days(1));
    beginWith();
  }

  // The gold bars in the thieves' cases of this place.
  uint32_t barsOfThieves() {
    hearOut(1);
    advance(2);  // until the place has told that it is filled
    uint32_t bars = 0;
    for (const ContainerObject* box : findEvery<ContainerObject>()) {
      if (box->ObjectName != "StolenGoods") continue;
      // A slot of a box can be empty and then counts as nought.
      for (const auto& item : box->boxTrigger->items()) bars += item ? item->currentStackSize : 0;
    }
    return bars;
  }
};

TEST_F(StolenGoodsTest, WhoHasWonHisThingsBackIsOfferedNothing) {
  beRobbedOf(0);
  EXPECT_FALSE(playerQuest("Event_Stolen1"));

  beRobbedOf(3);
  go("Event_AidFromAbove");
  EXPECT_EQ(barsOfThieves(), 3u);
  // Leaving with the cases still full and coming back must neither double the three bars nor lose
  // them.
  go(kBareScene);
  go("Event_AidFromAbove");
  EXPECT_EQ(barsOfThieves(), 3u);
  // The message alone stands for emptying the cases; the test takes nothing out of them.
  tellQuests(nullptr, "Loot:StolenGoods");
  EXPECT_TRUE(isQuestSuccessful("Event_Stolen1"));

  go(kBareScene);
  comeBackTomorrow();
  EXPECT_FALSE(isQuestSuccessful("Event_Stolen1")) << "its place has gone";
  // He has nothing left to win back, so no coordinates are put up for sale, unlike in the next
  // test, where the same day passes without the loot.
  EXPECT_EQ(OffersCondition::ChargeMaraudersCoordinates.get(), 0);
}

TEST_F(StolenGoodsTest, ThievesWhoGotAwayAreFoundForOnePurchase) {
  beRobbedOf(3);
  comeBackTomorrow();
  EXPECT_EQ(OffersCondition::ChargeMaraudersCoordinates.get(), 1);

  PlayerPrefsExtend::SetString("ReturnStolenSecondEventId", "");
  Chain::MaraudersCoordinatesBought.set(2);
  // The main menu must not start the bought hunt; the map does.
  EXPECT_FALSE(Chain::Instance->CheckQuestState(SceneName::MainMenu));
  EXPECT_TRUE(Chain::Instance->CheckQuestState(SceneName::MapScene));
  go("Event_DroneHunt");
  EXPECT_EQ(barsOfThieves(), 3u);
  // Two were bought and one hunt has been started, so one is left for another time.
  EXPECT_EQ(Chain::MaraudersCoordinatesBought.get(), 1);

  // A new theft starts again from the first quest, not from the second, which belongs to thieves
  // who got away.
  beRobbedOf(5);
  EXPECT_TRUE(isQuestActive("Event_Stolen1"));
  EXPECT_FALSE(isQuestActive("Event_Stolen2"));
}

TEST_F(StolenGoodsTest, WhoIsRobbedAgainBeforeHeHasFoundTheThievesHuntsForAll) {
  const auto robOf = [](uint32_t bars) {
    // Unlike `beRobbedOf`, this goes through HomeTheft, which adds to a list still unclaimed: 3
    // and then 5 bars make the 8 found below.
    HomeTheft::remember({{.ID = static_cast<int>(ItemName::Resources_GoldBar), .amount = bars}});
    tellQuests(nullptr, "ReturnStolenByRaiders:StartEvents");
  };
  robOf(3);
  robOf(5);
  go("Event_AidFromAbove");
  EXPECT_EQ(barsOfThieves(), 8u);
  tellQuests(nullptr, "Loot:StolenGoods");
  go(kBareScene);
  robOf(2);
  go("Event_AidFromAbove");
  EXPECT_EQ(barsOfThieves(), 2u) << "he has had the others";
}

// Nothing in the game drives the first generation, so the test does.
class StagedTheftTest : public ThreatenedHomeTest {
 protected:
  using Chain = EventsReturnStolenController;

  static bool enter(SceneName scene) { return Chain::Instance->CheckQuestState(scene); }
  static bool isAnnounced() { return services().notifications->pending().contains(12000); }
};

TEST_F(StagedTheftTest, ThreeQuestsAtHomeLeadToATheftThatTheJammerPutsOff) {
  const auto box = plan("Big Box", {5, 5});
  plan("Distiller", {8, 5});
  plan("Generator", {11, 5});
  raise();
  fill(boxOf(*box), Resources_Nails, 20);
  // A deed may hold several messages parted by spaces: the first round sends two, the others one.
  // Home is entered before each of them.
  for (const char* deed : {"ShowDialog_AGR HandedOver:JammerMast", "Craft:Resources_Ethanol:2", "Nothing"}) {
    EXPECT_TRUE(enter(SceneName::Home)) << deed;
    for (const auto& message : split(deed, " ")) tellQuests(nullptr, message);
    frame();
  }
  EXPECT_TRUE(isQuestSuccessful("OperationElectricGenerator"));
  enter(SceneName::Home);
  EXPECT_TRUE(isAnnounced());

  Stored::kGeneratorTime.set(currentDate() + kSecondsInDay);
  CraftingLayout::OnGeneratorChanged();
  EXPECT_FALSE(isAnnounced());
  // The generator runs for 24 hours, and these steps look at hours 3, 27 and 28. The last two lie
  // after its end, yet the theft still waits; it comes at hour 31.
  for (const int hours : {3, 24, 1}) {
    later(hours * kSecondsInHour);
    EXPECT_FALSE(enter(SceneName::MapScene)) << hours;
  }

  const uint32_t before = atHome(Resources_Nails);
  later(3 * kSecondsInHour);
  EXPECT_TRUE(enter(SceneName::MapScene));
  EXPECT_LT(atHome(Resources_Nails), before);
  EXPECT_TRUE(isQuestActive("Event_Stolen1"));
}

TEST_F(StagedTheftTest, MissingDueDateStartsNoTheft) {
  EXPECT_FALSE(enter(SceneName::MapScene));
  EXPECT_EQ(Chain::state(), Chain::State::None);
}

}  // namespace
