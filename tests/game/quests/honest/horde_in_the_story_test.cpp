#include <gmock/gmock.h>

#include "game/building/building_assistant.h"
#include "game/core/game_clock.h"
#include "game/core/player/player_quests.h"
#include "game/events/horde/zombie_wave_control.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/global_map/classic/threats.h"
#include "game/quests/story/story_objects.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/quests/honest/story_player.h"

namespace {

using RaiderEventSystem::RaiderEventManager;

// The story goes on at home while the horde comes: he makes a stand, or runs from it and comes back.
class HordeInTheStory : public StoryPlayer, public testing::WithParamInterface<bool> {
 protected:
  static constexpr const char* kQuest = "Main_VavoVizudoz_MotorHead";  // in which he has much to do at home
  static constexpr ItemName kKeepsake = ItemName::Trash_Mug;

  static bool isHere() {
    const auto* horde = findFirst<ZombieWaveControl>();
    return horde && horde->state == ZombieWaveControl::StateOfWave::Began;
  }

  // Who lives there, and what stands there, maybe in ruins.
  static std::vector<std::string> home() {
    std::vector<std::string> all;
    for (const StoryPerson* person : findEvery<StoryPerson>()) all.push_back(person->object().name());
    for (const auto& piece : BuildingAssistant::Instance->buildedItemsGO)
      all.push_back(piece->buildingItem->uniqueName);
    return all;
  }
};

TEST_P(HordeInTheStory, ItTakesNothingAndTheStoryGoesOn) {
  const bool flees = GetParam();
  dice() = mood = Random(1);
  beginAt(kQuest);
  go("Home");  // where nobody stands any more whom earlier chapters have sent away
  BoxTrigger& box = *findObject("HomeBox")->find<BoxTrigger>();
  box.AddItem(static_cast<uint32_t>(kKeepsake), 7, 0);
  box.ChangedBoxCollection();

  time().setWall(time().wall() + std::chrono::minutes(18));
  for (int waited = 0; waited < 200 && !isHere(); ++waited) live(1);
  ASSERT_TRUE(isHere());
  const std::vector<std::string> before = home();
  // The smuggler has chosen the same moment for his offer.
  auto& smugglers = *RaiderEventManager::Instance;
  smugglers.FinishCurrentRaiderEvent();
  smugglers.StartRaiderEvent();
  whenSpokenTo = [] {
    const auto& talk = QuestRuntime::QuestSettings::current().alerts();
    if (isHere() && !talk.buttons().empty()) ADD_FAILURE() << "he is made an offer in the middle of the horde";
  };
  if (flees) travelTo("LevelJungleEasy");
  std::vector<std::string> after;
  beforeEachStep = [&] {
    if (after.empty() && here() == "Home" && !isHere()) after = home();
  };

  playUntil("Main_Cook", 30);
  EXPECT_TRUE(isQuestSuccessful(kQuest));
  EXPECT_THAT(after, testing::IsSupersetOf(before));
  EXPECT_GT(Classic::Horde::secondsLeft().value_or(0), kSecondsInDay / 2) << "the next one is on its way";
  EXPECT_EQ(owned(kKeepsake), 7);
  using RaiderEventSystem::RaiderOfferStatus;
  go("Home");  // where he is asked
  for (int waited = 0; waited < 60 && smugglers.data().offerStatus == RaiderOfferStatus::offered; ++waited) live(1);
  EXPECT_EQ(smugglers.data().offerStatus, RaiderOfferStatus::accepted);
}

INSTANTIATE_TEST_SUITE_P(Story, HordeInTheStory, testing::Bool(),
                         [](const auto& run) { return run.param ? "FledFrom" : "Fought"; });

}  // namespace
