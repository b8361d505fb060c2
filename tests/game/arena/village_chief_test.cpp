/*
 * Visits the chief twice, with empty hands and with goods he wants. The season's open deliveries
 * decide his answer: a message naming the missing amount, or the trading window.
 */
#include "game/events/arena/village_chief.h"

#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/inventory_manager.h"
#include "game/npcs/exchanges/trader_ui.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/seasons/new_days_test.h"

namespace {

using VillageChiefTest = NewDaysTest;

TEST_F(VillageChiefTest, HeOpensHisWindowOnlyForWhatTheSurvivorCarries) {
  play();
  go("BattlepassVillage");
  tell("ArrivedTo:BattlepassVillage");
  advance(1.1);
  ASSERT_FALSE(season().openDeliveries().empty());
  // Windows left from the arrival would spoil the check that his stays closed.
  MenuExit::closeAllWindows();
  auto& chief = *findFirst<Arena::VillageChiefQuestGiver_OnApplyInteraction>();
  const auto& words = *findFirst<QuestRuntime::AlertWindow>(Inactive::Include);
  chief.OnApply();
  EXPECT_NE(words.text->text().find(std::to_string(season().openDeliveries().front().second)), std::string::npos)
      << "he tells how much is missing";
  EXPECT_FALSE(Framework::General::UI::isOpen<Corvane::Inventory::TraderUI>());

  // One piece for the last open delivery is enough, although the first still lacks everything.
  InventoryManager::AddItem(season().openDeliveries().back().first);
  chief.OnApply();
  EXPECT_TRUE(Framework::General::UI::isOpen<Corvane::Inventory::TraderUI>());
}

}  // namespace
