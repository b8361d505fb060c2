/*
 * Checks that a worn workbench shows a wrench when the hero comes near, and that using it opens
 * the repair window for that bench and removes the wrench.
 */
#include "engine/navigation/agent.h"
#include "engine/widgets/image.h"
#include "game/building/windows/building_hud.h"
#include "game/building/windows/repair_building_wnd_controller.h"
#include "game/core/player/the_hero.h"
#include "tests/game/raiders/raiders_test.h"

namespace {

using WornFurnitureTest = ThreatenedHomeTest;

TEST_F(WornFurnitureTest, AWrenchFloatsOverItWhileHeStandsThereAndOpensItsRepair) {
  const auto bench = plan("Carpentry Workbench", {15, 14});
  const auto offersRepair = [&](int percent) {
    bench->SetDurability(static_cast<float>(bench->BuildingInventoryItem()->maxDurability * percent) / 100);
    raise();
    const Object& thing = *BuildingAssistant::Instance->recordOf(*bench)->buildingItemGO;
    // He is first set far off and then close by, so each call makes him come near afresh, even if
    // the last one left him beside the bench.
    for (const float away : {9.f, 1.6f}) {
      heroObject()->find<Agent>()->warp(thing.position() + kRight * away);
      advance(1);
    }
    return findObject("RepairThis", Inactive::Include)->active();
  };
  // The wrench must be missing at 60 percent and present at 40.
  EXPECT_FALSE(offersRepair(60));
  EXPECT_TRUE(offersRepair(40));

  findFirst<RepairBuildingBtnController>()->RepairBuilding();
  const auto& window = *findFirst<RepairBuildingWndController>();
  EXPECT_EQ(window.mainIcon->sprite(), bench->BuildingInventoryItem()->resultItems.front().item->icon());
  EXPECT_FALSE(findObject("RepairThis"));
}

}  // namespace
