/*
 * Tests tools for building and debugging scenes: a kill switch, prefab and quest starters, bulk
 * naming of chests, swapping of models, grass turned into objects, and the log viewer. A test
 * makes its objects in code, sets their public fields as a scene would, and then calls the tool or
 * lets time pass. Loot, templates, terrain and quests come as JSON through content, which has to
 * run before the asset is looked up by name. The results are read back from the object tree, the
 * journal or the shown text.
 */
#include "game/scripts/developers/developer_scripts.h"

#include "engine/core/log.h"
#include "engine/scenery/terrain.h"
#include "engine/widgets/label.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/scene_scripts/model_loot_swaper.h"
#include "game/core/scene_scripts/terrain_details_reset.h"
#include "game/core/scene_scripts/uniqename_generate_in_edit_mode.h"
#include "game/inventory/inventory_manager.h"
#include "game/scripts/developers/log_viewer.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/engine/widgets/widget_test.h"

namespace {

// An enemy that only counts. TakeDamage takes the whole damage off, with no floor at 0 and no
// death, so health tells exactly how much damage has arrived in all.
class Brute : public EnemyCharacterController {
 public:
  int TakeDamage(int damage, DamageType, bool, bool, float) override { return health -= damage; }
  int health = 1000;
};
REGISTER(Brute)

using DeveloperScripts = WidgetTest;

// The switch deals 1000 at one stroke. As Brute has no floor, a second blow during the 0.1 seconds
// would leave health below 0 and fail the last check.
TEST_F(DeveloperScripts, OneSwitchKillsOnce) {
  auto& brute = createObject("Brute").add<Brute>();
  auto& death = brute.object().add<Kill>();
  frame();
  EXPECT_EQ(brute.health, 1000);
  death.kill = true;
  advance(0.1);
  EXPECT_EQ(brute.health, 0);
}

TEST_F(DeveloperScripts, ASpawnedChestHasFreshLoot) {
  createObject("InventoryManager").add<InventoryManager>();
  // One cell and a stack of 3 to 3 leave nothing to chance, so exactly one item can be expected
  // below.
  content("loot/Wood.json", R"({ "class": "LootGeneratorSettings",
    "LootGroups": [{ "LootGroupCells": [{ "CellsCount": 1 }] }],
    "LootItems": [{ "DatabaseItem": "Resources_Bamboo", "StackSizeMin": 3, "StackSizeMax": 3 }] })");
  content("templates/Crate.json", R"({ "BoxTrigger": {},
    "InventoryItemPercentageLootGenerator": { "GeneratorSettings": "loot/Wood" } })");
  auto& spawner = createObject("Spawner").add<TestSpawnPrefab>();
  spawner.original = loadTemplate("Crate");
  spawner.Spawn();
  // The copy is looked for below the spawner, so Spawn has to make it a descendant of its own
  // object.
  const auto* crate = spawner.object().findBelow<BoxTrigger>();
  ASSERT_TRUE(crate);
  EXPECT_EQ(crate->items().size(), 1u);
}

TEST_F(DeveloperScripts, EveryChestGetsANameOfItsOwn) {
  auto& names = createObject("Names").add<UniqenameGenerateInEditMode>();
  names.loot = &createObject("Loot");
  std::vector<BoxTrigger*> chests;
  for (int i = 0; i < 4; ++i) chests.push_back(&createObject("Chest", names.loot).add<BoxTrigger>());
  // A name given by hand must be kept and not given twice: the first chest takes loot_1, the
  // second has to pass over loot_2 and takes loot_3, the fourth gets loot_4.
  chests[2]->SetUniqueName("loot_2");

  const auto given = [&] {
    std::vector<std::string> all;
    for (const BoxTrigger* chest : chests) all.push_back(chest->uniqueName());
    return all;
  };
  // The second round finds no empty names, so it must change nothing.
  for (int times = 0; times < 2; ++times) {
    names.FillEmptyLootNames();
    EXPECT_EQ(given(), (std::vector<std::string>{"loot_1", "loot_3", "loot_2", "loot_4"}));
  }
  // Clearing spares no name, not even the one set by hand, which leaves four empty strings.
  names.ClearAllLootNames();
  EXPECT_EQ(given(), std::vector<std::string>(4));
}

TEST_F(DeveloperScripts, MarkedModelsMoveIntoContainers) {
  auto& swaper = createObject("Swaper").add<ModelLootSwaper>();
  swaper.ModelObject = &createObject("Models");
  swaper.LootObject = &createObject("Chest");
  Object& barrel = createObject("Barrel", swaper.ModelObject);
  barrel.setLocalPosition({1, 0, 2});
  barrel.add<ModelLootSwaperAncord>();
  swaper.SwapModel();
  EXPECT_EQ(barrel.parent()->name(), "Chest(Clone)");
  // The container takes over the place of the barrel, and the barrel becomes its child without
  // moving in the world. Had the barrel kept its local (1, 0, 2) as well, it would stand at (2, 0,
  // 4).
  EXPECT_EQ(barrel.parent()->localPosition(), Vector3(1, 0, 2));
  EXPECT_EQ(barrel.position(), Vector3(1, 0, 2));
}

TEST_F(DeveloperScripts, GrassBecomesAThingOfItsOwnWhereverAnyGrows) {
  // A resolution of 2 over a size of 8 gives cells 4 wide. In the first layer the second and
  // fourth cells hold grass, at (4, 0) and (4, 4). With the terrain at (10, 1, 0) that makes (14,
  // 1, 0) and (14, 1, 4). A cell gives one tuft however high its number, here 3 and 1.
  content("Ground.json", R"({ "class": "TerrainData", "detailResolution": 2, "size": [8, 8], "smallest": [[0.5, 2]],
    "details": [[0, 3, 0, 1], [9, 9, 9, 9]] })");
  auto& reset = createObject("Reset").add<TerrainDetailsReset>();
  reset.FromTerrain = &createObject("Terrain").add<Terrain>();
  reset.FromTerrain->data = loadAsset<TerrainData>("Ground");
  reset.FromTerrain->object().setPosition({10, 1, 0});
  reset.ToObject = &createObject("Meadow");
  // One template for two layers: the second layer, full of nines, has none and must be passed
  // over.
  reset.GrassArray = {&createObject("Grass")};
  reset.ResetGrass();
  ASSERT_EQ(reset.ToObject->children().size(), 1u) << "a layer without a template stays grass";
  const auto& tufts = reset.ToObject->children().front()->children();
  ASSERT_EQ(tufts.size(), 2u);
  EXPECT_EQ(tufts[0]->position(), Vector3(14, 1, 0));
  EXPECT_EQ(tufts[1]->position(), Vector3(14, 1, 4));
  EXPECT_EQ(tufts[1]->localScale(), Vector3(0.5f, 2, 1));
}

TEST_F(DeveloperScripts, EverybodySaysHello) {
  auto& voices = createObject("Voices").add<TestDialogueModels>();
  voices.messageStr = "";
  voices.typeCharactersList = {TypeCharacter::Medic};
  voices.start(voices.ShowMessages(1));
  // ShowMessages(1) waits before it speaks: nothing is shown at 0.9 seconds, and the greeting is
  // there at 1.4.
  advance(0.9);
  auto& alerts = QuestRuntime::QuestSettings::current().alerts();
  EXPECT_EQ(alerts.bodyText(), "");
  advance(0.5);
  EXPECT_NE(alerts.bodyText().find("Hello!"), std::string::npos) << alerts.bodyText();
}

TEST_F(DeveloperScripts, AQuestBeginsAnew) {
  content(
      "quests/Firewood.json",
      R"({ "id": "Firewood", "nodes": [{ "id": "Gather", "ends": "successful", "conditions": [{ "Manual": {} }] }] })");
  auto& journal = createObject("Journal").add<QuestRuntime::Journal>();
  auto& starter = createObject("Starter").add<TestStartQuest>();
  starter._quest = QuestRuntime::findQuest("Firewood");
  ASSERT_TRUE(starter._quest);
  // The journal already holds the quest as failed. StartQuest must replace that entry, as a second
  // one beside it would make the size 2.
  journal.add(starter._quest)->setState(QuestRuntime::QuestState::Failed);
  starter.StartQuest();
  ASSERT_EQ(journal.quests().size(), 1u);
  EXPECT_EQ(journal.quests()[0]->state(), QuestRuntime::QuestState::Active);
}

TEST_F(DeveloperScripts, TheLogCanBeReadInTheGame) {
  auto& button = createObject("Button", &sheet()).add<ReporterButton>();
  button.reporterObject = &createObject("Reporter", &sheet());
  button.reporterObject->setActive(false);
  // The second round shows that the viewer can be opened again after it was closed.
  for (int times = 0; times < 2; ++times) {
    button.OpenReporter();
    // Logged after the viewer has opened, so the viewer must also take in lines that arrive while
    // it is shown.
    logWarning("the well is dry");
    frame();
    const auto* viewer = sheet().findBelow<LogViewer>();
    ASSERT_TRUE(viewer);
    EXPECT_TRUE(viewer->lines->text().starts_with("warning: the well is dry"));
    viewer->object().call("Close");
    EXPECT_FALSE(sheet().findBelow<LogViewer>());
  }
}

}  // namespace
