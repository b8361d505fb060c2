
/*
 * Checks small scripts that sit on objects in a scene: a trigger that plays a film, a stranger's
 * camp that is saved with its location, and links that open outside the game. The scripts are
 * driven through the calls the game would make, such as entering an area, tapping or sending a
 * quest message. The results are read from shared state, such as the playing scene, or from the
 * scene after it has been loaded again.
 */
#include "engine/animation/timeline.h"
#include "engine/physics/collider.h"
#include "engine/platform/device.h"
#include "engine/scenery/world_sprite.h"
#include "engine/widgets/controls/joystick.h"
#include "game/core/scene_scripts/npc_fount.h"
#include "game/core/scene_scripts/open_link.h"
#include "game/core/scene_scripts/timeline_activator_films.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/ui/popups/cutscene_gate.h"
#include "game/world/interaction/npc_interaction_object.h"
#include "tests/location_test.h"

namespace {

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
  // The film is 2 seconds long, yet the joystick returns between 9.4 and 9.6 seconds after the
  // start, so the survivor is held well beyond the film itself.
  advance(9.4);
  EXPECT_FALSE(joystick->object().active());
  advance(0.2);
  EXPECT_TRUE(joystick->object().active());
  trigger.onAreaEnter(body);
  EXPECT_FALSE(CutsceneGate::IsAnyCutscenePlaying());
}

TEST_F(LocationTest, AStrangerSpeaksOnceAndHisCampCanBeForgotten) {
  content("templates/Camp.json", R"({ "tag": "Resource", "SaverLoaderInterestPlace": {},
    "LocationSavingObject": { "namePrefab": "Camp" }, "NPCFount": {}, "NPC_InteractionObject": {},
    "children": [{ "name": "SpriteMarker", "WorldSprite": {} }] })");
  beginWith();
  instantiate(*loadTemplate("Camp")).setName("Camp");
  frame();
  const auto stranger = [] { return findFirst<NPC_InteractionObject>(); };
  int wear = 0;
  stranger()->ApplyInteraction(RequiredInstrument::None, wear);
  EXPECT_FALSE(stranger()->canInteract);
  EXPECT_FALSE(stranger()->SpriteMarker->object().active());

  // The scene as begun has no camp, so a stranger who is there after leaving and returning has
  // come from the saved location.
  const auto comeBack = [&] {
    go("Home");
    go(kBareScene);
  };
  comeBack();
  ASSERT_TRUE(stranger());
  // With NPCFount disabled the message finds no listener and the camp stays. The camp that is
  // loaded next has it enabled again, so the same message then takes the camp out of the save.
  stranger()->object().find<NPCFount>()->setEnabled(false);
  QuestRuntime::send(nullptr, "RemoveSave", "Camp");
  comeBack();
  ASSERT_TRUE(stranger());
  QuestRuntime::send(nullptr, "RemoveSave", "Camp");
  comeBack();
  EXPECT_FALSE(stranger());
}

TEST_F(SceneScripts, LinksLeaveTheGameOnlyForWebPages) {
  std::vector<std::string> opened;
  device().openLink = [&](const std::string& link) { opened.push_back(link); };
  auto& link = createObject("Link").add<OpenLink>();
  auto& forDevelopers = createObject("Link").add<link_script>();
  // Both scripts get each address in turn. Of the three just the https one may reach the device,
  // once from each script, which makes two entries.
  for (const char* address : {"", "file:///etc/hosts", "https://example.org/game"}) {
    link.urlAndroid = forDevelopers.urlDefault = address;
    PointerEvent tap;
    link.onTap(tap);
    forDevelopers.onTap(tap);
  }
  EXPECT_EQ(opened, std::vector<std::string>(2, "https://example.org/game"));
}

}  // namespace
