#include <benchmark/benchmark.h>

#include "engine/core/run.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace {

Vector3 somewhere(float reach) {
  float x = dice().between(-reach, reach);
  return {x, 0.5f, dice().between(-reach, reach)};
}

// A crowded location: 1,500 things that stand, 200 characters who walk about with a body and an area for their hands.
void buildLocation(std::vector<Object*>& characters) {
  for (int i = 0; i < 1500; ++i) {
    Object& thing = createObject("Thing");
    thing.setPosition(somewhere(50));
    thing.add<BoxCollider>();
    thing.find<BoxCollider>()->isArea = i % 5 == 0;
  }
  for (int i = 0; i < 200; ++i) {
    Object& character = createObject("Character");
    character.setPosition(somewhere(20));
    character.add<Body>().isKinematic = true;
    character.add<CapsuleCollider>().isArea = true;
    auto& hands = character.add<SphereCollider>();
    hands.isArea = true;
    hands.radius = 1.5f;
    characters.push_back(&character);
  }
}

void stepOfACrowdedLocation(benchmark::State& state) {
  Run run;
  std::vector<Object*> characters;
  buildLocation(characters);
  for (auto _ : state) {
    for (Object* character : characters) character->setPosition(character->position() + character->forward() * 0.01f);
    physics().step(0.02f);
  }
}
BENCHMARK(stepOfACrowdedLocation)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Corpses and loot: thousands of bodies that have come to rest, and one that still rolls.
void stepWithBodiesAtRest(benchmark::State& state) {
  Run run;
  createObject("Ground").add<BoxCollider>().size = {400, 1, 400};
  Body* last = nullptr;
  for (int i = 0; i < state.range(0); ++i) {
    Object& thing = createObject("Thing");
    thing.setPosition({static_cast<float>(i % 64) * 2 - 64, 1, static_cast<float>(i / 64) * 2 - 64});
    thing.add<BoxCollider>();
    last = &thing.add<Body>();
  }
  for (int i = 0; i < 150; ++i) physics().step(0.02f);
  for (auto _ : state) {
    if (state.range(1)) last->setAngularVelocity({0, 1, 0});
    physics().step(0.02f);
  }
}
BENCHMARK(stepWithBodiesAtRest)
    ->Args({1000, 1})
    ->Args({4000, 1})
    ->Args({4000, 0})
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);

void sightRay(benchmark::State& state) {
  Run run;
  std::vector<Object*> characters;
  buildLocation(characters);
  physics().sync();
  for (auto _ : state) {
    Ray ray{somewhere(40), Rotation::about(kUp, dice().between(0, 360)).forward()};
    benchmark::DoNotOptimize(physics().castRay(ray, {.length = 10, .areas = Areas::Skip}));
  }
}
BENCHMARK(sightRay)->Unit(benchmark::kMicrosecond);

}  // namespace
