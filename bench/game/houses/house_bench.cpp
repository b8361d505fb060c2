/*
 * Times the building of a large house together with its navigation ground, and the renewal of that
 * ground after one piece of wall breaks. BuildingSite holds one house at a time and builds the
 * first in its constructor, so a benchmark can begin with clear() and then alternate it with
 * build().
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/navigation/navigation.h"
#include "game/events/houses/location_builder.h"
#include "game/events/houses/raid_building_object.h"

namespace {

// A bare floor, on which the largest of all houses is set up and taken away again.
class BuildingSite : public BareRun {
 public:
  BuildingSite() {
    addBareFloor();
    addManagers();
    for (const SceneLoading loading = scenes().load("Clean_scene"); !loading.done();) scenes().proceed();
    build();
  }

  void clear() {
    // The pointer isn't reset here, so build() has to follow before house() or another clear() is
    // called.
    destroyNow(house_);
    // Done as part of the clearing, which runs untimed, so that the removal of the old house isn't
    // charged to the next build.
    navigation().rebuild();
    navigation().ground();
  }

  void build() {
    house_ = &instantiate(*loadTemplate("raids/House"));
    house_->findBelow<Neighbor::NeighborLocationBuilder>()->BuildLocation(
        *Neighbor::NeighborLocationFileHelper::GetLocationFile(Neighbor::kPrisonPlans, 0), RaidFactions::AGR);
    navigation().ground();
  }

  Object& house() const { return *house_; }

 private:
  Object* house_ = nullptr;
};

void BuildTheLargestHouseWithItsGround(benchmark::State& state) {
  BuildingSite site;
  for (auto _ : state) {
    state.PauseTiming();
    site.clear();
    state.ResumeTiming();
    site.build();
  }
}

void OpenTheWayThroughABrokenWall(benchmark::State& state) {
  BuildingSite site;
  const auto walls = site.house().findAllBelow<RaidBuildingObject>();
  auto next = walls.begin();
  for (auto _ : state) {
    (*next++)->SetIsBroken(true);
    navigation().update(0);
    navigation().ground();
  }
}

BENCHMARK(BuildTheLargestHouseWithItsGround)->Unit(benchmark::kMillisecond)->Iterations(8);
// Every iteration breaks another piece and the iterator isn't compared with the end, so the count
// must not exceed the number of breakable pieces in the house.
BENCHMARK(OpenTheWayThroughABrokenWall)->Unit(benchmark::kMillisecond)->Iterations(30);

}  // namespace
