/*
 * Runs a real GameManager in a small game and checks its numbers, shops, clock, scene names and
 * stored state. The fixture creates the manager next to an EventManager and lets a frame pass
 * before a test begins. Tests of persistence change the state, call playAgain() and then ask the
 * new manager, which can know the old values only from the settings. Scenes are empty files made
 * on the spot, and enter() walks through the loading that the day clock and the transport depend
 * on.
 */
#include "game/core/game_manager.h"

#include <gmock/gmock.h>

#include "engine/core/calendar.h"
#include "engine/platform/window.h"
#include "game/core/event_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/stat_definition.h"
#include "game/inventory/survivor/stat.h"
#include "game/locations/location_loader.h"
#include "tests/game_test.h"

namespace {

using Corvane::Inventory::CapShopItem;

class GameManagerTest : public GameTest {
 protected:
  GameManagerTest() { begin(); }

  void begin() {
    Object& object = createObject("GameManager");
    object.add<EventManager>();
    object.add<GameManager>();
    frame();
  }

  // The game is quit and started again.
  void playAgain() {
    restart();
    begin();
  }

  // The survivor arrives in a scene.
  void enter(const std::string& scene) {
    // An empty list of objects is enough for a scene. Loading ends in a later frame, so the loop
    // waits for the new name before the loader is told of the arrival.
    content("scenes/" + scene + ".json", "[]");
    scenes().load(scene);
    while (scenes().active().name() != scene) frame();
    LocationLoader::NextSceneLoaded(scenes().active());
  }

  GameManager& game() { return *GameManager::Instance; }
};

TEST_F(GameManagerTest, NewSurvivorBeginsWithFullBarsAndALittleGold) {
  EXPECT_EQ(game().gold(), 25);
  EXPECT_EQ(game().Energy(), 100);
  EXPECT_EQ(game().HP(), 100);
  EXPECT_EQ(game().LVL(), 1);
  EXPECT_EQ(game().points(), 1);
  EXPECT_EQ(game().reanimator(), 1);
  EXPECT_EQ(game().skill_points(), 0);
}

TEST_F(GameManagerTest, NumbersStayWithinTheirBounds) {
  float told = -1;
  game().EnergyChange.add([&](float energy) { told = energy; });
  game().SetEnergy(150);
  // Listeners hear the bounded value, 100, and not the 150 that was asked for.
  EXPECT_EQ(told, 100);
  // The whole number is cut and not rounded: 37.9 gives 37.
  game().SetEnergy(37.9f);
  EXPECT_EQ(game().EnergyInt(), 37);

  game().SaveRadiation(20, false);
  game().SaveHP(500, false);
  EXPECT_EQ(game().HP(), 80);  // radiation leaves no more
  game().SaveHP(-3, false);
  EXPECT_EQ(game().HP(), 0);
  // The number is below 2^24 (16777216), so even a float holds it exactly and the comparison needs
  // no tolerance.
  game().SaveGold(12345678);
  EXPECT_EQ(game().gold(), 12345678);

  // The same 500 fills one tank to its bound of 200 and leaves the other at 0, so the bound
  // belongs to the kind of transport.
  game().ChangeFuel(Transport::ATV, 500);
  game().ChangeFuel(Transport::JohnysBoat, 500);
  EXPECT_EQ(game().GetFuel(Transport::ATV), 200);
  EXPECT_EQ(game().GetFuel(Transport::JohnysBoat), 0);

  game().SetCap(-7);
  EXPECT_EQ(game().Cap(), 0);
}

TEST_F(GameManagerTest, LevelsBringPointsAndTiers) {
  const std::tuple<int, int, Tier> levels[] = {{2, 3, Tier::T0},  {3, 1, Tier::T0},  {6, 3, Tier::T1},
                                               {52, 3, Tier::T5}, {53, 1, Tier::T6}, {100, 1, Tier::T6}};
  for (const auto& [level, points, tier] : levels) {
    // Points add up from row to row, so each level is judged by the difference it makes and not by
    // the balance.
    const int before = game().points();
    game().SaveLVL(static_cast<float>(level), false);
    EXPECT_EQ(game().points() - before, points) << level;
    EXPECT_EQ(game().Tier(), tier) << level;
  }
  // Taking away more than there is leaves zero and no debt.
  game().ChangePoints(-1000);
  EXPECT_EQ(game().points(), 0);
}

TEST_F(GameManagerTest, ExperienceGrowsWithThePerkAndDoublesWhileTheBoosterRuns) {
  StatDefinition perk;
  perk.baseValue = 50;
  IStat survival(perk);
  game().OnZaderadePerk_ExperienceBoost(&survival);
  // The booster has one second left. The first 10 become 10 * 1.5 * 2 = 30. After two seconds only
  // the perk counts, so the next 10 add 15 and make 45, and the negative amount changes nothing.
  game().SetExperienceTime(trustedLocalNow() + TimeSpan::ofSeconds(1));
  game().AddExperience(10);
  EXPECT_EQ(game().Experience(), 30);
  advance(2);
  game().AddExperience(10);
  game().AddExperience(-1);
  EXPECT_EQ(game().Experience(), 45);
}

TEST_F(GameManagerTest, WholeStateSurvivesARestart) {
  game().SaveGold(1234.5f);
  game().SaveLVL(7, false);
  game().SetEnergy(42);
  game().SaveHealthRegeneratorDate(99);
  game().AddBlueprintPoints(15, 2);
  game().AddBlueprintPoints(40, 1);
  // The recipe already has 2 points, and this second call must not replace or raise them: 2 is
  // expected after the restart.
  game().AddBlueprintPoints(15, 9);
  game().travelTransportDriving = true;
  // The transport is stored together with the scene it was left in, so the survivor has to be in
  // that scene before it is saved.
  enter("Home");
  game().SaveTravelTransport(Transport::Boat, "Boat 1");
  game().SetCurrentTimeOfDay(0.25f);
  run().quit();
  PlayerPrefsExtend::Save();

  playAgain();
  EXPECT_EQ(game().gold(), 1234.5f);
  EXPECT_EQ(game().LVL(), 7);
  EXPECT_EQ(game().Energy(), 42);
  EXPECT_EQ(game().healthRegeneratorDate, 99);
  EXPECT_EQ(game().blueprintPoints.at("15"), 2);
  EXPECT_EQ(game().travelTransportName, "Boat 1");
  EXPECT_TRUE(game().travelTransportDriving);
  EXPECT_EQ(PlayerPrefsExtend::GetInt("TravelTransportScene_1"), static_cast<int>(SceneName::Home));
  EXPECT_NEAR(game().CurrentTimeOfDay(), 0.25f, 0.001f);
  // A quarter of the day is six hours after midnight.
  EXPECT_EQ(game().LocalTime.ToString(), "06:00");
}

TEST_F(GameManagerTest, DamagedRecordsAreKeptAsideAndTheGameBegins) {
  for (const char* key :
       {"dateLiveInGame", "ReputationShop", "BlueprintPoints", "FoundingBlueprints", "ExperienceTime"}) {
    // Text that fits none of these records, so reading each of them fails at the next start.
    storedSettings().setText(key, "1=;x=\x01;?");
  }
  storedSettings().setText("Gold", "much");
  storedSettings().setFloat("Energy", -12);
  playAgain();

  EXPECT_TRUE(game().blueprintPoints.empty());
  EXPECT_FALSE(game().ExperienceIsActive());
  EXPECT_EQ(game().gold(), 25);
  EXPECT_EQ(game().Energy(), 50);  // the debt of an old version is forgiven, once
  game().SetEnergy(10);
  EXPECT_EQ(game().Energy(), 10);
  int aside = 0;
  for (const std::string& key : storedSettings().keysOf<std::string>()) aside += StoredSettings::isKeptAside(key);
  // The five records of the loop and "Gold", which holds text where a number belongs. "Energy" was
  // a readable number, so it is corrected and not put aside.
  EXPECT_EQ(aside, 6);
}

TEST_F(GameManagerTest, TraderComesForHalfADayEachDay) {
  EXPECT_EQ(game().GetTrader("Trader"), 0);
  // The first question is answered with 0, and a second later the trader is there.
  advance(1);
  EXPECT_EQ(game().GetTrader("Trader"), 1);
  game().SaveTrader("Trader", 12);
  // Seconds since the trader's date, with the answer. He stays for 43200 seconds, half a day, and
  // is due again after 86400, a whole one. Both bounds themselves answer 0, one second past them
  // gives -1 and 1, and a date 50 seconds ahead counts like a visit that has just begun.
  const std::pair<int, int> visits[] = {{1, 2}, {43200, 0}, {43201, -1}, {86400, 0}, {86401, 1}, {-50, 2}};
  for (const auto& [seconds, answer] : visits) {
    game().traderDat = GameManager::CurrentDate() - seconds;
    EXPECT_EQ(game().GetTrader("Trader"), answer) << seconds;
  }
  EXPECT_EQ(game().GetTrader("Vendor"), 0);
}

TEST_F(GameManagerTest, WhatAShopHasSoldStaysSold) {
  game().GenarateReputationShop();
  game().GenarateScavengerShop();
  ASSERT_FALSE(game().reputationShop.empty());
  const int forFame = game().reputationShop.begin()->second, forCoins = game().scavengerShop.begin()->second;
  game().RemoveItemReputationShop(forFame);
  game().RemoveItemScavengerShop(forCoins);
  const std::size_t left = game().reputationShop.size();
  // The added semicolon closes the last entry like the others. Searching for "=5;" with both its
  // ends then can't find a "=57;" by mistake.
  const std::string written = PlayerPrefsExtend::GetString("ScavengerShop") + ";";
  EXPECT_EQ(written.find("=" + toText(forCoins) + ";"), std::string::npos) << written;
  playAgain();
  // An equal size shows that the sold item was not replaced by another when the shop was read
  // back.
  EXPECT_EQ(game().reputationShop.size(), left);
  for (const auto& [slot, item] : game().reputationShop) EXPECT_NE(item, forFame);
}

TEST_F(GameManagerTest, SmallQuestionsOfOthersAreAnswered) {
  for (const auto& [item, isMoney] : {std::pair(270, true), {271, true}, {28, true}, {272, false}})
    EXPECT_EQ(game().IsCurrency(item), isMoney) << item;
  localisation().setLanguage("Русский");
  // The English text is returned although the game speaks Russian, and a key without a text comes
  // back as it is.
  EXPECT_EQ(game().EnglishName("DefaultPattern/Yes"), "Yes");
  EXPECT_EQ(game().EnglishName("Nowhere/Nothing"), "Nowhere/Nothing");
  const DateTime then(2026, 5, 4, 12, 30, 0), never(2000, 1, 1);
  // Nothing has been written yet, so the caller's own default is returned.
  EXPECT_EQ(GameManager::ReadTimestamp("Visit", never), never);
  GameManager::WriteTimestamp("Visit", then);
  GameManager::SetVersionApp("1.9.5");
  playAgain();
  EXPECT_EQ(GameManager::ReadTimestamp("Visit", never), then);
  EXPECT_EQ(GameManager::VersionApp(), "1.9.5");
}

TEST_F(GameManagerTest, CountsTheRecipesThatCouldBeLearned) {
  using namespace Framework::Inventory;
  // No bench has been set up so far, and the count must be zero rather than fail.
  EXPECT_EQ(game().GetCountBlueprintsNotLearning(-1), 0);
  auto& bench = createObject("Bench").add<CraftingWindowStandard>();
  CraftingWindowStandard::Instance = &bench;
  CraftingCategory clothes;
  clothes.ID = 4;
  bench.craftingCategories = {&clothes};
  // The category keeps plain pointers to these recipes, so they have to live as long as it is
  // asked about them.
  CraftingBlueprint easy, hard, free, secret;
  easy._ID = 1, easy.accessPoints = 2;
  hard._ID = 2, hard.accessPoints = 2, hard.accessLevel = 9;
  free._ID = 3;
  secret._ID = 4, secret.accessPoints = 1, secret.isFinding = true;
  clothes.blueprints = {&easy, &hard, &free, &secret};

  // With -1 all categories are counted. Only the easy recipe qualifies: the hard one needs level 9
  // of a survivor at level 1, the free one sets no price, and the secret one has not been found.
  EXPECT_EQ(game().GetCountBlueprintsNotLearning(-1), 1);
  EXPECT_EQ(game().GetCountBlueprintsNotLearning(5), 0);
  // Finding the secret recipe makes it count as well, which gives 2, and tells the bench to build
  // its list again.
  game().AddSpecialBlueprint(4);
  EXPECT_TRUE(bench.regenerateBlueprints);
  EXPECT_EQ(game().GetCountBlueprintsNotLearning(4), 2);
  // The easy recipe costs 2 points, so these pay for it in full and only the secret one is left.
  game().AddBlueprintPoints(1, 2);
  EXPECT_EQ(game().GetCountBlueprintsNotLearning(4), 1);
}

TEST_F(GameManagerTest, RadioRemembersWhatIsOnTheAir) {
  game().RadioMsg(2, 0);
  game().RadioMsg(1, 1);
  game().RadioMsg(8, 1);
  EXPECT_EQ(game().GetRadioMsg(), "1000011");
}

TEST_F(GameManagerTest, ScenesAreKnownByTheirFiles) {
  for (const SceneName scene : membersOf<SceneName>())
    EXPECT_TRUE(scene == SceneName::_Unknow || GameManager::Scenes().contains(scene)) << textOf(scene);
  // The name of the file is what counts. The enum member's own spelling is not accepted in its
  // place.
  EXPECT_EQ(GameManager::ConvertToSceneName("Cave 2.0"), SceneName::Cave2);
  EXPECT_EQ(GameManager::ConvertToSceneName("Cave2"), SceneName::_Unknow);
  // Without stored names the answer is the map. The next scene takes precedence over the map, and
  // the parent scene over both.
  EXPECT_EQ(GameManager::GetNextOrParentSceneName(), SceneName::MapScene);
  PlayerPrefsExtend::SetString("NameNextScene", "Arena");
  EXPECT_EQ(GameManager::GetNextOrParentSceneName(), SceneName::Arena);
  PlayerPrefsExtend::SetString("NameNextSceneParent", "Home");
  EXPECT_EQ(GameManager::GetNextOrParentSceneName(), SceneName::Home);
  EXPECT_EQ(GameManager::GetSceneNameLocalizationKey(SceneName::Wasteland), "Destinations_Name/Wasteland");
}

TEST_F(GameManagerTest, DayPassesTwiceAsFastOffTheMapAndStandsInTheMenu) {
  const std::pair<const char*, float> scenes[] = {{"MapScene", 0.01f}, {"Home", 0.02f}, {"MainMenu", 0}};
  for (const auto& [scene, passed] : scenes) {
    enter(scene);
    game().SetCurrentTimeOfDay(0.5f);
    // On the map 28.8 seconds are 0.01 of a day, so a day lasts 2880 seconds there and 1440 in
    // other scenes.
    advance(28.8);
    EXPECT_NEAR(game().CurrentTimeOfDay(), 0.5f + passed, 0.0005f) << scene;
  }
  // Time still stands in the menu, so the value waits until Home is entered. One second there adds
  // about 0.0007 and carries the clock past midnight, back to almost zero.
  game().SetCurrentTimeOfDay(0.9999f);
  enter("Home");
  advance(1);
  EXPECT_LT(game().CurrentTimeOfDay(), 0.01f);
}

TEST_F(GameManagerTest, ScreensFallIntoThreeClasses) {
  // The classes are ranges and not exact shapes. 1920 by 1200 is 1.6 and 1366 by 768 is slightly
  // more than 16:9, yet both count as 16:9, while exactly 2.0 already belongs to the long screens.
  const std::tuple<float, float, Ratio> screens[] = {{1024, 768, Ratio::_4x3},   {2340, 1080, Ratio::_2n},
                                                     {1920, 1080, Ratio::_16x9}, {1920, 1200, Ratio::_16x9},
                                                     {2160, 1080, Ratio::_2n},   {1366, 768, Ratio::_16x9}};
  for (const auto& [width, height, ratio] : screens) {
    setWindowSize({width, height});
    EXPECT_EQ(GameManager::GetRatio(), ratio) << width;
  }
}

TEST_F(GameManagerTest, GatheringObjectsAreMadeOnceAndAgainWhenGone) {
  EXPECT_EQ(GameManager::GetParentOfTag(""), nullptr);
  Object* wolves = GameManager::GetParentOfTag("Wolves");
  EXPECT_EQ(GameManager::GetParentOfTag("Wolves"), wolves);
  destroyNow(wolves);
  // Only the name is compared, because the new object may well be given the address of the old
  // one.
  EXPECT_EQ(GameManager::GetParentOfTag("Wolves")->name(), "Wolves");
}

TEST_F(GameManagerTest, SecondManagerGivesWay) {
  GameManager* first = GameManager::Instance;
  Object& later = createObject("Later");
  later.add<EventManager>();
  later.add<GameManager>();
  // The second manager withdraws while the frame runs, and Instance must still point to the first
  // one afterwards.
  frame();
  EXPECT_EQ(GameManager::Instance.get(), first);
  EXPECT_EQ(findEvery<GameManager>().size(), 1u);
}

}  // namespace
