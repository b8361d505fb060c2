/*
 * Measures the arena under load: a frame with forty enemies in the ring, and the arrival of a
 * single one. Ring loads the scene and puts the arena at its last stage; the benchmarks then spawn
 * through the ArenaController singleton and move time on with frame(), so a Ring has to exist
 * before arena() is used.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/enemy_catalogue.h"

namespace {

constexpr double kFrameOfFight = 1.0 / 60;
constexpr int kContenders = 40;
constexpr const char* kContenderKinds[] = {"Rat_T2", "Kadavr_Man_T2", "Kadavr_Woman_T2", "Kadavr_Miner_Light_T2"};

// The survivor in the pool, with the traps of its last stage, which are all.
class Ring : public BareRun {
 public:
  Ring() {
    // The managers have to outlive the change of scene that follows.
    keepAcrossScenes(addManagers());
    instantiate(*loadTemplate("InventoryMain"));
    for (const auto loading = scenes().load("Arena"); !loading.done();) frame();
    // One second of game time passes before the state of the arena and of the survivor is changed
    // by hand.
    for (int frames = 0; frames < 60; ++frames) frame();
    arena().StartBattlePopupShowed = true;
    PlayerMainCharacterController::Instance->InTransit = true;  // nothing hurts him
    PlayerMainCharacterController::Instance->MovementController()->TeleportTo({1.5f, 0, 1.4f});
    arena().SetStageIndexCurrent(arena().config->GetMaxStageIndex());
    arena().TrapManagement(false);
  }

  static Arena::ArenaController& arena() { return *Arena::ArenaController::Instance; }
  void frame() { run_->frame(kFrameOfFight); }
};

void ArenaRoundOfForty(benchmark::State& state) {
  Ring ring;
  for (int count = 0; count < kContenders; ++count) {
    // The kinds take turns, so forty contenders are ten of each; number 5, for example, gets index
    // 1. A frame follows each spawn, so they come in one at a time.
    Ring::arena().SpawnEnemy(kContenderKinds[count % std::size(kContenderKinds)]);
    ring.frame();
  }
  // Nobody may die in the traps, or there would be fewer to measure.
  for (auto* enemy : findEvery<EnemyCharacterController>()) enemy->Health = enemy->StartHealth = 100'000'000;
  // Ten seconds of fight run untimed, so that the loop measures the crowd in motion and not its
  // arrival.
  for (int frames = 0; frames < 600; ++frames) ring.frame();
  for (auto _ : state) ring.frame();
  // A frame with fewer enemies would look cheaper than it is, so any other count turns the result
  // into an error.
  if (Ring::arena().enemiesLeft() != kContenders) state.SkipWithError("not all of them are in the ring");
}
BENCHMARK(ArenaRoundOfForty)->Unit(benchmark::kMicrosecond);

// With the frame in which he starts.
void ArenaSpawn(benchmark::State& state) {
  Ring ring;
  for (auto _ : state) {
    Ring::arena().SpawnEnemy("Kadavr_Man_T2");
    ring.frame();
    state.PauseTiming();
    // Removed while the clock stands, so that the ring doesn't fill up from iteration to
    // iteration. Taking the last child relies on the spawn having appended its enemy to the
    // container.
    Arena::Catalogue::discard(*Ring::arena().enemyContainer->children().back());
    state.ResumeTiming();
  }
}
BENCHMARK(ArenaSpawn)->Unit(benchmark::kMicrosecond);

}  // namespace
