#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/world/traps/hazards.h"
#include "game/world/traps/trap_damage.h"
#include "tests/game_test.h"
#include "tests/sleeping_scenes.h"

namespace {

constexpr float kHalfAStep = 0.4f;
constexpr const char* kCatchesHim = "Fog";  // at the first breath, wherever in the bunker he is

// From its middle, on its longer side.
float reachOf(const Object& area) {
  if (const auto* ball = area.find<SphereCollider>()) return ball->radius;
  const auto* box = area.find<BoxCollider>();
  return box ? std::max(box->size.x, box->size.z) / 2 : 0;
}

// How far smoke, flames and sparks get from where they begin; half of the way, since most drift up.
float reachOf(const Particles& cloud) {
  return std::max(cloud.volume.x, cloud.volume.y) / 2 + cloud.speed.y * cloud.life.y / 2 +
         cloud.size.y * cloud.growth / 2;
}

TEST_F(GameTest, WhatIsInTheAirHurtsNoFurtherThanItIsSeen) {
  int checked = 0;
  for (const auto& scene : sleepingScenes()) {
    for (const Object* root : scene->roots()) {
      std::vector<const Object*> areas;
      for (const auto* trap : root->findAllBelow<TrapDamage>(Inactive::Include)) {
        if (trap->DamagePlayer) areas.push_back(&trap->object());
      }
      for (const auto* hazard : root->findAllBelow<Hazard>(Inactive::Include)) areas.push_back(&hazard->object());
      for (const Object* area : areas) {
        const auto* cloud = area->findBelow<Particles>(Inactive::Include);
        if (!cloud || area->name() == kCatchesHim) continue;
        ++checked;
        EXPECT_LE(reachOf(*area), reachOf(*cloud) + kHalfAStep) << area->name() << " in " << scene->name();
      }
    }
  }
  EXPECT_GT(checked, 20);
}

}  // namespace
