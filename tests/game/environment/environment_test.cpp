/*
 * Runs weather, lanterns, day stages, music and the hiding of buildings over simulated time. The
 * time of day lives in the game manager, so the fixture makes the managers before a test places
 * anything that depends on them. Weather also has to outlast a restart, which tests imitate by
 * restarting, moving the wall clock and placing the controller again. Changes that take time are
 * checked partway and just after their end.
 */
#include <gmock/gmock.h>

#include "engine/audio/sound_source.h"
#include "engine/core/calendar.h"
#include "engine/looks/model.h"
#include "engine/scenery/light.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/environment/background_music.h"
#include "game/environment/day_night_controller.h"
#include "game/environment/day_stage.h"
#include "game/environment/environment_controller.h"
#include "game/environment/lanterns.h"
#include "game/environment/visibility.h"
#include "game/environment/weather_type.h"
#include "tests/game_test.h"

namespace {

using namespace std::chrono_literals;

class EnvironmentTest : public GameTest {
 protected:
  EnvironmentTest() { makeGame(); }

  // Kept apart from the constructor because comeBackAfter has to make both managers again after a
  // restart.
  static void makeGame() {
    Object& game = createObject("GameManager");
    game.add<EventManager>();
    game.add<GameManager>();
  }

  // The clock moves on after the restart but before the controller is placed, so the controller
  // starts with the absence already behind it. Another template may be named, to come back to a
  // different place.
  void comeBackAfter(std::chrono::seconds away, const char* to = "environment/Outdoors") {
    restart();
    time().setWall(time().wall() + away);
    makeGame();
    place<EnvironmentController>(to);
  }
  void setHour(float hour) {
    // Hours become a fraction of the day, so 12 gives 0.5 and 23 about 0.958.
    GameManager::Instance->SetCurrentTimeOfDay(hour / 24);
    frame();
  }
  static EnvironmentController& sky() { return *EnvironmentController::Instance; }
  static std::string weather() { return sky().CurrWeatherType()->name(); }
};

TEST_F(EnvironmentTest, WeatherGoesOnWhileThePlayerIsAway) {
  place<EnvironmentController>("environment/Outdoors");
  EXPECT_EQ(weather(), "Clear");
  sky().SetWeather("Rain", false);
  // The rain is still there after 6:58. Three seconds more make 7:01, and by then it has changed.
  comeBackAfter(6min + 58s);
  EXPECT_EQ(weather(), "Rain");
  // The draw is queued before the change falls due, so that the next weather is known.
  draws({3});
  advance(3);
  EXPECT_EQ(weather(), "Fog");

  // A place that does not know the fog has its own default.
  comeBackAfter(1s, "environment/Dry");
  EXPECT_EQ(weather(), "Clear");
}

TEST_F(EnvironmentTest, EveryDrawBeginsTheTimeAnew) {
  // With Clear as the single choice, a new draw cannot be seen in the weather. The stored date has
  // to tell of it.
  content("templates/Dull.json",
          R"({ "template": "environment/Outdoors", "EnvironmentController": { "weatherTypes": ["weather/Clear"] } })");
  storedSettings().setText("LastDateChangeWeather", "some day");
  comeBackAfter(0s, "Dull");
  // A date that cannot be read is kept under a name of its own and does not stop the controller
  // from starting.
  EXPECT_EQ(storedSettings().getText("LastDateChangeWeather.unreadable1"), "some day");
  comeBackAfter(21min, "Dull");
  EXPECT_EQ(weather(), "Clear");
  // The time of the last change is now, although Clear was followed by Clear.
  EXPECT_LT((trustedLocalNow() - EnvironmentController::LastDateChangeWeather()).totalSeconds(), 1);
}

TEST_F(EnvironmentTest, TheTornadoComesAtItsTimeAndStaysFiveMinutes) {
  // Two seconds in it is still clear, and after four the tornado is there.
  EnvironmentController::SetTornadoAppearTime(trustedLocalNow() + TimeSpan::ofSeconds(3));
  place<EnvironmentController>("environment/Home");
  advance(2);
  EXPECT_EQ(weather(), "Clear");
  advance(2);
  EXPECT_EQ(weather(), "Tornado");
  // The tornado has lasted about a second by now, so 4:55 away keeps it just under five minutes.
  // The six seconds that follow take it past them.
  comeBackAfter(4min + 55s, "environment/Home");
  EXPECT_EQ(weather(), "Tornado");
  advance(6);
  EXPECT_NE(weather(), "Tornado");

  sky().RunTornado(false);
  comeBackAfter(6min, "environment/Home");
  EXPECT_NE(weather(), "Tornado") << "nobody brings it home once it is over";
}

TEST_F(EnvironmentTest, AChangeEndsOnItsExactValuesEvenInOneLongFrame) {
  // The change takes 0.1 seconds and each frame below lasts 0.3, so a single frame runs past its
  // end. The values are compared exactly, since an overshoot must not remain.
  place<EnvironmentController>("environment/Outdoors")->toggleSmoothWeatherTime = 0.1f;
  sky().SetWeather("Cloudy", false);
  // The effect of the newest weather is the last child. The reference becomes empty once that
  // object is gone, which shows that the old effect was cleared away.
  const Ref<Object> wind = sky().object().children().back();
  sky().SetWeather("Rain", true);
  const Ref<SoundSource> rain = sky().object().children().back()->find<SoundSource>();
  EXPECT_EQ(rain->volume, 0);
  run().frame(0.3);
  run().frame(0.3);
  EXPECT_EQ(sky().lightIntensityMultiplier, sky().CurrWeatherType()->LightIntensityMultiplier);
  EXPECT_EQ(rain->volume, 0.8f);
  EXPECT_FALSE(wind);
}

TEST_F(EnvironmentTest, LanternsBurnWhileTheSunIsDown) {
  setHour(12);
  place<EnvironmentController>("environment/Outdoors");
  const Light& lamp = *place<LanternController>("environment/Lantern")->light;
  frame();
  EXPECT_FALSE(lamp.isEnabled());
  EXPECT_EQ(sky().light->intensity, sky().maxLightIntensity);

  setHour(23);
  EXPECT_EQ(currentDayStage(), DayStages::Night);
  EXPECT_EQ(sky().light->intensity, sky().minLightIntensity);
  // Lighting up takes about five seconds. Halfway the lamp stands near 0.65, half of its full 1.3,
  // and after three seconds more it is at exactly 1.3.
  advance(2.5);
  EXPECT_NEAR(lamp.intensity, 0.65f, 0.02f);
  advance(3);
  EXPECT_EQ(lamp.intensity, 1.3f);

  // Where the hour does not rule the light, it is always noon.
  for (const bool rules : {false, true}) {
    sky().SetIsOnDayStageMode(rules);
    // Slightly longer than the five seconds of the change, because a lamp that is still fading
    // counts as enabled.
    advance(5.1);
    EXPECT_EQ(lamp.isEnabled(), rules);
    EXPECT_EQ(sky().light->intensity, rules ? sky().minLightIntensity : sky().maxLightIntensity);
  }
  setHour(5);
  advance(5.1);
  EXPECT_FALSE(lamp.isEnabled());
}

TEST_F(EnvironmentTest, SunsWithoutWeatherTellEachStageOnce) {
  content("templates/Cycle.json", R"({ "DayNightController": {}, "DayNightControllerBackup": {},
    "children": [{ "name": "Center" }, { "name": "Sun", "Light": { "kind": "Sun" } }] })");
  setHour(3);
  place<DayNightController>("Cycle");
  std::vector<DayStages> told, toldByBackup;
  DayNightController::OnChangedDayStage.add([&](DayStages stage) { told.push_back(stage); });
  DayNightControllerBackup::OnChangedDayStage.add([&](DayStages stage) { toldByBackup.push_back(stage); });
  // The hours 3.0 and 3.5 share a stage, as do 4.1 and 5.0, so repeats are covered too.
  for (const float hour : {3.0f, 3.5f, 4.1f, 5.0f, 12.0f, 19.0f, 21.0f}) setHour(hour);
  using enum DayStages;
  // The first controller was placed at night and tells of changes alone. The backup also tells the
  // night it begins with.
  EXPECT_THAT(told, testing::ElementsAre(Dawn, Day, Dusk, Night));
  EXPECT_THAT(toldByBackup, testing::ElementsAre(Night, Dawn, Day, Dusk, Night));
  EXPECT_EQ(currentDayStage(), Night);
}

TEST_F(EnvironmentTest, MusicFollowsThePlaceAndTheNight) {
  auto& music = *place<BackgroundMusicManager>("environment/Music");
  const auto piece = [&] { return music.currentMusic()->object().find<SoundSource>()->sound->name(); };
  music.soundOnLocations.push_back({"bg_coast", 0.6f, {SceneName::Home}});
  music.ApplyNewBackgroundMusic(SceneName::Home);
  advance(3.5);
  EXPECT_EQ(piece(), "bg_coast");
  // Holds on to the old piece, since currentMusic moves on to the next one while this one fades.
  const Ref<BackgroundMusic> first = music.currentMusic();
  EXPECT_NEAR(first->CurrentVolume(), 0.3f, 0.01f);

  music.ApplyNewBackgroundMusic(SceneName::LevelJungleEasy);
  advance(2.5);
  // After 2.5 of about five seconds, half of 0.3 is left. By 5.1 seconds the piece is gone.
  EXPECT_NEAR(first->CurrentVolume(), 0.15f, 0.01f);
  advance(2.6);
  EXPECT_FALSE(first);
  EXPECT_EQ(piece(), "bg_nature");

  setHour(23);
  place<EnvironmentController>("environment/Outdoors");
  frame();
  EXPECT_EQ(piece(), "bg_night");
  // The main menu has no piece, and the current one is dropped at once, without waiting for a
  // fade.
  music.ApplyNewBackgroundMusic(SceneName::MainMenu);
  EXPECT_FALSE(music.currentMusic());
}

TEST_F(EnvironmentTest, ThingsStayOutOfSightUntilTheLastAreaIsLeft) {
  content(
      "templates/Hut.json",
      R"({ "ObjectsVisibilityController": { "hardControlGameObjects": ["Roof"], "softControlGameObjects": ["Wall"], "minAlpha": 0.25 },
    "children": [{ "name": "Roof" }, { "name": "Wall", "looks": "crate" }] })");
  auto& hut = *place<ObjectsVisibilityController>("Hut");
  const Model& wall = *hut.object().findBelow<Model>();
  const Material* own = wall.materials[0];
  // Two entries and one exit leave one area occupied, so the roof has to stay hidden until the
  // second exit.
  hut.ItemAreaEnter();
  hut.ItemAreaEnter();
  hut.ItemAreaExit();
  advance(0.3);
  EXPECT_FALSE(hut.hardControlGameObjects[0]->active());
  // A soft object stays active and fades to minAlpha, while a hard one is switched off.
  EXPECT_EQ(wall.shownTint().a, 0.25f);
  hut.ItemAreaExit();
  advance(0.3);
  EXPECT_TRUE(hut.hardControlGameObjects[0]->active());
  // Compares addresses: the wall gets its own material back, not one that merely looks the same.
  EXPECT_EQ(wall.materials[0], own);
}

}  // namespace
