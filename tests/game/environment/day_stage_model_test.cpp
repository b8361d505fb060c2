/*
 * Moves a day stage model through the day and checks the stage, the strength of the light and its
 * colour, and then what a listener hears of the changes. Times are fractions of a day, so 0.5 is
 * noon. The fixture creates the event manager first, because stages are announced through it.
 */
#include "game/environment/day_stage_model.h"

#include "engine/core/event.h"
#include "game/core/event_manager.h"
#include "game/environment/environment_events.h"
#include "tests/game_test.h"

namespace {

class DayStageModelTest : public GameTest {
 protected:
  DayStageModelTest() { createObject("Events").add<EventManager>(); }
};

TEST_F(DayStageModelTest, LightFollowsTheHour) {
  DayStageModel day(0.17f, true);
  const Colour dusk{1, 0, 0, 1}, noon{0, 1, 0, 1}, dawn{0, 0, 1, 1}, night{0, 0, 0, 1};
  day.SetAmbienceColor(dusk, noon, dawn, night);
  // Each row holds a time, its stage, the light multiplier and the ambient colour. At 0.80,
  // halfway from 0.75 to 0.85, the light has fallen to 0.5 and the colour is that of dusk. A time
  // below zero counts as night.
  const std::tuple<float, DayStages, float, Colour> hours[] = {
      {0.17f, DayStages::Night, 0, night}, {0.25f, DayStages::Day, 1, dawn},     {0.625f, DayStages::Day, 1, noon},
      {0.75f, DayStages::Dusk, 1, noon},   {0.80f, DayStages::Dusk, 0.5f, dusk}, {0.85f, DayStages::Night, 0, night},
      {-0.1f, DayStages::Night, 0, night}};
  for (const auto& [time, stage, light, colour] : hours) {
    day.SetCurrDayTime(time);
    EXPECT_EQ(day.DayStage(), stage) << time;
    EXPECT_NEAR(day.LightIntensityMultiplier(), light, 1e-4) << time;
    EXPECT_NEAR(day.AmbientLightColor().r, colour.r, 1e-4) << time;
    EXPECT_NEAR(day.AmbientLightColor().g, colour.g, 1e-4) << time;
    EXPECT_NEAR(day.AmbientLightColor().b, colour.b, 1e-4) << time;
  }
  EXPECT_TRUE(day.IsSettingValid());
}

class Lantern : public Component {
 public:
  void dayStageChanged(DayStages stage, bool) { stages.push_back(stage); }
  std::vector<DayStages> stages;
};
REGISTER(Lantern)

TEST_F(DayStageModelTest, EachStageIsAnnouncedOnce) {
  auto& lantern = createObject("Lantern").add<Lantern>();
  // The lantern listens before the model exists, so it cannot miss the first stage.
  EventManager::StartListening(EnvironmentEvents::DAY_STAGE_CHANGED, &lantern, &Lantern::dayStageChanged);
  DayStageModel day({4, 0}, {6, 0}, {18, 0}, {20, 0}, 0.5f, false);
  // With dusk from 18:00 and night from 20:00, 0.76 and 0.77 are both dusk (about 18:14 and
  // 18:29), and 0.9 is night. Five times therefore give three announcements.
  for (const float time : {0.5f, 0.6f, 0.76f, 0.77f, 0.9f}) day.SetCurrDayTime(time);
  EXPECT_EQ(lantern.stages, (std::vector{DayStages::Day, DayStages::Dusk, DayStages::Night}));
}

}  // namespace
