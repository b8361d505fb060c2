/*
 * Checks two texts about an item: what it is good for, and which quest wants it. A small quest
 * that needs glue is loaded before the game begins, so that the same glue can be looked at before
 * and after the quest runs. The texts are asked for directly at first, and then read from the
 * inventory window, which has to show both of them.
 */
#include "game/crafting/table/item_uses.h"

#include <gmock/gmock.h>

#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/inventory_window.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/world/world_test.h"

namespace {

using Corvane::Inventory::goodFor, Corvane::Inventory::InventoryWindow, Corvane::Inventory::wantedFor;
using testing::HasSubstr;
using enum ItemName;

std::string term(const char* name) {
  return localisation().textOrTerm(name);
}

TEST_F(WorldTest, AThingTellsWhatItIsGoodForAndWhoWantsIt) {
  hasStory = true;
  // The quest names glue nowhere but in its journal text, so wantedFor has to find it there.
  content("quests/Order.json",
          R"({ "title": "The order", "texts": { "active": { "journal": ["InventoryItemIcon_Resources_Glue#2"] } },
    "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith("");
  const auto& items = *ItemManager::database();

  // What he can make by now comes first, and grows up with him.
  const Item& iron = *items.item(Resources_IronBar);
  // Taken before the experience is added, since the same call afterwards has to give another text.
  const std::string early = goodFor(iron);
  GameManager::Instance->AddExperience(10'000'000);
  EXPECT_NE(goodFor(iron), early);

  for (const auto* bench : items.craftingCategories) {
    for (const auto* recipe : bench->blueprints) {
      // A recipe may borrow the name of its product when it has one. Otherwise its own customName
      // needs an English text.
      const bool isCalledLikeItsProduct = recipe->useItemResultNameAndDescription && !recipe->resultItems.empty();
      EXPECT_TRUE(isCalledLikeItsProduct || localisation().find(recipe->customName, "English")) << recipe->_ID;
    }
  }
  EXPECT_EQ(goodFor(*items.item(Resources_SteelDogAnchor)), term("Inventory/BridgeRepair_Name"));
  EXPECT_THAT(goodFor(*items.item(Resources_Coal)), HasSubstr(term("Inventory/GoodFor/Fire")));
  EXPECT_EQ(goodFor(*items.item(Trash_TeddyBear)), term("Inventory/GoodFor/Caps"));
  // A thing without a use gives an empty text, not a filler.
  EXPECT_EQ(goodFor(*items.item(Resources_KeyCard)), "");

  const Item& glue = *items.item(Resources_Glue);
  EXPECT_EQ(wantedFor(glue), "");
  carry(Resources_Glue, 1);
  const auto lookAtIt = [this] {
    Framework::General::UI::windowOf(*InventoryWindow::Instance)->Show();
    findObject("Inventory 1")->find<Toggle>()->setOn(true);
    frame();
    return InventoryWindow::Instance->about->text();
  };
  EXPECT_THAT(lookAtIt(), HasSubstr(goodFor(glue)));
  // The window is closed so that the next look opens it anew, with the quest running.
  closeWindows();
  playerJournal()->restart(QuestRuntime::findQuest("Order"));
  EXPECT_EQ(wantedFor(glue), "The order");
  EXPECT_THAT(lookAtIt(), HasSubstr("The order"));
}

}  // namespace
