/*
 * Plays a long stretch of the story and checks how often windows open unasked. A component kept
 * across scene changes notes the second at which one opens, the hook before each step adds reading
 * time, and the gaps are judged when the play is over.
 */
#include "game/ui/popups/unasked_windows.h"

#include "game/global_map/map_popups.h"
#include "game/quests/diary/diary_window.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/long_run.h"

namespace {

constexpr double kHour = 3600, kBetween = 20 * 60;
constexpr int kSecondsOfMusing = 180;  // at each step: he reads, looks round and tidies his bag

// Notes when a window opens of its own accord, in seconds of play.
class WindowWatch : public Component {
 public:
  void onFrame() override {
    now += time().realDelta();
    const bool isDiaryOpen = DiaryWindow::Instance && DiaryWindow::Instance->isRunning();
    const bool isOpen = isMapPopupOpen() || isDiaryOpen || findObject("SeasonNewsPopup(Clone)");
    // Counts the change from shut to open, so a window that stays open for many frames is noted
    // once.
    if (isOpen && !wasOpen_) opened.push_back(now);
    wasOpen_ = isOpen;
  }

  double now = 0;
  std::vector<double> opened;

 private:
  bool wasOpen_ = false;
};

REGISTER(WindowWatch)

TEST_F(StoryPlayer, IsLeftInPeaceInHisFirstHourAndSeldomDisturbedLater) {
  dice() = mood = Random(1);
  beginAt("01");
  UnaskedWindows::beginCounting();
  Object& witness = createObject("Witness");
  keepAcrossScenes(witness);
  auto& watch = witness.add<WindowWatch>();
  beforeEachStep = [&] {
    PlayerPrefsExtend::SetInt("SecondsPlayed", PlayerPrefsExtend::GetInt("SecondsPlayed") + kSecondsOfMusing);
    watch.now += kSecondsOfMusing;
  };
  playUntil(shortOrLong("Main_adv_RedFlag_1", "Main_SecondIsland"), 60);

  // One gap before the hour, so that the check below also holds the first window to 3600 - 1
  // seconds at the earliest.
  double last = kHour - kBetween;
  for (const double opened : watch.opened) {
    EXPECT_GE(opened, last + kBetween - 1) << "of " << watch.now;
    last = opened;
  }
  EXPECT_GT(watch.now, 2 * kHour);
  EXPECT_FALSE(watch.opened.empty()) << "what waits must come some day";
}

}  // namespace
