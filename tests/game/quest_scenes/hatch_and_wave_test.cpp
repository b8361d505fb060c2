/*
 * Checks a hatch that stays open after the hero has left and returned, and a script that reacts to
 * sneaking and removes one group of enemies. The scripts act on messages, so each step sends one
 * and then looks at the scene.
 */
#include "engine/animation/animator.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/quest_scenes/open_door_script.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

TEST_F(HeroTest, AHatchThatHasLiftedStandsOpenAtTheNextVisit) {
  beginWith(R"({ "template": "World/places/SealedHatch", "position": [8, 0, 0] })");
  const auto isOpen = [] { return findObject("Cover")->find<Animator>()->flag("DoorOpen"); };
  EXPECT_FALSE(isOpen());
  findObject("Cover")->find<OpenDoorScript>()->DoorOpen();
  go("Flooded_Village");
  go(kBareScene);
  EXPECT_TRUE(isOpen());
}

TEST_F(HeroTest, AScriptHearsWhoWalksUprightAndForgetsOneWaveOnly) {
  content("scripts/Sleepers.json", R"({
    "on Listen": { "unless": { "sneaks": "Player" }, "hide": "Snoring" },
    "on Morning": { "clearWave": "Woken" } })");
  beginWith(R"({ "name": "Ward", "Sleepers": {}, "children": [{ "name": "Snoring" }] },
    { "template": "Enemies/Walker", "name": "Woken one", "position": [40, 0, 0], "EnemyCharacterController": { "QuestName": "Woken" } },
    { "template": "Enemies/Walker", "name": "Stranger", "position": [-40, 0, 0] })");
  // Sneak switches back and forth: after this call he sneaks and the snoring goes on, after the
  // next he walks upright and it is hidden.
  hero().movementController->Sneak();
  tellQuests(nullptr, "Listen");
  // A hidden object is found only when inactive ones are included in the search.
  EXPECT_TRUE(findObject("Snoring", Inactive::Include)->active());
  hero().movementController->Sneak();
  tellQuests(nullptr, "Listen");
  EXPECT_FALSE(findObject("Snoring", Inactive::Include)->active());

  tellQuests(nullptr, "Morning");
  frame();
  // The walker whose QuestName matches the wave is gone, while the one without such a name stays.
  EXPECT_FALSE(findObject("Woken one"));
  EXPECT_TRUE(findObject("Stranger"));
}

}  // namespace
