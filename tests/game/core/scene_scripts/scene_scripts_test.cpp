
#include "engine/animation/timeline.h"
#include "engine/physics/collider.h"
#include "engine/platform/device.h"
#include "engine/scenery/world_sprite.h"
#include "engine/widgets/controls/joystick.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/event_manager.h"
#include "game/core/records/performance_setting_data.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/scene_scripts/npc_fount.h"
#include "game/core/scene_scripts/open_link.h"
#include "game/core/scene_scripts/timeline_activator_films.h"
#include "game/core/scene_scripts/toggle_camera_view_setup.h"
#include "game/core/windows/ui_window.h"
#include "game/locations/save/saver_loader_interest_place.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/ui/popups/cutscene_gate.h"
#include "game/ui/settings/settings_popup.h"
#include "game/world/interaction/npc_interaction_object.h"
#include "tests/game_test.h"

namespace {

// What other parts of the game will build, as far as the scripts meet it.

class Stranger : public NPC_InteractionObject {
  void ApplyInteraction(RequiredInstrument, int&) override {}
};
REGISTER(Stranger)

class FoundCamp : public SaverLoaderInterestPlace {
 public:
  void Save() override {}
  void Load(const std::string&) override {}
  void Remove() override { isSaved = false; }
  bool isSaved = true;
};
REGISTER(FoundCamp)

class CountingCamera : public CameraController {
 public:
  void SetCameraViewOffset() override { ++applied; }
  void onStart() override {}
  int applied = 0;
};
REGISTER(CountingCamera)

class CountingSettings : public SettingsPopup {
 public:
  void UpdateParams() override { ++refreshed; }
  void onEnable() override {}
  void onStart() override {}
  void onFrame() override {}
  int refreshed = 0;
};
REGISTER(CountingSettings)

using SceneScripts = GameTest;

TEST_F(SceneScripts, AFilmPlaysOnceAndHoldsTheSurvivor) {
  Ref<Joystick> joystick = &createObject("Joystick").add<Joystick>();
  Object& screen = createObject("Film");
  screen.setActive(false);
  auto& film = screen.add<TimelinePlayer>();
  film.length = 2;
  auto& trigger = createObject("Trigger").add<TimelineActivatorFilms>();
  trigger.director = &film;
  Object& hero = createObject("Hero");
  auto& body = hero.add<SphereCollider>();

  trigger.onAreaEnter(body);  // some animal
  EXPECT_FALSE(CutsceneGate::IsAnyCutscenePlaying());
  hero.setTag("Player");
  trigger.onAreaEnter(body);
  EXPECT_TRUE(CutsceneGate::IsAnyCutscenePlaying());
  EXPECT_EQ(CutSceneManager::playingScene, &film);
  advance(9.4);
  EXPECT_FALSE(joystick->object().active());
  advance(0.2);
  EXPECT_TRUE(joystick->object().active());
  trigger.onAreaEnter(body);
  EXPECT_FALSE(CutsceneGate::IsAnyCutscenePlaying());
}

TEST_F(SceneScripts, TheCameraFollowsItsToggle) {
  using _Game::Scripts::PerformanceScripts::CameraDistance;
  using _Game::Scripts::PerformanceScripts::PerformanceSettingData;
  auto& camera = createObject("Camera").add<CountingCamera>();
  CameraController::Instance = &camera;
  auto& popup = createObject("Settings").add<CountingSettings>();
  Object& choice = createObject("Closer", &popup.object());
  auto& toggle = choice.add<Toggle>();
  choice.add<ToggleCameraViewSetup>();
  frame();

  toggle.setOn(true);
  EXPECT_EQ(PerformanceSettingData::SavedData().CameraDistance, CameraDistance::Closer);
  const std::string stored = PlayerPrefsExtend::GetString("PerformanceSettingDataKeyPP");
  EXPECT_EQ(stored, R"({"QualityIndex":-1,"FPSValue":-1,"CameraDistance":0})");
  toggle.setOn(false);
  toggle.setOn(true);
  EXPECT_EQ(camera.applied, 2);
  EXPECT_EQ(popup.refreshed, 2);
}

TEST_F(SceneScripts, AStrangerSpeaksOnceAndCanBeForgotten) {
  Object& object = createObject("Stranger");
  auto& stranger = object.add<Stranger>();
  stranger.SpriteMarker = &createObject("Marker", &object).add<WorldSprite>();
  auto& camp = object.add<FoundCamp>();
  auto& found = object.add<NPCFount>();
  found.OnApply();
  EXPECT_FALSE(stranger.canInteract);
  EXPECT_FALSE(stranger.SpriteMarker->object().active());
  found.setEnabled(false);
  QuestRuntime::send(nullptr, "RemoveSave", "Camp");
  EXPECT_TRUE(camp.isSaved);
  found.setEnabled(true);
  QuestRuntime::send(nullptr, "RemoveSave", "Camp");
  EXPECT_FALSE(camp.isSaved);
}

TEST_F(SceneScripts, LinksLeaveTheGameOnlyForWebPages) {
  std::vector<std::string> opened;
  device().openLink = [&](const std::string& link) { opened.push_back(link); };
  auto& link = createObject("Link").add<OpenLink>();
  auto& forDevelopers = createObject("Link").add<link_script>();
  for (const char* address : {"", "file:///etc/hosts", "https://example.org/game"}) {
    link.urlAndroid = forDevelopers.urlDefault = address;
    PointerEvent tap;
    link.onTap(tap);
    forDevelopers.onTap(tap);
  }
  EXPECT_EQ(opened, std::vector<std::string>(2, "https://example.org/game"));
}

}  // namespace
