/*
 * Plays the story in loaded scenes and checks that quests, people, things and places agree with
 * each other. Tests mostly begin a scene, skip to a quest, force node states by hand, and let time
 * pass through advance, frame or hearOut before they look at the result. The journal, the
 * inventory and the stored values are reached through shared objects, so a step set before go
 * meets the scene as it loads, while one set afterwards tests a change under his eyes. A restart
 * followed by begin stands for a new start of the game. A few tests read only quest data or texts.
 */
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/localisation/localisation.h"
#include "engine/looks/model.h"
#include "engine/navigation/navigation.h"
#include "game/building/model/building_model.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/shared_values.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/map_marker.h"
#include "game/locations/save/location_saver.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/actions/inventory_conditions.h"
#include "game/quests/actions/place_actions.h"
#include "game/quests/belongings.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/restore_progress_main_quests.h"
#include "game/quests/story/story_objects.h"
#include "game/services/server_manager.h"
#include "game/store/store_saver.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/location_test.h"

namespace {

using QuestRuntime::Category;
using QuestRuntime::NodeState;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

using Amounts = std::map<uint32_t, int>;

// Keyed by item id, so two lists compare equal whatever their order. An item listed twice keeps
// the later amount; the amounts are not added up.
Amounts amountsOf(const std::vector<QuestUtilities::JournalItem>& things) {
  Amounts amounts;
  for (const auto& thing : things) amounts[thing.item] = thing.needed;
  return amounts;
}

// Takes either the blueprint's name or its id in decimal, so "Bone Ax" and "11101" both work.
// Nothing found gives an empty map, not an error; if several blueprints match, their items are
// merged and the later amount wins.
Amounts recipe(const std::string& nameOrId) {
  Amounts amounts;
  for (const auto* category : ItemManager::database()->craftingCategories) {
    for (const auto& blueprint : category->blueprints) {
      if (blueprint->name() != nameOrId && std::to_string(blueprint->_ID) != nameOrId) continue;
      for (const auto& [item, amount] : blueprint->requiredItems) amounts[item->ID()] = static_cast<int>(amount);
    }
  }
  return amounts;
}

// The game's own first chain.
class StoryTest : public LocationTest {
 protected:
  // Holds before any test body runs. A test that wants the places without the story has to turn it
  // off before its first begin or beginWith.
  StoryTest() { hasStory = true; }

  static QuestsController& quests() { return *QuestsController::Instance; }

  // Dead enemies may still be found in the scene, so they are left out here; the number is that of
  // the living ones whose QuestName equals the given one.
  static int fighting(const char* fight) {
    return std::ranges::count_if(findEvery<EnemyCharacterController>(),
                                 [&](auto* enemy) { return enemy->QuestName == fight && !enemy->isDead(); });
  }
};

TEST_F(StoryTest, EachQuestLeadsToTheNextAndItsRewardsOpenThePlaceOfThatOne) {
  const std::map<std::string, SceneName> places = {{"Main_FirstTrip", SceneName::LevelJungleEasy},
                                                   {"Main_Camp", SceneName::Flooded_Village},
                                                   {"Main_Prospector", SceneName::LevelRocksEasy},
                                                   {"Main_Brackets", SceneName::AbandonedMinersVillage},
                                                   {"Main_Tollman", SceneName::Final_boss_fight_on_the_bridge},
                                                   {"Main_adv_Crossing", SceneName::Second_Isle_Behind_the_bridge},
                                                   {"Main_SecondIsland", SceneName::Stone_Quarry},
                                                   {"Main_Sergeant", SceneName::Nameless_cave},
                                                   {"Main_Cove", SceneName::Second_Isle_Smugglers_bay},
                                                   {"Main_Hospital", SceneName::GhostTownHospital}};
  begin("Home");
  std::size_t played = 0;
  // The main quest is asked for afresh in each round, and null ends the loop, which also happens
  // when the epilogue alone is left. The counter rises only after a full round, so it holds the
  // number of quests completed.
  for (; Quest* quest = mainQuest(); ++played) {
    SCOPED_TRACE(quest->id);
    // Checked before any node of this quest is touched, so the level must come from what the
    // quests before it have paid.
    if (places.contains(quest->id)) {
      EXPECT_GE(GameManager::Instance->LVL(), GlobalSettingsLocations::settingOf(places.at(quest->id))->minLVL);
    }
    if (quest->id == "Main_Smelter") {
      EXPECT_GE(GameManager::Instance->LVL(), InventoryManager::GetBuildingBlueprint("Melting Plant")->accessLevel);
    }
    // The state is read when the loop reaches a node, so a follower woken by an earlier node is
    // played in the same pass. A node woken behind the loop is not visited again, which is why the
    // nodes have to stand in playing order.
    for (QuestRuntime::Node& node : quest->nodes) {
      // Steps with a manual condition in front are not forced, so the quest must be able to
      // succeed without that. The state is tested first, so only active nodes need to have a
      // condition for front().
      if (node.state() != NodeState::Active || node.conditions.front().as<QuestRuntime::ManualCondition>()) continue;
      if (!node.ends && node.followers().empty()) continue;  // beside the road
      EXPECT_FALSE(quest->contents(Category::Hud).empty()) << "no next step at " << node.id;
      node.setState(NodeState::True);
    }
    // Has to stop the test: a quest that is still active would be handed out by mainQuest again,
    // and the loop might never end.
    ASSERT_EQ(quest->state(), QuestState::Successful);
    advance(0.05);
  }
  // A chain that breaks off early also leaves the loop with null, so only this count tells a
  // finished story from a broken one.
  EXPECT_EQ(played, quests().startingQuestsNewHomeList.size() + quests().mainQuestsList.size());
}

TEST_F(StoryTest, WhoSitsAtHisTableStandsNowhereElseAtHome) {
  begin("Home");
  QuestRuntime::Journal& journal = *quests().questJournal;
  // Removing comes first, so that a quest already in the journal, in whatever state, gives way to
  // a fresh one that is then set successful.
  const auto settle = [&](const char* quest) {
    journal.remove(quest);
    journal.add(QuestRuntime::findQuest(quest))->setState(QuestState::Successful, QuestRuntime::Inform::No);
  };
  for (const char* evening : {"Main_GeneralBattle", "Epilogue"}) {
    SCOPED_TRACE(evening);
    skipStoryTo(evening);
    // The skip may leave the evening's quest out of the journal; it is added only then, so that it
    // is not there twice.
    if (!journal.quest(evening)) quests().AddQuest(QuestRuntime::findQuest(evening));
    for (const char* whoCameHome : {"Side_Danger2", "Side_Danger4", "Side_MarinaBunker"}) settle(whoCameHome);
    go("Home");

    std::map<std::string, int> people;
    for (const Animator* animator : findEvery<Animator>()) {
      const auto* model = animator->object().find<Model>();
      // The part of the look before the first underscore names the person: "owen_a" and "owen_b"
      // would both count as "owen", making two. A look with no underscore is taken whole.
      if (model) ++people[model->look.substr(0, model->look.find('_'))];
    }
    // Asking the map for somebody who was not seen gives 0, so an absent guest fails just as a
    // doubled one does. Kealoha alone may be absent.
    for (const char* guest : {"vavo", "makana", "jill", "owen", "dog"}) EXPECT_EQ(people[guest], 1) << guest;
    EXPECT_LE(people["kealoha"], 1);
  }
}

// Each place tells of his arrival only once.
TEST_F(StoryTest, WhoIsThereAlreadyNeedNotLeaveAndComeBack) {
  begin("LevelRocksMedium");
  advance(1.5);  // the place has told of his arrival
  skipStoryTo("Main_Hunters3");
  mainQuest()->setState(QuestState::Successful);
  // He has not entered the place again since the quest before ended, so the step can be active
  // only if it takes into account that he is there already.
  EXPECT_TRUE(isNodeActive("Main_Hunters4", "FindShults"));
}

TEST_F(StoryTest, WhoIsStillBehindBarsDoesNotWalkBesideHim) {
  begin("Home");
  skipStoryTo("Main_SalvationOfLarson");
  mainQuest()->node("OpenCage")->setState(NodeState::True);
  // The locked round has to come first, because the message that sets Larson free is not taken
  // back. Both rounds enter the town anew, so following is judged from a fresh arrival.
  for (const bool isFree : {false, true}) {
    if (isFree) QuestRuntime::sendComposite(nullptr, "Larson:StartFollow");
    go("Second_Isle_Ghost_town");
    hearOut();
    advance(2);
    EXPECT_EQ(findFirst<FollowerCharacterController>() != nullptr, isFree);
  }
}

// Also for whoever has been away between the two cages.
TEST_F(StoryTest, TheCaptivesWaitForEachOtherBehindTheTruck) {
  begin("LevelRocksMedium");
  skipStoryTo("Main_Hunters3");
  // Plays the nodes in list order and stops before the named one, which keeps its state. With
  // "OpenThirdCage" everything listed before it is done and the third cage is still to be opened.
  // A name that is not in the quest would set every node.
  const auto openCage = [](const char* step) {
    for (QuestRuntime::Node& node : mainQuest()->nodes) {
      if (node.id == step) return;
      node.setState(NodeState::True);
    }
  };
  // Switched-off cages are searched too, and the result is looked up on each call, since going to
  // another scene and back may leave an older pointer without its object.
  const auto runner = [](const std::string& cage) { return findObject(cage, Inactive::Include)->child("Let out"); };
  openCage("OpenThirdCage");
  for (const bool hasBeenAway : {false, true}) {
    // The second round leaves and returns before it waits, so the captive must reach the truck, or
    // be put there, without the cage being opened again.
    if (hasBeenAway) go("Home"), go("LevelRocksMedium");
    hearOut();
    advance(14);
    EXPECT_TRUE(runner("Second cage")->activeInScene());
    EXPECT_LT(distance(runner("Second cage")->position(), findObject("Behind the truck")->position()), 1.5f);
  }
  // Only this message releases the pair. Both must then be gone from the scene, though their
  // objects can still be found, so activity is what is tested.
  QuestRuntime::sendComposite(nullptr, "HuntersThirdQuests:OpenedThird");
  hearOut();
  advance(30);
  EXPECT_FALSE(runner("Second cage")->activeInScene());
  EXPECT_FALSE(runner("Third cage")->activeInScene());
}

// Two quests may want the same man at the same time, each somewhere else.
TEST_F(StoryTest, WhoIsSpokenToForOneQuestDoesNotAnswerForAnother) {
  begin("Home");
  // Each row holds the scene, the person, the main quest to skip to, the other quest and the
  // waiting step. In the first two rows the step belongs to the main quest, in the last two to the
  // other one.
  const std::tuple<const char*, const char*, const char*, const char*, const char*> talks[] = {
      {"Home", "Stranger", "Main_Lost", "Optional_Captive2", "Main_Lost/FindFifthNpc"},
      {"Flooded_Village", "Billy", "Main_Blockade", "Side_Kayle", "Main_Blockade/Volunteers"},
      {"Home", "Kayle", "Main_GeneralBattle", "Side_Kayle", "Side_Kayle/Kayle"},
      {"Home", "Tolik", "Main_GeneralBattle", "Main_StompOfHippos", "Main_StompOfHippos/Tower"}};
  for (const auto& [scene, person, quest, sideQuest, step] : talks) {
    skipStoryTo(quest);
    quests().AddQuest(QuestRuntime::findQuest(sideQuest));
    // The step is written as quest and node: "Main_Lost/FindFifthNpc" has its slash at index 9,
    // which gives "Main_Lost" and "FindFifthNpc". It is made active before the scene is entered,
    // so both quests want him when he is met.
    const std::string_view waits = step;
    const auto slash = waits.find('/');
    playerQuest(waits.substr(0, slash))->node(waits.substr(slash + 1))->setState(NodeState::Active);
    go(scene);
    hearOut();
    findObject(person)->find<InteractionObject>()->ApplyInteraction();
    // One talk must not use up the waiting step: it has to be active still after he has been
    // spoken to.
    EXPECT_TRUE(isStepActive(step)) << person;
  }
}

TEST_F(StoryTest, WhoeverHasHadHisSayStaysUntilTheSurvivorHasLeft) {
  begin("Home");
  // The last entry is the step that the talk has to complete. Where it is null, as for Buller, the
  // talk offers the quest instead, so the quest is added after the talk and no node is checked.
  const std::tuple<const char*, const char*, const char*, const char*, const char*> talks[] = {
      {"LevelRocksMedium", "Buller", "Main_Hunters3", "Side_ContainerOfDoom", nullptr},
      {"CaveEntrance2", "Laborant", "Main_Hunters3", "Side_ContainerOfDoom", "FoundKey1"},
      {"Abandoned_mine", "Larson", "Main_InstituteJob", "Main_InstituteJob", "LarsonOpenedDoor"},
      {"Nameless_cave", "By the daylight/Jessica", "Main_Consequences", "Main_Consequences", "JessicaLastDialogue"},
      {"Town_of_Masters", "Osbert on his round", "Main_Hunters2", "Side_NightWatch", "Report"},
      {"Abandoned_observer_station", "Guide who stays outside", "Main_StationGuide", "Main_StationGuide", "Goodbye"}};
  for (const auto& [scene, person, chapter, quest, step] : talks) {
    SCOPED_TRACE(person);
    skipStoryTo(chapter);
    if (step) {
      quests().AddQuest(QuestRuntime::findQuest(quest));
      playerQuest(quest)->node(step)->setState(NodeState::Active);
    }
    go(scene);
    hearOut();
    // Kept from before the talk, so the last check asks about this very object and not about a
    // second one of the same name.
    const Object* speaker = findObject(person);
    speaker->findBelow<InteractionObject>()->ApplyInteraction();
    if (!step) quests().AddQuest(QuestRuntime::findQuest(quest));  // he has offered it
    hearOut(0.5);
    EXPECT_TRUE(!step || playerQuest(quest)->node(step)->state() == NodeState::True);
    EXPECT_TRUE(speaker->activeInScene());
  }
}

TEST_F(StoryTest, NoMarkStandsOverWhoeverWaitsForWhatHeHasNot) {
  using enum ItemName;
  begin("Home");
  // Each row holds the scene, the quest, the step for getting the thing, the step of the person
  // who waits for it, the thing and how many he needs.
  const std::tuple<const char*, const char*, const char*, const char*, ItemName, int> waits[] = {
      {"Flooded_Village", "Main_Camp", "Planks", "Owen", Resources_WoodPlank, 6},
      {"Home", "Main_adv_SuperNewTutorialStartQuest", "Axe", "ClearHouse", Weapons_BoneAx, 1},
      {"Event_DroneHunt", "Event_JillIsOnTouch", "Search", "Return", Weapons_AlienShockBaton, 1},
      {"Home", "Event_BiogelForVavo", "Search", "Home", Heal_BiogelObservers, 1}};
  for (const auto& [scene, quest, lack, wait, thing, amount] : waits) {
    SCOPED_TRACE(quest);
    // Only main quests lie on the chain that can be skipped along; the events are simply added
    // below.
    if (std::string_view(quest).starts_with("Main")) skipStoryTo(quest);
    go(scene);
    quests().AddQuest(QuestRuntime::findQuest(quest));
    // Both steps are active throughout, so nothing but the inventory can account for the mark
    // coming and going.
    for (const char* step : {lack, wait}) playerQuest(quest)->node(step)->setState(NodeState::Active);
    hearOut();
    const std::string step = std::string(quest) + "/" + wait;
    // A mark counts only if it has the quest sprite and hangs below a gate that lists this very
    // step, for example "Main_Camp/Owen". Marks for other steps in the same scene are thus left
    // out.
    const auto isMarked = [&] {
      return std::ranges::any_of(findEvery<MapMarker>(), [&](const MapMarker* sign) {
        const auto* gate = sign->object().findAbove<StoryGate>();
        return sign->markerSprite == "quest_mark" && gate && std::ranges::count(gate->during, step);
      });
    };
    EXPECT_FALSE(isMarked());
    for (int held = 0; held < amount; ++held) InventoryManager::AddItem(thing);
    frame();
    EXPECT_TRUE(isMarked());
    // One piece less is enough: of the 6 planks 5 are left, which is below the need, so the mark
    // has to go. For the rows with an amount of 1 nothing is left.
    InventoryManager::RemoveItem(thing, 1, false);
    frame();
    EXPECT_FALSE(isMarked()) << "he has lost it again";
  }
}

TEST_F(StoryTest, TheWashingLineHasAShirtForWhoeverHasNone) {
  constexpr ItemName kShirt = ItemName::Clothes_TShirt;
  begin("GRA_Outposts");
  skipStoryTo("Main_Disguise");
  hearOut();
  const auto search = [this] {
    findObject("T-shirt")->find<InteractionObject>()->ApplyInteraction();
    advance(2);  // it takes a moment
    // His mail is counted as well, so a shirt that was sent there instead of to him is not
    // overlooked.
    return countOnHim(kShirt) + countInMail(kShirt);
  };
  EXPECT_EQ(search(), 1);
  // The second search must add nothing while he has a shirt, so the sum stays at 1. After the
  // removal it is 0, and the next search has to bring it back to 1.
  EXPECT_EQ(search(), 1);
  InventoryManager::RemoveItem(kShirt, 1, false);
  EXPECT_EQ(search(), 1);
}

// A quest brings somebody once, and again whenever the survivor returns or the game is started again.
TEST_F(StoryTest, WhoeverAQuestBringsIsThereAgainAfterAnAbsence) {
  std::size_t people = 0;
  for (const Quest* quest : loadAssets<Quest>("quests")) {
    std::set<std::string> brought, broughtAgain;
    for (const QuestRuntime::Node& node : quest->nodes) {
      for (const auto& [state, actions] : node.actions) {
        for (const auto& action : actions) {
          const auto* brings = action.as<InstantiateResourceNpcQuestAction>();
          // Sorted by whether the node repeats: one that does not brings its person a single time,
          // one that does can bring the same person again.
          if (brings) (node.repeat ? broughtAgain : brought).insert(brings->follower.npc_ID);
        }
      }
    }
    people += broughtAgain.size();
    // Whoever is brought once must also be brought by a repeating node of the same quest; others
    // may be brought by repeating nodes alone. So {a} against {a, b} passes, and {a, b} against
    // {a} fails.
    EXPECT_THAT(broughtAgain, testing::IsSupersetOf(brought)) << quest->id;
  }
  // Keeps the test from passing on nothing, should the quests not load or the actions no longer be
  // recognised. Somebody brought by two quests counts twice.
  EXPECT_GT(people, 10u);
}

TEST_F(StoryTest, WhoFightsForTheHouseStaysWhenTheGameIsStartedAgain) {
  begin("Home");
  skipStoryTo("Main_GeneralBattle");
  const auto fighters = [] { return findEvery<FollowerCharacterController>().size(); };
  mainQuest()->node("Home I")->setState(NodeState::Inactive);
  mainQuest()->node("Meeting")->setState(NodeState::True);
  EXPECT_EQ(fighters(), 5u);
  restart();
  begin("Home");
  advance(0.5);
  // The exact number matters: fewer means that somebody was lost in the restart, more that the
  // quest has brought people who had been restored already.
  EXPECT_EQ(fighters(), 5u);
}

TEST_F(StoryTest, WhoeverTheOperatorsSendAheadIsPaidForNothingOnTheWay) {
  begin("Home");
  auto& server = createObject("Server").add<Corvane::Server::ServerManager>();
  // The server object is made by the test and must be in Instance, with its quest named, before
  // the request is confirmed.
  Corvane::Server::ServerManager::Instance = &server;
  server.mainQuest = "Main_SaveOurSouls";
  const auto mails = [] { return GameSaver::storeSaver->GetMails().size(); };
  // Compared with the number beforehand, since mails may be there already when the game begins.
  const auto before = mails();
  findFirst<RestoreProgressMainQuests>()->RequestConfirmed();
  advance(3);
  EXPECT_THAT(runningQuests("Main"), testing::ElementsAre("Main_SaveOurSouls"));
  // The quests passed over must give neither levels nor mail, yet what they changed in the world
  // has to hold, as the repaired bridge shows.
  EXPECT_EQ(GameManager::Instance->LVL(), 1);
  EXPECT_EQ(mails(), before);
  EXPECT_EQ(Stored::kBridgeRepaired.get(), 1) << "he has crossed it";
}

TEST_F(StoryTest, TheRaidersOnlyPutOffWhatHomeHasForHim) {
  begin("MapScene");
  skipStoryTo("Main_Smelter");
  // Taken out of the journal so that home has to give it again, which is the offer the raiders are
  // to delay.
  quests().questJournal->remove("Main_Smelter");
  RaiderEventSystem::RaiderEventManager::Instance->minLvlForStart = 0;
  go("Home");
  advance(3);
  ASSERT_TRUE(talkWindow().isVisible());
  EXPECT_FALSE(mainQuest());
  tellQuests(nullptr, "RaiderEventMsg:DenialRaidsOffer");
  // Several windows may follow one another, so each is closed and the next gets a second to
  // appear.
  for (int tries = 0; tries < 10; ++tries) {
    talkWindow().close();
    advance(1);
  }
  ASSERT_TRUE(mainQuest());
  EXPECT_EQ(mainQuest()->id, "Main_Smelter");
}

TEST_F(StoryTest, AGateOpensForAllButThoseWhomAScriptLetsIn) {
  beginWith(R"({ "name": "Gate", "StoryGate": { "during": ["Main_Camp"] },
                 "children": [{ "name": "Guest" }, { "name": "Later guest", "active": false }] })");
  const Object& gate = findEvery<StoryGate>().front()->object();
  EXPECT_FALSE(gate.child("Guest")->active());
  skipStoryTo("Main_Camp");
  EXPECT_TRUE(gate.child("Guest")->active());
  // Opening the gate does not switch on a child that was inactive from the beginning; that is left
  // to a script.
  EXPECT_FALSE(gate.child("Later guest")->active());
  gate.child("Guest")->setActive(false);
  // An unrelated quest changes the journal while the gate stays open. The gate must not take this
  // for a new opening and switch the guest on again.
  giveQuest(QuestRuntime::findQuest("Side_Census"));
  EXPECT_FALSE(gate.child("Guest")->active()) << "whom a script has sent away, no other quest calls back";
}

TEST_F(StoryTest, WhatHeHasPutIntoRicksBoatOutlastsTheFirstQuest) {
  begin("Home");
  skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
  go("Home");
  auto& boat = *findObject("Rick's boat")->find<ContainerObject>();
  boat.markAsSearched();
  boat.boxTrigger->AddItem(static_cast<uint32_t>(ItemName::Resources_Rope), 5, 0);
  // Written out before the quest ends, so the rope is in the save that the restart reads.
  boat.Save();
  mainQuest()->setState(QuestState::Successful);
  frame();
  EXPECT_TRUE(findObject("Rick's boat"));
  restart();
  begin("Home");
  // Looked up anew because the restart has replaced the scene; the reference taken before it must
  // not be used here.
  const Object* left = findObject("Rick's boat");
  ASSERT_TRUE(left);
  EXPECT_TRUE(left->find<BoxTrigger>()->ExistItem(static_cast<uint32_t>(ItemName::Resources_Rope)));
}

TEST_F(StoryTest, StepsNameWhatTheRecipesReallyTake) {
  beginWith();
  const std::array<const char*, 2> steps[] = {{"Story/Axe_Gather", "Bone Ax"},
                                              {"Story/Bench_Make", "Carpentry Workbench"},
                                              {"Story/Rocks_Pick", "Bone Hammer"},
                                              {"Story/Smelter_Bench", "Stone Workbench"},
                                              {"Story/Smelter_Make", "Melting Plant"},
                                              {"Story/Water_Make", "Water Collector"},
                                              {"Story/Gone_Workbench", "Carpentry Workbench"},
                                              {"Story/Gone_Campfire", "Bonfire"}};
  for (const auto& [term, name] : steps) {
    for (const char* language : {"English", "Русский"}) {
      // The items are read out of the text itself, so a changed recipe needs a change in both
      // languages. The term has to exist in each, since the result is dereferenced.
      const auto named = QuestUtilities::GetQuestItemsListToDisplayInJournal(*localisation().find(term, language));
      EXPECT_EQ(amountsOf(named), recipe(name)) << term << " in " << language;
    }
  }
}

// Otherwise he makes anew what lies in his boxes.
TEST_F(StoryTest, AStepAtHomeForWhichOnlyHisBagCountsSaysSo) {
  begin("Home");
  int steps = 0;
  for (const QuestRuntime::Database* database : QuestRuntime::allDatabases()) {
    for (const Quest* quest : database->quests) {
      for (const QuestRuntime::Node& node : quest->nodes) {
        const auto* shown = node.texts.find(NodeState::Active);
        // Null if the step has no text while active, or if that text has no body for the tracker;
        // such a step is skipped below.
        const auto* words = shown ? QuestRuntime::first<QuestRuntime::BodyContent>(shown->hud) : nullptr;
        const auto countsBag = [](const auto& condition) { return condition.template as<ItemCondition>(); };
        if (node.at != "Home" || !words || std::ranges::none_of(node.conditions, countsBag)) continue;
        // The raw text still has its placeholders, so this finds the steps that show a count of
        // something in the inventory.
        if (words->text.raw().find("{InventoryItemCount_") == std::string::npos) continue;
        ++steps;
        EXPECT_THAT(words->text.raw(), testing::HasSubstr("your bag")) << quest->id << "/" << node.id;
      }
    }
  }
  EXPECT_GT(steps, 0);
}

TEST_F(StoryTest, TheJournalAsksOnlyForWhatTheBridgeStillLacks) {
  using enum ItemName;
  beginWith();
  skipStoryTo("Main_RepairBridge");
  // Without this the needs of the three benches would be mixed with those of the bridge, and the
  // list could not equal one recipe.
  for (const char* bench : {"Workbench", "Smelter", "Campfire"})
    mainQuest()->node(bench)->setState(NodeState::Inactive);
  Amounts lacking = recipe("11101");
  EXPECT_EQ(amountsOf(QuestUtilities::thingsNeededFor(*mainQuest())), lacking);

  QuestRuntime::send(&quests(), "BuiltIn", "Resources_Wood", 15);
  QuestRuntime::send(&quests(), "BuiltIn", "Resources_Rope", 10);
  // What has been delivered is taken off: 15 wood leave 5 of the 20 in the recipe, and 10 rope
  // cover the need for rope. What is covered must vanish from the list, not stay with 0.
  lacking[static_cast<uint32_t>(Resources_Wood)] = 5;
  lacking.erase(static_cast<uint32_t>(Resources_Rope));
  EXPECT_EQ(amountsOf(QuestUtilities::thingsNeededFor(*mainQuest())), lacking);
}

TEST_F(StoryTest, WhoDiesInTheBunkerGoesOnAtHome) {
  // Set before the scene begins, as it is what puts him into the tutorial; waking at home has to
  // clear it again.
  Stored::kFlagTutorial.set(true);
  begin("Military_bunker");
  hearOut();
  ASSERT_EQ(mainQuest()->id, "Bunker_Tutorial");
  InventoryManager::AddItem(ItemName::Heal_Bandages);
  GameManager::Instance->SaveHP(0, true);
  advance(2);
  Resurrection::wakeAtHome();
  arrive();
  EXPECT_FALSE(Stored::kFlagTutorial.get());
  EXPECT_FALSE(QuestUtilities::IsQuestActive("Event_ReturnItems")) << "he is sent where he can't go";
  EXPECT_EQ(mainQuest()->id, "Main_adv_SuperNewTutorialStartQuest");
}

TEST_F(StoryTest, ATalkDoesNotHoldUpTheWayOut) {
  begin("Home");
  QuestUtilities::ShowAllert({"<Owen>Story/Stash_Offer2"});
  advance(1);
  // Without an open talk the check on the time scale would prove nothing. After the change of
  // scene it has to be 1, so that no pause is carried along.
  ASSERT_TRUE(QuestsController::IsQuestsUIActive());
  go("Flooded_Village");
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(StoryTest, AFightIsThereOnceWhateverBecomesOfItsPlace) {
  // A post that is its own spawn point, with one wave of one enemy, so any number above 1 means a
  // repeated fight. Its "QuestName" is what fighting compares with.
  constexpr const char* kPlace =
      R"({ "name": "Post", "position": [25, 0, 25], "StoryFight": { "step": "Main_Tollman/Fight",
    "QuestName": "Toll", "reach": 50, "hunting": false, "SpawnPoints": ["Post"],
    "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/story/Tollman", "Count": 1 }] }] } })";
  // Comes back after a restart in two ways: with the place as saved, or with its save cleared
  // while he is elsewhere, so that the place is new though the quest is under way.
  const auto comeBack = [&](bool isRenewed) {
    restart();
    beginWith(kPlace);
    if (isRenewed) {
      go("Flooded_Village");
      LocationSaver::ClearSave(SceneName::Clean_scene);
      go(kBareScene);
    }
    advance(2);
  };
  beginWith(kPlace);
  advance(2);
  EXPECT_EQ(fighting("Toll"), 0);
  quests().AddQuest(QuestRuntime::findQuest("Main_Tollman"));
  hearOut();
  QuestRuntime::send(nullptr, "Toll", "Met");
  advance(2);
  EXPECT_EQ(fighting("Toll"), 1);
  for (const bool isRenewed : {true, false}) {
    comeBack(isRenewed);
    EXPECT_EQ(fighting("Toll"), 1) << isRenewed;
  }
  // The enemy killed here is the one that came back after the restarts, so its death must still
  // count for the quest.
  findFirst<EnemyCharacterController>()->Die();
  advance(1);
  EXPECT_TRUE(QuestUtilities::IsQuestSuccessful("Main_Tollman"));
}

TEST_F(StoryTest, NothingStandsBetweenTheWayInAndWhatTheStoryWants) {
  const std::pair<const char*, std::vector<const char*>> places[] = {
      {"Military_bunker", {"Tutorial/Radio", "Doorman"}},
      {"LevelJungleEasy", {"Jill's bag", "Siege", "By the cabin/Jill"}},
      {"Flooded_Village", {"At his bench/Owen", "Back from the forest/Jill"}},
      {"LevelRocksEasy", {"Load/Bricks"}},
      {"AbandonedMinersVillage", {"Heap/Brackets", "Shaft lid", "Foma"}},
      {"Final_boss_fight_on_the_bridge", {"Post", "Bridge1Repair"}}};
  constexpr float kReach = 1.6f;
  // Turned off before anything is loaded, so the ways are measured in the places as they stand
  // without a quest.
  hasStory = false;
  beginWith();
  for (const auto& [scene, things] : places) {
    go(scene);
    for (const char* name : things) {
      const Vector3 goal = findObject(name, Inactive::Include)->position();
      NavigationPath way;
      // Things often stand where nobody can walk, so the way leads to the nearest walkable point
      // within reach, or to the thing itself if there is none.
      ASSERT_TRUE(
          navigation().findPath(findObject("Hero")->position(), navigation().nearest(goal, kReach).value_or(goal), way))
          << name;
      // Only the end of the way is brought down to height 0, so the height of the thing counts
      // too: at height 1 and 1.2 aside the distance is about 1.56 and passes, at 1.3 aside it is
      // about 1.64 and fails.
      EXPECT_LT(distance(way.corners.back().atHeight(0), goal), kReach) << name;
    }
  }
}

TEST_F(StoryTest, TheTrackerSendsHimForABenchThatHasGoneToRuin) {
  begin("Home");
  BuildingModel& home = *GameManager::Instance->BuildingDataModel;
  skipStoryTo("Main_RepairBridge");
  EXPECT_EQ(mainQuest()->node("Campfire")->state(), NodeState::True);
  for (const auto& piece : home.GetAllBuildingItems()) piece->SetDurability(0);
  // The step is checked right afterwards with no frame between, so saving the buildings must
  // itself make the quest look at them again.
  home.SaveCollection();
  EXPECT_EQ(mainQuest()->node("Campfire")->state(), NodeState::Active);
}

TEST_F(StoryTest, TheBridgeIsNotMendedBeforeAnybodyAsksForIt) {
  constexpr const char* kBridge = "Final_boss_fight_on_the_bridge";
  const auto mayBeMended = [] { return findObject("Bridge1Repair")->find<InteractionObject>()->canInteract; };
  begin(kBridge);
  EXPECT_FALSE(mayBeMended());
  // He has to leave and return, so that the place has been visited, and perhaps saved, while
  // mending was still forbidden. That must not outlast the quest's beginning.
  go("Flooded_Village");
  skipStoryTo("Main_RepairBridge");
  go(kBridge);
  EXPECT_TRUE(mayBeMended()) << "he has been there before";
  restart();
  begin(kBridge);
  EXPECT_TRUE(mayBeMended());
}

TEST_F(StoryTest, TheBeamsOfTheControlCentreAreBackWithItsPower) {
  begin("Home");
  for (const bool hasPower : {false, true}) {
    // Stored before the scene is entered, since the beams take their state from it on loading. In
    // the round without power they are switched off, so the search below has to include inactive
    // objects.
    PlayerPrefsExtend::SetInt("StationControlCentre_Lazers", hasPower);
    go(textOf(SceneName::Station_Control_Centre));
    for (const char* beam : {"First beam", "Second beam", "Fence"})
      EXPECT_EQ(findObject(beam, Inactive::Include)->activeInScene(), hasPower) << beam;
  }
}

TEST_F(StoryTest, ABridgeThatStandsAlreadyEndsItsQuest) {
  beginWith();
  // Stored before the quest is added: the quest has to notice on its own start that the work is
  // done, as no event will tell it later.
  PlayerPrefsExtend::SetInt("Bridge1Repaired", 1);
  quests().AddQuest(QuestRuntime::findQuest("Main_RepairBridge"));
  EXPECT_TRUE(QuestUtilities::IsQuestSuccessful("Main_RepairBridge"));
}

// Whatever becomes of it, the step that leads to it is there again.
TEST_F(StoryTest, AStepLapsesWhenItIsToFindWhatLiesThereOnlyOnce) {
  int steps = 0;
  for (const Quest* quest : QuestRuntime::questsBelow("quests")) {
    for (const QuestRuntime::Node& node : quest->nodes) {
      for (const auto& condition : node.conditions) {
        const auto* carried = condition.as<ItemCondition>();
        const auto* owned = condition.as<FrameworkInventoryHomeItemQuestCondition>();
        // Either kind of condition can ask for the thing. A node that ends the quest is left out,
        // since nothing comes after it that could need the step again.
        if ((!carried && !owned) || node.ends) continue;
        if (quest->id == "Side_OperationSteelBrackets_repair2") continue;  // Foma draws him the plan again
        // The item comes from whichever condition was found; things that can be had more than once
        // need no lapsing step.
        if (!ItemManager::database()->item(carried ? carried->item : owned->m_itemName)->isUniqueQuestItem) continue;
        EXPECT_TRUE(node.lapses) << quest->id << " " << node.id;
        ++steps;
      }
    }
  }
  EXPECT_GE(steps, 5);
}

TEST_F(StoryTest, ALetterThatHasBegunItsQuestLiesThereNoMore) {
  begin("ColdBeach");
  // The reference is kept over the change, so the letter must be switched off and not destroyed.
  const Object& letter = *findObject("Gerda's people/letter", Inactive::Include);
  EXPECT_TRUE(letter.activeInScene());
  quests().AddQuest(QuestRuntime::findQuest("Side_UnderTheStone"));
  frame();
  EXPECT_FALSE(letter.activeInScene());
}

TEST_F(StoryTest, AMapThatIsLostLiesInItsCaseAgain) {
  constexpr ItemName kMap = ItemName::Resources_OldPirateMap;
  // False also when the case itself is not there, so a missing case fails the check instead of
  // crashing it.
  const auto caseHoldsMap = [] {
    const Object* chest = findObject("Case with crosses");
    return chest && chest->findBelow<BoxTrigger>()->ExistItem(static_cast<uint32_t>(kMap));
  };
  begin("ColdBeach");
  quests().AddQuest(QuestRuntime::findQuest("Side_PirateMap"));
  const QuestRuntime::Node& step = *quests().GetActualQuest("Side_PirateMap")->node("LootMap");
  frame();
  EXPECT_TRUE(caseHoldsMap());
  InventoryManager::AddItem(kMap);
  frame();
  EXPECT_EQ(step.state(), NodeState::True);
  // Losing the map must turn the completed step back to active.
  InventoryManager::RemoveItem(kMap, 1, false);
  frame();
  EXPECT_EQ(step.state(), NodeState::Active);
  // The case is looked into only after entering the place again, because that is when it has to be
  // filled anew.
  go("ColdBeach");
  EXPECT_TRUE(caseHoldsMap());
}

}  // namespace
