// The tutorials of the first hour, in the running game.

#include "engine/localisation/localisation.h"
#include "engine/navigation/navigation.h"
#include "engine/scenery/particles.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/locations/location_loader.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/belongings.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/quest_values.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/story/story_objects.h"
#include "game/services/game_analitics_manager.h"
#include "game/start/locating.h"
#include "game/store/boxes/gift_box_popup.h"
#include "game/store/store_saver.h"
#include "game/tutorials/arrow_to_marks.h"
#include "game/tutorials/bunker_glass_container_controller.h"
#include "game/tutorials/home_arrival.h"
#include "game/tutorials/hospital_tutorial_manager.h"
#include "game/tutorials/pointer_handler.h"
#include "game/tutorials/target_hint.h"
#include "game/tutorials/tutorial_arrow_controller.h"
#include "game/tutorials/tutorial_home_message_analytics.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/hud/pocket_button_ui.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/resource_objects.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/quests/story_so_far.h"

namespace {

using enum ItemName;
using Framework::General::UI::windowOf;

// The helpers keep nothing between calls: hints, quests and their steps are looked up anew each
// time, so they can be used on both sides of a restart or a change of scene.
class FirstDaysTest : public HeroTest {
 protected:
  static TutorialInventoryHints& hints() { return *findFirst<TutorialInventoryHints>(Inactive::Include); }
  // Asks in the order listed and stops at the first hint that is active in the scene, so an
  // earlier entry wins over a later one. An empty string means that none of the five is showing.
  static std::string shownHint() {
    for (const auto& hint : {hints().takeAllHint, hints().selectItemHint, hints().useItemHint, hints().closeWindowHint,
                             hints().closePlayerWindowHint}) {
      if (hint->activeInScene()) return hint->name();
    }
    return "";
  }
  static void openBag() { windowOf(*InventoryWindow::Instance)->Show(); }
  // Selects the item through the toggle of its cell, found by the item's own collection and index,
  // so the item must still lie there. A cell of another type would throw std::bad_cast. The frame
  // lets the hints follow before the caller looks at them.
  void choose(const Item& item) {
    dynamic_cast<Corvane::Inventory::ItemCollectionSlot&>(item.itemCollection->Item(item.index)).toggle->setOn(true);
    frame();
  }

  // Returns the first node, in the quest's own order, that is active and has a text for that
  // state. Active nodes without such a text are passed over, so one running silently beside the
  // step isn't mistaken for it. An empty string means no such node; the player must already have
  // the quest, as the pointer is followed unchecked.
  static std::string step(const char* quest) {
    for (const QuestRuntime::Node& node : playerQuest(quest)->nodes) {
      if (node.state() == QuestRuntime::NodeState::Active && node.texts.find(QuestRuntime::NodeState::Active))
        return node.id;
    }
    return "";
  }

  // Both flags are set before the scene begins, so that it starts with them in place. The nine
  // seconds let the opening pass before a test goes on.
  void wakeUpInTheBunker() {
    hasStory = true;
    Stored::kFlagTutorial.set(true);
    begin("Military_bunker");
    advance(9);
  }
};

TEST_F(FirstDaysTest, OneArrowAtATimeLiesOverTheBagAndOutlastsWhoeverClearsThemInThatFrame) {
  beginWith();
  give(Heal_Bandages);
  Item& meat = give(Food_CannedMeat);
  openBag();
  hints().SetHintUseON();
  hints().SetHintClosePlayerWindowON();
  // The clearing comes last but in the same frame as the two requests, and the use hint must still
  // be there a moment later. Further down the order is turned round: there the clearing comes
  // first and the request for a cell follows it.
  hints().SetAllHintsState(false);
  advance(0.1);
  EXPECT_EQ(shownHint(), "useItemHint");
  hints().SetAllHintsState(false);
  hints().SetChoseItemHintToCell(static_cast<int>(meat.index));
  advance(0.2);
  EXPECT_EQ(shownHint(), "selectItemHint");
  // Shutting the window ends the request too: when the bag is opened again, no hint may come back
  // from before.
  windowOf(*InventoryWindow::Instance)->Hide();
  advance(0.5);
  openBag();
  frame();
  EXPECT_EQ(shownHint(), "");
}

TEST_F(FirstDaysTest, TheBandageIsTaughtFromTapToTapAndDamagedProgressBeginsAnew) {
  // This text can't be read as progress. The start is expected to put it aside under the key
  // ending in .unreadable1 and to begin the lesson from its first hint instead of failing.
  storedSettings().setText("HospitalTutorialProgressSaveKey", "<what?");
  content("quests/Lesson.json",
          R"({ "nodes": [{ "id": "BandagesUsed", "conditions": [{ "Manual": {} }], "next": [] }] })");
  beginWith(R"({ "HospitalTutorialManager": { "QuestID": "Lesson" } })");
  EXPECT_TRUE(storedSettings().has("HospitalTutorialProgressSaveKey.unreadable1"));
  giveQuest(QuestRuntime::findQuest("Lesson"));
  const Item& bandage = give(Heal_Bandages);
  openBag();
  advance(0.2);
  EXPECT_EQ(shownHint(), "selectItemHint");
  choose(bandage);
  EXPECT_EQ(shownHint(), "useItemHint");
  // He is hurt before the button is pressed, so that the bandage has something to heal. The use
  // then moves the hint on to closing the window and the count for this step to 1.
  hero().TakeDamage(5, DamageType::None, false, false, 0);
  InventoryWindow::Instance->ChooseButton();
  frame();
  EXPECT_EQ(shownHint(), "closeWindowHint");
  EXPECT_EQ(HospitalTutorialManager::Instance->hospitalTutorialProgress[HospitalTutorialStep::TutorialUse], 1);
}

TEST_F(FirstDaysTest, WhoIsAskedToUseABandageMayDoSoUnhurtAndOnce) {
  content(
      "quests/Lesson.json",
      R"({ "nodes": [{ "id": "Used", "conditions": [{ "Message": { "message": "UseItem", "parameter": "Heal_Bandages" } }], "next": [] }] })");
  beginWith("{}");
  giveQuest(QuestRuntime::findQuest("Lesson"));
  Item& bandages = give(Heal_Bandages);
  bandages.currentStackSize = 3;
  // The first press uses a bandage although he is unhurt, because the quest waits for just that
  // message. The use fulfils the step, so the second press finds nobody asking and 3 falls to 2,
  // not to 1.
  for (int presses = 0; presses < 2; ++presses) Status::Instance->pocketButtonUIMedicine->OnPocketUse();
  EXPECT_EQ(bandages.currentStackSize, 2u);
}

TEST_F(FirstDaysTest, TheArrowOverTheUseButtonGoesWithWhatLayInTheChosenCell) {
  content("quests/Lesson.json",
          R"({ "nodes": [{ "id": "BandagesUsed", "conditions": [{ "Manual": {} }], "next": [] }] })");
  beginWith(R"({ "HospitalTutorialManager": { "QuestID": "Lesson" } })");
  giveQuest(QuestRuntime::findQuest("Lesson"));
  openBag();
  // The chosen cell is emptied in two ways: the bandage is moved three cells on within the same
  // collection, or it is dropped and the question confirmed. The hint belongs to what lay in the
  // cell, so it has to vanish in both cases.
  for (const bool isThrownAway : {false, true}) {
    Item& bandage = give(Heal_Bandages);
    advance(0.2);
    choose(bandage);
    EXPECT_EQ(shownHint(), "useItemHint");
    if (isThrownAway) {
      InventoryWindow::Instance->DropButton();
      InventoryManager::instance->confirmationDialog->yesButton->tap();
    } else {
      bandage.itemCollection->SwapOrMerge(bandage.index, bandage.itemCollection, bandage.index + 3, true);
    }
    advance(0.2);
    EXPECT_EQ(shownHint(), "") << isThrownAway;
  }
}

TEST_F(FirstDaysTest, WhereTheFirstAidKitLiesIsShownWhenTheBagOpens) {
  beginWith(R"({ "TutorialArrowController": {} })");
  give(Heal_FirstAidKit);
  // The message arrives while the bag is shut, when no hint can be seen. It has to be remembered
  // until the bag opens, which is why both moments are checked.
  tellQuests(nullptr, "FirstAidTaken");
  advance(0.3);
  EXPECT_EQ(shownHint(), "");
  openBag();
  advance(0.3);
  EXPECT_EQ(shownHint(), "selectItemHint");
}

TEST_F(FirstDaysTest, InTheBunkerHeFallsOnceAndNoBlowIsHisLast) {
  wakeUpInTheBunker();
  EXPECT_EQ(hero().Health, 70);
  // From 70 a blow of 500 would go far below zero, but in the bunker health stops at 1. The same 1
  // after the restart shows two things: health was saved, and the fall that first brought him to
  // 70 didn't strike again.
  hero().TakeDamage(500, DamageType::Hit, true, false, 0);
  EXPECT_EQ(hero().Health, 1);
  restart();
  Stored::kFlagTutorial.set(true);
  begin("Military_bunker");
  advance(3);
  EXPECT_EQ(hero().Health, 1);
  EXPECT_EQ(step("Bunker_Tutorial"), "NeedBandage");
  go("Home");
  EXPECT_FALSE(hero().IsTutorial);
}

TEST_F(FirstDaysTest, WhoBandagesHimselfAtOnceHearsNoMoreOfBandagesAndIsLedToHisWeapon) {
  hasStory = true;
  Stored::kFlagTutorial.set(true);
  begin("Military_bunker");
  // Compares the label with the localised text of the line, not with a fixed sentence, so the
  // check doesn't depend on the language that is set.
  const auto saysNow = [](const char* line) {
    const std::string term = std::string("Tutorial/Tutorial/bandageMessage_") + line;
    return Status::Instance->QuestMessageText->object().find<Label>()->text() == localisation().textOrTerm(term);
  };
  ASSERT_TRUE(happensWithin(15, [&] { return saysNow("02"); }));
  QuestRuntime::send(nullptr, "UseItem", "Heal_Bandages");
  EXPECT_FALSE(happensWithin(5, [&] { return saysNow("04"); }));
  EXPECT_EQ(step("Bunker_Tutorial"), "NeedBandage") << "his weapon lies in the chest";
  // It doesn't matter which arrow leads him, so every pointer in the scene is asked. One without a
  // goal is skipped before its goal's name is read.
  const auto leadsThere = [](const PointerHandler* arrow) {
    return arrow->goal && arrow->goal->name() == "By the chest";
  };
  EXPECT_TRUE(std::ranges::any_of(findEvery<PointerHandler>(), leadsThere));
  tellQuests(nullptr, "FirstChest:Opened");
  EXPECT_EQ(step("Bunker_Tutorial"), "Radio");
}

TEST_F(FirstDaysTest, WhoHasThrownHisBandagesAwayIsNotKeptAtTheEmptyChest) {
  wakeUpInTheBunker();
  tellQuests(nullptr, "FirstChest:Opened");
  frame();
  EXPECT_EQ(step("Bunker_Tutorial"), "NeedBandage") << "he hasn't taken them yet";
  // The step needs more than the opened chest. As long as he holds the bandages he is still
  // expected to use them; once he has had them and they are gone, there is nothing left to wait
  // for and the quest moves on to the radio.
  give(Heal_Bandages);
  frame();
  EXPECT_EQ(step("Bunker_Tutorial"), "NeedBandage");
  InventoryManager::RemoveItem(Heal_Bandages, 1, false);
  frame();
  EXPECT_EQ(step("Bunker_Tutorial"), "Radio");
}

TEST_F(FirstDaysTest, WhoComesBackIntoTheBunkerFindsTheDoorAsHeHasLeftIt) {
  wakeUpInTheBunker();
  // Inactive objects are searched as well, because the open state is this object being switched
  // off. A search among active ones only would not find it then.
  const auto isDoorShut = [] { return findObject("Shut door", Inactive::Include)->activeInScene(); };
  EXPECT_TRUE(isDoorShut());
  // These two messages carry the quest past the bandage step without its being fulfilled. The
  // restart then has to bring back the door from the saved progress, since the messages aren't
  // sent again.
  tellQuests(nullptr, "MeetKadavrForKill");
  tellQuests(nullptr, "FirstKadavr:Won");
  EXPECT_EQ(step("Bunker_Tutorial"), "FindAtv") << "nobody has to bandage himself first";
  restart();
  Stored::kFlagTutorial.set(true);
  begin("Military_bunker");
  EXPECT_FALSE(isDoorShut());
}

TEST_F(FirstDaysTest, WhoHurriesPastHisFirstChestIsStillToldOfItAndDrivesHomeWithWhatLayInIt) {
  wakeUpInTheBunker();
  tellQuests(nullptr, "NPC_PLAYER_INTERACTED:Owen");
  hearOut(1);
  EXPECT_EQ(step("Bunker_Tutorial"), "NeedBandage");
  // The tutorial is ended with the chest untouched. Its contents must not be lost: the chest is
  // empty at once, and after the drive he wears the bag and has the six bandages on him.
  QuestRuntime::sendComposite(nullptr, "BunkerTutorialFinished");
  EXPECT_TRUE(findObject("First chest")->find<BoxTrigger>()->isEmpty());
  advance(1);
  talkWindow().close();
  advance(20);
  ASSERT_EQ(GameManager::GetActiveSceneName(), SceneName::Home);
  EXPECT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  EXPECT_EQ(countOnHim(Heal_Bandages), 6);
}

TEST_F(FirstDaysTest, WhoComesHomeHalfDeadIsToldOfHisBandagesUnlessHeHasEverUsedOne) {
  for (const bool hasLearned : {true, false}) {
    // Storage is wiped between the rounds, or the bandage used in the first one would still count
    // as learned in the second.
    restart([] { storedSettings().clear(); });
    wakeUpInTheBunker();
    if (hasLearned) QuestRuntime::send(nullptr, "UseItem", "Heal_Bandages");
    give(Heal_Bandages).currentStackSize = 6;
    go("Home");
    hero().TakeDamage(60, DamageType::None, false, false, 0);
    const auto isTold = [] { return isStepActive("Main_adv_SuperNewTutorialStartQuest/Wounds"); };
    EXPECT_EQ(isTold(), !hasLearned);
    // The answer has to be the same after a restart, so both what he has learned and the active
    // step are read back from what was saved. Using a real bandage then ends the step if it was
    // there.
    restart();
    begin("Home");
    EXPECT_EQ(isTold(), !hasLearned);
    InventoryManager::FindItemInventory(Heal_Bandages)->Use();
    EXPECT_FALSE(isTold());
  }
}

TEST_F(FirstDaysTest, WhoIsAheadOfTheStoryIsNotSentForWhatHeHas) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  auto& quest = *playerQuest("Main_adv_SuperNewTutorialStartQuest");
  // The waiting step is switched off by hand, so that the quest moves only through the steps the
  // test activates itself.
  quest.node("Timer")->setState(QuestRuntime::NodeState::Inactive);
  // He has the axe before the quest asks for its materials, so activating that step runs straight
  // through to clearing the house. Taking the axe away again sends him back to the axe step: what
  // he holds is checked anew, not just once.
  give(Weapons_BoneAx);
  frame();
  quest.node("FindResources")->setState(QuestRuntime::NodeState::Active);
  EXPECT_EQ(step("Main_adv_SuperNewTutorialStartQuest"), "ClearHouse");
  InventoryManager::RemoveItem(Weapons_BoneAx, 1, false);
  frame();
  EXPECT_EQ(step("Main_adv_SuperNewTutorialStartQuest"), "Axe") << "he has lost it before he came to the lianas";

  skipStoryTo("Start_Wall");
  EXPECT_EQ(step("Start_Wall"), "Trees");
  // Two stacks of 20 make 40 pieces of wood. With these in the bag the step of felling trees is
  // passed over, however he came by them.
  give(Resources_Wood).currentStackSize = 20;
  give(Resources_Wood).currentStackSize = 20;
  frame();
  EXPECT_EQ(step("Start_Wall"), "Floor") << "all his trees may have been felled";
}

// The window can also be shut without an answer.
TEST_F(FirstDaysTest, WhoDeclinesToBeShownAroundAtTheHandlebarsFindsABatAtHomeAndNobodyPoints) {
  for (const bool hasAnswered : {true, false}) {
    restart([] { storedSettings().clear(); });
    wakeUpInTheBunker();
    QuestRuntime::sendComposite(nullptr, "BunkerTutorialFinished");
    advance(1);
    EXPECT_EQ(talkWindow().buttons().size(), 2u);
    EXPECT_FALSE(LocationLoader::isChangingScene());
    // Only answer 1 declines. Closing the window leaves the guidance on, so the arrow controller
    // exists at home and the box holds no bat; after declining it is the other way round. Until he
    // does either, the scene must not change.
    hasAnswered ? talkWindow().press(1) : talkWindow().close();
    advance(20);
    ASSERT_EQ(GameManager::GetActiveSceneName(), SceneName::Home);
    const auto* box = findObject("HomeBox")->find<BoxTrigger>();
    EXPECT_EQ(box->ExistItem(static_cast<uint32_t>(Weapons_Bat)), hasAnswered);
    EXPECT_EQ(findFirst<TutorialArrowController>() == nullptr, hasAnswered);
  }
}

// The next start is on the map, and his first way from there may lead somewhere else.
TEST_F(FirstDaysTest, WhoQuitsAsTheLastOfTheOwnersFallsHasClearedTheHouse) {
  for (const std::string first : {"Home", "LevelJungleEasy"}) {
    restart([] { storedSettings().clear(); });
    hasStory = true;
    begin("Home");
    skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
    // Looks the quest up on each call, because it is used before and after a restart and a node
    // kept from before would belong to the quest of the earlier run.
    const auto nodeOf = [](const char* step) { return playerQuest("Main_adv_SuperNewTutorialStartQuest")->node(step); };
    // Puts the quest where the fight begins: both lianas count as cut, and clearing the house and
    // the owners are active. Only then do the owners come, and the test waits until exactly two
    // are there.
    for (const char* step : {"FirstLiana", "SecondLiana"}) nodeOf(step)->setState(QuestRuntime::NodeState::True);
    for (const char* step : {"ClearHouse", "Owners"}) nodeOf(step)->setState(QuestRuntime::NodeState::Active);
    hearOut(1);
    const auto owners = [] {
      auto found = findEvery<EnemyCharacterController>();
      std::erase_if(found, [](const auto* enemy) { return enemy->QuestName != "Owners"; });
      return found;
    };
    ASSERT_TRUE(happensWithin(10, [&] { return owners().size() == 2; }));
    for (EnemyCharacterController* owner : owners()) owner->TakeDamage(1000, DamageType::Hit, false, false, 0);
    // A tenth of a second is all that passes between the last blow and quitting, so whatever
    // follows the fight with a delay has not happened yet. The next visit home must complete the
    // step from what was saved.
    advance(0.1);
    restart();
    begin("MapScene");
    go(first);
    go("Home");
    hearOut(1);
    advance(3);
    EXPECT_EQ(nodeOf("ClearHouse")->state(), QuestRuntime::NodeState::True) << first;
    EXPECT_EQ(countInMail(Weapons_SmugglingPistol), 0) << "it lies in the hut";
  }
}

TEST_F(FirstDaysTest, TheOwnersHaveFilledTheirBoxesOnce) {
  hasStory = true;
  begin("Home");
  // Counts the boxes that hold such a pistol. The message is sent twice below, and the second one
  // must not fill another box, so the count stays at 1.
  const auto pistols = [] {
    return std::ranges::count_if(findEvery<BoxTrigger>(), [](const BoxTrigger* box) {
      return box->ExistItem(static_cast<uint32_t>(Weapons_SmugglingPistol));
    });
  };
  EXPECT_EQ(pistols(), 0);
  tellQuests(nullptr, "HouseWasCleared");
  tellQuests(nullptr, "HouseWasCleared");
  EXPECT_EQ(pistols(), 1);
  EXPECT_TRUE(findObject("Box_4,19_Left")->find<BoxTrigger>()->ExistItem(static_cast<uint32_t>(Resources_Rope)));
  EXPECT_EQ(countInMail(Food_CannedMeat), 0) << "it lies in the kitchen";
}

TEST_F(FirstDaysTest, WhoHasTakenUpTheOwnersBoxesGetsTheirPistolByMailAlsoLater) {
  hasStory = true;
  begin("Home");
  // The boxes are destroyed at once, so the message that follows finds none to put the pistol
  // into, and it has to come by mail instead.
  const auto takeUpBoxes = [] {
    for (BoxTrigger* box : findEvery<BoxTrigger>()) destroyNow(&box->object());
  };
  const auto pistolsInMail = [] {
    return std::ranges::count(GameSaver::storeSaver->GetMails(), static_cast<int>(Weapons_SmugglingPistol),
                              [](const auto& mail) { return mail->idItem; });
  };
  takeUpBoxes();
  tellQuests(nullptr, "HouseWasCleared");
  EXPECT_EQ(pistolsInMail(), 1);

  // An earlier version has left him without.
  GameSaver::storeSaver->ClearMails();
  // From here the pistol is owed but was never delivered: the mails are cleared and the quest
  // stands at the step after the fight. No message is sent this time, so coming home has to notice
  // the lack by itself.
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  playerQuest("Main_adv_SuperNewTutorialStartQuest")->node("LootArmor")->setState(QuestRuntime::NodeState::Active);
  go("MapScene");
  go("Home");
  // Coming home has loaded the scene again and its boxes with it, so they are taken up a second
  // time, before the delivery that follows within the next second and a half.
  takeUpBoxes();
  advance(1.5);
  EXPECT_EQ(pistolsInMail(), 1);
}

TEST_F(FirstDaysTest, WhoQuitsInTheMiddleOfALessonIsShownTheSameAgain) {
  hasStory = true;
  Stored::kFlagTutorialHome.set(true);
  begin("Home");
  // Makes the lesson the active step, quits and comes home again. The step is all that is carried
  // over, so whatever the callers then see was started from the saved progress and not by the
  // event that first led to it.
  const auto comeBackAt = [&](const char* quest, const char* lesson) {
    skipStoryTo(quest);
    playerQuest(quest)->node(lesson)->setState(QuestRuntime::NodeState::Active);
    restart();
    begin("Home");
    advance(1.5);
  };
  tellQuests(nullptr, "HouseWasCleared");
  comeBackAt("Main_adv_SuperNewTutorialStartQuest", "LootArmor");
  EXPECT_TRUE(std::ranges::any_of(findEvery<TargetHint>(),
                                  [](auto* hint) { return hint->hintTargetparticleSystem->isPlaying(); }));
  comeBackAt("Start_Wall", "Floor");
  EXPECT_TRUE(Status::Instance->BuildingTutorial->active());
  give(Furniture_Stakes);
  comeBackAt("Main_OperationCleaning", "Place");
  EXPECT_TRUE(Status::Instance->BagTutorial->active());

  // The same step as before with training switched off: the lesson must stay hidden, which shows
  // that the flag is heeded on coming back as well.
  Stored::kFlagTrainingNeed.set(false);
  comeBackAt("Start_Wall", "Floor");
  EXPECT_FALSE(Status::Instance->BuildingTutorial->active()) << "he did not want to be shown around";
}

TEST_F(FirstDaysTest, BesideTheLianasTheArrowPointsAtTheirMark) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  playerQuest("Main_adv_SuperNewTutorialStartQuest")->node("ClearHouse")->setState(QuestRuntime::NodeState::Active);
  hearOut(1);
  hero().navAgent->warp({21.5f, 0, -17.5f});
  advance(2);
  // Height is taken out before normalising, so only the direction along the ground counts. With
  // two unit vectors the dot product is the cosine of the angle between them, and 0.99 allows
  // about 8 degrees.
  const Vector3 way = (stepMarksHere().at(0).place - place()).atHeight(0).normalised();
  EXPECT_GT(dot(findFirst<ArrowToMarks>()->object().findBelow<PointerHandler>()->object().forward(), way), 0.99f);
}

TEST_F(FirstDaysTest, TheFirstStakesAreHeldOverTheirMarkAndCountOnlyThere) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_OperationCleaning");
  playerQuest("Main_OperationCleaning")->node("Place")->setState(QuestRuntime::NodeState::Active);
  // Two are given because the test places two: one away from the mark and one on it.
  give(Furniture_Stakes);
  give(Furniture_Stakes);
  advance(0.1);
  BuildingAssistant& base = *BuildingAssistant::Instance;
  base.AutoBuildFurniture(Inventory::GetBuildingBlueprint("Stakes"));
  PlayerDeeds::TappedBuild();
  // The offered cell is copied, since InitCell moves the current one away and the test needs the
  // first offer again later.
  const Cell offered = *base.currentCell;
  EXPECT_TRUE(offered.isAt(22, 10)) << offered.Key();
  // Building at 8, 8 is allowed, so the stakes do stand there, but the step remains active. Only
  // those on the offered cell complete it. If a placement is refused, the failure prints the
  // reason.
  base.InitCell(Cell(8, 8), false, false);
  ASSERT_TRUE(base.PlaceBuildingItem()) << *base.whyNotPlace();
  EXPECT_TRUE(isStepActive("Main_OperationCleaning/Place"));
  base.InitCell(offered, false, false);
  ASSERT_TRUE(base.PlaceBuildingItem()) << *base.whyNotPlace();
  EXPECT_FALSE(isStepActive("Main_OperationCleaning/Place"));
}

TEST_F(FirstDaysTest, TheDeadOfTheFirstNightLeaveHimAloneUntilHeHasHisThings) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_OperationCleaning");
  // A bag lost in another place is noted before the fight begins. It must not hold the dead back,
  // or they would wait for things that can't be picked up here.
  HeroLootManager::noteBag(SceneName::LevelJungleEasy, {}, "");
  playerQuest("Main_OperationCleaning")->node("KillAll")->setState(QuestRuntime::NodeState::Active);
  hearOut(1);
  ASSERT_TRUE(happensWithin(20, [] { return findEvery<EnemyCharacterController>().size() == 3; }))
      << "whoever has lost his things somewhere else has begun this fight without them";
  // Something has to be in his bag when he falls, so that a bag is left behind for him to fetch.
  give(Food_Bananas);
  hero().TakeDamage(9999, DamageType::None, false, false, 0);
  advance(4);
  Resurrection::wakeAtHome();
  arrive();
  // A full minute at 100 shows that the dead leave him alone while his bag still lies there. Only
  // after he has taken everything out of it may they hurt him, and then they must do so within
  // another minute.
  advance(60);
  EXPECT_EQ(GameManager::Instance->HP(), 100);
  findFirst<DroppedBag>()->object().find<TriggerBase>()->UseFromHere();
  BoxUI::Instance->TakeAll();
  EXPECT_TRUE(happensWithin(60, [] { return GameManager::Instance->HP() < 100; }));
}

TEST_F(FirstDaysTest, WhoFallsBeforeTheDeadHaveComeIsLeftAloneWithoutHisThings) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_OperationCleaning");
  give(Food_Bananas);
  hearOut(5);
  hero().TakeDamage(9999, DamageType::None, false, false, 0);
  // Here the order is reversed: he has already fallen when the fight becomes active, so the dead
  // arrive while he is without his things. They must hold back all the same, even though they
  // didn't kill him.
  advance(0.1);
  alertPlayer("Story/Night_Hint");
  playerQuest("Main_OperationCleaning")->node("KillAll")->setState(QuestRuntime::NodeState::Active);
  advance(4);
  Resurrection::wakeAtHome();
  arrive();
  hearOut(1);
  advance(30);
  EXPECT_EQ(GameManager::Instance->HP(), 100);
}

TEST_F(FirstDaysTest, OnlyANewPlayerWaitsForHisFirstAxe) {
  hasStory = true;
  begin("MapScene");
  EXPECT_TRUE(Corvane::Inventory::CanCraftAfterStoneAx());
  Stored::kFlagTutorialHome.set(true);
  EXPECT_FALSE(Corvane::Inventory::CanCraftAfterStoneAx());
  // A later quest is given while the first one at home was never finished. At the next start the
  // first counts as successful, and with it the limit on crafting that the flag had set is gone.
  giveQuest(QuestRuntime::findQuest("Start_Wall"));
  restart();
  begin("Home");
  EXPECT_TRUE(isQuestSuccessful("Main_adv_SuperNewTutorialStartQuest"));
  EXPECT_TRUE(Corvane::Inventory::CanCraftAfterStoneAx());
}

TEST_F(FirstDaysTest, AHerbBehindGlassIsPickedOnceItIsBroken) {
  beginWith(R"({ "template": "World/GlassContainer", "position": [0, 0, 1.6] })");
  auto& glass = *findFirst<BunkerGlassContainerController>();
  auto& herb = *glass.object().findBelow<BushObject>();
  advance(0.3);
  EXPECT_FALSE(herb.canInteract);
  // The glass withstands 20 in all: 19 leaves it whole and 1 more breaks it. The herb can't be
  // picked before that, and picking it is what marks the container as empty.
  glass.TakeDamage(19, DamageType::Hit, true, true, 0);
  EXPECT_FALSE(glass.isBroken);
  glass.TakeDamage(1, DamageType::Hit, true, true, 0);
  advance(2);
  ASSERT_TRUE(herb.canInteract);
  hero().Interact();
  advance(3);
  EXPECT_TRUE(glass.isEmptyContainer);
}

TEST_F(FirstDaysTest, GlassAndHerbsAreFoundAsTheyWereLeft) {
  beginWith(R"({ "template": "World/GlassContainer", "name": "Whole", "position": [-4, 0, 6] },
               { "template": "World/GlassContainer", "name": "Broken", "position": [0, 0, 6] },
               { "template": "World/GlassContainer", "name": "Empty", "position": [4, 0, 6] })");
  // Herbs are matched by place, within 1.5 of the container, and not by name. The containers stand
  // 4 apart, so these circles can't overlap and no herb is counted for two of them.
  const auto herbsIn = [](const char* name) {
    std::vector<BushObject*> herbs = findEvery<BushObject>();
    std::erase_if(herbs,
                  [&](auto* herb) { return distance(herb->GetPosition(), findObject(name)->position()) > 1.5f; });
    return herbs;
  };
  for (const char* name : {"Broken", "Empty"})
    findObject(name)->find<BaseCharacterController>()->TakeDamage(100, DamageType::Hit, true, true, 0);
  herbsIn("Empty").at(0)->PickupItem();
  // The name is kept so that the later check can tell the same herb from just any herb behind the
  // glass.
  const std::string herb = herbsIn("Whole").at(0)->object().name();
  advance(0.1);

  // The second visit reads what was saved after the first had restored it, so a state that
  // survives only one round of loading would show here.
  for (int visit = 0; visit < 2; ++visit) {
    go("Home");
    go(kBareScene);
    ASSERT_EQ(herbsIn("Whole").size(), 1u);
    EXPECT_FALSE(herbsIn("Whole")[0]->canInteract);
    EXPECT_EQ(herbsIn("Whole")[0]->object().name(), herb);
    ASSERT_EQ(herbsIn("Broken").size(), 1u);
    EXPECT_TRUE(herbsIn("Broken")[0]->canInteract);
    EXPECT_TRUE(herbsIn("Empty").empty());
  }
}

TEST_F(FirstDaysTest, TheStatisticsHearHowFarHeGetsAtHome) {
  // Keeps every event in the order it is reported, so that the last one can be looked at. It is
  // installed before the game starts, and what the start itself reports is cleared before the
  // messages are sent.
  struct Heard : Analytics {
    void report(const std::string& event, const Parameters& parameters) override {
      all.emplace_back(event, parameters);
    }
    std::vector<std::pair<std::string, Parameters>> all;
  };
  const auto provider = std::make_shared<Heard>();
  services().analytics = provider;
  beginWith();
  Locating::IsForbiddenCountry = false;
  createObject("Analytics").add<GameAnaliticsManager>();
  createObject("Home").add<TutorialHomeMessageAnalytics>();
  provider->all.clear();
  QuestRuntime::send({}, "Sergeant_ThirdMob");
  EXPECT_TRUE(provider->all.empty());
  QuestRuntime::send({}, "LianaHome");
  // Stops the test here if nothing was reported, because back() on an empty vector is undefined.
  ASSERT_FALSE(provider->all.empty());
  EXPECT_EQ(provider->all.back().first, "Home_tutorial");
  EXPECT_EQ(provider->all.back().second["Arrival-ProtectionHome"], "5CraftAxe");
}

TEST_F(FirstDaysTest, WithAFullBagTheFirstClothesArePutOnOrComeByMail) {
  beginWith();
  // The hoodie takes the place on his body and the mirrors then fill the bag until no more fit. Of
  // the two new pieces the shoes go onto his free feet, while the shirt has neither a place on him
  // nor in the bag and comes by mail.
  give(Clothes_Hoodie).Use();
  while (Inventory::CanAddItem(*ItemManager::database()->item(Resources_Mirror))) give(Resources_Mirror);
  auto& clothes = createObject("Rick's clothes").add<StartingClothes>();
  clothes.idCloths = {Clothes_TShirt, Clothes_Sneakers};
  clothes.flagWear = true;
  advance(0.1);
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Boots, 0));
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Body, 0)->Is(Clothes_Hoodie));
  const auto& mails = GameSaver::storeSaver->mails;
  ASSERT_EQ(mails.size(), 1u);
  EXPECT_EQ(ItemName(mails[0]->idItem), Clothes_TShirt);
  // A durability that is missing counts as 0 here, so it fails the check just like one that was
  // lost.
  EXPECT_GT(mails[0]->durability.value_or(0), 0) << "as worn as it was";
}

TEST_F(FirstDaysTest, MakanaSpeaksAndHasClothesForHimThoughHeQuitsOnTheLawn) {
  hasStory = true;
  // The moments lie on both sides of the end of her greeting. Quitting at 0.1, 1.2 or 2.3 seconds
  // means she speaks at the next start; at 2.5 she has already done so. In every case he wears
  // something and has no second shirt in the bag.
  for (const double secondsUntilQuit : {0.1, 1.2, 2.3, 2.5}) {
    restart([] { storedSettings().clear(); });
    begin("Home");
    skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
    auto& quest = *playerQuest("Main_adv_SuperNewTutorialStartQuest");
    quest.node("Timer")->setState(QuestRuntime::NodeState::Inactive);
    quest.node("FindHome")->setState(QuestRuntime::NodeState::Active);
    go("Home");
    tellQuests(nullptr, "Hut:Reached");
    advance(secondsUntilQuit);
    restart();
    begin("Home");
    advance(3);
    EXPECT_EQ(talkWindow().isVisible(), secondsUntilQuit < 2.4) << secondsUntilQuit;
    EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Body, 0)) << secondsUntilQuit;
    EXPECT_EQ(Inventory::GetItemCount(Clothes_TShirt, false), 0u) << secondsUntilQuit << ": one is enough";
  }
}

TEST_F(FirstDaysTest, WhoeverComesUpToHimLetsHimCloseHisBagFirst) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  go("Home");
  advance(5);
  talkWindow().close();
  advance(2);
  const auto tapBag = [] { findObject("BagButton")->find<Button>()->tap(); };
  const auto openRack = [] { findObject("WeaponStand")->find<TriggerBase>()->UseFromHere(); };
  // Two lambdas have different types, so both are wrapped in std::function to fit into one list.
  // The bag and the rack open their windows in different ways, and the talk must wait for either.
  for (const std::function<void()>& open : {std::function<void()>(tapBag), std::function<void()>(openRack)}) {
    open();
    advance(0.5);
    ASSERT_TRUE(MenuExit::isAnyOpen());
    QuestUtilities::ShowAllert({"<Makana>Story/Hut_Makana1"});
    advance(2);
    EXPECT_FALSE(talkWindow().isVisible());
    // The message was sent while the window was open and isn't repeated, so it must have been
    // kept: the talk appears within a second of the windows closing.
    GameManager::Instance->HideInventoryWindows(false);
    advance(1);
    EXPECT_TRUE(talkWindow().isVisible());
    talkWindow().close();
    advance(2);
  }
}

TEST_F(FirstDaysTest, TheHutIsFoundByWhoeverWalksThere) {
  hasStory = true;
  Stored::kFlagTutorialHome.set(true);
  // Storage isn't wiped between the rounds, so the second arrival goes on with the saved quest,
  // while the first starts it. Both must lead to the same step.
  for (int arrival = 0; arrival < 2; arrival++) {
    restart();
    begin("Home");
    advance(8);
    EXPECT_EQ(step("Main_adv_SuperNewTutorialStartQuest"), "FindHome");
  }
}

TEST_F(FirstDaysTest, WhoeverGoesSomewhereElseFirstIsStillMetAtHome) {
  hasStory = true;
  begin("LevelJungleEasy");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  // Twenty seconds away from home don't run the timer out, while the eight at home below are
  // enough for it.
  advance(20);
  EXPECT_EQ(step("Main_adv_SuperNewTutorialStartQuest"), "Timer");
  go("Home");
  advance(8);
  EXPECT_EQ(step("Main_adv_SuperNewTutorialStartQuest"), "FindHome");
}

// Round the lianas and up the side of the steps.
TEST_F(FirstDaysTest, NobodyGetsIntoTheHutBeforeItsLastLianaIsCut) {
  hasStory = true;
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  go("Home");
  const Vector3 steps = {19.3f, 0, -19};
  // A path can be found and still end short of its goal, so its last corner must also lie within
  // 0.4 of the steps, measured along the ground.
  const auto isOpenFrom = [&](Vector3 outside) {
    NavigationPath path;
    return navigation().findPath(outside, steps, path) && (path.corners.back() - steps).atHeight(0).length() < 0.4f;
  };
  const Vector3 sides[] = {{20.1, 0, -21.5}, {23, 0, -19}, {21.5, 0, -17}};
  // No object is called none, so the first pass checks the hut with nothing cut. The cuts add up:
  // in the second pass only the first liana is gone, in the third both are, and only then may any
  // side be open.
  for (const char* cut : {"none", "First liana", "Second liana"}) {
    if (Object* liana = findObject(cut)) {
      tellQuests(liana->find<FellingObject>(), "Tree_Fell");
      liana->setActive(false);
    }
    advance(1);
    for (const Vector3& side : sides) EXPECT_EQ(isOpenFrom(side), cut == std::string("Second liana")) << cut;
  }
}

TEST_F(FirstDaysTest, WhoQuitsInTheHutFindsHisWelcomeGiftAtTheNextStart) {
  hasStory = true;
  Stored::kFlagTutorialHome.set(true);
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  // The quest is finished by hand, and the gift is not handed out in that moment. The player may
  // quit right then, so the next start at home has to make up for it.
  playerQuest("Main_adv_SuperNewTutorialStartQuest")->setState(QuestRuntime::QuestState::Successful);
  const auto isGiven = [] { return GiftBoxPopup::GiftBoxHaveBeenTaken.exists(); };
  EXPECT_FALSE(isGiven());
  restart();
  begin("Home");
  EXPECT_TRUE(isGiven());
}

TEST_F(FirstDaysTest, WhoComesFromAnEarlierVersionInsideTheBunkerKeepsWhatHeHasFound) {
  wakeUpInTheBunker();
  give(Heal_Bandages).currentStackSize = 6;
  frame();
  restart([] {
    // The saved journal is rewritten during the restart, with 1 in place of the 2 behind the
    // active quest. The quest has to be taken up again as active, and the six bandages in the bag
    // must be left as they are.
    const std::string journal = storedSettings().getText("Save1");
    storedSettings().setText("Save1", replaced(journal, "Bunker_Tutorial;Active;2", "Bunker_Tutorial;Active;1"));
  });
  Stored::kFlagTutorial.set(true);
  begin("Military_bunker");
  EXPECT_TRUE(isQuestActive("Bunker_Tutorial"));
  EXPECT_EQ(Inventory::GetItemCount(Heal_Bandages, false), 6u);
}

}  // namespace
