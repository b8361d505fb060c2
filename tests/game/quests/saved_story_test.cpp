// The game's own story through kills and damaged records.

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/wait.h>

#include <csignal>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/text/strings.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/windows/reward_popups.h"
#include "game/store/store_saver.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/quests/story_so_far.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;

// Plays a game in a forked child that kills itself at a chosen moment, and goes on in the parent
// from the settings file that the child leaves behind. Nothing else passes between the two: what
// the child sets in memory, killedAt included, is never seen by the parent. After playUntilKilled
// a test has to call begin before it can play.
class KilledStoryTest : public HeroTest {
 protected:
  KilledStoryTest() {
    hasStory = true;
    fs::create_directories(folder_);
  }
  ~KilledStoryTest() override { fs::remove_all(folder_); }

  // Plays a new game in a process of its own until that is killed, and begins the next run with what it has left.
  void playUntilKilled(const std::function<void()>& play) {
    // Each killed game gets a file of its own, 1.db, then 2.db, so the second run of a test does
    // not find the first one's progress.
    const fs::path file = folder_ / fmt::format("{}.db", ++games_);
    const pid_t game = fork();
    if (game == 0) {
      setLogListener([](LogLevel, std::string_view) {});
      restart([&] { openStoredSettings(file); });
      play();
      // Leaves without destructors, so the child neither removes the folder that the parent still
      // needs nor goes on with the remaining tests. Ending this way is no signal, which is how the
      // parent learns that the moment was not reached.
      _exit(0);
    }
    int end = 0;
    waitpid(game, &end, 0);
    EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGKILL) << "the moment has never come";
    restart([&] { openStoredSettings(file); });
  }

  void reach(std::string_view moment) {
    // Moments other than the chosen one pass without effect. The parent has not set killedAt in
    // its own memory, so the same steps run there to their end.
    if (moment != killedAt) return;
    if (isSavedJustThen) SavedGame::askForSave();
    frame();
    // This signal cannot be caught, so nothing is written on the way out and only what is already
    // in the file counts.
    raise(SIGKILL);
  }

  void comeToTheCamp() {
    begin("Flooded_Village");
    skipStoryTo("Main_Camp");
    for (int planks = 0; planks < 20; ++planks) give(ItemName::Resources_WoodPlank);
    SavedGame::askForSave();
  }

  // From wherever the quest stands.
  void bringThePlanks() {
    // Each part asks first whether its step is active. So the same method plays the whole quest,
    // or only what is left of it after a kill: with Owen's step behind him the player goes
    // straight to Jill.
    hearOutAt("in the offer");
    if (isStepActive("Main_Camp/Owen")) {
      findObject("At his bench/Owen")->find<StoryPerson>()->OnApply();
      advance(0.5);
      findFirst<GiveQuestItemsPopup>()->OnOk();
      reach("handed over");
      hearOutAt("in the thanks");
    }
    if (isStepActive("Main_Camp/Jill")) {
      findObject("Back from the forest/Jill")->find<StoryPerson>()->OnApply();
      reach("paid");
      hearOutAt("in the last talk");
      if (happensWithin(8, [] { return findFirst<ShowQuestItemsToMail_Popup>(); })) reach("before the popup");
    }
  }

  // What is drawn by chance counts only by its number of letters.
  static std::string earnings() {
    // Puts all that counts into one text, so that comparing two strings compares the two games.
    // Items of which there are none are left out; a lost reward shows as a missing or smaller
    // entry, a doubled one as a larger number.
    const GameManager& game = *GameManager::Instance;
    std::string all = fmt::format("level {} and {}, {} letters, {}:", game.LVL(), game.Experience(),
                                  GameSaver::storeSaver->mails.size(), fmt::join(runningQuests("Main"), " "));
    for (const ItemName item : membersOf<ItemName>()) {
      if (const auto count = Inventory::GetItemCount(item, false)) all += fmt::format(" {} {}", count, textOf(item));
    }
    return all;
  }

  std::string killedAt;
  bool isSavedJustThen = true;

 private:
  // Waits up to two seconds for a talk. If none comes, the moment is not reached and an idle
  // window ends the loop at once, so this may also be called where a talk is merely possible.
  void hearOutAt(std::string_view moment) {
    if (happensWithin(2, [] { return talkWindow().isVisible(); })) reach(moment);
    for (; !talkWindow().isIdle(); frame()) talkWindow().next();
  }

  // The process number keeps test runs side by side apart. The path is fixed before the fork, so
  // parent and child share it.
  const fs::path folder_ = fs::path(testing::TempDir()) / fmt::format("killed_story_{}", getpid());
  int games_ = 0;
};

class KilledInTheCampTest : public KilledStoryTest, public testing::WithParamInterface<const char*> {};

TEST_P(KilledInTheCampTest, NoRewardIsLostAndNoneComesTwice) {
  comeToTheCamp();
  bringThePlanks();
  ASSERT_TRUE(isQuestSuccessful("Main_Camp"));
  const std::string undisturbed = earnings();

  // Each moment is tried twice: with a save asked for in the frame before the kill, and with only
  // what earlier requests have saved, such as the one on coming to the camp.
  for (const bool isSaved : {true, false}) {
    playUntilKilled([&] {
      killedAt = GetParam();
      isSavedJustThen = isSaved;
      comeToTheCamp();
      bringThePlanks();
    });
    begin("Flooded_Village");
    bringThePlanks();
    EXPECT_EQ(earnings(), undisturbed) << (isSaved ? "saved in its last frame" : "saved at some time before");
  }
}
INSTANTIATE_TEST_SUITE_P(Moments, KilledInTheCampTest,
                         testing::Values("in the offer", "handed over", "in the thanks", "paid", "in the last talk",
                                         "before the popup"));

TEST_F(KilledStoryTest, NoSavedGameStandsBetweenAQuestAndTheOneThatItLaunches) {
  playUntilKilled([&] {
    beginWith();
    skipStoryTo("Main_adv_SuperNewTutorialStartQuest");
    // Late in a frame, as when a change of the bag ends it.
    hero().callLater(
        [] { playerQuest("Main_adv_SuperNewTutorialStartQuest")->setState(QuestRuntime::QuestState::Successful); }, 0);
    killedAt = "paid";
    // The save is asked for before the frame runs, and the delayed end of the quest is due in that
    // frame. A save that fell between this end and the launch of the next quest would leave the
    // player with no main quest.
    reach("paid");
  });
  begin("MapScene");
  EXPECT_THAT(runningQuests("Main"), ElementsAre("Start_Wall"));
}

// Keeps the text of a sound save slot and starts further runs with a damaged copy of it, so that
// each case differs from a good save in one place.
class DamagedStoryTest : public LocationTest {
 protected:
  // The player's record within the slot.
  struct Record {
    // The two lists run side by side: the progress at an index belongs to the quest at the same
    // index.
    std::vector<std::string> staticQuestIds, staticQuestData;
    FIELDS(staticQuestIds, staticQuestData)
  };
  using Slot = Dictionary<std::string, std::string>;

  DamagedStoryTest() {
    hasStory = true;
    begin("MapScene");
    skipAndQuit("Main_Camp");
  }

  void skipAndQuit(std::string_view quest) {
    skipStoryTo(quest);
    restart([&] { sound_ = storedSettings().getText("Save1"); });
  }

  void comeBackWith(const std::string& key, const std::string& text) {
    // The sound slot is written first. A key of "Save1" then replaces it, while another key leaves
    // the slot whole and damages only its own record.
    restart([&] {
      storedSettings().setText("Save1", sound_);
      storedSettings().setText(key, text);
    });
    begin("MapScene");
  }

  std::string journalWith(const std::string& id, const std::string& progress) const {
    // The slot is a dictionary of texts, and the player's record is JSON within one of them. Both
    // layers have to be unpacked here and packed again in reverse order below.
    Slot slot = fromJson<Slot>(sound_);
    auto record = fromJson<Record>(slot["Player"]);
    for (std::size_t place = 0; place < record.staticQuestIds.size(); ++place) {
      // The semicolon belongs to the comparison: without it a quest whose id merely begins with
      // the same letters would be changed as well.
      if (record.staticQuestIds[place].starts_with(id + ";")) record.staticQuestData[place] = progress;
    }
    slot["Player"] = toJson(record);
    return toJson(slot);
  }

 private:
  std::string sound_;
};

TEST_F(DamagedStoryTest, ARecordCostsOnlyItselfAndTheNextStepIsThereOnTheMap) {
  const std::tuple<const char*, std::string> cases[] = {
      {"Save1", journalWith("Main_Camp", "{ \"sta")},   {"Save1", journalWith("Main_Camp", "{}")},
      {"Save1", journalWith("Main_MeetJill", "what?")}, {"Save1", journalWith("Start_Bench", "{}")},
      {"BlockedSaveSeneQuestList", "<Data_Dict"},       {"TrackQuestSave", "{ what?"}};
  for (const auto& [key, text] : cases) {
    SCOPED_TRACE(text);
    comeBackWith(key, text);
    EXPECT_THAT(runningQuests("Main"), ElementsAre("Main_Camp"));
    EXPECT_TRUE(isQuestSuccessful("Start_Bench") && isQuestSuccessful("Main_MeetJill"));
    EXPECT_EQ(GameManager::Instance->Experience(), 0) << "nothing is paid again";
    // The unreadable text must still be found under a key derived from its own, and not be
    // dropped.
    EXPECT_THAT(storedSettings().keysOf<std::string>(),
                testing::Contains(testing::StartsWith(key + std::string(".unr"))));
  }
}

TEST_F(DamagedStoryTest, WhoStoodAtAStepThatHasBeenRewrittenBeginsThatQuestAnew) {
  const std::array<std::string, 3> cases[] = {
      {"Main_Smelter", R"({ "Bench": 1, "NoBricks": 1 })", "Main_Smelter/SetUp"},
      {"Main_SecondIsland", R"({ "Quarry": 2, "Cave": 1 })", "Main_SecondIsland/Briefing"}};
  begin("MapScene");
  for (const auto& [id, nodes, step] : cases) {
    skipAndQuit(id);
    const std::string journal = journalWith(id, R"({ "state": 1, "nodes": )" + nodes + "}");
    // The entry can be replaced in the packed text, since it has no character that JSON would
    // escape on the way through the two layers.
    comeBackWith("Save1", replaced(journal, id + ";Active;2", id + ";Active;1"));
    EXPECT_TRUE(isStepActive(step)) << step;
    // The old record is well formed, so it must be dealt with as an outdated one and not be put
    // aside as damaged.
    EXPECT_FALSE(storedSettings().has("Save1.unreadable1"));
  }
}

TEST_F(DamagedStoryTest, WhoHasLostHisWholeJournalIsSentHomeAndBeginsThere) {
  comeBackWith("Save1", "what?");
  EXPECT_EQ(storedSettings().getText("Save1.unreadable1"), "what?");
  EXPECT_THAT(runningQuests("Main"), ElementsAre("Main_adv_SuperNewTutorialStartQuest")) << "it tells him to go home";
}

}  // namespace
