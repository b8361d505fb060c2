/*
 * Measures the physics step, the whole frame and the ray cast in crowded places. Some benchmarks
 * call physics().step() directly to leave out the rest of the frame, others go through
 * Run::frame() to include it. buildLocation() supplies the mixed crowd for the step and the ray,
 * while the others lay out their own objects to single out one cost: things that stand, areas that
 * move, bodies at rest.
 */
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
    // Every fifth thing is an area, which makes 300 areas and 1,200 solid boxes.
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
    // A small shift before every step, so that the characters' areas have to be brought up to date
    // each time.
    for (Object* character : characters) character->setPosition(character->position() + character->forward() * 0.01f);
    physics().step(0.02f);
  }
}
BENCHMARK(stepOfACrowdedLocation)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// A large home: walls beside doors whose areas never move, though they could.
void frameOfStandingThings(benchmark::State& state) {
  Run run;
  for (int i = 0; i < state.range(0); ++i) {
    Object& thing = createObject("Thing");
    // Rows of 70, one unit apart: thing 75 stands at x 5, z 1. Boxes 0.9 wide leave gaps of 0.1
    // between neighbours.
    thing.setPosition({static_cast<float>(i % 70), 0, static_cast<float>(i / 70)});
    thing.add<BoxCollider>().size = {0.9f, 2, 0.9f};
    // Of 5,000 things, 1,000 get a child with a kinematic body and an area.
    if (i % 5) continue;
    Object& reach = createObject("Reach", &thing);
    reach.add<Body>().isKinematic = true;
    reach.add<SphereCollider>().isArea = true;
    reach.find<SphereCollider>()->radius = 2;
  }
  // Takes in the new objects before the clock starts, so that the loop measures a settled home.
  // With the argument 0 it gives the cost of an empty frame to compare with.
  run.frame(1);
  for (auto _ : state) run.frame(0.02);
}
BENCHMARK(frameOfStandingThings)->Arg(0)->Arg(5000)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void frameOfMovingAreas(benchmark::State& state) {
  Run run;
  std::vector<Object*> areas;
  for (int i = 0; i < state.range(0); ++i) {
    Object& area = *areas.emplace_back(&createObject("Area"));
    area.setPosition(somewhere(50));
    area.add<Body>().isKinematic = true;
    area.add<SphereCollider>().isArea = true;
    area.find<SphereCollider>()->radius = 1.5f;
  }
  for (auto _ : state) {
    // Unlike in frameOfStandingThings, all areas move before each frame, so none can be passed
    // over as unchanged.
    for (Object* area : areas) area->setPosition(area->position() + area->forward() * 0.01f);
    run.frame(0.02);
  }
}
BENCHMARK(frameOfMovingAreas)->Arg(1000)->Unit(benchmark::kMicrosecond)->Iterations(1000);

// Corpses and loot: thousands of bodies that have come to rest, and one that still rolls.
void stepWithBodiesAtRest(benchmark::State& state) {
  Run run;
  createObject("Ground").add<BoxCollider>().size = {400, 1, 400};
  Body* last = nullptr;
  for (int i = 0; i < state.range(0); ++i) {
    Object& thing = createObject("Thing");
    // A grid of 64 to a row, 2 units apart, from -64 to 62 along x: thing 65 is at x -62, z -62.
    thing.setPosition({static_cast<float>(i % 64) * 2 - 64, 1, static_cast<float>(i / 64) * 2 - 64});
    thing.add<BoxCollider>();
    last = &thing.add<Body>();
  }
  // 150 steps of 0.02 are 3 seconds in which the bodies fall and come to rest, outside the
  // measure.
  for (int i = 0; i < 150; ++i) physics().step(0.02f);
  for (auto _ : state) {
    // The second argument chooses whether one body is kept awake. The spin is set anew before
    // every step, or it would die down and the body would rest too.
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
  // No step runs here, so the new colliders have to be made known before the first ray.
  physics().sync();
  for (auto _ : state) {
    // Starting within 40 and reaching 10, a ray stays within the 50 over which the things are
    // spread. Drawing it is part of the time.
    Ray ray{somewhere(40), Rotation::about(kUp, dice().between(0, 360)).forward()};
    benchmark::DoNotOptimize(physics().castRay(ray, {.length = 10, .areas = Areas::Skip}));
  }
}
BENCHMARK(sightRay)->Unit(benchmark::kMicrosecond);

}  // namespace
