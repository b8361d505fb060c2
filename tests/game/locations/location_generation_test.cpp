/*
 * Fills places with trees, boxes and enemies and checks where they end up, who comes back after a
 * place was cleared, and how the hero gets in and out. Small cases write a spawn table as a
 * template named "Table", start a scene and call GenerateDynamicObjects on it; larger ones travel
 * through the game's own scenes. Level and counters live in the stored settings, so the level is
 * set before the game begins, and loops over levels restart with empty settings. Positions are
 * drawn by chance, so the tests check distances and bounds, not exact spots.
 */
#include "game/locations/location_generation.h"

#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/storage/stored_settings.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/game_clock.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/backpack_marks.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/save/location_saver.h"
#include "game/ui/popups/small_popups.h"
#include "quest_runtime/messages.h"
#include "tests/game/locations/place_test.h"

namespace {

using Generation = PlaceTest;

TEST_F(Generation, EveryPlaceIsFilledWithoutAnErrorAndHasAWayOut) {
  begin(kBareScene);
  for (const auto& [scene, file] : GameManager::Scenes()) {
    const SettingLocation* setting = GlobalSettingsLocations::settingOf(scene);
    // Scenes without settings have no tables to check, and the bare scene is the place to which
    // each exit leads back below.
    if (!setting || file == kBareScene) continue;
    SCOPED_TRACE(file);
    go(textOf(scene));
    ASSERT_EQ(scenes().active().name(), file);
    hearOut();  // some places greet him
    for (const auto& tier : setting->tierLocationSpawnSettings) {
      EXPECT_TRUE(loadAsset<LocationSpawnSettings>(tier.spawnSettingsResources)) << tier.spawnSettingsResources;
    }

    // As near to the exit as he can walk.
    LocationExit& exit = *findFirst<LocationExit>();
    NavigationPath path;
    // The exit itself may stand off the walkable surface, so the way is sought to the nearest
    // point within 3 of it. Whether the path is complete is not asked: its last corner is as far
    // as he gets, and standing there must already set off the exit.
    ASSERT_TRUE(navigation().findPath(place(), navigation().nearest(exit.object().position(), 3).value(), path));
    // Sends him to the bare scene whatever the exit's own target is, so a level limit or a large
    // scene there plays no part.
    exit.SceneNameTo = kBareScene;
    putHero(path.corners.back());
    EXPECT_TRUE(LocationLoader::isChangingScene());
    arrive();
    // Reading the errors also empties them, so those of one place are not reported again under the
    // next.
    EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>());
  }
}

TEST_F(Generation, ThingsKeepApartAndPointsTakeNoMoreThanTheirShare) {
  content("templates/Table.json", R"({
    "LocationSpawnSettings": {
      "settingsResources": [{ "prefab": "World/Tree_T1", "minCount": 60, "maxCount": 60 }], "pointsResources": ["Wide"],
      "settingsBoxes": [{ "prefab": "World/Box_Crate", "minCount": 5, "maxCount": 5 }], "pointsBoxes": ["Spot"],
      "settingsEnemy": [{ "prefab": "Enemies/Deer", "centerPoint": "Far" }, { "prefab": "Enemies/Walker", "centerPoint": "Far", "minLVL": 2 }] },
    "children": [
      { "name": "Wide", "SpawnPoint": { "radius": 14, "limitRandomSpawn": 100 } },
      { "name": "Spot", "position": [2, 0, 0], "SpawnPoint": { "limitRandomSpawn": 2 } },
      { "name": "Far", "position": [25, 0, 25], "SpawnPoint": {} }] })");
  beginWith();
  location().GenerateDynamicObjects(loadAsset<LocationSpawnSettings>("Table"));
  advance(0.2);

  const std::vector<Object*> trees = every("World/Tree_T1");
  // Sixty are asked for, but the clearing around him and the spacing between trees may leave no
  // room for some, so more than 40 is enough.
  EXPECT_GT(trees.size(), 40u);
  for (const Object* tree : trees) {
    EXPECT_GT(distance(tree->position(), place()), 7.9f);
    for (const Object* other : trees)
      EXPECT_TRUE(other == tree || distance(tree->position(), other->position()) > 1.9f);
  }
  // Five crates are wanted and the point allows 2, so its limit wins over the table's minimum.
  ASSERT_EQ(every("World/Box_Crate").size(), 2u) << "a simple point is used although he stands beside it";
  EXPECT_GT(stacksIn(*every("World/Box_Crate")[0]), 0);
  EXPECT_EQ(every("Enemies/Walker").size(), 0u) << "not at his level";
  // The deer is counted and the walker is not: one who is left out for his level must not enter
  // the count.
  EXPECT_EQ(PlayerPrefsExtend::GetInt("AdditionalSpawnClean_sceneSpawnedEnemy"), 1);
}

TEST_F(Generation, ChanceBarsNoDoor) {
  content("templates/Hut.json",
          R"({ "Rooms": { "rooms": [{ "style": "cabin", "from": [0, 0], "to": [4, 4] }], "doors": [[0, 2]] } })");
  content("templates/Table.json", R"({
    "LocationSpawnSettings": {
      "settingsResources": [{ "prefab": "World/Rock_Stone", "minCount": 4, "maxCount": 4 }], "pointsResources": ["Door"],
      "settingsBoxes": [{ "prefab": "World/Box_Crate", "minCount": 10, "maxCount": 10 }], "pointsBoxes": ["Door"] },
    "children": [{ "name": "Door", "position": [20, 0, 2], "SpawnPoint": { "radius": 5, "limitRandomSpawn": 100 } }] })");
  beginWith();
  // The hut stands at x 20 and its door at [0, 2] within it, which puts the door at (20, 0, 2),
  // right in the middle of the spawn point. Without a rule for doors, some of the 14 things could
  // land in front of it.
  instantiate(*loadTemplate("Hut"), {20, 0, 0}, {});
  location().GenerateDynamicObjects(loadAsset<LocationSpawnSettings>("Table"));
  advance(0.2);

  // Without this the loop below would pass with hardly anything placed.
  ASSERT_GT(every("World/Box_Crate").size(), 1u);
  for (const char* kind : {"World/Rock_Stone", "World/Box_Crate"}) {
    for (const Object* thing : every(kind)) EXPECT_GT(distance(thing->position(), {20, 0, 2}), 1.9f) << kind;
  }
}

// Between trees and rocks there must be room for nearly all whom its table names, at each tier.
TEST_F(Generation, NobodyIsLeftOutOfAPlaceForWantOfRoom) {
  // The thing may block the ground it stands on, so the way leads to a walkable spot within 1.3 of
  // it. A path that ends short does not count, hence the question whether it is complete.
  const auto canWalkTo = [](const Component& thing) {
    const auto beside = navigation().nearest(thing.object().position(), 1.3f);
    NavigationPath way;
    return beside && navigation().findPath(place(), *beside, way) && way.complete();
  };
  for (const float level : {1.0f, 20.0f, 40.0f}) {
    // Each level starts from empty settings, or places saved at the level before could come back
    // as they were. The level is written before begin() so that the first scene already sees it.
    restart([&] { openStoredSettings({}); });
    PlayerPrefsExtend::SetFloat("LVL", level);
    begin(kBareScene);
    for (const SettingLocation& place : GlobalSettingsLocations::Instance->locationsAfterMoving) {
      const LocationSpawnSettings* table = place.GetActualSpawnSettings();
      if (!table || table->settingsEnemy.empty()) continue;
      std::ptrdiff_t least = 0;
      for (const EnemySpawnSetting& kind : table->settingsEnemy) {
        const auto isEnemy = [](const Object* one) { return one->find<EnemyCharacterController>() != nullptr; };
        // A prefab can be a whole company: its enemy children are counted, and a single enemy,
        // which has none, counts as 1. A company of three with a minimum of 2 thus adds 6.
        least += kind.minCount * std::max<std::ptrdiff_t>(1, std::ranges::count_if(kind.prefab->children(), isEnemy));
      }
      go(textOf(place.nameScene));
      advance(0.3);
      const int came = PlayerPrefsExtend::GetInt("AdditionalSpawn" + textOf(place.nameScene) + "SpawnedEnemy");
      // Four fifths in whole numbers: where at least 10 are named, 8 must come, since 8 * 5 equals
      // 10 * 4.
      EXPECT_GE(came * 5, static_cast<int>(least) * 4) << textOf(place.nameScene) << " at level " << level;
      for (auto* barrel : findEvery<ExplodingDeviceCharacterController>())
        EXPECT_TRUE(canWalkTo(*barrel)) << textOf(place.nameScene) << " at level " << level;
      const auto all = findEvery<EnemyCharacterController>();
      for (const auto* one : all) {
        // Compares start positions, since by now some may have walked up to one another.
        const auto isInside = [&](const auto* other) {
          return other != one && distance(other->StartPosition, one->StartPosition) < 0.8f;
        };
        EXPECT_TRUE(std::ranges::none_of(all, isInside))
            << one->object().name() << " stands inside another in " << textOf(place.nameScene) << " at level " << level;
      }
    }
  }
}

TEST_F(Generation, WhoWalksAloneJoinsNoCompany) {
  // The wolves' wide point and the company share the centre (8, 0, 8), so wolves drawn at random
  // would easily land among the walkers. The wolves come first in the table, so the company's
  // place has to be respected before it is filled.
  content("templates/Table.json", R"({
    "LocationSpawnSettings": { "pointsEnemies": ["Wide"], "settingsEnemy": [
      { "prefab": "Enemies/Wolf", "minCount": 8, "maxCount": 8 }, { "prefab": "Enemies/companies/Stragglers", "centerPoint": "There" }] },
    "children": [
      { "name": "Wide", "position": [8, 0, 8], "SpawnPoint": { "radius": 20, "limitRandomSpawn": 100 } },
      { "name": "There", "position": [8, 0, 8], "SpawnPoint": {} }] })");
  beginWith();
  location().GenerateDynamicObjects(loadAsset<LocationSpawnSettings>("Table"));
  advance(0.2);
  EXPECT_EQ(every("Enemies/Walker").size(), 3u);
  EXPECT_EQ(every("Enemies/Wolf").size(), 8u);
  for (const Object* wolf : every("Enemies/Wolf")) EXPECT_GT(distance(wolf->position(), {8, 0, 8}), 10);
}

TEST_F(Generation, WhoWalksAloneJoinsNoCompanyThatStandsAnywhere) {
  content("templates/Table.json", R"({
    "LocationSpawnSettings": { "pointsEnemies": ["Wide"], "settingsEnemy": [
      { "prefab": "Enemies/companies/Stragglers" }, { "prefab": "Enemies/Wolf", "minCount": 8, "maxCount": 8 }] },
    "children": [{ "name": "Wide", "position": [8, 0, 8], "SpawnPoint": { "radius": 20, "limitRandomSpawn": 100 } }] })");
  beginWith();
  // Here the company has no centre of its own and its place changes with each draw, so one draw
  // proves little. Wolves and walkers are destroyed after each, or the next count of three would
  // fail.
  for (int draw = 0; draw < 8; ++draw) {
    location().GenerateDynamicObjects(loadAsset<LocationSpawnSettings>("Table"));
    advance(0.1);
    const std::vector<Object*> company = every("Enemies/Walker");
    ASSERT_EQ(company.size(), 3u);
    for (Object* wolf : every("Enemies/Wolf")) {
      // The centre of the company is not known here, so its first member stands in for it, with a
      // smaller distance than in the test above.
      EXPECT_GT(distance(wolf->position(), company.front()->position()), 8);
      destroyNow(wolf);
    }
    for (Object* walker : company) destroyNow(walker);
  }
}

TEST_F(Generation, TheTemplesKeepersComeAgainToAForestThatHeHasCleared) {
  PlayerPrefsExtend::SetFloat("LVL", 10);
  // Travels to the forest, keeps him from harm through InTransit while 0.3 seconds pass, and
  // returns how many enemies are registered by then.
  const auto arriveUnhurt = [this] {
    go("LevelJungleMedium");
    hero().InTransit = true;
    advance(0.3);
    return LocationSettings::Instance->EnemyBaseControllers.size();
  };
  begin(kBareScene);
  arriveUnhurt();
  advance(2);
  QuestRuntime::sendComposite(nullptr, "AdditionalSpawn:QuestName:Idol1");
  // The children are copied first because destroying one changes the list being walked. The saved
  // state goes as well, so that the dead are not restored at the next visit.
  for (Object* enemy : std::vector(GameManager::GetParentOfTag("Enemy")->children())) {
    enemy->find<LocationSavingObject>()->RemoveSavedState();
    destroyNow(enemy);
  }
  const std::size_t newcomers = arriveUnhurt();
  advance(4);
  // More must join within four seconds than stood there on arrival, which sets the keepers apart
  // from any ordinary newcomers.
  EXPECT_GT(LocationSettings::Instance->EnemyBaseControllers.size(), newcomers);
}

TEST_F(Generation, NobodySeesHimAsSoonAsHeArrives) {
  content("templates/Table.json", R"({
    "LocationSpawnSettings": { "pointsEnemies": ["Near", "Far"], "settingsEnemy": [{ "prefab": "Enemies/Wolf", "minCount": 4, "maxCount": 4 }] },
    "children": [
      { "name": "Near", "position": [0, 0, 7], "SpawnPoint": { "limitRandomSpawn": 4 } },
      { "name": "Far", "position": [0, 0, 16], "SpawnPoint": { "limitRandomSpawn": 4 } }] })");
  // On foot and by vehicle he ends at the origin, from which the wolves' distance is measured.
  // When he rides, the way in lies 12 behind: from there the near point is 19 off and looks
  // harmless, but from the parking place it is 7. So the end of the arrival has to count.
  for (const bool rides : {false, true}) {
    SCOPED_TRACE(rides);
    beginWith(R"({ "name": "Way in", "position": [0, 0, -12] }, { "name": "Parking" })");
    if (rides) {
      LocationSettings::Instance->CanArrive = true;
      LocationSettings::Instance->TransportTypes = {
          {.TransportType = Transport::ATV,
           .levelTransportSettigns = {
               {.ArriveStartPosition = findObject("Way in"), .ArriveEndPosition = findObject("Parking")}}}};
      GameManager::Instance->travelTransport = Transport::ATV;
      LocationSettings::Instance->PlayerChangePosition(false);
    }
    location().GenerateDynamicObjects(loadAsset<LocationSpawnSettings>("Table"));
    advance(0.2);
    // Each point could hold all four, so giving up the near one must not cost any wolves.
    EXPECT_EQ(every("Enemies/Wolf").size(), 4u);
    for (const Object* wolf : every("Enemies/Wolf"))
      EXPECT_GT(wolf->position().length(), wolf->find<BaseMovementController>()->SearchRange);
    // Clears what this round stored before the next one begins with the other way of arriving.
    restart([] { openStoredSettings({}); });
  }
}

TEST_F(Generation, WhoWalksAlongTheFrontOfACaveStaysOutsideUntilHeTurnsIntoIt) {
  begin(kBareScene);
  const Vector3 mouth{0, 0, 8};
  instantiate(*loadTemplate("Places/CaveEntrance_1_T1_WithSublocation"), mouth, {}, nullptr);
  // The surface is built again after the cave is set down, so that his paths take its walls into
  // account.
  findFirst<NavigationSurface>()->Build();
  advance(3);
  putHero(mouth + Vector3{-4, 0, 0.5f});
  legs().MoveTo(mouth + Vector3{4, 0, 0.5f}, 0.1f);
  advance(4);
  // Still being in the bare scene would also be true if he had got stuck, so his x must show that
  // he has walked past the mouth, from -4 to nearly 4.
  ASSERT_EQ(scenes().active().name(), kBareScene);
  EXPECT_GT(place().x, 3.5f);

  // The first walk kept 0.5 to one side of the mouth's z; this one ends 0.3 on the other side, and
  // crossing over is what starts the change of scene.
  legs().MoveTo(mouth + Vector3{0, 0, -0.3f}, 0.1f);
  EXPECT_TRUE(happensWithin(4, LocationLoader::isChangingScene));
}

// Other levels have other caves, and he may have died in more than one.
TEST_F(Generation, TheWayDownToEachOfHisBagsIsThereAtEveryLevel) {
  begin(kBareScene);
  const std::pair<SceneName, SceneName> bags[] = {{SceneName::LevelJungleEasy, SceneName::Small_Cave_2_T2},
                                                  {SceneName::LevelJungleMedium, SceneName::Small_Cave_1_T1},
                                                  {SceneName::LevelRocksEasy, SceneName::Small_Cave_5_T2}};
  for (const auto& [land, cave] : bags) {
    BackpackMarks::set(land, cave);
    // The time given lies 1200 seconds, or twenty minutes, ahead of now.
    HeroLootManager::noteBag(cave, DateTime::ofUnixSeconds(currentDate() + 1200), "Bag");
    HeroLootManager::Instance->GenerateQuest();
  }
  for (const int level : {1, 20, 40}) {
    GameManager::Instance->SetLVL(level);
    for (const auto& [land, cave] : bags) {
      // Drops the saved land so that it is generated anew at this level; otherwise the caves of
      // the first visit could simply be restored and the later levels would test nothing.
      LocationSaver::ClearSave(land);
      go(textOf(land));
      EXPECT_TRUE(std::ranges::any_of(findEvery<LocationExit>(),
                                      [&](const LocationExit* exit) { return exit->SceneNameTo == textOf(cave); }))
          << textOf(land) << " at level " << level;
    }
  }
}

TEST_F(Generation, TheTableIsThatOfHisTierOrTheNearestBelow) {
  PlayerPrefsExtend::SetFloat("LVL", 14);
  beginWith();
  const Tier his = GameManager::Instance->Tier();
  // Builds a setting whose tables lie the given number of tiers from his own and returns the name
  // of the one chosen. The step is part of the name, so "Table-1" is one tier below him.
  const auto chosen = [&](std::initializer_list<int> steps) {
    SettingLocation setting;
    for (const int step : steps) {
      const std::string name = "Table" + toText(step);
      content("templates/" + name + ".json", R"({ "LocationSpawnSettings": {} })");
      setting.tierLocationSpawnSettings.push_back({static_cast<Tier>(static_cast<int>(his) + step), name});
    }
    return setting.GetActualSpawnSettings()->object().name();
  };
  EXPECT_EQ(chosen({-1, 0, 1}), "Table0");
  // The table above him is listed first and is still passed over for the nearest one below.
  EXPECT_EQ(chosen({1, -1, -2}), "Table-1");
  // With nothing at or below his tier, the nearest above is taken, although it is listed last.
  EXPECT_EQ(chosen({2, 1}), "Table1");
}

TEST_F(Generation, AClearedPlaceGetsNewEnemiesFromLevelSixOn) {
  for (const auto& [level, comeAgain] : {std::pair{5.0f, false}, {6.0f, true}}) {
    restart([&] { openStoredSettings({}); });
    PlayerPrefsExtend::SetFloat("LVL", level);
    begin(kForest);
    for (Object* enemy : std::vector(GameManager::GetParentOfTag("Enemy")->children())) {
      enemy->find<LocationSavingObject>()->RemoveSavedState();
      destroyNow(enemy);
    }
    bool haveCome = false;
    // Newcomers may depend on chance, so level 6 has five visits in which to get them and stops at
    // the first success. At level 5 all five visits must stay empty.
    for (int visit = 0; visit < 5 && !haveCome; ++visit) {
      go(kForest);
      haveCome = !GameManager::GetParentOfTag("Enemy")->children().empty();
    }
    EXPECT_EQ(haveCome, comeAgain) << level;
  }
}

TEST_F(Generation, NewcomersKeepAwayFromWhereHeComesUp) {
  PlayerPrefsExtend::SetFloat("LVL", 30);
  begin("Wasteland");
  for (int visit = 0; visit < 4; ++visit) {
    // Clears the place before each trip, so that whoever stands there on his return is new or was
    // not saved as dead.
    for (Object* enemy : std::vector(GameManager::GetParentOfTag("Enemy")->children())) {
      enemy->find<LocationSavingObject>()->RemoveSavedState();
      destroyNow(enemy);
    }
    for (const char* next : {"Military_bunker", "Wasteland"}) {
      hero().InTransit = true;  // nothing hurts him
      // Inactive exits are searched too. The result is dereferenced at once, so each scene must
      // have an exit to the other.
      const auto exits = findEvery<LocationExit>(Inactive::Include);
      (*std::ranges::find(exits, next, &LocationExit::SceneNameTo))->ExitFromLocation();
      arrive();
      ASSERT_EQ(scenes().active().name(), next);
    }
    const auto newcomers = findEvery<EnemyCharacterController>();
    EXPECT_FALSE(newcomers.empty());
    for (const auto* one : newcomers) {
      EXPECT_GT(distance(one->object().position(), place()), 7);
      // Enemies without a movement controller are exempt from the rule on tiers.
      EXPECT_FALSE(one->movementController && one->EnemyTier == Tier::T1) << one->object().name() << " is too weak";
    }
  }
}

TEST_F(Generation, AnExitToAPlaceAboveHisLevelTellsHimSo) {
  beginWith(R"({ "template": "kit/Exit", "position": [0, 0, 10], "LocationExit": { "SceneNameTo": "Stone_Quarry" } })");
  // Putting him on the exit is enough to try it. He must be refused outright: no change of scene
  // begins and he is not left in transit.
  putHero({0, 0, 10});
  EXPECT_FALSE(LocationLoader::isChangingScene());
  EXPECT_FALSE(hero().InTransit);
  const auto* popup = findFirst<Need_lvl_popup>();
  ASSERT_TRUE(popup);
  // The level is read from the settings, so the test follows when the quarry's limit changes; it
  // needs that limit to stay above the level he starts with.
  const int level = GlobalSettingsLocations::settingOf(SceneName::Stone_Quarry)->minLVL;
  EXPECT_NE(popup->locParams->object().find<Label>()->text().find(toText(level)), std::string::npos);
}

}  // namespace
