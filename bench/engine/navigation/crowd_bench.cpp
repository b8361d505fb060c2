/*
 * Measures navigation on a square field strewn with random obstacles: a crowd that searches for
 * new ways in every frame, one obstacle that is switched on and off, and the mesh made from
 * nothing. The benchmarks share buildField() and differ in what lies inside the timed loop. Asking
 * the ground for its version is what brings the mesh up to date, so the two mesh benchmarks call
 * that.
 */
#include <benchmark/benchmark.h>

#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"

namespace {

constexpr float kSide = 100;
constexpr int kObstacles = 300;
constexpr double kFrame = 1.0 / 60;

// Hunts the target as the game's enemies do: with a path of its own, found anew in every frame.
class Hunter : public Component {
 public:
  // The Agent has to be on the object before the first frame, since onFrame() uses it without a
  // check.
  void onStart() override { agent_ = object().find<Agent>(); }
  void onFrame() override {
    // With no complete path the agent keeps the one it was given before, rather than stopping or
    // walking half a way.
    if (agent_->findPath(target->position(), path_) && path_.complete()) agent_->setPath(path_);
  }

  Ref<Object> target;

 private:
  Ref<Agent> agent_;
  NavigationPath path_;
};
REGISTER(Hunter)

Vector3 somewhere() {
  // Keeps 2 units from the rim: with a side of 100, both coordinates lie between -48 and 48.
  constexpr float kEdge = kSide / 2 - 2;
  float x = dice().between(-kEdge, kEdge);
  return {x, 0, dice().between(-kEdge, kEdge)};
}

void buildField() {
  Object& ground = createObject("Ground");
  // Sunk by half its thickness, so that its top is at height 0, where somewhere() puts things.
  ground.setPosition({0, -0.5f, 0});
  ground.add<BoxCollider>().size = {kSide, 1, kSide};
  createObject("Surface").add<NavigationSurface>();
  for (int i = 0; i < kObstacles; ++i) {
    Object& obstacle = createObject("Obstacle");
    obstacle.setPosition(somewhere());
    obstacle.setRotation(Rotation::about(kUp, dice().between(0, 360)));
    float width = dice().between(0.5f, 3);
    obstacle.add<NavigationObstacle>().size = {width, 2, dice().between(0.5f, 3)};
  }
}

// 200 agents after one target that runs in a wide circle: a frame is to stay under 2 ms.
void crowdHuntsOneTarget(benchmark::State& state) {
  Run run;
  buildField();
  Object& target = createObject("Target");
  for (int i = 0; i < 200; ++i) {
    Object& object = createObject("Hunter");
    object.setPosition(somewhere());
    Agent& agent = object.add<Agent>();
    agent.avoidance = Avoidance::Low;
    agent.stoppingDistance = 1;
    object.add<Hunter>().target = &target;
  }
  float angle = 0;
  for (auto _ : state) {
    // A tenth of a degree a frame is 6 degrees a second, about 3 units a second at radius 30. The
    // 1800 iterations make half a circle.
    angle += 0.1f;
    target.setPosition(Rotation::about(kUp, angle) * Vector3{30, 0, 0});
    run.frame(kFrame);
  }
}
BENCHMARK(crowdHuntsOneTarget)->Unit(benchmark::kMillisecond)->Iterations(1800);

// A door opens and shuts: the mesh around it is cut anew each time.
void oneObstacleComesAndGoes(benchmark::State& state) {
  Run run;
  buildField();
  NavigationObstacle& door = createObject("Door").add<NavigationObstacle>();
  // Makes the whole mesh before the clock starts, so that the first change of the door isn't
  // charged for it.
  navigation().ground().version();
  for (auto _ : state) {
    door.setEnabled(!door.isEnabled());
    benchmark::DoNotOptimize(navigation().ground().version());
  }
}
BENCHMARK(oneObstacleComesAndGoes)->Unit(benchmark::kMicrosecond);

void meshOfAWholeLocation(benchmark::State& state) {
  for (auto _ : state) {
    // A new Run in every iteration, so that no mesh is left over from the last one. Building the
    // field is therefore part of the time.
    Run run;
    buildField();
    benchmark::DoNotOptimize(navigation().ground().version());
  }
}
BENCHMARK(meshOfAWholeLocation)->Unit(benchmark::kMillisecond);

}  // namespace
