/*
 * Plays the main quests from the bunker onwards with a simulated player and checks that he gets
 * through in bearable time. In a loop, the text in the tracker is turned into a step name, the
 * name is looked up in a table of deeds, and the deed is done, again and again until the quest
 * gives way to the next. Death and interruption are part of the play and lead to another pass,
 * while other exceptions fail the test. The tests differ in the hooks they set before playing,
 * which rob, restart, distract or kill him, and in the minutes they allow.
 */
#include <fmt/format.h>

#include "game/building/building_assistant.h"
#include "game/locations/global_settings_locations.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/story/story_objects.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/honest_player.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/long_run.h"

namespace {

using QuestRuntime::Quest;
using enum ItemName;

constexpr double kMinute = 60;
// These names are also parsed as SceneName in mayGoTo, so each has to be spelled like its
// enumerator.
constexpr const char* kForest = "LevelJungleEasy";
constexpr const char* kCamp = "Flooded_Village";
constexpr const char* kRocks = "LevelRocksEasy";
constexpr const char* kVillage = "AbandonedMinersVillage";
constexpr const char* kBridge = "Final_boss_fight_on_the_bridge";

// The first chain, played by somebody who does what the tracker says. The parameter is his luck.
class HonestStory : public HonestPlayer, public testing::WithParamInterface<int> {
 protected:
  // Story, dice and tutorial flag are set before the game begins, so that the first scene already
  // starts with them.
  HonestStory() {
    hasStory = true;
    dice() = Random(static_cast<uint64_t>(GetParam()));
    Stored::kFlagTutorial.set(true);
    begin("Military_bunker");
  }

  // The one whose text the tracker shows.
  static std::string step() {
    // Needs a main quest, for it is dereferenced unchecked; playUntil looks for one again after
    // letting time pass.
    const Quest* quest = mainQuest();
    const auto lastOf = [](const QuestRuntime::Contents& lines) {
      return lines.empty() ? "" : lines.back().as<QuestRuntime::BodyContent>()->text.raw();
    };
    // Only the last line of the tracker is compared. If two nodes show the same text, the first in
    // the quest's order gives the name.
    const std::string shown = lastOf(quest->contents(QuestRuntime::Category::Hud));
    for (const auto& node : quest->nodes) {
      const auto* texts = node.texts.find(QuestRuntime::NodeState::Active);
      if (texts && !shown.empty() && lastOf(texts->of(QuestRuntime::Category::Hud)) == shown)
        return quest->id + "/" + node.id;
    }
    // No key of kDeeds looks like this, so a quest that shows nothing to do ends in playUntil's
    // failure.
    return quest->id + " without a next step";
  }

  void visit(const char* scene, const char* thing) {
    // Asked before the journey, since afterwards he is there in any case. Within a scene he goes
    // on with what he has in hand.
    if (here() != scene) arm();
    travelTo(scene);
    use(thing);
  }

  void visitBelow(const char* scene, const char* way, const char* thing) {
    travelTo(scene);
    const Object& door = *findObject(way);
    // Aims at a point 0.75 from the door, against its forward direction, and tries up to six
    // times, because one walk may end before the scene begins to change.
    for (int tries = 0; tries < 6 && !LocationLoader::isChangingScene(); ++tries)
      walkTo(door.position() - door.forward() * 0.75f, 0.05f);
    arrive();
    use(thing);
  }

  void arm() {
    // Any weapon in hand will do; the axe is made only for empty hands.
    if (!hero().currentInventoryWeapon) obtain({{Weapons_BoneAx, 1}});
  }

  void storm(const char* scene, const char* post) {
    if (here() != scene) arm();
    travelTo(scene);
    // The post is looked up after the journey, because it belongs to the scene he has just
    // reached.
    fightOut(*findObject(post)->find<StoryFight>());
  }

  // On floors of its own.
  void setUp(const char* furniture, int i, int j) {
    const auto& product = Inventory::GetBuildingBlueprint(furniture)->resultItems.front();
    // Checked before anything is built, so that a deed called out of order shows up as a failure
    // in playUntil and not as a piece got for nothing.
    if (!owned(static_cast<ItemName>(product.item->ID()))) throw std::runtime_error("he is to set up what he has not");
    clearRubble();
    const Footprint cells = footprintOf(*Inventory::GetBuildingBlueprint(furniture), {i, j});
    // Both ends belong to the footprint: cells 14 to 15 by 15 to 16 make four floors. Floors that
    // are already there are left alone by layFloor.
    for (int floorI = cells.firstI; floorI <= cells.lastI; ++floorI) {
      for (int floorJ = cells.firstJ; floorJ <= cells.lastJ; ++floorJ) layFloor(floorI, floorJ);
    }
    build(furniture, i, j);
  }

  void layFloor(int i, int j) {
    if (!hasFloor(i, j)) build("Floor", i, j);
  }

  // The model is asked with j before i, the other way round than everywhere else here.
  static bool hasFloor(int i, int j) { return GameManager::Instance->BuildingDataModel->IsFloorExistInCell(j, i); }

  // What obtain takes is the amount to have in the end, not the amount to add: with 3 in the bag
  // and 2 more wanted, it is asked for 5.
  void more(ItemName item, int amount) { obtain({{item, carried(item) + amount}}); }

  // The step names the bench and what it takes; he may still have it in his bag.
  void replace(ItemName furniture, const char* blueprint, int i, int j) {
    // Has to come first, since setUp throws if he does not own the piece.
    obtain({{furniture, 1}});
    setUp(blueprint, i, j);
  }

  // The same cell as in Start_Bench/Place, so floors that still lie there are used again.
  void replaceWorkbench() { replace(Furniture_CarpentryWorkbench, "Carpentry Workbench", 14, 15); }
  void replaceCampfire() { replace(Furniture_Bonfire, "Bonfire", 17, 14); }

  void replaceSmelter() {
    const bool hasMakings = owned(Resources_Brick) >= 20 && owned(Resources_StoneBlock) >= 20;
    // Without a smelter or the makings this call only goes for bricks. The step stays in the
    // tracker, so playUntil calls again and he gets further next time.
    if (!hasMakings && !owned(Furniture_MeltingPlant)) return fetchBricks();
    replace(Furniture_MeltingPlant, "Melting Plant", 9, 14);
  }

  void fetchBricks() {
    if (owned(Resources_Brick) >= 20 && owned(Resources_StoneBlock) >= 18) return obtain({{Resources_Brick, 20}});
    // Already among the rocks with no bricks to be found, he goes home first, so that visit enters
    // the place anew.
    if (here() == kRocks && !findObject("Bricks")) travelTo("Home");
    visit(kRocks, "Bricks");
  }

  Things lackingInBridge() {
    Things parts;
    for (const QuestRuntime::Counter& counter : QuestRuntime::findQuest("Main_RepairBridge")->counters) {
      // Relies on the first message of each counter carrying an item's name, for the parsed value
      // is used unchecked.
      const ItemName part = *parseEnum<ItemName>(counter.messages.front().parameter);
      // A counter of 10 with 4 built in leaves 6. Finished parts are left out, and a part never
      // brought counts as 0 built in.
      if (counter.max > builtIn_[part]) parts[part] = counter.max - builtIn_[part];
    }
    return parts;
  }

  // One load. Without the big pack he takes the journal's word that he need not carry it all at once.
  void mendBridge() {
    Things load = lackingInBridge();
    // With five kinds lacking and a small pack, three go now. The other two turn up in a later
    // call, because the list is worked out afresh each time.
    if (Inventory::GetCountSlotsInventory() < 20 && load.size() > 3) load.erase(std::next(load.begin(), 3), load.end());
    Things made = load;
    // Brackets are fetched from the village, so they are taken out of what he gathers first. If he
    // owns none, the trip there is all this call does, and the next one goes on to the bridge.
    const bool takesBrackets = made.erase(Resources_SteelDogAnchor);
    obtain(made);
    if (takesBrackets && owned(Resources_SteelDogAnchor) == 0) return visit(kVillage, "Brackets");
    obtain(load);
    visit(kBridge, "BridgeWorks");
    auto& works = *Corvane::Inventory::MechanismUI::Instance;
    works.OnFillButtonClicked();
    // Read after filling, and set rather than added, because the stacks in the window stand for
    // all that has been put in so far. lackingInBridge subtracts these numbers.
    for (const auto& part : works.mainItemsCollection->AllItems())
      builtIn_[static_cast<ItemName>(part->ID())] = static_cast<int>(part->currentStackSize);
    works.OnCraftButtonClicked();
    live(6);
    closeWindows();
  }

  // What a later quest will ask for, with a friend's help.
  void runAhead() {
    const auto setUpGift = [this](ItemName furniture, const char* blueprint, int i, int j) {
      // Skips what already stands and what his level does not allow yet, so running ahead twice
      // sets nothing up a second time.
      if (stands(furniture) || GameManager::Instance->LVL() < Inventory::GetBuildingBlueprint(blueprint)->accessLevel)
        return;
      receive({{furniture, 1}});
      setUp(blueprint, i, j);
    };
    travelTo("Home");
    setUpGift(Furniture_CarpentryWorkbench, "Carpentry Workbench", 14, 15);
    setUpGift(Furniture_StoneWorkbench, "Stone Workbench", 12, 15);
    setUpGift(Furniture_MeltingPlant, "Melting Plant", 9, 14);
    if (stands(Furniture_MeltingPlant) && stands(Furniture_Bonfire)) more(Resources_IronBar, 2);
    if (!mayGoTo(kBridge) || Stored::kBridgeRepaired.get()) return;
    // He is given everything at once, but mendBridge may still take it in several loads, hence the
    // loop until the bridge is marked as repaired.
    receive(lackingInBridge());
    while (!Stored::kBridgeRepaired.get()) mendBridge();
  }

  void lookRound() {
    // The upper bound is not drawn, so 0 to 4 pick from the five places. A place above his level
    // leaves him where he is.
    const char* place = std::array{kForest, kCamp, kRocks, kVillage, kBridge}[mood.below(0, 5)];
    if (mayGoTo(place)) travelTo(place);
    if (here() == kCamp) use("Owen");
  }

  static bool mayGoTo(const char* scene) {
    // The name must be that of a SceneName, since the parsed value is used unchecked.
    return GameManager::Instance->LVL() >= GlobalSettingsLocations::settingOf(*parseEnum<SceneName>(scene))->minLVL;
  }

  void giveInToAWhim();

  // Until that quest is his task; without one, to the end.
  void playUntil(const std::string& last, double mostMinutesEach);

  std::function<void()> beforeEachStep;  // once for each

  // Keyed by what step() returns, quest and node with a slash between them.
  static const std::map<std::string, void (*)(HonestStory&)> kDeeds;

 private:
  // Steps whose hook has already run; filled only while beforeEachStep is set.
  std::set<std::string> begun_;
  // Parts seen in the bridge's window at the last visit, by kind; empty until mendBridge has been
  // there.
  Things builtIn_;
};

// A deed need not finish its step. As long as the tracker shows the same text it is called again,
// so each must bear repeating. A new step in the played quests needs an entry here, or playUntil
// fails.
const std::map<std::string, void (*)(HonestStory&)> HonestStory::kDeeds = {
    {"Bunker_Tutorial/Chest", [](HonestStory& he) { he.loot(*findObject("Reach")->parent()); }},
    {"Bunker_Tutorial/Radio", [](HonestStory& he) { he.use("Radio"); }},
    {"Bunker_Tutorial/Gate", [](HonestStory& he) { he.leave(); }},
    {"Start_Axe/Gather",
     [](HonestStory& he) {
       he.obtain({{Resources_AnimalBones, 3}, {Resources_Bamboo, 3}, {Resources_SweetPotatoFiber, 2}});
     }},
    {"Start_Axe/Make",
     [](HonestStory& he) {
       he.obtain({{Weapons_BoneAx, 1}});
     }},
    {"Start_Wall/Trees", [](HonestStory& he) { he.gather(Resources_Wood); }},
    {"Start_Wall/Floor", [](HonestStory& he) { he.layFloor(14, hasFloor(14, 15) ? 11 : 15); }},
    {"Start_Wall/Wall", [](HonestStory& he) { he.build("Wall", 14, 15); }},
    {"Start_Bench/Make",
     [](HonestStory& he) {
       he.obtain({{Furniture_CarpentryWorkbench, 1}});
     }},
    {"Start_Bench/Place", [](HonestStory& he) { he.setUp("Carpentry Workbench", 14, 15); }},
    {"Start_Bench/Planks", [](HonestStory& he) { he.more(Resources_WoodPlank, 2); }},
    {"Main_FirstTrip/Travel", [](HonestStory& he) { he.travelTo(kForest); }},
    {"Main_FirstTrip/Pond", [](HonestStory& he) { he.visit(kForest, "Jill's bag"); }},
    {"Main_MeetJill/Fight", [](HonestStory& he) { he.storm(kForest, "Siege"); }},
    {"Main_MeetJill/Woodcutter", [](HonestStory& he) { he.storm(kForest, "Homecoming"); }},
    {"Main_MeetJill/Talk", [](HonestStory& he) { he.visit(kForest, "Jill"); }},
    {"Main_Camp/Planks",
     [](HonestStory& he) {
       he.obtain({{Resources_WoodPlank, 6}});
     }},
    {"Main_Camp/Owen",
     [](HonestStory& he) {
       // The planks are asked for again, since he may have lost them after the step that had him
       // make them.
       he.obtain({{Resources_WoodPlank, 6}}), he.visit(kCamp, "Owen");
     }},
    {"Main_Camp/Jill", [](HonestStory& he) { he.visit(kCamp, "Jill"); }},
    {"Main_Prospector/Pick",
     [](HonestStory& he) {
       he.obtain({{Weapons_BoneHammer, 1}});
     }},
    {"Main_Prospector/Ore", [](HonestStory& he) { he.more(Resources_IronOre, 1); }},
    {"Main_Prospector/Cart", [](HonestStory& he) { he.visit(kRocks, "Bricks"); }},
    {"Main_Smelter/Bench",
     [](HonestStory& he) {
       he.obtain({{Furniture_StoneWorkbench, 1}});
     }},
    {"Main_Smelter/SetUp", [](HonestStory& he) { he.setUp("Stone Workbench", 12, 15); }},
    {"Main_Smelter/Make",
     [](HonestStory& he) {
       he.obtain({{Furniture_MeltingPlant, 1}});
     }},
    {"Main_Smelter/MoreBricks", [](HonestStory& he) { he.fetchBricks(); }},
    {"Main_Smelter/Place", [](HonestStory& he) { he.setUp("Melting Plant", 9, 14); }},
    {"Main_Smelter/Smelt", [](HonestStory& he) { he.more(Resources_IronBar, 1); }},
    {"Main_Brackets/Tower", [](HonestStory& he) { he.visit(kVillage, "Brackets"); }},
    {"Main_Tollman/Fight", [](HonestStory& he) { he.storm(kBridge, "Post"); }},
    {"Main_RepairBridge/RepairBridge", [](HonestStory& he) { he.mendBridge(); }},
    {"Main_Camp/Workbench", [](HonestStory& he) { he.replaceWorkbench(); }},
    {"Main_Smelter/Workbench", [](HonestStory& he) { he.replaceWorkbench(); }},
    {"Main_Smelter/Campfire", [](HonestStory& he) { he.replaceCampfire(); }},
    {"Main_RepairBridge/Workbench", [](HonestStory& he) { he.replaceWorkbench(); }},
    {"Main_RepairBridge/Campfire", [](HonestStory& he) { he.replaceCampfire(); }},
    {"Main_RepairBridge/Smelter", [](HonestStory& he) { he.replaceSmelter(); }},
    {"Main_OperationCleaning/Lead", [](HonestStory& he) { he.storm("Home", "Visitors"); }},
    {"New_Main_08_FallPoint/Lead", [](HonestStory& he) { he.visit("Event_FallPoint", "Lead"); }},
    {"Main_Fence/Lead", [](HonestStory& he) { he.visit("Home", "Lead"); }},
    {"New_Main_CacheOfTheDeadSergeant/Lead", [](HonestStory& he) { he.visit("Small_Cave_4_T1_CopyToQuest", "Lead"); }},
    {"Main_MinistryStash/Lead", [](HonestStory& he) { he.visit("Home", "Lead"); }},
    {"Main_adv_RedFlag_1/Lead", [](HonestStory& he) { he.visit(kForest, "Lead"); }},
    {"Main_adv_DavaZivOruraru_1/Lead", [](HonestStory& he) { he.visit("Cave2", "Lead"); }},
    {"Main_adv_FollowInRicksWake/Lead",
     [](HonestStory& he) { he.visitBelow("LevelJungleMedium", "To the hideout/Way", "Lead"); }},
    {"Main_adv_Crossing/Cross", [](HonestStory& he) { he.travelTo("Second_Isle_Behind_the_bridge"); }},
    {"Main_SecondIsland/Log", [](HonestStory& he) { he.visit("Stone_Quarry", "Log"); }},
    {"Main_Sergeant/Log", [](HonestStory& he) { he.visit("Nameless_cave", "Log"); }},
    {"Main_Cove/Log", [](HonestStory& he) { he.visit("Second_Isle_Smugglers_bay", "Log"); }},
    {"Main_Hospital/Log", [](HonestStory& he) { he.visit("GhostTownHospital", "Log"); }}};

void HonestStory::giveInToAWhim() {
  using std::chrono::hours;
  // Draws anew at each call, so meddling twice may hit two benches or the same one twice.
  const auto anyBench = [this] {
    return std::array{Furniture_CarpentryWorkbench, Furniture_StoneWorkbench, Furniture_MeltingPlant,
                      Furniture_Bonfire}[mood.below(0, 4)];
  };
  const std::pair<const char*, std::function<void()>> whims[] = {
      {"falls", [] { fall(); }},
      {"loses everything", [&] { loseEverything(); }},
      {"throws something away", [&] { throwAwayAStack(), throwAwayAStack(); }},
      {"stows everything", [&] { stowEverything(); }},
      {"hoards rubbish", [&] { hoardRubbish(); }},
      {"meddles with a bench", [&] { meddleWith(anyBench()), meddleWith(anyBench()); }},
      {"abandons all he can", [&] { abandonAll(); }},
      {"stays away for a month", [&] { comeBackAfter(hours(30 * 24)); }},
      {"sets the clock back", [&] { comeBackAfter(hours(-50)); }},
      {"looks round", [&] { lookRound(); }},
      {"runs ahead", [&] { runAhead(); }}};
  const auto& [name, whim] = whims[mood.below(0, static_cast<int>(std::size(whims)))];
  // Noted before the deed, so that the notes still name the whim if it ends in an exception.
  note(fmt::format("on a whim he {}", name));
  whim();
}

void HonestStory::playUntil(const std::string& last, double mostMinutesEach) {
  // Whether he is dead is remembered across quests, since he may die just as one ends.
  for (bool isDead = false; mainQuest() && mainQuest()->id != last;) {
    const std::string quest = mainQuest()->id;
    const Costs before = costs;
    // A point on his clock, not a span: 600 seconds gone and 30 minutes allowed give 2400. Each
    // quest gets a new one.
    mostSeconds = costs.seconds + mostMinutesEach * kMinute;
    // Between two quests there may be no main quest for a while. With a goal named he goes on
    // living until the next appears; without one, that is the end of the story.
    while (mainQuest() ? mainQuest()->id == quest : !last.empty()) {
      try {
        if (costs.seconds >= distractedAt && !isDead) {
          // Cleared before the whim, which may throw; otherwise the next pass would give in to it
          // again.
          distractedAt = kNever;
          giveInToAWhim();
        }
        // The flag is cleared before he rises, so a new death on the way sets it again and is not
        // lost.
        if (std::exchange(isDead, false)) riseAgain(true);
        if (here() == "MapScene") travelTo("Home");
        live(1);
        // The second that has just passed may have ended the quest, and step() must not be asked
        // without one.
        if (!mainQuest() || mainQuest()->id != quest) continue;
        // The step is entered before its hook runs, so a hook that throws is not repeated.
        // Afterwards the pass starts over, because the hook may have changed scene, bag or step.
        if (beforeEachStep && begun_.insert(step()).second) {
          beforeEachStep();
          continue;
        }
        note(step());
        if (!kDeeds.contains(step())) throw std::runtime_error("he does not know what to do");
        kDeeds.at(step())(*this);
      } catch (const Death&) {
        // Rising waits for the next pass, where it happens inside the try block and may itself
        // fail or be interrupted.
        isDead = true;
      } catch (const Interruption&) {
      } catch (const std::exception& stuck) {
        // Leaves playUntil only; the test that called it still goes through its remaining checks.
        FAIL() << step() << ": " << stuck.what();
      }
    }
    // Costs are those of this quest alone, taken against the copy made at its start; level,
    // health, food and water are as they stand now.
    fmt::print(
        "{:26} {:4.1f} min ({:.1f} at benches, {:.1f} reading), {} trips, {} energy, {} wounds, {} deaths; level {}, "
        "health {}, food {}, water {}\n",
        quest, (costs.seconds - before.seconds) / kMinute, (costs.atBenches - before.atBenches) / kMinute,
        (costs.reading - before.reading) / kMinute, costs.trips - before.trips, costs.energy - before.energy,
        costs.wounds - before.wounds, costs.deaths - before.deaths, GameManager::Instance->LVL(), statHP.value(),
        statHunger.value(), statWater.value());
  }
}

TEST_P(HonestStory, TheWholeStoryIsAnEveningsPlay) {
  playUntil("Main_adv_RadioSetUp", 30);
  EXPECT_TRUE(QuestUtilities::IsQuestSuccessful("Main_Hospital"));
  // A limit for all quests together, on top of the 30 minutes that each may take.
  EXPECT_LT(costs.seconds, 120 * kMinute);
}

TEST_P(HonestStory, WhoLosesAllHeCarriesAtEveryStepStillGetsAcross) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes a minute";
  beforeEachStep = [this] { loseEverything(); };
  playUntil("Main_SecondIsland", 90);
}

TEST_P(HonestStory, WhoQuitsTheGameAtEveryStepAndInEveryTalkFindsItAgain) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes half a minute";
  beforeEachStep = [this] {
    const std::string scene = here(), before = mainQuest() ? step() : "";
    restart();
    begin(scene);
    // Asked before step() below, which dereferences the quest. A failure here leaves just the
    // hook, not the test.
    ASSERT_TRUE(mainQuest()) << "after " << before;
    EXPECT_TRUE(before.empty() || step() == before) << before;
  };
  whenSpokenTo = [this] {
    // Called directly, past the list of begun steps, so a talk restarts the game even in a step
    // that has had its restart.
    beforeEachStep();
    // The talk belonged to the game that was just quit, so the deed must not go on with it.
    // playUntil catches this and reads the tracker again.
    throw Interruption();
  };
  playUntil("Main_SecondIsland", 30);
}

// Once in each step, at any moment, something gets into him; and now and then he drops dead in the middle of a talk.
TEST_P(HonestStory, WhoDoesEverythingWrongIsStillToldWhatToDoNext) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes minutes";
  mood = Random(static_cast<uint64_t>(GetParam()));
  // For a step begun at 100 seconds this falls between 100 and 129. playUntil gives in on the
  // first pass from then on, unless he is dead.
  beforeEachStep = [this] { distractedAt = costs.seconds + mood.below(0, 30); };
  whenSpokenTo = [this] {
    // Four talks in a hundred, and he counts as dead only if the fall says so.
    if (mood.happens(0.04f) && fall()) throw Death();
  };
  playUntil("Main_SecondIsland", 240);
}

// Running is free in a game's first hours. Who comes back the next day pays, and walks when he can't.
TEST_P(HonestStory, WhoPaysForRunningIsNotKeptWaitingForHours) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes half a minute";
  playUntil("Main_FirstTrip", 30);
  time().setWall(time().wall() + std::chrono::hours(24));
  // Goes on from the quest where the first call stopped, with the same costs, so the limit below
  // covers both stretches.
  playUntil("Main_SecondIsland", 60);
  EXPECT_LT(costs.seconds, 120 * kMinute);
}

// The end of the range is left out: a short run plays with luck 1 alone, a long one with 1 to 8.
INSTANTIATE_TEST_SUITE_P(Luck, HonestStory, testing::Range(1, shortOrLong(2, 9)));

}  // namespace
