#include <fmt/ranges.h>

#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/share_manager.h"
#include "game/quests/story/chapter_start.h"
#include "game/ui/popups/popup.h"
#include "quest_runtime/windows/quest_window.h"
#include "tests/location_test.h"

namespace {

// Somebody in the middle of the game, who plays for a quarter of an hour each day: home, map, forest, map, home.
class ShortTripsTest : public LocationTest {
 protected:
  static constexpr const char* kOfferOfJill = "Jill's offer";

  void makeATrip() {
    run().clock.setWall(run().clock.wall() + std::chrono::hours(24));
    visit("MapScene", 3, 6);
    visit("LevelJungleEasy", 2, 1);
    visit("MapScene", 8, 6);
    visit("Home", 2, 1);
  }

  std::set<std::string> opened;

 private:
  void visit(const char* scene, int minutesUntilThen, double seconds) {
    const int played = PlayerPrefsExtend::GetInt("SecondsPlayed", 3600);
    PlayerPrefsExtend::SetInt("SecondsPlayed", played + minutesUntilThen * 60);
    go(scene);
    for (double passed = 0; passed < seconds; passed += kFrame) {
      for (auto* talk : findEvery<QuestRuntime::QuestWindow>()) talk->hide();
      run().frame(kFrame);
      if (ShareManager::Instance->CurrentSharePercent() > 0) opened.insert(kOfferOfJill);
      for (Popup* popup : findEvery<Popup>()) {
        opened.insert(popup->object().name());
        popup->ClosePopup();
      }
    }
  }
};

TEST_F(ShortTripsTest, ShowWhoMakesThemEverythingInTime) {
  hasStory = hasNewDays = true;
  begin("Home");
  beginChapter("04");
  GameManager::Instance->SetLVL(24);
  GameManager::Instance->SaveGold(500);
  PlayerPrefsExtend::SetInt("HomesEnemiesWereKilled", 1);
  for (int day = 0; day < 3; ++day) makeATrip();  // on the first the raiders have the word
  EXPECT_TRUE(playerQuest("Side_FindAlchemist"));
  EXPECT_TRUE(playerQuest("ArenaMain"));

  for (int day = 3; day < 14; ++day) makeATrip();
  for (const char* window :
       {"SeasonNewsPopup(Clone)", "DailyRewardCanvas(Clone)", "OfferPopup_pack_65_1_conversion", kOfferOfJill})
    EXPECT_TRUE(opened.contains(window)) << window << " is not among " << fmt::format("{}", opened);
}

}  // namespace
