/*
 * Measures a frame with sixty enemies of six kinds after one survivor, who either runs in a circle
 * or stands, with or without a follower at his side. Hunt loads a bare scene, sets up pillars,
 * rebuilds the navigation and then lets the enemies in, in that order, as each step needs the one
 * before. Each benchmark runs 900 frames before the clock starts and checks at the end that all
 * sixty still hunt, since a smaller crowd would give a time that is too good.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/npcs/followers/follower_character_controller.h"

namespace {

using Hero = PlayerMainCharacterController;

constexpr double kFrame = 1.0 / 60;
constexpr int kHunters = 60;
constexpr float kRound = 12;  // metres from the middle
constexpr const char* kKinds[] = {"Walker", "Runner", "Shambler", "Wolf", "Bloater", "Spitter"};

Vector3 onCircle(float degrees, float radius) {
  return Rotation::about(kUp, degrees) * Vector3{0, 0, radius};
}

// The survivor among two rings of pillars, and sixty who are after him.
class Hunt : public BareRun {
 public:
  Hunt() {
    addBareFloor();
    Object& game = addManagers();
    // Has to come before the scene is loaded, or the managers would go with the old one.
    keepAcrossScenes(game);
    instantiate(*loadTemplate("InventoryMain"));
    // Loading goes on from frame to frame, so frames have to run until it is done.
    for (const auto loading = scenes().load("Clean_scene"); !loading.done();) run_->frame(kFrame);
    for (int pillar = 0; pillar < 24; ++pillar) {
      Object& stone = createObject("Pillar");
      // One every 15 degrees, by turns at 16 and 8 metres. The survivor's round at 12 runs between
      // the two rings, and the enemies start outside them at 20.
      stone.setPosition(onCircle(15.0f * static_cast<float>(pillar), pillar % 2 ? 8 : 16));
      stone.add<BoxCollider>().size = {1.5f, 4, 1.5f};
    }
    // The pillars came after the scene, so the ways have to be worked out again around them.
    navigation().rebuild();
    for (int frames = 0; frames < 60; ++frames) run_->frame(kFrame);

    Hero::Instance->InTransit = true;  // nothing hurts him
    for (int hunter = 0; hunter < kHunters; ++hunter) {
      // The kinds take turns, which gives ten of each. At 6 degrees apart, sixty enemies close the
      // circle.
      Object* kind = loadTemplate(std::string("Enemies/") + kKinds[hunter % std::size(kKinds)]);
      instantiate(*kind, onCircle(6.0f * static_cast<float>(hunter), 20), {})
          .find<EnemyMovementController>()
          ->HeroSpotted();
    }
  }

  // He keeps running his round, so that every way has to be searched again in every frame.
  void frame(float degreesPerSecond) {
    // 22 degrees a second are about 0.37 a frame, or 4.6 metres a second at a radius of 12.
    degrees_ += degreesPerSecond * static_cast<float>(kFrame);
    // At 0 he isn't moved at all and stays where the scene put him, not on the round.
    if (degreesPerSecond > 0) Hero::Instance->MovementController()->TeleportTo(onCircle(degrees_, kRound));
    run_->frame(kFrame);
  }

 private:
  float degrees_ = 0;
};

void SixtyHunters(benchmark::State& state, float degreesPerSecond) {
  Hunt hunt;
  // 900 frames are 15 seconds, in which the enemies leave their even circle and close in. At 22
  // degrees a second he covers 330 degrees of his round.
  for (int frames = 0; frames < 900; ++frames) hunt.frame(degreesPerSecond);
  for (auto _ : state) hunt.frame(degreesPerSecond);
  if (Hero::Instance->HuntingEnemiesCount != kHunters) state.SkipWithError("not all of them hunt");
}
BENCHMARK_CAPTURE(SixtyHunters, AfterARunningSurvivor, 22)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SixtyHunters, AroundAStandingOne, 0)->Unit(benchmark::kMicrosecond);

// The same with somebody who keeps up and strikes at them; the difference is what he costs.
void SixtyHuntersAndAFollower(benchmark::State& state, float degreesPerSecond) {
  Hunt hunt;
  auto& follower =
      *instantiate(*loadTemplate("followers/Deckhand"), onCircle(0, kRound), {}).find<FollowerCharacterController>();
  follower.StartFollowMainCharacter();
  const auto frame = [&] {
    // Nobody may die of it, or there would be fewer to measure.
    follower.Health = follower.StartHealth = 1'000'000;
    follower.weaponDamage = 0;
    // The follower may have no enemy at the moment. Whoever he has is healed before every frame.
    if (follower.enemy) follower.enemy->Health = follower.enemy->StartHealth;
    hunt.frame(degreesPerSecond);
  };
  for (int frames = 0; frames < 900; ++frames) frame();
  for (auto _ : state) frame();
  if (Hero::Instance->HuntingEnemiesCount != kHunters) state.SkipWithError("not all of them hunt");
}
BENCHMARK_CAPTURE(SixtyHuntersAndAFollower, AfterARunningSurvivor, 22)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SixtyHuntersAndAFollower, AroundAStandingOne, 0)->Unit(benchmark::kMicrosecond);

}  // namespace
