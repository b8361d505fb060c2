// What side lines need is there however long he takes, and whatever he has done before.

#include <gmock/gmock.h>

#include "engine/core/calendar.h"
#include "engine/looks/model.h"
#include "engine/navigation/navigation.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/stock.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/table/disassembly.h"
#include "game/inventory/items/item_record.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/belongings.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/windows/give_supplies_dialog_ui.h"
#include "game/quests/windows/quest_dialogue_window.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/popup.h"
#include "game/world/interaction/pick_up_object.h"
#include "game/world/mechanisms/transport_trigger.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/quests/emptied_boxes.h"
#include "tests/game/quests/story_so_far.h"

namespace {

using QuestRuntime::findQuest;
using QuestRuntime::NodeState;
using QuestRuntime::QuestState;

// Plays side quests within the full story. Tests jump to a point of the story, set quest nodes by
// hand where the way there does not matter, and let time pass with liveOn.
class SideLinesTest : public HeroTest {
 protected:
  SideLinesTest() { hasStory = true; }

  static QuestsController& quests() { return *QuestsController::Instance; }

  void liveOn(double seconds) {
    // Goes on frame by frame, moves an open talk on by one step in each and refills his health, so
    // neither a waiting window nor an enemy holds up the test. A long talk needs as many frames as
    // it has steps.
    for (double waited = 0; waited < seconds; waited += kFrame) {
      talkWindow().isVisible() ? talkWindow().next() : void();
      GameManager::Instance->SaveHP(100, true);
      frame();
    }
  }
};

TEST_F(SideLinesTest, WhatHeHasTakenWithHimLiesThereNoMore) {
  begin("Home");
  const char* things[][4] = {{"Side_RealCourier", "Town_of_Masters", "Lost round", "CouriersBag"},
                             {"Main_CantDenyJaneSecond", "Smugglers_Cove_cave", "Second favour", "SecondCartonBox"}};
  for (const auto& [quest, place, spot, thing] : things) {
    // The spot is looked up even when it is inactive. Whether the thing lies there is told by a
    // model below the spot, so an empty spot does not count.
    const auto liesThere = [&] { return findObject(spot, Inactive::Include)->findBelow<Model>() != nullptr; };
    go(place);
    EXPECT_FALSE(liesThere()) << thing;
    giveQuest(findQuest(quest));
    liveOn(0.5);
    EXPECT_TRUE(liesThere()) << thing;
    // The message stands for picking the thing up.
    QuestRuntime::send(nullptr, "Found", thing);
    liveOn(0.5);
    EXPECT_FALSE(liesThere()) << thing;
    // Leaving and coming back builds the place anew, so the thing can stay away only if the quest
    // remembers that it was found.
    go(kBareScene);
    go(place);
    EXPECT_FALSE(liesThere()) << thing;
  }
}

TEST_F(SideLinesTest, TheTornPlanLiesInTheVillageForAsLongAsItIsLookedFor) {
  constexpr const char *kPlan = "Side_OperationSteelBrackets_repair2", *kVillage = "AbandonedMinersVillage";
  constexpr auto kPiece = ItemName::Resources_BlueprintSteeldoganchor;
  const auto comeBack = [&] {
    go(kBareScene);
    go(kVillage);
    liveOn(4);
  };
  begin(kVillage);
  // With the boxes emptied before the quest begins, the pieces cannot depend on a box that he has
  // yet to open.
  emptyAllBoxes();
  giveQuest(findQuest(kPlan));
  comeBack();
  // Counts the talk as held, so that the search begins without it.
  playerQuest(kPlan)->node("Ask")->setState(NodeState::True);
  liveOn(5);
  EXPECT_EQ(countWithinReach(kPiece), 2) << "he had emptied all boxes before";

  emptyAllBoxes();
  comeBack();
  EXPECT_EQ(countWithinReach(kPiece), 2) << "he has thrown them away";
  go(kBareScene);
  LocationSaver::ClearSave(SceneName::AbandonedMinersVillage);
  comeBack();
  EXPECT_EQ(countWithinReach(kPiece), 2) << "the village is new";
  // With both pieces in his bag the quest still stands at the search. It moves on to learning only
  // with the message below.
  for (int piece = 0; piece < 2; ++piece) give(kPiece);
  frame();
  EXPECT_TRUE(isNodeActive(kPlan, "FindBlueprint2"));
  giveQuest(findQuest("Larson_Collateral"));
  QuestRuntime::send(nullptr, "CloseLarsonQuest", kPlan);
  frame();
  EXPECT_TRUE(isNodeActive(kPlan, "Learn")) << "she would pay for it again and again";
  EXPECT_TRUE(isQuestActive("Larson_Collateral")) << "she has not got that yet";
  // Learning is told by a message that carries a number. One that belongs to another plan must
  // leave the step as it is; using the piece itself completes it.
  QuestRuntime::sendComposite(nullptr, "LearntBlueprint:1558");
  frame();
  EXPECT_TRUE(isNodeActive(kPlan, "Learn")) << "that was another plan";
  InventoryManager::FindItemInventory(kPiece)->Use();
  frame();
  EXPECT_TRUE(isNodeActive(kPlan, "CraftAncords"));
}

TEST_F(SideLinesTest, TheDeckhandGetsOnBoardWhicheverWayTheyCome) {
  for (const auto& [vehicle, name] : {std::pair{Transport::Boat, Corvane::Inventory::TransportTrigger::kBoat},
                                      {Transport::ATV, Corvane::Inventory::TransportTrigger::kATV}}) {
    // Each vehicle begins with empty settings, so the second round does not find the quest already
    // done.
    restart([] { openStoredSettings({}); });
    begin("Home");
    for (const auto& built : {Stored::kBoatRepaired, Stored::kATVRepaired}) built.set(1);
    quests().AddQuest(findQuest("Side_Deckhand"));
    // Puts the quest at the point where the deckhand travels along and only the landing is left.
    // The other nodes are switched off, so they cannot add to the result.
    for (auto& node : playerQuest("Side_Deckhand")->nodes)
      node.setState(node.id == "Company" || node.id == "Ashore" ? NodeState::Active : NodeState::Inactive);
    GameManager::Instance->SaveTravelTransport(vehicle, name);
    go("Adventurer");
    // Makes sure that he comes in by the vehicle. Had he simply been set down in the place, the
    // rest would prove nothing about the boat or the ATV.
    ASSERT_TRUE(Hero::IsArriving) << name;
    liveOn(8);
    legs().MoveTo(findObject("Gangway")->position(), 1);
    liveOn(20);
    EXPECT_TRUE(isQuestSuccessful("Side_Deckhand")) << name;
  }
}

TEST_F(SideLinesTest, WhoWaitsForAKitStillListensAndTakesItHoweverLate) {
  constexpr const char *kErrand = "NewMain_CraftFirstAid", *kStory = "New_Main_CacheOfTheDeadSergeant";
  const auto comeBack = [&] {
    go(kBareScene);
    go("Home");
    liveOn(1);
  };
  // Counts the people in the scene who would take the kit. None would leave the errand without an
  // end, and two would offer it twice, so the number has to be exactly one.
  const auto takers = [&] {
    return std::ranges::count_if(findEvery<StoryPerson>(), [&](const StoryPerson* person) {
      return std::ranges::count(person->wishes, std::string(kErrand) + "/Give", &StoryWish::step) > 0;
    });
  };
  begin("Home");
  skipStoryTo(kStory);
  giveQuest(findQuest(kErrand));
  playerQuest(kErrand)->node("Mend")->setState(NodeState::True);
  give(ItemName::Heal_FirstAidKit);
  comeBack();
  // Both quests want the same man at the same time. Speaking to him must move the story on, though
  // the kit is still waiting to be given.
  ASSERT_TRUE(isNodeActive(kErrand, "Give") && isNodeActive(kStory, "Rick"));
  findObject("Her patient/Rick")->find<StoryPerson>()->OnApply();
  liveOn(1);
  EXPECT_FALSE(isNodeActive(kStory, "Rick"));

  // People stand elsewhere as the story goes on, so the count is repeated at later points up to
  // the epilogue, with the kit still not handed over.
  for (const char* later : {"Main_Brackets", "Main_GeneralBattle", "Epilogue"}) {
    skipStoryTo(later);
    comeBack();
    EXPECT_EQ(takers(), 1) << later;
  }
}

TEST_F(SideLinesTest, OwenShowsWhatAnErrandNeedsOnlyWhereHeOffersNoOther) {
  begin("Home");
  skipStoryTo("Main_RobotBase2");
  GameManager::Instance->SaveLVL(46, true);
  go("Flooded_Village");
  liveOn(1);
  auto& owen = *findObject("At his bench/Owen")->find<StoryPerson>();
  // In the first round he has another errand to offer, so the window shows choices and no
  // supplies. In the second that errand is marked as done without being played, and the two change
  // places.
  for (const bool hasOther : {true, false}) {
    if (!hasOther) playerJournal()->add(findQuest("Side_OwensDrone"))->setState(QuestState::Successful);
    liveOn(1);
    owen.OnApply();
    auto& window = *findFirst<QuestDialogueWindow>();
    EXPECT_EQ(window.choices().empty(), !hasOther);
    EXPECT_EQ(window.supplies->object().active(), !hasOther);
    window.hide();
  }
}

TEST_F(SideLinesTest, WhoMendsTheATVBeforeHeFindsItsNoteIsDoneAndMayImproveIt) {
  begin("Home");
  skipStoryTo("Main_Smelter");
  // The flag is set before the quest is given, so no change comes while it runs. The quest has to
  // look at the present state when it begins.
  Stored::kHasATV.set(true);
  giveQuest(findQuest("Side_ATV"));
  liveOn(1);
  EXPECT_TRUE(isQuestSuccessful("Side_ATV"));
  EXPECT_TRUE(isQuestActive("Optional_ATVUpgrade"));
}

TEST_F(SideLinesTest, SleepersWhoWereWokenStayAwakeUntilHeComesBack) {
  constexpr const char* kErrand = "Side_HeavySleepers";
  const auto use = [this](const char* thing) {
    findObject(thing)->find<InteractionObject>()->ApplyInteraction();
    liveOn(4);
  };
  // Arriving and speaking to the wife is what gives the errand.
  const auto comeBack = [&] {
    go("SpaceShip");
    liveOn(1);
    use("Wife who is awake");
  };
  begin("Home");
  skipStoryTo("Main_StationGuide");
  comeBack();
  for (const char* snoring : {"Snoring", "Louder snoring", "Whistling"}) use(snoring);
  ASSERT_TRUE(isQuestSuccessful(kErrand));
  // Speaking to her again within the same visit must not begin the errand anew, as the sleepers
  // are still awake. Only a new visit brings it back.
  use("Wife who is awake");
  EXPECT_FALSE(isQuestActive(kErrand)) << "there is nobody left to wake";
  go("Home");
  comeBack();
  EXPECT_TRUE(isQuestActive(kErrand));
}

TEST_F(SideLinesTest, WhatAQuestHasCountedIsNotThereAgainUntilHeTakesItAnew) {
  struct Count {
    const char *quest, *place;
    std::vector<const char*> things;
  };
  const Count counts[] = {{"Side_Worms", "LevelJungleEasy", {"First worm", "Second worm", "Third worm"}},
                          {"Side_AgataDucks", "Flooded_Village", {"Duck1", "Duck2", "Duck3", "Duck4"}}};
  begin("Home");
  for (const auto& [id, place, things] : counts) {
    SCOPED_TRACE(id);
    // Counts the things that can be found in the scene now. For the worms the results run 3, then
    // 2 after one is taken, 2 after a return, and 3 once the quest is taken anew.
    const auto left = [&] {
      return std::ranges::count_if(things, [](const char* name) { return findObject(name) != nullptr; });
    };
    giveQuest(findQuest(id));
    go(place);
    liveOn(1);
    const auto all = std::ssize(things);
    EXPECT_EQ(left(), all);
    findObject(things[0])->find<InteractionObject>()->ApplyInteraction();
    liveOn(3);
    // News of some other quest makes those who listen for changes look again, and the thing
    // already taken must not reappear through that.
    QuestRuntime::sendComposite(nullptr, std::string(QuestRuntime::kStateChanged) + ":Another:Active");
    EXPECT_EQ(left(), all - 1);
    go("Home");
    go(place);
    EXPECT_EQ(left(), all - 1);
    go("Home");
    // Giving the quest up and starting it again must also forget what was counted, or too few
    // things would be left to finish it.
    playerJournal()->abandon(playerQuest(id));
    playerJournal()->restart(findQuest(id));
    go(place);
    EXPECT_EQ(left(), all);
    go("Home");
  }
}

// After a death he wakes at home, and whoever has quit there goes on from the map.
TEST_F(SideLinesTest, WhoDiesOrQuitsOverJanesCartonHasLeftThePlaceToo) {
  // The round without quitting goes home directly, as after a death. The other restarts the game
  // and begins on the map. Either way he is out of the place, and the quest has to notice this
  // although he did not walk out.
  for (const bool quits : {false, true}) {
    // Clears the settings, so the second round does not go on with the quest that the first has
    // finished.
    restart([] { storedSettings().clear(); });
    begin("Home");
    GameManager::Instance->SaveLVL(30, true);
    quests().SpawnLocationEvent("Event_CantDenyJane");
    go("Event_AidFromAbove");
    playerQuest("Event_CantDenyJane")->node("Leave")->setState(QuestRuntime::NodeState::Active);
    hearOut(1);
    if (quits) restart();
    quits ? begin("MapScene") : go("Home");
    EXPECT_TRUE(happensWithin(5, [] { return isQuestSuccessful("Event_CantDenyJane"); })) << quits;
  }
}

TEST_F(SideLinesTest, WhatAnEventHasOpenedStaysOpenWhenItsTimeIsUp) {
  begin("Home");
  skipStoryTo("Main_adv_Island_Alchemy_1");
  GameManager::Instance->SaveLVL(30, true);
  quests().SpawnLocationEvent("Event_CantDenyJane");
  playerQuest("Event_CantDenyJane")->setState(QuestState::Successful);
  liveOn(1);
  // Moves the clock on by an hour, past the end of the event, and the check then resets it. Its
  // state falls back from successful to waiting, so a later quest that asked for this state would
  // close again.
  time().setWall(time().wall() + std::chrono::hours(1));
  quests().CheckScenesActivity();
  EXPECT_EQ(playerQuest("Event_CantDenyJane")->state(), QuestState::WaitingToStart);
  // The question whether an offer is open takes a quest that may be changed, while the library
  // hands out constant ones.
  auto* next = const_cast<QuestRuntime::Quest*>(findQuest("Main_CantDenyJaneSecond"));
  EXPECT_TRUE(next->offer.isOpen(*next)) << isQuestSuccessful("CantDenyJane_Favour");

  // Which holds for all: no event's own state lasts.
  for (const QuestRuntime::Quest* quest : loadAssets<QuestRuntime::Quest>("quests")) {
    for (const auto& condition : quest->offer.conditions) {
      // Gives nothing for conditions of other kinds, which are then passed over. For the rest, the
      // quest asked about must not be on the list of events, since their states are reset.
      const auto* asked = condition.as<QuestRuntime::QuestStateCondition>();
      EXPECT_FALSE(asked && std::ranges::count(quests().scenesNameEventList, asked->quest, &ScenesNameEvent::questID))
          << quest->id;
    }
  }
}

// Whoever has lost his smelter finds a load for another one in the rocks, and no sign over an empty cart.
TEST_F(SideLinesTest, TheCartOfBricksHoldsWhatHeLacksOfASmelter) {
  begin("Home");
  skipStoryTo("Main_RepairBridge");
  const auto countBricks = [] { return Inventory::GetItemCount(ItemName::Resources_Brick, false); };
  // At first he has no bricks and the cart holds all 20. Five are then taken from him, which
  // leaves 15, and the next cart must hold just 5 to bring him back to 20.
  for (const uint32_t lacking : {20, 5}) {
    go("LevelRocksEasy");
    liveOn(1);
    ASSERT_TRUE(findObject("Bricks"));
    findObject("Bricks")->find<InteractionObject>()->ApplyInteraction();
    liveOn(3);
    EXPECT_EQ(countBricks(), 20u) << "he lacked " << lacking;
    go("Home");
    // Nothing is taken after the second round. He still has his 20 on the last visit, so the cart
    // must be missing altogether.
    if (lacking == 20) Inventory::RemoveItem(ItemName::Resources_Brick, 5, false);
  }
  go("LevelRocksEasy");
  liveOn(1);
  EXPECT_FALSE(findObject("Bricks"));
}

TEST_F(SideLinesTest, JillGetsHerSampleBackOutOfHisBoxesWhereverHeIs) {
  begin("Home");
  skipStoryTo("Main_Tollman");
  for (const char* place : {"MapScene", "Home"}) {
    // Tries the first and the last of the boxes, so that a search which stops too early or misses
    // the end is noticed.
    for (const std::size_t number : {std::size_t{0}, Stock::forCrafting().boxes().size() - 1}) {
      quests().SpawnLocationEvent("Event_JillIsOnTouch");
      auto& box = *Stock::forCrafting().boxes()[number];
      box.AddItem(static_cast<uint32_t>(ItemName::Weapons_AlienShockBaton), 1, 0);
      box.ChangedBoxCollection();
      // Confirms that the baton was really there. Without this the zero further down would also
      // hold if it had never been put in.
      ASSERT_EQ(countOwned(ItemName::Weapons_AlienShockBaton), 1);
      // A copy, since the text is used after he may have left the place where the box stands.
      const std::string name = box.uniqueName();
      if (std::string("Home") != place) go(place);
      // Resetting the event ends it, and the baton must be gone at once, with no frame in between,
      // even when the box is in a place that he has left.
      playerQuest("Event_JillIsOnTouch")->setState(QuestState::WaitingToStart);
      EXPECT_EQ(countOwned(ItemName::Weapons_AlienShockBaton), 0) << place << ", " << name;
      go("Home");
    }
  }
}

TEST_F(SideLinesTest, WhoeverDiesWithNothingOfHisOwnIsSentAWeaponAllTheSame) {
  begin("Home");
  skipStoryTo("Main_MeetJill");
  // Three deaths in a row, because help that comes only the first time would leave him without a
  // weapon after the next one.
  for (const char* death : {"first", "second", "third"}) {
    go("LevelJungleEasy");
    Inventory::RemoveItem(ItemName::Heal_Bandages, 99, false);
    hero().TakeDamage(9999, DamageType::None, false, false, 0);
    advance(3);
    Resurrection::wakeAtHome();
    arrive();
    liveOn(7);
    EXPECT_GT(countOwned(ItemName::Weapons_Bat), 0) << "bare hands after the " << death;
  }
}

TEST_F(SideLinesTest, WhoeverDiesAgainAndAgainGetsNoArmouryFromIt) {
  begin("Home");
  skipStoryTo("Main_RiftGuardian");
  GameManager::Instance->SaveLVL(30, true);
  GameManager::SetDoRestartHeroAfterDeath(true);
  // Takes the place of a death by what follows from it: the parcel quest is given anew. The old
  // one is removed first, or it would still stand in the journal as begun.
  const auto die = [] {
    playerJournal()->remove("Side_Parcel");
    giveQuest(findQuest("Side_Parcel"));
  };
  // Looks for a letter that still holds the thing and passes over those with a count of zero. The
  // pointer belongs to the store, so it must not be used after the letters are cleared.
  const auto sent = [](ItemName thing) -> const DataMailItem* {
    for (const auto& mail : GameSaver::storeSaver->GetMails()) {
      if (mail->count > 0 && mail->idItem == static_cast<int>(thing)) return mail.get();
    }
    return nullptr;
  };
  // Leaves the mailbox empty, so whatever is found afterwards came with the parcel. It is cleared
  // again before the second death, but not before the ten that follow.
  GameSaver::storeSaver->ClearMails();
  die();
  EXPECT_TRUE(sent(ItemName::Heal_FirstAidKit) && sent(ItemName::Heal_Adrenaline));
  ASSERT_TRUE(sent(ItemName::Weapons_FireSword));
  // A letter without a stored durability counts as zero here. The first sword has none, while the
  // second must have more than zero.
  EXPECT_EQ(sent(ItemName::Weapons_FireSword)->durability.value_or(0), 0);

  GameSaver::storeSaver->ClearMails();
  die();
  EXPECT_FALSE(sent(ItemName::Heal_FirstAidKit) || sent(ItemName::Heal_Adrenaline));
  const auto& sword = *sent(ItemName::Weapons_FireSword);
  EXPECT_GT(sword.durability.value_or(0), 0);
  // Makes a real item from what the letter says, in order to ask what taking it apart would yield.
  // It must yield nothing, or each death would be a source of materials.
  const Corvane::Inventory::ItemRecord worn{
      .ID = sword.idItem, .amount = 1, .durability = *sword.durability, .repair = sword.repair.value_or(0)};
  EXPECT_TRUE(Corvane::Inventory::yieldsOf(*worn.create()).empty()) << "it can be taken apart";
  const int64_t bandages = countInMail(ItemName::Heal_DisinfectantBandages);
  EXPECT_GT(bandages, 0);
  // The letters add up over these deaths. Eleven parcels like the second would hold eleven times
  // its bandages, but at most three times as many may lie there, and only one sword and one
  // backpack.
  for (int deaths = 0; deaths < 10; ++deaths) die();
  EXPECT_LE(countInMail(ItemName::Heal_DisinfectantBandages), 3 * bandages);
  EXPECT_EQ(countInMail(ItemName::Weapons_FireSword), 1);
  EXPECT_EQ(countInMail(ItemName::Clothes_RegularBackpack), 1);
}

// He needs a bat on the way to his bag, and not one that breaks there, but the backpack in it is the first thing that
// he puts on there.
TEST_F(SideLinesTest, AfterADeathHisOwnBackpackWaitsInHisBagAndNoSecondOneComes) {
  begin("Home");
  skipStoryTo("Main_MeetJill");
  // One short of the greatest durability, so this bat is about to break and must not count as a
  // weapon that he has at home.
  const int worn = ItemManager::database()->item(ItemName::Weapons_Bat)->MaxDurability() - 1;
  const Ref<Stock::Box> homeBox = Stock::forCrafting().boxes().back();
  homeBox->AddItem(static_cast<uint32_t>(ItemName::Weapons_Bat), 1, worn);
  homeBox->SaveStateOnLocation();
  const auto dieInTheForest = [&] {
    go("LevelJungleEasy");
    // Gives him something to leave behind in his bag when he dies.
    Inventory::AddItem(&ItemManager::database()->item(ItemName::Resources_Bamboo)->CreateCopy());
    PlayerMainCharacterController::Instance->TakeDamage(9999, DamageType::None, false, false, 0);
    liveOn(3);
    Resurrection::wakeAtHome();
    arrive();
    liveOn(7);
  };
  // The first time he has no backpack, so one is sent. He has it on him at the second death, so it
  // waits in his bag and no other may come. The bat is replaced both times.
  for (const bool hadBackpack : {false, true}) {
    dieInTheForest();
    EXPECT_EQ(countOnHim(ItemName::Weapons_Bat), 1);
    EXPECT_EQ(countOnHim(ItemName::Clothes_RegularBackpack), hadBackpack ? 0 : 1);
  }

  // Of a good one that he has elsewhere he is told.
  Store::Instance->mailBoxData->NewMailItem(static_cast<int>(ItemName::Weapons_Bat), 1);
  dieInTheForest();
  // A good bat now lies in his mail, so he gets no further one and is pointed to it by the message
  // instead.
  EXPECT_EQ(countOnHim(ItemName::Weapons_Bat), 0);
  EXPECT_THAT(Status::Instance->QuestMessageText->object().find<Label>()->text(),
              testing::HasSubstr("a weapon of yours at home"));
}

constexpr const char *kHeadcount = "LocationQuest_1_Headcount", *kThereWasNone = "LocationQuest_1_ThereWasNone",
                     *kHarvest = "LocationQuest_2_Harvest", *kMopUp = "LocationQuest_7_RoutineMoppingUp",
                     *kForTheScience = "LocationQuest_8_ForTheScience";
using OfferedIn = std::pair<const char*, std::set<std::string>>;

// All that is offered in a place, done as he would.
class LocationQuestsTest : public SideLinesTest, public testing::WithParamInterface<OfferedIn> {
 protected:
  // A path may end short of its target, so finding one is not enough: its last corner must lie
  // within 3 units of the enemy. Heights are left out of this comparison.
  static bool isWithinReach(const BaseCharacterController& enemy) {
    NavigationPath way;
    const Vector3 spot = enemy.object().position();
    return navigation().findPath(place(), spot, way) && !way.corners.empty() &&
           distance(way.corners.back().atHeight(0), spot.atHeight(0)) < 3;
  }

  static void killAll() {
    // Goes through a copy, since a death may change the list while the loop is running. Entries
    // can be empty and are passed over.
    for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
      if (enemy && !enemy->isDead()) enemy->TakeDamage(9999, DamageType::None, false, false, 0);
    }
  }

  static void gatherAll() {
    // Makes room in the bag first, as a full one could not take in what is gathered. Things that
    // quests need stay with him.
    InventoryManager::RemoveAllItemsInventoryWithoutQuestItems();
    int wear = 0;
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
      if (!thing || !thing->canInteract) continue;
      // Only struck resources, bushes and things to pick up are used. Whatever else can be
      // interacted with in the place is left alone.
      auto* struck = dynamic_cast<StruckResource*>(thing.get());
      if (struck) struck->HitCount = 0;
      if (struck || dynamic_cast<BushObject*>(thing.get()) || dynamic_cast<PickUpObject*>(thing.get()))
        thing->ApplyInteraction(RequiredInstrument::None, wear);
    }
  }

  // Works for up to twelve rounds and stops early once the quest is done. The end of the quest's
  // name decides whether he gathers or kills, and the work is repeated each round because more may
  // turn up meanwhile. If the quest has a case to open, that is done as soon as its step is
  // active.
  void finish(const std::string& quest) {
    for (int seconds = 0; seconds < 12 && !isQuestSuccessful(quest); ++seconds) {
      // The world waits until he has read which reward had no room in his bag.
      for (Popup* popup : findEvery<Popup>()) popup->ClosePopup();
      quest.ends_with("Harvest") ? gatherAll() : killAll();
      liveOn(1);
      if (!isNodeActive(quest, "Open")) continue;
      findObject("Sample case")->find<InteractionObject>()->ApplyInteraction();
      liveOn(4);
    }
  }
};

TEST_P(LocationQuestsTest, WhatIsOfferedOnArrivalCanBeDoneThere) {
  const auto& [scene, expected] = GetParam();
  // A place where nothing is expected is visited six times to see that it stays so. The others get
  // up to forty visits, but the loop ends as soon as each expected quest has been done.
  const int visits = expected.empty() ? 6 : 40;
  begin("Home");
  skipStoryTo("BadSignal");
  GameManager::Instance->SaveLVL(40, true);
  std::set<std::string> done;
  std::string last;
  // Each time the place is another one, with more or less in it.
  for (int visit = 0; visit < visits && (expected.empty() || !std::ranges::includes(done, expected)); ++visit) {
    quests().DeactiveteLocationQuests();
    go(kBareScene);
    LocationSaver::ClearSave(GameManager::ConvertToSceneName(scene));
    go(scene);
    liveOn(0.1);
    const auto offered = quests().GetLocationQuests();
    if (offered.empty()) continue;
    const std::string quest = offered.front()->id;
    // Compares with the quest of the last visit that had one and stores the new one in the same
    // step. A repeat is allowed only where fewer than three quests are expected, as there is too
    // little to choose from.
    EXPECT_TRUE(quest != std::exchange(last, quest) || expected.size() < 3) << quest << " twice running";
    if (!done.insert(quest).second) continue;
    for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers) {
      // These two quests need the enemies dead. The killing here works at any distance, so an
      // enemy that a player could not get to would go unnoticed without this check.
      const bool isWanted = quest == kMopUp || quest == kThereWasNone;
      EXPECT_TRUE(!isWanted || enemy->isDead() || isWithinReach(*enemy)) << quest << ": " << enemy->object().name();
    }
    finish(quest);
    ASSERT_TRUE(isQuestSuccessful(quest)) << quest;
  }
  EXPECT_THAT(done, testing::IsSupersetOf(expected));
  // Any set contains the empty one, so the line above says nothing for a place without offers.
  // This one makes sure that nothing was offered there.
  EXPECT_EQ(done.empty(), expected.empty());
}

INSTANTIATE_TEST_SUITE_P(Places, LocationQuestsTest,
                         testing::Values(OfferedIn{"LevelJungleEasy",
                                                   {kHeadcount, kThereWasNone, kHarvest, kMopUp, kForTheScience}},
                                         OfferedIn{"Second_Isle_Behind_the_bridge", {kHeadcount, kHarvest}},
                                         OfferedIn{"Small_Cave_4_T1", {}}, OfferedIn{"Military_bunker", {kHeadcount}},
                                         OfferedIn{"Singing_Caves", {kHeadcount}}),
                         [](const auto& run) { return std::string(run.param.first); });

}  // namespace
