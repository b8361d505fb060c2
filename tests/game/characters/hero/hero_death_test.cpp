/*
 * Kills, captures and revives the hero in many ways and checks where his things, his health and he
 * himself end up. Every test starts with a bat worn and bananas carried, so two things are at
 * stake until it adds more. A death is usually followed by restart, which ends the game, and by
 * beginWith, which returns to the place where his bag lies. For a capture, a quest message arms
 * the ambush, the next hit springs it, and some three seconds later the scene changes. Most checks
 * compare what he carries with what lies in boxes, so that nothing is lost or doubled.
 */
#include "engine/animation/animator.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/events/theft/loot_collection.h"
#include "game/events/theft/taken_belongings.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/save/backpack_marks.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/letter_object.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

class HeroDeath : public HeroTest {
 protected:
  HeroDeath() {
    beginWith();
    wear(ItemName::Weapons_Bat);
    give(ItemName::Food_Bananas);
  }

  // Goes through the Init scene, so the game itself decides where he continues; beginWith would
  // choose the place for it.
  void beginWhereverHeIs() {
    restart();
    services().folder = scratch() / "no cloud";
    scenes().load("Init");
    arrive();
  }

  // Takes the way of a blow through TakeDamage. Tests that lower statHP directly stand for harm
  // without a blow, such as poison.
  static void kill() { hero().TakeDamage(1000, DamageType::None, true, false, 0); }
  static std::size_t carried() {
    return Inventory::GetItemInventory().size() + Inventory::GetAllCurrentEquippableItemsInventory().size();
  }
  // Empty slots are null and do not count. The bag he drops is a box like the others.
  static std::size_t lyingAbout() {
    std::size_t count = 0;
    for (auto* box : findEvery<BoxTrigger>())
      count += std::ranges::count_if(box->items(), [](const auto& item) { return item.get() != nullptr; });
    return count;
  }
};

TEST_F(HeroDeath, AGameThatEndsInTheFrameOfHisDeathHasHisThingsInTheBagAndNowhereElse) {
  kill();
  // The second blow hits a dead man: it must neither count as another death nor touch the bag. No
  // frame passes before the restart, so everything has to be stored by the time kill returns.
  kill();
  restart();
  beginWith();
  EXPECT_EQ(PlayerPrefsExtend::GetInt("DieCounts"), 1);
  EXPECT_EQ(carried(), 0u);
  EXPECT_EQ(lyingAbout(), 2u);
  EXPECT_EQ(hero().Health, 100);
}

TEST_F(HeroDeath, HeWakesAtHomeAndWhatHeFindsThereIsSavedAgain) {
  statHP.change(-500);  // poison kills, too
  EXPECT_TRUE(hero().isDead());
  // As if he had died in a cave below the forest; waking at home has to forget that parent scene.
  Stored::kNameNextSceneParent.set("Forest");
  Stored::kNameNextSceneSub.set("Small_Cave_1_T1");
  advance(2);
  Resurrection::wakeAtHome();
  arrive();
  EXPECT_EQ(scenes().active().name(), "Home");
  EXPECT_EQ(Stored::kNameNextSceneParent.get(), "") << "no cave lies below his home";
  EXPECT_EQ(carried(), 0u);
  EXPECT_FALSE(hero().currentWeaponGO);
  // Half a second of steering must move him, which shows that he is really up and obeys.
  const Vector3 woke = place();
  tilt(0, 1, 0.5);
  EXPECT_GT(distance(place(), woke), 0.5f);

  give(ItemName::Food_Oranges);
  // The oranges came after the death and stay with him, while the bat and bananas still lie where
  // he died.
  restart();
  beginWith();
  EXPECT_EQ(carried(), 1u);
  EXPECT_EQ(lyingAbout(), 2u);
}

TEST_F(HeroDeath, OldGearThatTheCampHasLentHimDoesNotPileUpInHisBag) {
  kill();
  restart();
  beginWith();
  const std::size_t before = lyingAbout();
  Item& lent = wear(ItemName::Weapons_Bat);
  // With its repairs used up the bat counts as old gear. He then dies with bat and machete, but
  // the boxes gain only one thing: the machete.
  lent.repair = lent.maxRepair;
  give(ItemName::Weapons_Machete);
  kill();
  restart();
  beginWith();
  EXPECT_EQ(lyingAbout(), before + 1);
}

TEST_F(HeroDeath, OutOfHisBagHePutsOnWhatIsBetterThanWhatHeHasMadeDoWith) {
  give(ItemName::Weapons_Machete);  // a spare, and nearer to the bat
  // Almost worn out, and still to be preferred to whatever he is lent.
  wear(ItemName::Weapons_Revolver).SetDurability(2);
  wear(ItemName::Clothes_MilitaryBackpack);
  // The second round starts with what the first one gave back, so the same revolver and backpack
  // have to survive two deaths.
  for (const ItemName lent : {ItemName::Weapons_Bat, ItemName::Weapons_HomemadeSword}) {
    SCOPED_TRACE(textOf(lent));
    kill();
    restart();
    beginWith();
    wear(lent);
    wear(ItemName::Clothes_RegularBackpack);
    // Counted before the bag is opened; afterwards he must carry all of it, including the lent
    // gear that was exchanged.
    const std::size_t inAll = carried() + lyingAbout();
    findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
    BoxUI::Instance->TakeAll();
    for (const auto& [place, gear] : {std::pair(EquipmentName::Weapon, ItemName::Weapons_Revolver),
                                      {EquipmentName::Bag, ItemName::Clothes_MilitaryBackpack}}) {
      const auto* worn = Inventory::GetCurrentEquippableItem(place, 0);
      EXPECT_TRUE(worn && worn->Is(gear));
    }
    EXPECT_EQ(carried(), inAll);
  }
}

TEST_F(HeroDeath, WhatHeLeavesInHisBagWaitsForHimButNothingWaitsForHimToFetchIt) {
  for (int spare = 0; spare < 8; ++spare) give(ItemName::Weapons_Machete);
  kill();
  restart();
  beginWith();
  EXPECT_TRUE(HeroLootManager::isAnyBagWaiting());
  findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
  // One thing taken out leaves both room on him and more in the bag, so it still waits.
  EXPECT_TRUE(Inventory::AddItemAndRemove(BoxUI::Instance->AllItems().front()));
  EXPECT_TRUE(HeroLootManager::isAnyBagWaiting()) << "he has room for more";
  while (Inventory::GetCountEmptySlotsInventory() > 1) give(ItemName::Weapons_Bat);
  // With a single slot free, part of the bag has to stay behind. It then no longer counts as
  // waiting, since he cannot take more, but it keeps its time to live and is not thrown away.
  BoxUI::Instance->TakeAll();
  EXPECT_FALSE(HeroLootManager::isAnyBagWaiting());
  EXPECT_GT(HeroLootManager::Instance->endOfBagIn(GameManager::GetActiveSceneName()), 0);

  kill();
  restart();
  beginWith();
  EXPECT_TRUE(HeroLootManager::isAnyBagWaiting());
  EXPECT_TRUE(isQuestActive("Event_ReturnItems")) << "the tracker leads to the new bag";
  // Two entries with the same id, one for each bag.
  EXPECT_EQ(std::ranges::count(playerJournal()->quests(), "Event_ReturnItems", &QuestRuntime::Quest::id), 2)
      << "the way to the rest in the old one stays open";
}

TEST_F(HeroDeath, OutOfHisBagHeTakesUpWhatHeFoughtWithAndNotASpare) {
  give(ItemName::Weapons_Bat);
  wear(ItemName::Weapons_Machete);
  for (const bool wasLentAnOldOne : {false, true}) {
    SCOPED_TRACE(wasLentAnOldOne);
    kill();
    restart();
    beginWith();
    // Durability tells the two machetes apart: the lent one is set to 9, his own stands at 0. The
    // check below would fail if he kept the lent one.
    if (wasLentAnOldOne) wear(ItemName::Weapons_Machete).SetDurability(9);
    findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
    BoxUI::Instance->TakeAll();
    const auto* weapon = Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
    ASSERT_TRUE(weapon && weapon->Is(ItemName::Weapons_Machete));
    EXPECT_EQ(weapon->durability(), 0);
  }
}

TEST_F(HeroDeath, OutOfHisBagHisPocketsAreFilledAgainWhereTheyAreEmpty) {
  // An empty pocket reads as a pair of zeros, so kind and amount can be checked together.
  const auto inPocket = [](int pocket) {
    const Item* item = Inventory::GetCurrentSkillbarItem(pocket);
    return item ? std::pair(item->ID(), item->currentStackSize) : std::pair(0u, 0u);
  };
  const auto put = [](ItemName kind, uint32_t pocket, uint32_t amount) {
    Item& item = give(kind);
    item.currentStackSize = amount;
    Inventory::SetCurrentSkillbarItem(&item, pocket);
  };
  put(ItemName::Weapons_Machete, 0, 1);
  put(ItemName::Food_Oranges, 1, 3);
  put(ItemName::Heal_Bandages, 2, 4);
  // A single orange outside the pockets, which must not be mixed up with the three inside.
  give(ItemName::Food_Oranges);
  kill();
  restart();
  beginWith();
  // This pocket is taken before he opens the bag, so his four bandages cannot return to it.
  put(ItemName::Heal_Bandages, 2, 1);
  findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
  BoxUI::Instance->TakeAll();
  EXPECT_EQ(inPocket(0), std::pair(static_cast<uint32_t>(ItemName::Weapons_Machete), 1u));
  EXPECT_EQ(inPocket(1), std::pair(static_cast<uint32_t>(ItemName::Food_Oranges), 3u));
  EXPECT_EQ(inPocket(2), std::pair(static_cast<uint32_t>(ItemName::Heal_Bandages), 1u));
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0)->Is(ItemName::Weapons_Bat));
  // These counts leave the pockets out: one orange besides the three in the pocket, and the four
  // bandages that found theirs taken. The machete went to its pocket, so the bat is the weapon in
  // his hand.
  EXPECT_EQ(Inventory::GetItemCount(ItemName::Food_Oranges, false), 1u);
  EXPECT_EQ(Inventory::GetItemCount(ItemName::Heal_Bandages, false), 4u);
  EXPECT_EQ(lyingAbout(), 0u);
}

TEST_F(HeroDeath, OutOfHisBagHeFightsWithHisOwnWeaponThoughHisPocketHoldsSomethingElseNow) {
  wear(ItemName::Weapons_FireSword);
  Inventory::SetCurrentSkillbarItem(&give(ItemName::Weapons_Machete), 0);
  kill();
  restart();
  beginWith();
  // The machete's old pocket is now occupied. When it has to go elsewhere, it must not end up in
  // his hand instead of the sword.
  Inventory::SetCurrentSkillbarItem(&give(ItemName::Food_Oranges), 0);
  findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
  BoxUI::Instance->TakeAll();
  const auto* weapon = Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
  EXPECT_TRUE(weapon && weapon->Is(ItemName::Weapons_FireSword));
}

TEST_F(HeroDeath, OutOfHisBagOnePressTakesAllThatFitsIntoTheBackpackFoundThere) {
  const auto fillUp = [](ItemName kind, uint32_t slotsLeft) {
    // Whole stacks, so that later things cannot slip into half-filled slots and the free slots are
    // exactly those left over.
    while (Inventory::GetCountEmptySlotsInventory() > slotsLeft) {
      Item& item = give(kind);
      item.currentStackSize = item.maxStackSize;
    }
  };
  wear(ItemName::Clothes_TacticalBackpack);
  fillUp(ItemName::Resources_Clay, 12);
  kill();
  restart();
  beginWith();
  wear(ItemName::Weapons_Bat);
  wear(ItemName::Clothes_RegularBackpack);
  fillUp(ItemName::Resources_Wood, 10);
  findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
  // The larger backpack lies among the loot and makes room only once he wears it. A single press
  // has to use that new room too, so afterwards either the bag is empty or he is full.
  BoxUI::Instance->TakeAll();
  frame();
  EXPECT_TRUE(BoxUI::Instance->isEmpty() || Inventory::GetCountEmptySlotsInventory() == 0);
}

TEST_F(HeroDeath, ALevelGainedInTheMomentOfDeathHealsNobody) {
  kill();
  // Enough for a new level, which would fill up the health of a living hero.
  GameManager::Instance->AddExperience(5000);
  EXPECT_GT(GameManager::Instance->LVL(), 1);
  EXPECT_EQ(GameManager::Instance->HP(), 0);
}

TEST_F(HeroDeath, ReanimationTakesTheDeathBack) {
  // Sets up all that a death overwrites: the location, the prison event with its building number,
  // and the mark of an earlier bag. Reanimation has to put each of them back.
  Stored::kCurrentLocation.set("Forest");
  Stored::kPrisonEventActive.set(true);
  PlayerPrefsExtend::SetInt("BuildingNumberPrison", 4);
  BackpackMarks::set(SceneName::LevelRocksEasy, SceneName::LevelRocksEasy);
  kill();
  EXPECT_EQ(Stored::kCurrentLocation.get(), "Prison");
  advance(2);
  hero().Reanimate();
  EXPECT_EQ(Stored::kCurrentLocation.get(), "Forest");
  EXPECT_EQ(PlayerPrefsExtend::GetInt("BuildingNumberPrison"), 4);
  EXPECT_EQ(Stored::kSceneOfBag.get(), SceneName::LevelRocksEasy) << "an earlier bag still lies there";
  EXPECT_TRUE(happensWithin(3, [] { return !hero().isDead(); }));
  EXPECT_EQ(hero().Health, 100);

  restart();
  beginWith();
  // The undone death must be undone in the saved game as well: he has both things and no bag lies
  // about.
  EXPECT_EQ(carried(), 2u);
  EXPECT_EQ(lyingAbout(), 0u);

  // A later death, far from any prison, gives him back none.
  Stored::kPrisonEventActive.remove();
  Stored::kBuildingNumberPrison.remove();
  kill();
  advance(2);
  hero().Reanimate();
  // The 4 from the first death must not be remembered and written back.
  EXPECT_FALSE(Stored::kBuildingNumberPrison.exists());
}

// Nothing cuts short how he gets up, or he would lie there for good.
TEST_F(HeroDeath, HeGetsUpWhateverHeIsToldMeanwhile) {
  kill();
  // Triggers set on the dead wait in the animator and could fire as soon as he starts to rise. The
  // orders further down come 0.3 seconds into the rising.
  for (const char* deed : {"Attack3Trigger", "PickupTrigger", "ThrowTrigger"}) hero().animator->setTrigger(deed);
  advance(2);
  hero().Reanimate();
  advance(0.3);
  hero().Attack(true, true);
  hero().Interact();
  hero().Auto();
  hero().PlayIdleAnimation();
  EXPECT_TRUE(happensWithin(3, [] { return !hero().isDead(); }));
}

TEST_F(HeroDeath, ADroneIsOnlySpentOnceItHasBroughtHimBack) {
  GameManager::Instance->SetReanimator(2);
  // Quitting after half a second, before he is up, leaves both drones. After ten seconds he is
  // back and one is gone, and the second round relies on the first having spent none.
  for (const auto& [secondsUntilQuit, dronesLeft] : {std::pair{0.5, 2}, {10.0, 1}}) {
    kill();
    advance(2);
    Status::Instance->ReanimateStart();
    advance(secondsUntilQuit);
    restart();
    beginWith();
    EXPECT_EQ(GameManager::Instance->reanimator(), dronesLeft);
  }
}

TEST_F(HeroDeath, HeDiesNeitherBetweenTwoPlacesNorOnTheMap) {
  GameManager::Instance->LoadScene("MapScene");
  // The change of place has begun but not ended. The second loss comes after the arrival on the
  // map; both have to stop at a health of 1.
  statHP.change(-500);
  arrive();
  statHP.change(-500);
  EXPECT_FALSE(hero().isDead());
  EXPECT_EQ(hero().Health, 1);
  restart();
  beginWith();
  EXPECT_EQ(carried(), 2u);
  EXPECT_EQ(lyingAbout(), 0u);
}

TEST_F(HeroDeath, TheDeadKeepNoWindowOpenPutNothingAwayAndGoNowhere) {
  auto& chest = *::GameTest::place<TriggerBase>("World/Box_Crate");
  frame();
  chest.UseFromHere();
  ASSERT_TRUE(MenuExit::isAnyOpen());
  kill();
  // Death closes the open chest, and using it again must not open it anew.
  chest.UseFromHere();
  EXPECT_FALSE(MenuExit::isAnyOpen());
  GameManager::Instance->LoadScene("MapScene");
  EXPECT_FALSE(LocationLoader::isChangingScene());
}

// What he has just picked up, and what he has just been told after a blow, waits until he is back.
TEST_F(HeroDeath, NobodySpeaksAndNoNoteOpensOverHisDeath) {
  const auto open = [] { return std::ranges::count_if(findEvery<MenuExit>(), &MenuExit::isVisible); };
  InteractionObject& note = *::GameTest::place<LetterObject>("Resource/Letter");
  hero().Attack(true, true);
  frame();
  // The note and the alert are both still pending when the blow falls. Six seconds would be enough
  // for them to show, yet only the death popup may be visible.
  note.ApplyInteraction();
  alertPlayer("Event_Popup/ReturnItems/out_fail");
  kill();
  advance(6);
  EXPECT_TRUE(Status::Instance->deathPopUp->active());
  EXPECT_EQ(open(), 1);
  hero().Reanimate();
  // Once he is up and the popup is gone, something that was held back has to appear by itself.
  Status::Instance->deathPopUp->setActive(false);
  EXPECT_TRUE(happensWithin(6, [&] { return open() > 0; }));
}

TEST_F(HeroDeath, AfterTheStoryHasSaidSoTheNextHitCarriesHimOffUnhurt) {
  QuestRuntime::send(nullptr, "CN2_CaptiveActivated");
  EXPECT_TRUE(LootCollection::Load("CN2_NamelessCaveCollection").stolenItems.empty()) << "he is free until the hit";
  // The later message replaces the earlier one, so he ends up at home and not in the cave.
  QuestRuntime::send(nullptr, "HospitalTutorialSpawnAgrs");
  const auto things = carried();
  // The hit that springs the capture deals nothing. From here until he comes to himself, health at
  // zero does not kill him either.
  EXPECT_EQ(hero().TakeDamage(50, DamageType::Hit, true, false, 0), 0);
  EXPECT_EQ(hero().Health, 100);
  statHP.set(0, true);
  advance(3.1);
  arrive();
  EXPECT_EQ(scenes().active().name(), "Home");
  EXPECT_EQ(carried(), things) << "he is only sent home";
  EXPECT_EQ(legs().State, State::Idle);
  const Vector3 bed = place();
  tilt(1, 0, 0.5);
  EXPECT_LT(distance(place(), bed), 0.1f) << "he has yet to come to himself";
  EXPECT_TRUE(happensWithin(4, [] { return !PlayerMainCharacterController::IsArriving; }));
  EXPECT_EQ(hero().Health, 1) << "poison kills nobody on the way";
  statHP.set(0, true);
  // The protection ends with his arrival: now the same loss is deadly.
  EXPECT_TRUE(hero().IsDying);
}

TEST_F(HeroDeath, NobodyCarriesHimOffOnceTheAmbushIsBeatenOrFarAwayOrHeHasComeByHimself) {
  // A capture swallows the damage and returns 0, so any damage dealt means that nobody carried him
  // off.
  const auto isFree = [] { return hero().TakeDamage(1, DamageType::Hit, true, false, 0) > 0; };
  QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
  giveQuest(QuestRuntime::findQuest("Optional_Captive2"));
  playerQuest("Optional_Captive2")->setState(QuestRuntime::QuestState::Successful);
  EXPECT_TRUE(isFree());

  for (const char* ambush : {"OptionalCaptiveSecondActivated", "HospitalTutorialSpawnAgrs"}) {
    QuestRuntime::send(nullptr, ambush);
    // Each ambush is left for a place that is not its own destination: the one whose message
    // starts with O leads to the prison, the other to his home.
    go(ambush[0] == 'O' ? "Home" : "ColdBeach");
    EXPECT_TRUE(isFree()) << ambush;
  }

  QuestRuntime::send(nullptr, "CN2_CaptiveActivated");
  // Here he goes to the very cave to which the captors would have taken him, so there is nothing
  // left to do for them.
  go("Nameless_cave");
  EXPECT_TRUE(isFree());
}

TEST_F(HeroDeath, WhoeverIsTakenElsewhereIsNotHeldInPrisonAnyMore) {
  Stored::kPrisonEventActive.set(true);
  QuestRuntime::send(nullptr, "CN2_CaptiveActivated");
  // This ambush leads to the cave, and the prison event that was still running has to end with the
  // blow.
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  EXPECT_FALSE(Stored::kPrisonEventActive.get());
}

TEST_F(HeroDeath, WhatReachesHimOnTheWayToPrisonLiesWithTheRest) {
  const auto things = carried();
  QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  EXPECT_EQ(carried(), 0u);
  // Handed to him after his things were taken but before he is carried off, so a second collection
  // on arrival has to add it to the first.
  give(ItemName::Food_Oranges);
  advance(3.1);
  arrive();
  EXPECT_EQ(carried(), 0u);
  EXPECT_EQ(ExternalLootSaverByKey::LoadByKey(Stored::kLootTakenInPrison.key).size(), things + 1);
}

// A change of place may have begun just before the blow.
TEST_F(HeroDeath, WhoeverIsStruckDownComesToHisCaptorsAliveAlsoByWayOfAnotherPlace) {
  const auto things = carried();
  QuestRuntime::send(nullptr, "OptionalCaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  // The other change of scene interrupts the capture. The stored destination survives it and sets
  // off the journey again, which is why a second change is awaited below.
  go("ColdBeach");
  ASSERT_TRUE(Captivity::kOnTheWayTo.exists());
  give(ItemName::Food_Oranges);
  // He is on his way and must not die: no bag may be dropped, or his things would be split between
  // two places.
  kill();
  statHP.set(0, true);
  EXPECT_EQ(lyingAbout(), 0u);
  EXPECT_TRUE(happensWithin(5, [] { return LocationLoader::isChangingScene(); }));
  arrive();
  EXPECT_EQ(scenes().active().name(), "Prison");
  EXPECT_FALSE(hero().IsDying);
  EXPECT_EQ(ExternalLootSaverByKey::LoadByKey(Stored::kLootTakenInPrison.key).size(), things + 1);
}

TEST_F(HeroDeath, NoWindowOpensFromTheBlowUntilHeStandsWhereHeIsTaken) {
  QuestRuntime::send(nullptr, "CN2_CaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  // Six keys at 0.4 seconds each fill about 2.4 seconds, which lies within the time before the
  // scene changes. One more second takes him past that point.
  for (const Key key : {Key::P, Key::I, Key::J, Key::C, Key::O, Key::Digit1}) {
    advance(0.4);
    input().pressKey(key);
    frame();
    input().releaseKey(key);
    EXPECT_FALSE(MenuExit::isAnyOpen()) << textOf(key);
  }
  advance(1);
  arrive();
  input().pressKey(Key::I);
  frame();
  EXPECT_TRUE(MenuExit::isAnyOpen());
}

TEST_F(HeroDeath, AGameThatEndsAfterTheBlowGoesOnWhereHisCaptorsTakeHim) {
  const std::tuple<const char*, const char*, const char*> captures[] = {
      {"OptionalCaptiveActivated", "Prison", "Prison"},
      {"CN2_CaptiveActivated", "Nameless_cave", "NamelessCave"},
      {"BH_CaptiveActivated", "Hospital", "GhostTownHospital"},
      {"HospitalTutorialSpawnAgrs", "Home", "Home"}};
  // Home has to come last: the first three captures have stripped him of the bat and bananas, so
  // the one orange left shows that this one takes nothing.
  for (const auto& [message, scene, placeOnMap] : captures) {
    give(ItemName::Food_Oranges);
    QuestRuntime::send(nullptr, message);
    hero().TakeDamage(1, DamageType::Hit, true, false, 0);
    advance(1);
    // Quit one second after the blow, the game continues at the captors' place. The second return
    // finds that journey finished and starts on the map.
    beginWhereverHeIs();
    EXPECT_EQ(scenes().active().name(), scene);
    EXPECT_EQ(carried(), scenes().active().name() == "Home" ? 1u : 0u);
    beginWhereverHeIs();
    EXPECT_EQ(scenes().active().name(), "MapScene") << "he has come there";
    EXPECT_EQ(Stored::kCurrentLocation.get(), placeOnMap);
    // Clears what a stay in prison leaves behind, so that the next capture starts afresh.
    Stored::kPrisonEventActive.remove();
    go(kBareScene);
  }
}

// A box in the place to which he is carried.
TEST_F(HeroDeath, WhatHisCaptorsTookIsInTheirBoxOnceHoweverOftenTheGameEndsOrHeDies) {
  content("templates/Kept.json", R"({ "template": "story/Belongings",
    "InventoryItemLootCollectionGenerator": { "lootCollectionKey": "BH_HospitalCollection" } })");
  Inventory::SetCurrentSkillbarItem(&give(ItemName::Heal_Bandages), 2);
  const auto things = carried();
  QuestRuntime::send(nullptr, "BH_CaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  EXPECT_EQ(carried(), 0u);
  // The first haul is already stored at this point. The second capture below must add the oranges
  // to it and neither replace nor repeat it.
  restart();  // before he was carried off
  beginWith();
  Captivity::kOnTheWayTo.remove();  // he has come there, and left without his things
  give(ItemName::Food_Oranges);
  QuestRuntime::send(nullptr, "BH_CaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  advance(3.1);
  arrive();
  EXPECT_EQ(carried(), 0u);

  // Each call sets up a new box that fills itself from the stored collection. If the box is gone
  // after a frame, the Ref is null and counts as empty.
  const auto inBox = [&] {
    const Ref<BoxTrigger> box = ::GameTest::place<BoxTrigger>("Kept");
    frame();
    return box ? box->items().size() : 0;
  };
  EXPECT_EQ(inBox(), things + 1);
  kill();
  advance(2);
  Resurrection::wakeAtHome();
  arrive();
  // Death and waking at home must leave the captors' store as it was.
  EXPECT_EQ(inBox(), things + 1);
  findFirst<TakenBelongings>()->object().find<TriggerBase>()->UseFromHere();
  BoxUI::Instance->TakeAll();
  frame();
  // Taking the things out has to be saved on both sides, or after the restart they would be with
  // him and in the box.
  restart();
  beginWith();
  EXPECT_EQ(carried(), things + 1);
  const Item* medicine = Inventory::GetCurrentSkillbarItem(2);
  EXPECT_TRUE(medicine && medicine->Is(ItemName::Heal_Bandages));
  EXPECT_EQ(inBox(), 0u);

  // Leaves the pocket empty before a third capture, whose record must show 0 there and not the
  // bandages remembered from the first.
  destroyNow(&Inventory::GetCurrentSkillbarItem(2)->object());
  QuestRuntime::send(nullptr, "BH_CaptiveActivated");
  hero().TakeDamage(1, DamageType::Hit, true, false, 0);
  EXPECT_EQ(Captivity::pockets().at(2), 0u) << "he had his things back, and left that pocket empty";
}

}  // namespace
