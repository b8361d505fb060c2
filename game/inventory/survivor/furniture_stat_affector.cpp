/*
 * Lets each piece of furniture, as it starts, slow the hunger or thirst of the area that causes
 * it. The areas and the counts are shared by all pieces, and the counts begin again at 0 when the
 * active scene is another one.
 */
#include "game/inventory/survivor/furniture_stat_affector.h"

#include "engine/core/scene.h"
#include "game/inventory/survivor/area_stat_affector.h"
#include "game/inventory/survivor/known_stats.h"

REGISTER(Corvane::Inventory::FurnitureStatAffector)

namespace Corvane::Inventory {

void FurnitureStatAffector::onStart() {
  if (!_stat) return;
  if (countedIn != &scenes().active()) {
    countedIn = &scenes().active();
    HungerAffectorCount = 0;
    WaterAffectorCount = 0;
  }
  // The costly search runs only while one of the two areas is still unknown.
  if (!HungerAffector || !WaterAffector) {
    for (AreaStatAffector* affector : findEvery<AreaStatAffector>(Inactive::Include)) {
      if (!HungerAffector && affector->stat == KnownStats::statHunger) HungerAffector = affector;
      if (!WaterAffector && affector->stat == KnownStats::statWater) WaterAffector = affector;
    }
  }
  if (_stat == KnownStats::statHunger) ease(HungerAffector, HungerAffectorCount);
  if (_stat == KnownStats::statWater) ease(WaterAffector, WaterAffectorCount);
}

void FurnitureStatAffector::ease(AreaStatAffector* affector, int& count) const {
  // The new total replaces the last one instead of adding to it: with the defaults the first piece
  // sets 0.05, the second 0.06, the third 0.07.
  const int before = count++;
  if (affector)
    affector->SetHungerStayReduction((BaseReduction + AdditionReduction * static_cast<float>(before)) / 100);
}

}  // namespace Corvane::Inventory
