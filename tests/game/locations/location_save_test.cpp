/*
 * Checks that a place is stored and found again as the player left it, through changes of scene,
 * new runs, altered content and damaged saves. The usual course is to begin in a place, change
 * something, go elsewhere or restart, come back, and compare what stands there. survey() turns the
 * place into sorted lines of text for that comparison, while finish(), hurt(), die() and later()
 * bring about the changes. The later tests follow the hero's bag: how long it lasts, what it
 * holds, where it lies and which quest belongs to it.
 */
#include <fmt/format.h>

#include "engine/physics/collider.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "engine/widgets/translation.h"
#include "game/characters/base_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/locations/maps/big_map_controller.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/scripts/quest_presence.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/door_object.h"
#include "quest_runtime/journal.h"
#include "tests/game/locations/place_test.h"
#include "tests/long_run.h"

namespace {

constexpr const char* kKeyOfForest = "LocationSave_LevelJungleEasy";

class LocationSave : public PlaceTest {
 protected:
  // What a player could notice of each thing that stands there, whatever the save says of it.
  static std::vector<std::string> survey() {
    std::vector<std::string> things;
    for (const LocationSavingObject* saving : findEvery<LocationSavingObject>()) {
      const Object& thing = saving->object();
      const auto* creature = thing.find<BaseCharacterController>();
      const auto* usable = thing.find<InteractionObject>();
      // What can no longer be used, like a felled tree, is left out, so it does not matter whether
      // it comes back as a remnant or not at all.
      if (usable && !usable->canInteract) continue;
      std::string line = fmt::format("{} {}", saving->namePrefab, saving->ID());
      // Creatures are told by their health, not by their position, as they may walk about between
      // two surveys. Health below zero counts as 0, so a blow of 1000 gives the same line however
      // far it went.
      line += creature ? fmt::format(" health {}", std::max(creature->Health, 0))
                       : fmt::format(" at {:.2f} {:.2f}", thing.position().x, thing.position().z);
      for (const Box* box : thing.findAllBelow<Box>(Inactive::Include)) {
        // A creature's pockets may hang anywhere below it, but of other things only the box on the
        // thing itself counts.
        if (thing.find<Box>() != box && !creature) continue;
        for (const Item* item : box->items()) {
          if (item) line += fmt::format(", {} x {} worn {}", item->ID(), item->currentStackSize, item->durability());
        }
      }
      things.push_back(line);
    }
    // The order in which things are found may differ after loading, so the lines are sorted before
    // anyone compares them.
    std::ranges::sort(things);
    return things;
  }

  // Strikes until the thing can no longer be used, and gives up after ten strokes so that a wrong
  // tool cannot keep the loop going. The thing must have an InteractionObject.
  static void finish(Object& thing, RequiredInstrument tool) {
    for (int stroke = 0, wear = 0; stroke < 10 && thing.find<InteractionObject>()->canInteract; ++stroke) {
      thing.find<InteractionObject>()->ApplyInteraction(tool, wear);
    }
  }

  static void hurt(Object& creature, int damage) {
    creature.find<BaseCharacterController>()->TakeDamage(damage, DamageType::None, true, false, 0);
  }

  // He gets bananas first, so that there is something to leave behind in the bag. The restart flag
  // is set before he is brought back, and his health is stored as 100 for the places that follow.
  void die() {
    give(ItemName::Food_Bananas);
    hurt(hero().object(), 1000);
    advance(2);
    GameManager::SetDoRestartHeroAfterDeath(true);
    hero().Ressurect();
    GameManager::Instance->SaveHP(100, true);
  }

  // Moves the wall clock alone. No frame runs, so what has run out by then shows at the next visit
  // or the next question to the save.
  void later(int seconds) { time().setWall(time().wall() + std::chrono::seconds(seconds)); }
  // Each bag brings a quest of its own under the same id, so two bags in one place count as 2.
  static int bagQuests() {
    return static_cast<int>(std::ranges::count_if(playerJournal()->quests(), [](const QuestRuntime::Quest* quest) {
      return quest->id == "Event_ReturnItems" && quest->state() == QuestRuntime::QuestState::Active;
    }));
  }
};

TEST_F(LocationSave, APlaceIsFoundAsItWasLeft) {
  begin(kForest);
  // Kept only to prove further down that the changes show in a survey at all; otherwise two equal
  // surveys would say nothing.
  const std::vector<std::string> untouched = survey();
  finish(*every("World/Tree_T1").at(0), RequiredInstrument::StoneAxe);
  finish(*every("World/PickUp_Log").at(0), RequiredInstrument::None);
  hurt(*every("Enemies/Walker").at(0), 5);
  // One deer is left wounded and the other dead. Both get their loot before the blow, so the
  // survey has pockets to compare.
  for (const int damage : {5, 1000}) {
    Object& deer = instantiate(*loadTemplate("Enemies/Deer"), {0, 0, -8}, {}, GameManager::GetParentOfTag("Enemy"));
    deer.findBelow<ContainerObject>(Inactive::Include)->generateLoot();
    advance(0.1);
    hurt(deer, damage);
  }
  Object& crate = *every("World/Box_Crate").at(0);
  crate.find<Box>()->AddItem(static_cast<uint32_t>(ItemName::Food_Bananas), 3, 0);
  // The box was filled directly and not through its window, so it is told to write its contents
  // into the save.
  crate.find<Box>()->SaveStateOnLocation();
  advance(3);
  const std::vector<std::string> left = survey();
  ASSERT_NE(left, untouched);

  // Both a change of place and a new run lie between the two surveys, so nothing can come from
  // objects still in memory.
  go("Home");
  restart();
  begin(kForest);
  EXPECT_FALSE(location().isNew);
  EXPECT_EQ(survey(), left);
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(LocationSave, NoPlaceIsFullerForHavingBeenVisited) {
  begin("Home");
  // The short run takes three places; the long one adds those named in the three lists of the
  // settings.
  std::vector<std::string> places{"Military_bunker", "LevelJungleMedium", "ColdBeach"};
  if (shortOrLong(false, true)) {
    const auto& all = *GlobalSettingsLocations::Instance;
    for (const auto* list : {&all.locationsOnceGenerate, &all.locationsAfterPastTime, &all.locationsAfterMoving}) {
      for (const SettingLocation& place : *list) places.push_back(GameManager::Scenes().at(place.nameScene));
    }
  }
  const auto visit = [this](const std::string& place) {
    restart();
    begin(place);
    advance(1);
    // Only how many there are of each template is compared, so creatures may wander between
    // visits.
    std::multiset<std::string> kinds;
    for (const LocationSavingObject* saving : findEvery<LocationSavingObject>()) kinds.insert(saving->namePrefab);
    return kinds;
  };
  for (const std::string& place : places) {
    // The first visit creates and saves the place, and its result is dropped. The second is the
    // first to read from the save, and the third must find the same numbers, so a thing that is
    // both loaded and placed anew would show up as one more.
    visit(place);
    const std::multiset<std::string> found = visit(place);
    EXPECT_EQ(visit(place), found) << place;
  }
}

TEST_F(LocationSave, MachinesStandWhereAnUpdateHasPutThem) {
  constexpr const char* kKinds[] = {"Enemies/Transmitter", "Enemies/Jammer", "Enemies/Turret"};
  // The first round saves the machines at z -12, the second begins with a document that has them
  // at 12, as after an update. Their unique names stay the same, so the save does know them.
  for (const int z : {-12, 12}) {
    std::string things;
    for (const char* kind : kKinds) {
      // The length of the text so far, divided by 20, serves as x: 0 for the first machine and
      // more for each one after it, so they do not stand inside one another.
      things += fmt::format(R"({}{{ "template": "{}", "position": [{}, 0, {}],
                                    "LocationSavingObject": {{ "uniqueName": "{}" }} }})",
                            things.empty() ? "" : ",", kind, things.size() / 20, z, kind);
    }
    restart();
    beginWith(things);
  }
  // A z above 0 can only come from the new document, since the saved one was -12.
  for (const char* kind : kKinds) EXPECT_GT(every(kind).at(0)->position().z, 0) << kind;
}

TEST_F(LocationSave, AThingThatAnUpdateHasTakenAwayCostsNoBodyTheRest) {
  beginWith(R"({ "template": "Enemies/Walker", "position": [0, 0, 12] })");
  // The Walker belongs to the scene's document and the deer was added during play, so both ways of
  // coming back are covered.
  instantiate(*loadTemplate("Enemies/Deer"), {0, 0, -12}, {}, GameManager::GetParentOfTag("Enemy"));
  frame();
  for (const char* kind : {"Enemies/Walker", "Enemies/Deer"}) {
    Box& pockets = *every(kind).at(0)->findBelow<Box>(Inactive::Include);
    for (const ItemName item : {ItemName::Food_Bananas, ItemName::Resources_DevilsBrew})
      pockets.AddItem(static_cast<uint32_t>(item), 1, 0);
    hurt(*every(kind).at(0), 1000);
  }
  constexpr const char* kKey = "LocationSave_Clean_scene";
  // The function given to restart() changes the stored text between the two runs: the second item
  // gets the id 99999. The comma in the pattern keeps an id such as 12 from matching the beginning
  // of 123.
  restart([] {
    const auto idOf = [](int number) { return fmt::format("\"id\":{},", number); };
    storedSettings().setText(kKey, replaced(storedSettings().getText(kKey),
                                            idOf(static_cast<int>(ItemName::Resources_DevilsBrew)), idOf(99999)));
  });
  begin(kBareScene);
  for (const char* kind : {"Enemies/Walker", "Enemies/Deer"}) {
    // Exactly one of each must return, still dead and with the bananas, although the item beside
    // them can no longer be made.
    ASSERT_EQ(every(kind).size(), 1u) << kind;
    EXPECT_TRUE(
        every(kind)[0]->findBelow<Box>(Inactive::Include)->ExistItem(static_cast<uint32_t>(ItemName::Food_Bananas)));
    EXPECT_TRUE(every(kind)[0]->find<BaseCharacterController>()->isDead()) << kind;
  }
}

TEST_F(LocationSave, WhatAPlaceHasForgottenIsNotRememberedWithTheNextBlow) {
  beginWith(R"({ "template": "Enemies/Walker", "position": [0, 0, 12] })");
  instantiate(*loadTemplate("Enemies/Runner"), {0, 0, -12}, {});
  frame();
  for (const char* kind : {"Enemies/Walker", "Enemies/Runner"}) {
    // A blow of 5 leaves the creature alive and would normally be noted in the save. After
    // forget() it must not write the creature back in.
    EventObject::forget(*every(kind).at(0));
    hurt(*every(kind).at(0), 5);
  }
  restart();
  begin(kBareScene);
  // The scene's document still names the Walker, so its absence shows that the forgetting itself
  // was kept.
  for (const char* kind : {"Enemies/Walker", "Enemies/Runner"}) EXPECT_TRUE(every(kind).empty()) << kind;
}

TEST_F(LocationSave, WhatAScriptShowsAndChangesInOneMomentKeepsWhatWasSavedOfIt) {
  const auto visit = [this](ItemName laidDown) {
    go(kBareScene);
    Object& crate = *findObject("Crate", Inactive::Include);
    Object& door = *findObject("Door", Inactive::Include);
    // Both things begin inactive. They are shown and changed before any frame has passed, so the
    // change comes before they have had a frame of their own, and what was saved earlier must
    // still be merged in.
    for (Object* thing : {&crate, &door}) thing->setActive(true);
    crate.find<Box>()->AddItem(static_cast<uint32_t>(laidDown), 1, 0);
    crate.find<ContainerObject>()->Save();
    door.find<DoorObject>()->OpenDoorNoSound();
    advance(0.1);
    EXPECT_TRUE(door.find<DoorObject>()->IsOpen());
    // The second visit lays down only water, so bananas can then come from nowhere but the first
    // visit's save.
    return crate.find<Box>()->ExistItem(static_cast<uint32_t>(ItemName::Food_Bananas));
  };
  beginWith(R"({ "template": "World/Box_Crate", "name": "Crate", "active": false },
    { "template": "World/Door_Password", "name": "Door", "active": false, "position": [4, 0, 4] })");
  EXPECT_TRUE(visit(ItemName::Food_Bananas));
  EXPECT_TRUE(visit(ItemName::Food_WaterBottle));
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(LocationSave, APlaceThatOnlyContentNamesIsKeptLikeAnyOther) {
  const std::string places = loadText("GlobalSettingsLocations").value();
  const std::string list = "\"locationsOnceGenerate\": [";
  // The new entry goes directly behind the opening bracket, which leaves the rest of the list as
  // it is. The number 4000 becomes the SceneName of the place, though the code has no constant for
  // it.
  content("GlobalSettingsLocations.json",
          replaced(places, list, list + R"({ "nameScene": "PlaceOfATest", "number": 4000 },)"));
  content("scenes/PlaceOfATest.json", R"([{ "template": "kit/BareFloor" }, { "template": "World/Box_Crate" }])");
  restart();  // a run knows the names that it has begun with
  begin("PlaceOfATest");
  Box& crate = *every("World/Box_Crate").at(0)->find<Box>();
  crate.AddItem(static_cast<uint32_t>(ItemName::Food_Bananas), 3, 0);
  crate.SaveStateOnLocation();
  const std::vector<std::string> left = survey();
  go("Home");
  restart();
  begin("PlaceOfATest");
  EXPECT_EQ(GameManager::GetActiveSceneName(), SceneName{4000});
  EXPECT_EQ(survey(), left);
}

TEST_F(LocationSave, AGameThatIsKilledWhileAPlaceIsFilledFindsItWholeOrNew) {
  begin("Home");
  // Writes the memory out as soon as the place is loaded, and the loop below does so after every
  // frame, as any of these could be the last thing a killed game leaves behind.
  LocationLoader::NextSceneLoaded.add([](Scene&) { SavedGame::writeMemory(); });
  GameManager::Instance->LoadScene(kForest);
  while (scenes().active().name() != kForest) frame();
  // Until a save exists the place counts as new, which is fine. The first one that does exist is
  // examined below, and it has to appear within ten frames.
  for (int frames = 0; !LocationManager::IsSaveOf(SceneName::LevelJungleEasy); ++frames) {
    ASSERT_LT(frames, 10);
    frame();
    SavedGame::writeMemory();
  }
  const std::string first = PlayerPrefsExtend::GetString(kKeyOfForest);
  // If the save were written while the place was still being filled, the last of some kind would
  // be absent from it, and the next run would take the half-filled place for the whole.
  for (const char* lastOfItsKind : {"World/PickUp_Log", "World/Box_Crate", "Enemies/Walker"}) {
    EXPECT_NE(first.find(lastOfItsKind), std::string::npos) << lastOfItsKind;
  }
}

TEST_F(LocationSave, WhicheverSaveIsTheLastThingsAreInTheBagOrInThePlace) {
  // Three wood in the crate and one log on the ground make 4, and with generated loot switched off
  // nothing else can add to them.
  beginWith(R"({ "template": "World/Box_Crate", "position": [0, 0, 1.2], "ContainerObject": { "GenerateLoot": false },
                 "BoxTrigger": { "contents": [{ "item": "Resources_Wood", "amount": 3 }] } },
               { "template": "World/PickUp_Log", "position": [0, 0, -2] })");
  const auto inBag = [] { return Inventory::GetItemCount(ItemName::Resources_Wood, false); };
  // A log that still lies there counts as one wood, and the stacks in the crate count by their
  // size; empty slots are null and add nothing.
  const auto lyingAbout = [] {
    size_t wood = every("World/PickUp_Log").size();
    for (const Object* crate : every("World/Box_Crate")) {
      for (const Item* item : crate->find<Box>()->items()) wood += item ? item->currentStackSize : 0;
    }
    return wood;
  };

  // A save at the end of every frame; those that say something new are kept.
  using Save = std::map<std::string, StoredSettings::Value>;
  // A moment is known by the wood in the bag together with the stored text of the place, so frames
  // in which neither changes share one entry.
  std::map<std::pair<uint32_t, std::string>, Save> saves;
  const auto play = [&](double seconds) {
    for (; seconds > 0; seconds -= kFrame) {
      SavedGame::askForSave();
      frame();
      Save& save = saves[{inBag(), PlayerPrefsExtend::GetString("LocationSave_Clean_scene")}];
      const StoredSettings& store = storedSettings();
      // Keys are listed by the type of their value, so all three types have to be gone through to
      // copy the store. try_emplace keeps the first value seen for a moment; later frames add only
      // keys that are new.
      for (const auto& keys : {store.keysOf<int32_t>(), store.keysOf<float>(), store.keysOf<std::string>()}) {
        for (const std::string& key : keys) save.try_emplace(key, *store.value(key));
      }
    }
  };
  every("World/Box_Crate").at(0)->find<InteractionObject>()->ApplyInteraction();
  play(2);
  BoxUI::Instance->TakeAll();
  play(0.5);
  every("World/PickUp_Log").at(0)->find<InteractionObject>()->ApplyInteraction();
  play(0.5);
  ASSERT_EQ(inBag(), 4u);

  for (const auto& [moment, save] : saves) {
    // The storage is emptied and refilled between the runs, as if the game had ended right after
    // that save.
    restart([&] {
      storedSettings().clear();
      for (const auto& [key, value] : save) storedSettings().set(key, value);
    });
    begin(kBareScene);
    EXPECT_EQ(inBag(), moment.first);
    // Nothing may be lost or doubled: after the crate is emptied, for instance, 3 are in the bag
    // and 1 still lies on the ground.
    EXPECT_EQ(inBag() + lyingAbout(), 4u) << moment.second;
  }
}

TEST_F(LocationSave, DamagedDocumentsStopNothing) {
  begin(kForest);
  go(kBareScene);
  const std::string sound = PlayerPrefsExtend::GetString(kKeyOfForest);
  constexpr const char* kPieces[] = {"",   "-1", "1e39", "99999999999",  "null",
                                     "\"", "<",  "}",    "Enemies/Boss", "hero/Hero"};
  // The seed is 7 unless another is given, so a failing round can be played again.
  Random chance(seedOr(7));
  for (int round = 0; round < shortOrLong(12, 1000); ++round) {
    // Each round starts from the sound document, so the damage of one round does not pile up in
    // the next.
    std::string damaged = sound;
    for (int cuts = chance.whole(1, 6); cuts > 0; --cuts) {
      // Mostly a value, which leaves the document around it readable.
      const size_t colon = damaged.find(':', chance.index(damaged.size()));
      if (colon == std::string::npos) continue;
      // Nine times in ten just the value goes: with the piece -1, "id":12, turns into "id":-1, and
      // the document stays readable. Otherwise a stretch of chance length is cut, which may take
      // brackets with it. If no comma or brace follows, replace() stops at the end of the text.
      const size_t length = chance.happens(0.9f) ? damaged.find_first_of(",}", colon) - colon - 1 : chance.index(200);
      damaged.replace(colon + 1, length, kPieces[chance.index(std::size(kPieces))]);
    }
    PlayerPrefsExtend::SetString(kKeyOfForest, damaged);
    go(kForest);
    EXPECT_GT(every("World/Tree_T1").size(), 15u) << "round " << round;
    // One of the pieces is hero/Hero, so a damaged document might ask for a second hero.
    EXPECT_EQ(findEvery<Hero>().size(), 1u);
    go(kBareScene);
  }
}

TEST_F(LocationSave, SettingOffRenewsThePlacesThatNoQuestHolds) {
  begin(kForest);
  go("LevelRocksEasy");
  go("Home");
  // Marks this place as one to keep. The forest has no such mark and loses its save, while Home
  // keeps its own without one.
  LocationManager::SetSceneUnCleared(SceneName::LevelRocksEasy);
  LocationManager::ClearLocationDynamicSave();
  EXPECT_FALSE(LocationManager::IsSaveOf(SceneName::LevelJungleEasy));
  EXPECT_TRUE(LocationManager::IsSaveOf(SceneName::LevelRocksEasy));
  EXPECT_TRUE(LocationManager::IsSaveOf(SceneName::Home));
}

TEST_F(LocationSave, BagsOutliveTheRenewalOfTheirPlaceForTwentyMinutesEach) {
  begin(kForest);
  die();
  go("Home");
  LocationManager::ClearLocationDynamicSave();
  // The first bag is 600 seconds old when he dies a second time, so the two run out at different
  // moments. The place itself was renewed in between, and the first bag must come through that.
  later(600);
  go(kForest);
  die();
  go("Home");
  restart();
  begin(kForest);
  EXPECT_EQ(every("HeroLoot").size(), 2u);
  EXPECT_EQ(bagQuests(), 2);

  // Now the first bag is 1201 seconds old, just over its twenty minutes, and the second only 601;
  // one bag and one quest remain.
  later(601);
  go(kForest);
  ASSERT_EQ(every("HeroLoot").size(), 1u);
  EXPECT_EQ(bagQuests(), 1);
  // Opens the bag without taking anything out, which must not end its quest.
  every("HeroLoot")[0]->find<ContainerObject>()->ApplyInteraction();
  advance(1);
  EXPECT_EQ(bagQuests(), 1) << "his things still lie in it";

  go("Home");
  LocationManager::ClearLocationDynamicSave();
  EXPECT_EQ(Stored::kSceneOfBag.get(), SceneName::LevelJungleEasy);
  EXPECT_TRUE(LocationManager::CheckNamePrefabInSave("HeroLoot", SceneName::LevelJungleEasy));
  // This brings the second bag to 1201 seconds. Nobody visits the place: the question to the save
  // must take the time into account by itself.
  later(600);
  EXPECT_FALSE(LocationManager::CheckNamePrefabInSave("HeroLoot", SceneName::LevelJungleEasy));
}

TEST_F(LocationSave, ABagHoldsNothingThatAQuestGivesOnlyOnceAndItsQuestEndsWhenItIsEmpty) {
  begin(kForest);
  give(ItemName::Resources_KeyCard);
  die();
  go("Home");
  go(kForest);
  Object& bag = *every("HeroLoot").at(0);
  // Asks the bag's own box. The bananas come from die(), the key card was given before it.
  const auto holds = [&](ItemName kind) { return bag.find<BoxTrigger>()->ExistItem(static_cast<uint32_t>(kind)); };
  EXPECT_TRUE(holds(ItemName::Food_Bananas));
  EXPECT_FALSE(holds(ItemName::Resources_KeyCard));

  // Opening the bag is not enough; the quest is still active here and ends only after everything
  // has been taken.
  bag.find<TriggerBase>()->UseFromHere();
  EXPECT_EQ(bagQuests(), 1);
  BoxUI::Instance->TakeAll();
  advance(1);
  EXPECT_EQ(bagQuests(), 0);
}

// Nor what the story brings, or opens, only later.
TEST_F(LocationSave, HisBagDoesNotCoverWhatHeIsSentFor) {
  begin(kForest);
  const Vector3 here = hero().object().position();
  // One find lies at his feet, one 1.5 ahead and one about 1.56 away at a slant, so the nearest
  // spots around him are taken.
  const Vector3 finds[] = {here, here + Vector3{0, 0, 1.5f}, here + Vector3{1.1f, 0, 1.1f}};
  const auto put = [](Vector3 find) -> Object& { return instantiate(*loadTemplate("story/Clue"), find, {}); };
  put(finds[0]);
  // The second find is not shown yet and the third cannot be used yet; the bag must keep clear of
  // them all the same.
  put(finds[1]).setActive(false);
  put(finds[2]).find<InteractionObject>()->canInteract = false;
  frame();
  die();
  go("Home");
  go(kForest);
  for (const Vector3 find : finds) EXPECT_GT(distance(every("HeroLoot").at(0)->position(), find), 1.1f);
}

TEST_F(LocationSave, HisBagLiesOutsideTheTrapThatHasKilledHimAndNotBehindIt) {
  begin(kForest);
  give(ItemName::Food_Bananas);
  const Vector3 entrance = LocationSettings::Instance->PlayerSpawnPosition->position();
  // He stands 6 to the left of the entrance, so what lies further left is behind him as seen from
  // there.
  putHero(entrance + Vector3{-6, 0, 0});
  const Vector3 here = place();
  struct Death {
    const char* trap;
    float before;  // how far he lies before its middle, seen from the entrance
  };
  for (const auto& [name, before] :
       {Death{"World/Trap_LazerRandom", -0.3f}, {"World/Trap_Darts", 2.5f}, {"World/Trap_Gas", 0}}) {
    // With 2.5 the middle of the trap is that much further from the entrance than he is; with -0.3
    // he has just passed it.
    Object& trap = instantiate(*loadTemplate(name), here - Vector3{before, 0, 0}, Rotation::looking(kRight));
    location().CreateHeroCorpse();
    const Vector3 bag = findFirst<DroppedBag>()->object().position();
    // nearestPoint() gives back the point itself when that is inside the collider, so a bag within
    // the trap would measure 0.
    EXPECT_GT(distance(trap.findBelow<Collider>()->nearestPoint(bag), bag), 0.3f) << name;
    EXPECT_LT(distance(entrance, bag), distance(entrance, here)) << name;
    // The bag and the trap go before the next round, or findFirst would find the old bag and two
    // traps would stand in one spot.
    location().DeleteHerosCorpse();
    destroyNow(&trap);
  }
}

TEST_F(LocationSave, TheCaveInWhichHisBagLiesIsThereAgainAndLetsHimOutWhereHeWentIn) {
  begin("Small_Cave_1_T1");
  die();
  go("Home");
  go(kForest);
  // The bag lies in the cave, so the forest must have its way down again on this visit.
  ASSERT_TRUE(location().cavesTransform);
  const Vector3 mouth = location().cavesTransform->position();
  putHero(location().cavesTransform->findBelow<LocationExit>()->object().position());
  tilt(0, 1, 0.2);
  arrive();
  ASSERT_EQ(scenes().active().name(), "Small_Cave_1_T1");
  findFirst<BigMapController>()->BigMapShow();
  // The cave goes by the name of the forest above it, on the loading screen and on the large map
  // alike.
  for (const Translation* name :
       {LocationLoader::Instance->locationNameLocalize, findFirst<BigMapController>()->locationName})
    EXPECT_EQ(name->term(), GameManager::GetSceneNameLocalizationKey(SceneName::LevelJungleEasy));
  findFirst<BigMapController>()->BigMapHide();
  EXPECT_EQ(every("HeroLoot").size(), 1u);

  putHero(findFirst<LocationExit>()->object().position());
  arrive();
  EXPECT_EQ(scenes().active().name(), kForest);
  // He must come out by the mouth he used, within 4 of it, and not at the entrance of the forest.
  EXPECT_LT(distance(place(), mouth), 4);
  const Vector3 cameOut = place();
  tilt(0, -1, 0.5);
  EXPECT_GT(distance(place(), cameOut), 0.5f) << "he can walk on";
}

}  // namespace
