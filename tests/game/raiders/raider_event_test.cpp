/*
 * Plays the raiders' deal from the offer at home to its aftermath. The helpers build on each
 * other: `accept` seals the deal, `takeTasks` fetches the tasks in the camp, and `rob` goes on to
 * the house and back to the map, where the robbed man makes his demand. Tests then pay or refuse
 * him and share with the raiders or not, and see who comes for revenge. Deadlines hang on the wall
 * clock, and several tests kill the game midway to check that the deal goes on from what was
 * saved.
 */
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/events/raider_event/raid_leader.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/events/raider_event/raider_popups.h"
#include "game/events/raider_event/raider_quest_giver_controller.h"
#include "game/events/raider_event/raider_share_loot_ui.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/loot_collection.h"
#include "game/events/theft/theft_popups.h"
#include "game/global_map/map_values.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/spawners/extra_enemies.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "quest_runtime/journal.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

using Corvane::Inventory::RaiderShareLootUI;
using RaiderEventSystem::ItemPack;
using RaiderEventSystem::RaiderEventManager;
using RaiderEventSystem::RaiderEventSaver;
using RaiderEventSystem::RaiderQuestGiverController;
using RaiderEventSystem::RaiderWarningPopup;
using RaiderEventSystem::SurvivourWarningPopup;

class RaiderEventTest : public ThreatenedHomeTest {
 protected:
  // The same level the home fixture gives him, so offers may come; the first test raises it by one
  // to hold them back.
  RaiderEventTest() { deal().minLvlForStart = 20; }

  static RaiderEventManager& deal() { return *RaiderEventManager::Instance; }
  static RaiderQuestGiverController& giver() { return *RaiderQuestGiverController::Instance; }

  // Popups of the shop would make the deal wait.
  void openMap(const char* standingAt = "Home") {
    Stored::kCurrentLocation.set(standingAt);
    go("MapScene");
    // The robbed man's popup stays open because tests answer it themselves.
    for (Popup* popup : findEvery<Popup>()) {
      if (!dynamic_cast<SurvivourWarningPopup*>(popup)) popup->ClosePopup();
    }
    advance(1);
    hearOut();
  }

  // He stands in their camp.
  void speakWithChief() { findFirst<RaiderEventSystem::RaiderQuestGiver_OnApplyInteraction>()->OnApply(); }

  void accept() {
    go("Home");
    hearOut();
    // Accepting opens a warning a frame later, and its OK is what seals the deal; its No ends it,
    // as the first test shows.
    tellQuests(nullptr, "RaiderEventMsg:AcceptRaidsOffer");
    frame();
    findFirst<RaiderWarningPopup>()->OnOk();
    hearOut();
    openMap();
  }

  void takeTasks() {
    accept();
    go("LarsonShop");
    speakWithChief();
    hearOut();
    advance(1);
    playerJournal()->hideWindow();
  }

  // Until he is back on the map from the house.
  void rob() {
    takeTasks();
    // The tasks are dropped instead of done, and the visit to the house is a direct call, so no
    // robbery is played out.
    giver().DeleteRaidQuests();
    openMap("RaiderCamp");
    deal().DoActionsOnEnterRobberyLocation();
    openMap("RaiderCamp");
  }

  // Needs a deal in which the house has been robbed, since the chief then opens the share window
  // instead of handing out tasks.
  RaiderShareLootUI& openShare() {
    go("LarsonShop");
    speakWithChief();
    frame();
    return *RaiderShareLootUI::Instance;
  }

  void payVictim() {
    // Exactly the price, so the purse ends at 0. The popup must be open, as after `rob`.
    GameManager::Instance->SaveGold(200);
    findFirst<SurvivourWarningPopup>()->OnOk();
    advance(1);
  }
};

TEST_F(RaiderEventTest, AnOfferComesFromItsLevelOnAndTwelveHoursAfterTheLastOne) {
  deal().minLvlForStart = 21;
  EXPECT_FALSE(deal().DoActionsOnEnterAtHome());
  deal().minLvlForStart = 20;
  EXPECT_TRUE(deal().DoActionsOnEnterAtHome());
  tellQuests(nullptr, "RaiderEventMsg:DenialRaidsOffer");
  EXPECT_FALSE(deal().IsActive());

  // One second short of twelve hours, then the full time.
  later(43199);
  EXPECT_FALSE(deal().CanBeStartRaiderEvent());
  later(1);
  EXPECT_TRUE(deal().DoActionsOnEnterAtHome());
  tellQuests(nullptr, "RaiderEventMsg:AcceptRaidsOffer");
  frame();
  // Backing out at the warning ends the deal and starts a new wait of twelve hours, just as a
  // refusal does.
  findFirst<RaiderWarningPopup>()->OnNo();
  EXPECT_FALSE(deal().IsActive() || deal().CanBeStartRaiderEvent());

  later(43200);
  EXPECT_TRUE(deal().CanBeStartRaiderEvent());
  // A bag left behind by his death holds offers back, first while it is just noted and then while
  // its quest runs.
  HeroLootManager::noteBag(SceneName::LevelJungleEasy, DateTime::ofUnixSeconds(currentDate() + 600), "Bag");
  EXPECT_FALSE(deal().DoActionsOnEnterAtHome()) << "he has just died";
  HeroLootManager::Instance->GenerateQuest();
  EXPECT_FALSE(deal().DoActionsOnEnterAtHome()) << "he is on the way to his bag";
}

TEST_F(RaiderEventTest, TheTasksOutliveARestartAndEarnTheWayToTheHouse) {
  takeTasks();
  killAndBeginIn("LarsonShop");
  const std::string place = textOf(giver().GetSceneKillingQuest());
  // Twelve kills in all, but the six at home must not count, so the task is still open after them.
  for (int kill = 0; kill < 6; ++kill) tellQuests(nullptr, "EnemyDead:Home");
  EXPECT_TRUE(isQuestActive("Raiders_Killing"));
  for (int kill = 0; kill < 6; ++kill) tellQuests(nullptr, "EnemyDead:" + place);
  // The item is read from the quest itself, so the test holds whichever one was chosen.
  tellQuests(nullptr, "Craft:" + playerQuest("Raiders_Craft")->tag("{item_Name}") + ":8");

  const ItemPack wanted = giver().GetItemPack_FindAndBring();
  InventoryManager::AddItem(&stackOf(static_cast<ItemName>(wanted.itemId), static_cast<uint32_t>(wanted.count)));
  deal().Raiders_SpeakWith();
  frame();
  findFirst<GiveQuestItemsPopup>()->OnOk();
  EXPECT_EQ(inBag(static_cast<ItemName>(wanted.itemId)), 0u);
  EXPECT_FALSE(giver().AreActiveQuests());

  advance(13);  // a banner for each of the three
  openMap("RaiderCamp");
  EXPECT_TRUE(isNodeActive("Raiders_Main", "Rob"));
  EXPECT_GT(MapValues::kRobberyEnd.get(), currentDate() + 10000);
  // The camp must outlast the house, or he would have nowhere to bring the loot.
  EXPECT_EQ(deal().RaidCamp_TimeToDestroy() - deal().RobberyLocation_TimeToDestroy(), 20);
}

TEST_F(RaiderEventTest, WhoEndsTheLastTaskOnTheMapHearsTheAddressThere) {
  takeTasks();
  openMap("RaiderCamp");
  // The tasks are ended while he stands on the map, without a word with the chief, and the way to
  // the house must open all the same.
  for (const char* task : {"Raiders_Killing", "Raiders_Craft", "Raiders_FindAndBring"})
    playerQuest(task)->setState(QuestRuntime::QuestState::Successful);
  advance(13);  // a banner for each of the three
  EXPECT_TRUE(isNodeActive("Raiders_Main", "Rob"));
}

TEST_F(RaiderEventTest, WhoPaysAndSharesIsLeftInPeace) {
  rob();
  // One coin below the price.
  GameManager::Instance->SaveGold(199);
  EXPECT_FALSE(RaiderEventManager::Survivor_EnoughGoldForPayTo());
  payVictim();
  EXPECT_EQ(GameManager::Instance->gold(), 0);

  RaiderShareLootUI& window = openShare();
  const int credits = GameManager::Instance->Credit();
  window.AddItem(&stackOf(Weapons_M4, 1));
  // Asked before the button is pressed, because handing over empties the window.
  const int offered = window.creditsFor(window.TotalSumExchange());
  ASSERT_GT(offered, 0);
  window.ShareButtonCliked();
  EXPECT_EQ(GameManager::Instance->Credit(), credits + offered);
  EXPECT_EQ(inBag(Weapons_M4), 0u);
  EXPECT_FALSE(playerQuest("Raiders_Main"));

  hearOut();
  // Three hours, the time after which those he has wronged strike in the tests below.
  later(10800);
  openMap();
  EXPECT_FALSE(deal().IsActive());
  EXPECT_FALSE(deal().data().addQuestsToBeforeNextRaid);
}

TEST_F(RaiderEventTest, AShareIsPaidByItsWorthAndIsHisUntilHeHandsItOver) {
  // Below 4 coins a share earns nothing; at 4 it jumps to 270, and it stops growing at 470.
  const std::pair<int, int> credits[] = {{0, 0}, {3, 0}, {4, 270}, {12, 370}, {20, 470}, {90, 470}};
  for (const auto& [coins, paid] : credits) EXPECT_EQ(RaiderShareLootUI::Instance->creditsFor(coins), paid) << coins;
  // Junk is worth nothing here, however much of it he offers.
  EXPECT_EQ(RaiderShareLootUI::Evaluation(stackOf(Trash_BrokenRadio, 10)), 0);

  rob();
  payVictim();
  RaiderShareLootUI& window = openShare();
  ASSERT_TRUE(Framework::General::UI::isOpen<RaiderShareLootUI>());
  InventoryManager::AddItem(&stackOf(Resources_Nails, 7));
  ASSERT_TRUE(window.SendTapped(*InventoryManager::FindItemInventory(Resources_Nails)));
  EXPECT_EQ(inBag(Resources_Nails), 0u);
  // The save is made while the nails lie in the window and in no bag. They must still be saved as
  // his, or quitting here would lose them.
  SavedGame::askForSave();
  killAndBeginIn("LarsonShop");
  EXPECT_EQ(inBag(Resources_Nails), 7u);
}

TEST_F(RaiderEventTest, WhoQuitsAtTheDemandOfTheRobbedIsAskedAgain) {
  rob();
  ASSERT_TRUE(findFirst<SurvivourWarningPopup>());
  // He quits without an answer, so the demand must come again; after he has paid, the same restart
  // must not bring it back.
  killAndBeginIn("MapScene");
  advance(1);
  hearOut();
  ASSERT_TRUE(findFirst<SurvivourWarningPopup>());
  payVictim();
  EXPECT_EQ(deal().Survivor_GetStealStatus(), RaiderEventSystem::StealStatus::dontNeedToSteal);
  killAndBeginIn("MapScene");
  EXPECT_FALSE(findFirst<SurvivourWarningPopup>());
}

TEST_F(RaiderEventTest, BothWhomHeHasWrongedStealWhileHeIsAwayAndShareOneList) {
  const auto box = plan("Big Box", {5, 5});
  raise();
  // 28 stacks of 10 make the 280 from which the list is taken below.
  fill(boxOf(*box), Resources_Nails, 28);
  rob();
  // Closing the popup leaves the robbed man unpaid, and the refusal below cheats the raiders, so
  // both have a reason to steal.
  findFirst<SurvivourWarningPopup>()->ClosePopup();
  openShare().NotShareButtonCliked();
  hearOut();
  openMap();
  later(10800);
  advance(1.1);
  go("Home");

  // Two thefts, but one popup and one list. What is missing from the boxes must match the nails on
  // that list exactly.
  EXPECT_EQ(findEvery<RaiderStealItemsPopup>().size(), 1u);
  uint32_t listed = 0;
  const auto stolen = LootCollection::Load(HomeTheft::kLootKey).stolenItems;
  for (const auto& stack : stolen) listed += stack.ID == static_cast<int>(Resources_Nails) ? stack.amount : 0;
  EXPECT_GE(stolen.size(), 12u);
  EXPECT_EQ(atHome(Resources_Nails), 280 - listed);
  EXPECT_TRUE(isQuestActive("Optional_Captive2"));
  EXPECT_FALSE(deal().IsActive());

  // The next deal remembers it.
  later(43200);
  takeTasks();
  EXPECT_TRUE(isQuestActive("Raiders_Killing_Dop2"));
  // The extra killing task must send him to another place than the usual one, or the same kills
  // would serve both.
  EXPECT_NE(playerQuest("Raiders_Killing_Dop1")->tag("{location}"), playerQuest("Raiders_Killing")->tag("{location}"));
}

TEST_F(RaiderEventTest, CheatedRaidersAttackWhoIsAtHomeAndTheirLeaderLeavesAfterHisMen) {
  takeTasks();
  // He lets the three hours pass with the tasks undone, which counts as cheating. The attack comes
  // an hour after that.
  later(10800);
  openMap();
  go("Home");
  hearOut();
  EXPECT_FALSE(findFirst<RaidLeader>());
  later(3600);
  advance(4);
  ASSERT_TRUE(findFirst<RaidLeader>());
  EXPECT_FALSE(deal().IsActive());

  const auto men = findEvery<HomesEnemyAggressiveHelper>();
  EXPECT_EQ(men.size(), 4u);
  // With the last of the men dead, their leader needs about a second to go.
  for (const Component* man : men) man->object().find<EnemyCharacterController>()->Die();
  advance(1.1);
  EXPECT_FALSE(findFirst<RaidLeader>());
}

TEST_F(RaiderEventTest, AnUnreadableDealEndsWithItsCampAndQuests) {
  takeTasks();
  // The saved text breaks off after its first key. It is written during the restart, so that the
  // next session is the one to read it.
  restart([] { storedSettings().setText(RaiderEventSaver::keySavingPP, "{\"timeLastStart\":"); });
  begin("MapScene");
  EXPECT_FALSE(deal().IsActive());
  EXPECT_FALSE(playerQuest("Raiders_Main"));
  EXPECT_FALSE(giver().AreActiveQuests());
  // An end in the past takes the camp off the map.
  EXPECT_LT(MapValues::kCampEnd.get(), currentDate());
}

}  // namespace
