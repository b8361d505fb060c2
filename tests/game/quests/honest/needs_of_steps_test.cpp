// Whoever enters a place, new or restored, finds there what can finish the step that he is at.

#include <gmock/gmock.h>

#include "game/core/player/player_quests.h"
#include "game/quests/story/chapters.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/honest/place_judge.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/long_run.h"

namespace {

// A step or a whole quest that looks as if it lacked something, and what the judge does not know about it.
const std::map<std::string, std::string> kBeyondJudgement = {
    {"Bunker_Tutorial/UseATV", "the ATV is the way out"},
    {"Main_DogRaid/FindDog", "whoever comes near the crate has found it"},
    {"Main_Consequences/CultistsDialogue", "he is strapped down until somebody comes"},
    {"Main_Consequences/StartTimeline", "he is strapped down until it is over"},
    {"Main_Consequences/TimerUntie", "he unties himself first"},
    {"Main_GeneralBattleRec/Aerial", "Kayle walks there by himself"},
    {"Main_GeneralBattleEnlightenment/GetOutFromBlock2B", "he is shut in, and blasts his way out"},
    {"Main_GeneralBattleEnlightenment/FourthDialogue", "he is shut in, and blasts his way out"},
    {"Main_GeneralBattleEnlightenment/BlowUpTheDoor", "he is shut in, and blasts his way out"},
    {"Main_RepairWeapon/Mend", "in the window for repairs"},
    {"Side_ATV/Mend", "in the garage's window"},
    {"Optional_ATVUpgrade", "in the garage's window"},
    {"VavoVizudozQuest_ReliableWharf/Build", "in the pier's window"},
    {"Side_Bunker1/Card", "the cart is shut for as long as the caretaker looks"},
    {"Side_Bunker1/Lift", "the card opens the lift"},
};

class NeedsOfSteps : public PlaceJudge {
 protected:
  void SetUp() override { beginToJudge(); }

  static void settle(const std::string& quest) {
    playerJournal()->remove(quest);
    playerJournal()
        ->add(QuestRuntime::findQuest(quest))
        ->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  }

  void judge(const std::string& quest) {
    for (const StoryMoment& moment : momentsOf(quest)) {
      if (kBeyondJudgement.contains(moment.step()) || kBeyondJudgement.contains(quest)) continue;
      EXPECT_THAT(lacksOf(moment), testing::IsEmpty()) << moment.step();
    }
    putJournalAside();
  }

  // Those that are offered beside the story, after that of the chapter or when all of it has been told.
  void judgeSideQuests(const std::string& onlyChapter, bool isStoryOver) {
    std::vector<std::string> earlier;
    for (auto chapter = chapters().begin(); chapter != chapters().end(); ++chapter) {
      const auto* offered = Lessons::about("beside " + chapter->id);
      for (const std::string& quest : offered ? *offered : std::vector<std::string>()) {
        if (onlyChapter.empty() || chapter->id == onlyChapter) {
          skipStoryTo(isStoryOver || chapter + 1 == chapters().end() ? "Epilogue"
                                                                     : (chapter + 1)->quests.front().quest);
          std::ranges::for_each(earlier, &settle);
          judge(quest);
        }
        earlier.push_back(quest);
      }
    }
  }
};

class NeedsInChapter : public NeedsOfSteps, public testing::WithParamInterface<const char*> {};

TEST_P(NeedsInChapter, AreThereWhateverCameBefore) {
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      if (chapter.id == GetParam()) skipStoryTo(step.quest), judge(step.quest);
      GameManager::Instance->AddExperience(step.experience);
    }
  }
  if (shortOrLong(false, true)) judgeSideQuests(GetParam(), false);
}

INSTANTIATE_TEST_SUITE_P(Story, NeedsInChapter,
                         testing::Values("01", "02", "03", "04", "05", "06", "07", "08", "09", "10", "12", "14"),
                         [](const auto& run) { return std::string("Chapter") + run.param; });

TEST_F(NeedsOfSteps, AreThereForSideQuestsWhenTheStoryIsOver) {
  if (!shortOrLong(false, true)) GTEST_SKIP() << "takes a minute";
  judgeSideQuests("", true);
}

// Also for whoever has finished them in an earlier version, and has none of their steps in his journal.
TEST_F(NeedsOfSteps, FinishedQuestsLeaveTheirWaysOpen) {
  skipStoryTo("Epilogue");
  for (const SceneName place : membersOf<SceneName>()) {
    const std::string scene = GameManager::Scenes().contains(place) ? fileOf(textOf(place)) : "";
    if (StoryAtlas::get().around(scene).empty()) continue;
    EXPECT_THAT(lacksOfVisit(scene), testing::IsEmpty()) << scene;
  }
}

}  // namespace
