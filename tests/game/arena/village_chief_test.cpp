#include "game/events/arena/village_chief.h"

#include "engine/core/scene.h"
#include "game/inventory/inventory_manager.h"
#include "game/ui/popups/exit_game.h"
#include "tests/game/seasons/new_days_test.h"

namespace {

using VillageChiefTest = NewDaysTest;

TEST_F(VillageChiefTest, HeOpensHisWindowOnlyForWhatTheSurvivorCarries) {
  play();
  go("BattlepassVillage");
  tell("ArrivedTo:BattlepassVillage");
  advance(1.1);
  ASSERT_FALSE(season().openDeliveries().empty());
  MenuExit::closeAllWindows();
  auto& chief = *findFirst<Arena::VillageChiefQuestGiver_OnApplyInteraction>();
  EXPECT_FALSE(chief.CheckDeliveryTasks());

  InventoryManager::AddItem(season().openDeliveries().back().first);
  EXPECT_TRUE(chief.CheckDeliveryTasks());
}

}  // namespace
