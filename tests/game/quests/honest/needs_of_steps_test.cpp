// Whoever enters a place, new or restored, or is there when a step begins, finds what can finish it.

#include <gmock/gmock.h>

#include "game/core/player/player_quests.h"
#include "game/locations/global_settings_locations.h"
#include "game/quests/story/chapters.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/honest/place_judge.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/long_run.h"

namespace {

// Steps, or beginnings of their names, that seem to lack something, and what the judge does not know about them.
constexpr std::pair<const char*, const char*> kBeyondJudgement[] = {
    {"Bunker_Tutorial/UseATV", "the ATV is the way out"},
    {"Main_DogRaid/FindDog", "whoever comes near the crate has found it"},
    {"Main_Consequences/CultistsDialogue", "he is strapped down until somebody comes"},
    {"Main_Consequences/StartTimeline", "he is strapped down until it is over"},
    {"Main_Consequences/TimerUntie", "he unties himself first"},
    {"Main_GeneralBattleRec/Aerial", "Kayle walks there by himself"},
    {"Main_GeneralBattleEnlightenment/GetOutFromBlock2B", "he is shut in, and blasts his way out"},
    {"Main_GeneralBattleEnlightenment/FourthDialogue", "he is shut in, and blasts his way out"},
    {"Main_GeneralBattleEnlightenment/BlowUpTheDoor", "he is shut in, and blasts his way out"},
    {"Side_Bunker1/Card", "the cart is shut for as long as the caretaker looks"},
    {"Side_Bunker1/Lift", "the card opens the lift"},
    {"Main_RepairWeapon/Mend", "in a window of its own"},
    {"Side_ATV/Mend", "in a window of its own"},
    {"Optional_ATVUpgrade", "in a window of its own"},
    {"VavoVizudozQuest_ReliableWharf/Build", "in a window of its own"},
    {"Side_OperationSteelBrackets_repair2", "in windows of Jill's and his own"},
    {"Side_AgataVoters/Strike", "whoever dies counts, wherever he is"},
    {"Side_Deckhand", "the deckhand follows him, and is armed in a window"},
    {"Share", "in Jill's window"},
    {"JohnnyBoat2Way", "in Johnny's window"},
    {"Optional_JohnnyBoat2Way", "in Johnny's window"},
    {"Arena", "the arena runs them"},
    {"Raiders_", "the raiders run them"},
    {"Optional_Captive", "the prison runs them"},
    {"LocationQuest_", "wherever a place admits them"},
    {"Event_AidFromAbove", "the cargo brings its fight along"},
    {"Event_DroneHunt/Find", "whoever comes near the drone has found it"},
    {"Event_DroneHunt/Wait", "what he has called comes by itself"},
    {"Event_DroneHunt/Chest", "what he has called brings it"},
    {"Event_Stolen", "the thieves bring it there"},
    {"Clearing_", "in the samples"}};

// Joins the judge's questions to the story's order: growTo and skipStoryTo set the scene, judge
// walks through the moments of one quest, and judgeSideQuests does so for what is offered beside
// the chapters. A lack shows up as a failed expectation and not as an abort, so one run names the
// lacks of many steps.
class NeedsOfSteps : public PlaceJudge {
 protected:
  void SetUp() override { beginToJudge(); }

  // With all that the story has taught him until then.
  static void growTo(std::string_view quest) {
    for (const Chapter& chapter : chapters()) {
      for (const StoryStep& step : chapter.quests) {
        // The named quest's own experience is left out, since he has yet to earn it. A name that
        // no chapter holds gives him the experience of the whole story.
        if (step.quest == quest) return;
        GameManager::Instance->AddExperience(step.experience);
      }
    }
  }

  // Puts a quest into the journal as already won. An older entry is taken out first, so it makes
  // no difference whether he had the quest before, and nothing is announced.
  static void settle(const std::string& quest) {
    playerJournal()->remove(quest);
    playerJournal()
        ->add(QuestRuntime::findQuest(quest))
        ->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  }

  // Supper is over, and the table stays.
  static void liveOn() {
    // Whatever entry skipStoryTo has left goes first. The new one gets Supper as done and LiveOn
    // as the active node, which is the state after the story's last deed.
    playerJournal()->remove("Epilogue");
    QuestRuntime::Quest& epilogue = *playerJournal()->add(QuestRuntime::findQuest("Epilogue"));
    epilogue.setState(QuestRuntime::QuestState::Active, QuestRuntime::Inform::No);
    epilogue.node("Supper")->setState(QuestRuntime::NodeState::True, QuestRuntime::Inform::No);
    epilogue.node("LiveOn")->setState(QuestRuntime::NodeState::Active, QuestRuntime::Inform::No);
  }

  // Asks up to three things of a quest: whether each moment can be finished by one who comes anew,
  // by one who was there when the step before it ended, and by one who was there when the quest
  // was given.
  void judge(const std::string& quest) {
    const std::vector<StoryMoment> moments = momentsOf(quest);
    const StoryMoment* before = nullptr;
    std::string firstPlace;
    for (const StoryMoment& moment : moments) {
      const auto isMeant = [&](const auto& entry) { return moment.step().starts_with(entry.first); };
      // Emptied before the skip below, so a step is compared only with the one directly before it.
      // If the second of three steps is beyond judgement, the third has no predecessor here and is
      // judged only for newcomers.
      const StoryMoment* last = std::exchange(before, nullptr);
      if (std::ranges::any_of(kBeyondJudgement, isMeant)) continue;
      if (last) {
        // Has to come before lacksOf, because it needs him still standing in the place where the
        // last moment was judged, and lacksOf forgets that place.
        EXPECT_THAT(lacksAfter(*last, moment), testing::IsEmpty()) << moment.step() << " began before his eyes";
      }
      EXPECT_THAT(lacksOf(moment), testing::IsEmpty()) << moment.step();
      // Stays empty if the first moment was skipped. Then lacksOfGift has no place to give the
      // quest in and reports nothing.
      if (&moment == &moments.front()) firstPlace = placeJudged();
      before = &moment;
    }
    EXPECT_THAT(lacksOfGift(moments.front(), firstPlace), testing::IsEmpty()) << quest << " was given before his eyes";
    // The judge keeps a pointer to one of these moments, so it has to let go before the vector
    // ends with this call.
    putJournalAside();
  }

  // Those that are offered beside the story, after that of the chapter or when all of it has been told.
  void judgeSideQuests(const std::string& onlyChapter, bool isStoryOver) {
    // Grows also with the quests of chapters that are not judged now. So the third quest offered
    // is judged with the first two settled, whichever chapter was asked for.
    std::vector<std::string> earlier;
    for (auto chapter = chapters().begin(); chapter != chapters().end(); ++chapter) {
      const auto* offered = Lessons::about("beside " + chapter->id);
      for (const std::string& quest : offered ? *offered : std::vector<std::string>()) {
        if (onlyChapter.empty() || chapter->id == onlyChapter) {
          // Beside chapter 03 the story stands at the first quest of 04, as 03 has been told by
          // then. After the last chapter, or once the story is over, it stands at the Epilogue.
          skipStoryTo(isStoryOver || chapter + 1 == chapters().end() ? "Epilogue"
                                                                     : (chapter + 1)->quests.front().quest);
          if (isStoryOver) liveOn();
          std::ranges::for_each(earlier, &settle);
          judge(quest);
        }
        earlier.push_back(quest);
      }
    }
  }
};

// One run for each chapter id in the list below. Each id has to be found in chapters(), because
// the test uses what it finds straight away.
class NeedsInChapter : public NeedsOfSteps, public testing::WithParamInterface<const char*> {};

TEST_P(NeedsInChapter, AreThereWhateverCameBefore) {
  const auto chapter = std::ranges::find(chapters(), std::string(GetParam()), &Chapter::id);
  // Gives the experience of the earlier chapters only. The loop adds that of each quest after
  // judging it, so he meets every quest with what the ones before it have taught him.
  growTo(chapter->quests.front().quest);
  for (const StoryStep& step : chapter->quests) {
    skipStoryTo(step.quest);
    judge(step.quest);
    GameManager::Instance->AddExperience(step.experience);
  }
  if (shortOrLong(false, true)) judgeSideQuests(GetParam(), false);
}

INSTANTIATE_TEST_SUITE_P(Story, NeedsInChapter,
                         testing::Values("01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "12", "14"),
                         [](const auto& run) { return std::string("Chapter") + run.param; });

TEST_F(NeedsOfSteps, AreThereForSideQuestsWhenTheStoryIsOver) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes a minute";
  growTo("Epilogue");
  judgeSideQuests("", true);
}

TEST_F(NeedsOfSteps, AreThereForWhatEventsTradersAndNoticesAsk) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes some seconds";
  // Gathers the quests that the chapters and their side offers name, as the other tests see to
  // those. What remains of the assets is judged here.
  std::set<std::string> judged;
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) judged.insert(step.quest);
    if (const auto* offered = Lessons::about("beside " + chapter.id)) judged.insert(offered->begin(), offered->end());
  }
  growTo("Epilogue");
  skipStoryTo("Main_Tuesday");
  for (const Quest* quest : loadAssets<Quest>("quests")) {
    if (!judged.contains(quest->id)) judge(quest->id);
  }
}

// The button goes for the nearest thing, and those who stay at his table are near to much.
TEST_F(NeedsOfSteps, TheTableLeavesRoomForTheFormsOfTheNoticeBoard) {
  skipStoryTo("Epilogue");
  liveOn();
  for (const char* notice : {"Side_Census", "Side_Inspection"}) {
    // Taken out first, so that each notice is given anew even if the skipped story had already
    // left it in the journal.
    playerJournal()->remove(notice);
    giveQuest(QuestRuntime::findQuest(notice));
  }
  // Set by hand, so that the stamp is wanted at once and the test asks only whether the button
  // finds the right thing at the table.
  playerQuest("Side_Inspection")->node("Stamp")->setState(QuestRuntime::NodeState::Active);
  mostSeconds = kNever;
  go("Home");
  use("Census form");
  use("Rubber stamp");
  EXPECT_TRUE(isQuestSuccessful("Side_Census") && isQuestSuccessful("Side_Inspection"));
}

// Also for whoever has finished them in an earlier version, and has none of their steps in his journal. The bunker has
// gates that nobody could open any more.
TEST_F(NeedsOfSteps, FinishedQuestsLeaveTheirWaysOpen) {
  growTo("Epilogue");
  // For each scene, which of its boxes he could reach before the story was skipped to its end. It
  // has to be filled before skipStoryTo, or both looks would see the same world.
  std::map<std::string, std::map<std::string, bool>> before;
  for (const SceneName place : membersOf<SceneName>()) {
    const bool isJudged = shortOrLong(place == SceneName::Military_bunker, true);
    if (!isJudged || !GlobalSettingsLocations::settingOf(place)) continue;
    const std::string scene = fileOf(textOf(place));
    if (scene != kBareScene) before[scene] = boxesIn(scene);
  }
  skipStoryTo("Epilogue");
  for (const auto& [scene, boxes] : before) {
    for (const auto& [box, isWithinReach] : boxesIn(scene)) {
      const auto same = boxes.find(box);
      // Fails only for a box that was within reach before and is not now. One that is new, or that
      // he could not reach before either, passes, and one that has vanished is not asked about.
      EXPECT_TRUE(isWithinReach || same == boxes.end() || !same->second) << box << " in " << scene;
    }
  }
}

}  // namespace
