#include <fmt/format.h>

#include <map>

#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/chapters.h"
#include "quest_runtime/journal.h"
#include "tests/game/quests/honest/story_moments.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/long_run.h"

using std::chrono::hours, std::chrono::minutes;

namespace {

constexpr double kMinutesWithHabits = 240;  // for a quest before whose every step he has something else to do

// The story, played by somebody who does what the tracker says.
class WholeHonestStory : public StoryPlayer {
 protected:
  void SetUp() override {
    if (!shortOrLong(false, true)) GTEST_SKIP() << "takes minutes";
    dice() = Random(1 + numberFrom("ASHMOOR_SEED", 0));
    beginAt("01");
  }
};

TEST_F(WholeHonestStory, LeadsFromTheBunkerToItsEnd) {
  playUntil("", 30);
  EXPECT_TRUE(isQuestSuccessful(chapters().back().quests.back().quest));
}

// Running is free in a game's first hours. Who comes back the next day pays, and walks when he can't.
TEST_F(WholeHonestStory, WhoPaysForRunningIsNotKeptWaitingForHours) {
  playUntil("Main_FirstTrip", 30);
  time().setWall(time().wall() + std::chrono::hours(24));
  playUntil("Main_SecondIsland", 60);
  EXPECT_LT(costs.seconds, 2 * 3600);
  playUntil("Main_Lost", 60);
}

// Somebody who leaves nothing lying that he comes past.
class GreedyNewcomer : public StoryPlayer, public testing::WithParamInterface<int> {
 protected:
  void takeAllAround() {
    constexpr float kInSight = 12;
    const auto found = LocationSettings::Instance->Interactables;
    for (InteractionObject* thing : std::vector<Ref<InteractionObject>>(found.begin(), found.end())) {
      if (!thing || !thing->canInteract || distance(thing->GetPosition(), hero().object().position()) > kInSight)
        continue;
      InteractionObject::ResetInventoryCheck();
      if (thing->interactionType == InteractionType::Chest) loot(thing->object());
      if (thing && thing->object().name().starts_with("PickUp_") && thing->CheckInventory()) use(*thing);
    }
  }
};

TEST_P(GreedyNewcomer, HasRoomForTheFirstThingThatHeMustHave) {
  dice() = mood = Random(static_cast<uint64_t>(GetParam()));
  beginAt("01");
  beforeEachStep = [this] {
    if (LocationLoader::isChangingScene()) return arrive();
    const std::string step = stepOf(*mainQuest());
    if (!step.starts_with("Bunker_Tutorial/") && !step.starts_with("Main_adv_SuperNewTutorialStartQuest/")) return;
    takeAllAround();
    EXPECT_GT(Inventory::GetCountEmptySlotsInventory(), 0u) << step;
  };
  playUntil("Start_Wall", 30);
}

INSTANTIATE_TEST_SUITE_P(Luck, GreedyNewcomer, testing::Range(1, shortOrLong(3, 10)));

// One chapter, begun with its level and its gear. The second parameter is his luck.
class HonestStory : public StoryPlayer, public testing::WithParamInterface<std::tuple<const char*, int>> {
 protected:
  void playChapter(double mostMinutesEach) {
    const auto [id, luck] = GetParam();
    dice() = mood = Random(static_cast<uint64_t>(numberFrom("ASHMOOR_SEED", 0) * 100 + luck));
    auto manner =
        std::tuple(std::exchange(beforeEachStep, {}), std::exchange(onceThere, {}), std::exchange(whenSpokenTo, {}));
    beginAt(id);
    std::tie(beforeEachStep, onceThere, whenSpokenTo) = manner;

    const auto chapter = std::ranges::find(chapters(), std::string(id), &Chapter::id);
    if (onlyLine_) return;
    const std::string last = chapter->quests.back().quest;
    playUntil(chapter + 1 == chapters().end() ? "" : (chapter + 1)->quests.front().quest, mostMinutesEach);
    ASSERT_TRUE(isQuestSuccessful(last));
  }

  static bool isChapter(std::string_view id) { return std::get<0>(GetParam()) == id; }

  // Nobody follows his habits from inside a cage.
  static void unlessLockedIn(const std::function<void()>& habit) {
    try {
      habit();
    } catch (const LockedIn&) {
    }
  }

  // With ASHMOOR_LINE=Side_PirateMap only that one, right away.
  void playSideLines(double mostMinutesEach = 30) {
    const auto* offered = Lessons::about(std::string("beside ") + std::get<0>(GetParam()));
    auto lines = offered ? *offered : std::vector<std::string>();
    if (onlyLine_) lines = {onlyLine_};
    for (const std::string& id : lines) {
      if (!HasFatalFailure()) playSideQuest(id, mostMinutesEach);
    }
  }

  // Whatever was offered beside the story so far has come to some step, and waits there.
  static void leaveSideLinesUndone() {
    for (const Chapter& chapter : chapters()) {
      const auto* offered = Lessons::about("beside " + chapter.id);
      for (const std::string& id : offered ? *offered : std::vector<std::string>())
        playerJournal()->restore(dice().pick(momentsOf(id)).journal);
      if (isChapter(chapter.id)) return;
    }
  }

  const char* const onlyLine_ = std::getenv("ASHMOOR_LINE");
};

TEST_P(HonestStory, IsPlayedWithWhatHeFinds) {
  mostDeaths = 5;
  playChapter(30);
  playSideLines();
}

// He comes a day later.
TEST_P(HonestStory, WhoPaysForRunningIsNotKeptWaiting) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes some seconds";
  const auto chapter = std::ranges::find(chapters(), std::string(std::get<0>(GetParam())), &Chapter::id);
  beforeEachStep = [this, chapter, isLater = false]() mutable {
    if (std::exchange(isLater, true) || chapter == chapters().begin()) return;
    time().setWall(time().wall() + std::chrono::hours(24));
  };
  playChapter(60);
}

TEST_P(HonestStory, WhoLosesAllHeCarriesAtEveryStepStillGetsThrough) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes a minute";
  beforeEachStep = [this] { loseEverything(); };
  playChapter(90);
}

TEST_P(HonestStory, WhoQuitsTheGameAtEveryStepAndInEveryTalkFindsItAgain) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes half a minute";
  beforeEachStep = [this] {
    // On his way out he begins where he was going.
    const std::string scene = here() == "IntermediateScene" ? Stored::kNameNextScene.get() : here();
    const std::string before = mainQuest() ? stepOf(*mainQuest()) : "";
    restart();
    begin(scene);
    EXPECT_TRUE(before.empty() || mainQuest() || isQuestSuccessful("Main_Tuesday")) << "after " << before;
  };
  // A question that waits for its answer is asked again after every start, so in the end he must hear it out.
  constexpr int kMostQuitsInOneStep = 4;
  whenSpokenTo = [this, quits = std::map<std::string, int>()]() mutable {
    if (++quits[mainQuest() ? stepOf(*mainQuest()) : ""] > kMostQuitsInOneStep) return;
    beforeEachStep();
    throw Interruption();
  };
  playChapter(30);
  playSideLines();
}

TEST_P(HonestStory, WhoHasBegunEverythingElseStillGetsThrough) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes half a minute";
  beforeEachStep = [isBusy = false]() mutable {
    if (!std::exchange(isBusy, true)) leaveSideLinesUndone();
  };
  playChapter(60);
}

// By the time he comes, places are new, ships have sailed, boxes and bags are gone, and the map has other events.
TEST_P(HonestStory, WhoGoesHomeForHoursBeforeEachStepStillGetsThrough) {
  if (!shortOrLong(isChapter("02"), true)) GTEST_SKIP() << "takes half a minute";
  hasAllDay = true;
  const minutes rest = std::get<1>(GetParam()) % 2 ? minutes(75) : hours(26);
  beforeEachStep = [=, this] { unlessLockedIn([=, this] { goHomeFor(rest); }); };
  playChapter(kMinutesWithHabits);
  playSideLines(kMinutesWithHabits);
}

// What a step needs may lie in a box that he has emptied, or at home.
TEST_P(HonestStory, WhoEmptiesEachPlaceAndPutsAllAwayBeforeHisStepStillGetsThrough) {
  if (!shortOrLong(isChapter("01"), true)) GTEST_SKIP() << "takes half a minute";
  hasAllDay = true;
  int deathsBefore = 0;  // where he has died once, he leaves things as they are
  onceThere = [&] {
    if (costs.deaths == deathsBefore) unlessLockedIn([this] { tidyUp(); });
  };
  beforeEachStep = [&] {
    unlessLockedIn([this] { tidyUp(), putAway(); });
    deathsBefore = costs.deaths;
  };
  playChapter(kMinutesWithHabits);
  playSideLines(kMinutesWithHabits);
}

// Once in each step, at any moment, something gets into him; and now and then he drops dead in the middle of a talk.
TEST_P(HonestStory, WhoDoesEverythingWrongIsStillToldWhatToDoNext) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes minutes";
  hasAllDay = true;
  beforeEachStep = [this] { distractedAt = costs.seconds + mood.below(0, 30); };
  whenSpokenTo = [this] {
    if (mood.happens(0.04f) && fall()) throw Death();
  };
  playChapter(120);
}

INSTANTIATE_TEST_SUITE_P(
    Story, HonestStory,
    testing::Combine(testing::Values("01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "12", "14"),
                     testing::Range(1, shortOrLong(2, 3))),
    [](const auto& run) { return fmt::format("Chapter{}_Luck{}", std::get<0>(run.param), std::get<1>(run.param)); });

}  // namespace
