/*
 * Tests what thieves take from the home, how it is recorded, and the stranger whose friends carry
 * the hero off. The theft tests fill boxes, let a theft happen and compare the loss with the list,
 * also after the game was killed in between. The stranger's tests start his quest by hand and
 * follow it to prison, to a won fight or to the conditions under which he turns up. Many checks
 * rest on boxes and list agreeing, so counts are taken before and after.
 */
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/events/theft/captive_quest.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/loot_collection.h"
#include "game/events/theft/theft_popups.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/store/store.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

class TheftTest : public ThreatenedHomeTest {
 protected:
  static uint32_t countIn(const HomeStores::Stacks& stacks, ItemName item) {
    uint32_t count = 0;
    for (const auto& stack : stacks) count += stack.ID == static_cast<int>(item) ? stack.amount : 0;
    return count;
  }

  // From the other one he has run away, and its quest stays open.
  void meetTheStrangerWithAnotherAmbushOpen() {
    // His quest is started first and the other then put at its ambush, so two ambushes are open at
    // once and the tests can see that they are not mixed up.
    CaptiveQuestContoller::Instance->RunCaptiveQuest();
    giveQuest(QuestRuntime::findQuest("Optional_Captive"));
    playerQuest("Optional_Captive")->node("Ambush")->setState(QuestRuntime::NodeState::Active);
    frame();
    findObject("Stranger")->find<InteractionObject>()->ApplyInteraction();
    hearOut();
  }
};

TEST_F(TheftTest, WhatIsOnTheListHasLeftTheBoxesAlsoAfterAKill) {
  // One box within reach and two that must stay untouched: a chest that is spared, and a box shut
  // in by steel walls.
  const auto open = plan("Big Box", {5, 5}), safe = plan("Loft Chest", {7, 5}), walledIn = plan("Box", {9, 9});
  plan("Floor", {9, 9});
  planWallsRound({9, 9}, "Steel Wall");
  raise();
  fill(boxOf(*open), Resources_Nails, 20);
  fill(boxOf(*safe), Resources_Bolts, 10);
  fill(boxOf(*walledIn), Resources_Screws, 10);
  const ItemName kinds[] = {Resources_Nails,  Resources_Wood,     Resources_Rope,
                            Food_WaterBottle, Clothes_CargoPants, Clothes_BaseballCap};
  std::vector<uint32_t> before;
  for (const ItemName kind : kinds) before.push_back(atHome(kind));

  for (int theft = 0; theft < 4; ++theft) {
    // The two schemes take turns: raiders at 0 and 2, looting at 1 and 3.
    const auto stolen = HomeTheft::rob(theft % 2 ? DropItemsScheme::eventLooting : DropItemsScheme::raiders);
    EXPECT_FALSE(stolen.empty());
    // Killed straight after the last theft, the game must have saved both the loss and the list.
    // Had it saved one alone, goods would be doubled or gone.
    if (theft == 3) killAndBeginIn("Home");
    const auto listed = LootCollection::Load(HomeTheft::kLootKey).stolenItems;
    for (std::size_t kind = 0; kind < std::size(kinds); ++kind) {
      // The list holds the latest theft, so the running count goes down by that one each time.
      before[kind] -= countIn(listed, kinds[kind]);
      EXPECT_EQ(atHome(kinds[kind]), before[kind]) << textOf(kinds[kind]);
    }
  }
  EXPECT_EQ(atHome(Resources_Bolts), 100u);
  EXPECT_EQ(atHome(Resources_Screws), 100u);
}

TEST_F(TheftTest, RaidersPassOverThePoorAndSpareTheBestWeapon) {
  const auto box = plan("Big Box", {5, 5});
  raise();
  const auto inFirstBox = static_cast<int>(HomeStores::stacksIn(Stock::kHomeBox, true).size());
  // Fills up to 17 stacks with what the first box holds already; spear and rifle make 19, one
  // short of what raiders find worth their while. If it held 5, 12 stacks of nails would be added.
  fill(boxOf(*box), Resources_Nails, 17 - inFirstBox);
  fill(boxOf(*box), Weapons_Spear, 1, 1);
  fill(boxOf(*box), Weapons_M4, 1, 1);
  EXPECT_TRUE(HomeTheft::rob(DropItemsScheme::raiders).empty());

  // The twentieth stack tips it.
  fill(boxOf(*box), Resources_Nails, 1);
  const auto stolen = HomeTheft::rob(DropItemsScheme::raiders);
  EXPECT_EQ(countIn(stolen, Weapons_Spear), 1u);
  EXPECT_EQ(atHome(Weapons_M4), 1u);
  for (const auto& stack : stolen) {
    if (stack.ID != static_cast<int>(Resources_Nails)) continue;
    // They take a part of a stack: between 2 and 6 of its 10 nails.
    EXPECT_GE(stack.amount, 2u);
    EXPECT_LE(stack.amount, 6u);
  }
}

TEST_F(TheftTest, AThiefOfTheOlderMapTakesTheFiveDearestUnlessThePlayerHasPaid) {
  const auto box = plan("Big Box", {5, 5});
  raise();
  fill(boxOf(*box), Resources_Nails, 20);
  fill(boxOf(*box), Weapons_M4, 2, 1);
  // One purchase is enough to keep the rifles off the list; without any, both are among the five
  // stacks taken.
  Store::PurchasersCountHaveBought.set(1);
  EXPECT_EQ(countIn(Raider::Looting({box}), Weapons_M4), 0u);

  Store::PurchasersCountHaveBought.set(0);
  const auto stolen = Raider::Looting({box});
  EXPECT_EQ(stolen.size(), 5u);
  EXPECT_EQ(countIn(stolen, Weapons_M4), 2u);
}

TEST_F(TheftTest, AnOwedTheftComesOnceAndTheHuntBeginsEvenIfHeQuitsAtTheList) {
  const auto box = plan("Big Box", {5, 5});
  raise();
  fill(boxOf(*box), Resources_Nails, 20);
  const auto comeHomeToThief = [&] {
    // The debt is noted while he is away, since the theft falls due on coming home.
    go("MapScene");
    PlayerPrefsExtend::SetInt("TheftOwedAtHome", 1);
    go("Home");
  };

  // The jammer still runs for 1000 seconds, so the thief is turned away and all 20 stacks of 10
  // remain.
  Stored::kGeneratorTime.set(currentDate() + 1000);
  comeHomeToThief();
  EXPECT_TRUE(findFirst<JammerProtectionPopup>());
  EXPECT_EQ(atHome(Resources_Nails), 200u);

  // Now the jammer has just run out, and the debt is noted anew for a second visit.
  later(1000);
  comeHomeToThief();
  ASSERT_TRUE(findFirst<RaiderStealItemsPopup>());
  const uint32_t left = atHome(Resources_Nails);
  EXPECT_LT(left, 200u);

  frame();
  SavedGame::close();
  restart();
  // Set up between the restart and the beginning, so that it hears what is told while the home
  // loads.
  HeardMessages hunt("ReturnStolenByRaiders");
  begin("Home");
  advance(2);
  // The debt was settled before he quit, so no second theft follows, but the hunt he had not yet
  // been sent on begins once.
  EXPECT_EQ(atHome(Resources_Nails), left);
  EXPECT_EQ(hunt.all, std::vector<std::string>{"StartEvents"});
}

TEST_F(TheftTest, AStackIsCutFromAPlainContainerAndTheOthersStay) {
  // The box called "Old Box" is saved under a key in small letters with an underscore. It holds 3
  // of item 15 and 7 of item 1.
  PlayerPrefsExtend::SetString("FrameworkInventory_Container_old_box",
                               R"({"items":[{"itemID":15,"amount":3,"durability":0,"stats":[],"collectionName":""},)"
                               R"({"itemID":1,"amount":7,"durability":40,"stats":[{"a":1}],"collectionName":""}]})");
  EXPECT_EQ(Raider::GetSavedJSON("Old Box").size(), 2u);
  // No stack has this item, so nothing is cut and the answer says so.
  EXPECT_FALSE(Raider::CutItemFromSavedJSON("Old Box", 5));
  EXPECT_TRUE(Raider::CutItemFromSavedJSON("Old Box", 1));
  const auto left = Raider::GetSavedJSON("Old Box");
  ASSERT_EQ(left.size(), 1u);
  EXPECT_EQ(left[0].amount, 3u);
  EXPECT_TRUE(Raider::CutItemFromSavedJSON("Old Box", 15));
  EXPECT_TRUE(Raider::GetSavedJSON("Old Box").empty());
}

TEST_F(TheftTest, TheStrangersFriendsTakeHimToPrisonWithTheirFirstBlow) {
  HeardMessages escapes("Escape");
  meetTheStrangerWithAnotherAmbushOpen();
  // The blow itself starts the change of scene; the loop waits up to 30 seconds for it.
  for (int second = 0; second < 30 && !LocationLoader::isChangingScene(); ++second) advance(1);
  arrive();
  advance(3);
  ASSERT_EQ(scenes().active().name(), "Prison");
  EXPECT_EQ(escapes.all, std::vector<std::string>{"Captive"});
  EXPECT_TRUE(isNodeActive("Optional_Captive2", "Escape2"));

  hearOut();
  // Getting home ends this quest and leaves the other ambush open. After that he can be met again
  // from the start.
  go("Home");
  advance(1);
  EXPECT_TRUE(isQuestSuccessful("Optional_Captive2"));
  EXPECT_TRUE(isNodeActive("Optional_Captive", "Ambush"));
  CaptiveQuestContoller::Instance->RunCaptiveQuest();
  EXPECT_TRUE(isNodeActive("Optional_Captive2", "Meet"));
}

TEST_F(TheftTest, WhoHasBeatenOneOfTwoAmbushesIsFree) {
  meetTheStrangerWithAnotherAmbushOpen();
  const auto ambush = [] {
    auto men = findEvery<EnemyCharacterController>();
    // Leaves the living men of this ambush, so the count falls as they die and strangers don't
    // disturb it.
    std::erase_if(men, [](auto* one) { return one->QuestName != "CaptiveAmbush" || one->isDead(); });
    return men;
  };
  ASSERT_TRUE(happensWithin(10, [&] { return ambush().size() == 2; }));
  for (auto* man : ambush()) man->Die();
  ASSERT_TRUE(happensWithin(5, [] { return isQuestSuccessful("Optional_Captive2"); }));
  // A blow hurts him again instead of carrying him off, and no journey into captivity is left
  // noted.
  EXPECT_GT(PlayerMainCharacterController::Instance->TakeDamage(1, DamageType::Hit, true, false, 0), 0);
  EXPECT_FALSE(Captivity::kOnTheWayTo.exists());
}

TEST_F(TheftTest, ABeginnerMeetsTheStrangerAfterHisFirstDeathAndLaterByChance) {
  GameManager::Instance->SetLVL(9);
  giveQuest(QuestRuntime::findQuest("Main_MinistryStash"));
  playerQuest("Main_MinistryStash")->setState(QuestRuntime::QuestState::Successful);
  CaptiveQuestContoller& stranger = *CaptiveQuestContoller::Instance;
  stranger.onStart();
  EXPECT_FALSE(isQuestActive("Optional_Captive2"));
  // The setting and a forgotten bag are both needed: without the first nothing happens, and an
  // open bag holds the stranger back.
  SettingsExtension::SetBool("CaptiveQuest", true);
  HeroLootManager::noteBag(SceneName::LevelJungleEasy, DateTime::ofUnixSeconds(currentDate() + 600), "Bag");
  stranger.onStart();
  EXPECT_FALSE(isQuestActive("Optional_Captive2")) << "his bag comes first";
  HeroLootManager::forgetBag();
  stranger.onStart();
  ASSERT_TRUE(isQuestActive("Optional_Captive2"));

  // The quest is closed so that it can be given a second time.
  playerQuest("Optional_Captive2")->setState(QuestRuntime::QuestState::Successful);
  for (const double toss : {2, 1}) {
    // Set again for both rounds so that they differ in the toss alone: a 2 brings nobody, a 1
    // brings the stranger.
    SettingsExtension::SetBool("CaptiveQuest", true);
    draws({toss});
    stranger.onStart();
    EXPECT_EQ(isQuestActive("Optional_Captive2"), toss == 1);
  }
}

}  // namespace
