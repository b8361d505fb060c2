#include "game/inventory/survivor/furniture_stat_affector.h"

#include "engine/core/scene.h"
#include "game/inventory/survivor/area_stat_affector.h"
#include "game/inventory/windows/inventory_window.h"

REGISTER(Corvane::Inventory::FurnitureStatAffector)

namespace Corvane::Inventory {

using Framework::Inventory::AreaStatAffector;

void FurnitureStatAffector::onStart() {
  const auto* window = InventoryWindow::Instance.get();
  if (!window || !_stat) return;
  if (countedIn != &scenes().active()) {
    countedIn = &scenes().active();
    HungerAffectorCount = 0;
    WaterAffectorCount = 0;
  }
  if (!HungerAffector || !WaterAffector) {
    for (AreaStatAffector* affector : findEvery<AreaStatAffector>(Inactive::Include)) {
      if (!HungerAffector && affector->stat == window->statHunger) HungerAffector = affector;
      if (!WaterAffector && affector->stat == window->statWater) WaterAffector = affector;
    }
  }
  if (_stat == window->statHunger) Ease(HungerAffector, HungerAffectorCount);
  if (_stat == window->statWater) Ease(WaterAffector, WaterAffectorCount);
}

void FurnitureStatAffector::Ease(AreaStatAffector* affector, int& count) const {
  const int before = count++;
  if (affector)
    affector->SetHungerStayReduction((BaseReduction + AdditionReduction * static_cast<float>(before)) / 100);
}

}  // namespace Corvane::Inventory
