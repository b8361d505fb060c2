/*
 * Tests that the crafting window opens on the blueprint an active quest asks for, and returns to
 * his own choice once he makes one. askFor writes a quest whose second node holds the condition
 * under test; sending Agreed completes the talk before it, and firstShown then reopens the window
 * to see what is selected.
 */
#include "game/quests/tracker/wanted_blueprint.h"

#include "engine/widgets/controls/scroll_view.h"
#include "quest_runtime/journal.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

using QuestRuntime::Journal;

class WantedBlueprintTest : public WorkshopTest {
 protected:
  WantedBlueprintTest() { createObject("Quests").add<Journal>().listen(); }

  void askFor(const std::string& conditions) {
    // The number of quests so far keeps the names apart: with none it is quests/Order0.
    const std::string file = "quests/Order" + std::to_string(Journal::find("Player")->quests().size());
    content(
        file + ".json",
        R"({ "counters": [{ "name": "Made", "max": 2, "messages": [{ "message": "Craft", "parameter": "Resources_Rope" }] }],
      "nodes": [{ "id": "Talk", "conditions": [{ "Message": { "message": "Agreed" } }] }, { "id": "Make", "ends": "successful", "conditions": [)" +
            conditions + "] }] }");
    Journal::find("Player")->add(loadAsset<QuestRuntime::Quest>(file))->setState(QuestRuntime::QuestState::Active);
  }
  int firstShown() {
    // The choice is made on opening, so an open window has to be closed first.
    closeWindows();
    windowNamed("CraftingStandard").Show();
    advance(0.1);
    return static_cast<int>(Corvane::Inventory::productOf(*blueprints().currentBlueprint).ID());
  }
  static bool isChoiceInView() {
    const auto areaOf = [](Object& thing) { return thing.find<Rectangle>()->worldArea(); };
    const Area cell = areaOf(blueprints().cellOf(*blueprints().currentBlueprint)->object());
    const Area view = areaOf(blueprints().blueprintsContainer->findAbove<ScrollView>()->viewport->object());
    // The cell may stick out by less than one unit at either edge.
    return cell.low.y > view.low.y - 1 && cell.high.y < view.high.y + 1;
  }
};

TEST_F(WantedBlueprintTest, TheWindowOpensOnWhatAQuestAsksForUntilHeLooksForSomethingElse) {
  findObject("Quests")->add<WantedBlueprint>();
  frame();
  // A counter names no item itself: Made leads to the rope through its Craft message. Earlier
  // orders stay unfinished, so the newest has to win.
  for (const auto& [conditions, wanted] :
       {std::pair{R"({ "BuildingCounterQuestCondition": { "itemName": "Radio" } })", Resources_Radio},
        {R"({ "Counter": { "counter": "Made" } })", Resources_Rope},
        {R"({ "Message": { "message": "Craft", "parameter": "Weapons_BoneHammer" } })", Weapons_BoneHammer}}) {
    choose(recipe(Category::Weapons, Weapons_WoodenClub));
    askFor(conditions);
    EXPECT_EQ(firstShown(), id(Weapons_WoodenClub)) << "nobody has asked him yet";
    QuestRuntime::send(nullptr, "Agreed");
    EXPECT_EQ(firstShown(), id(wanted));
    EXPECT_TRUE(isChoiceInView());
  }
  choose(recipe(Category::Weapons, Weapons_WoodenClub));
  EXPECT_EQ(firstShown(), id(Weapons_WoodenClub));
}

}  // namespace
