// The game's own actions and conditions, each as a quest file writes it.

#include <gmock/gmock.h>

#include "engine/animation/timeline.h"
#include "engine/core/calendar.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/building/building_assistant.h"
#include "game/characters/hero/experience_levels.h"
#include "game/core/event_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/events/theft/loot_collection.h"
#include "game/global_map/global_map_handle.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_manager.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quest_scenes/cutscenes/timeline_loading_cover.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/windows/reward_popups.h"
#include "game/store/store_saver.h"
#include "game/ui/hud/status.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/heard_messages.h"

namespace {

using QuestRuntime::Quest;
using QuestRuntime::QuestState;
using QuestRuntime::sendComposite;
using testing::ElementsAre;
using testing::IsEmpty;

// Wraps a single step around the action or condition under test. doing and awaiting both go
// through startQuest, which writes the file, loads it and gives it to the player; the tests then
// look at the game or at the quest's state. Loot tables and buildings that several tests need are
// made here as well.
class QuestActionsTest : public HeroTest {
 protected:
  // Inactive, as it only marks a position. onTheSpot looks for boxes at the same coordinates, so
  // the two must change together.
  static constexpr const char* kSpot = R"({ "name": "Spot", "active": false, "position": [5, 0, 3] })";

  // The node text is the rest of the step's JSON. Each call takes the next number, so several
  // quests in one test have files of their own. The tag makes "{who}" stand for Rick in the texts
  // of actions and conditions.
  Quest& startQuest(const std::string& node) {
    const std::string file = "quests/Trial" + toText(++quests_);
    content(file + ".json",
            R"({ "tags": { "{who}": "Rick" }, "nodes": [{ "id": "Step", "ends": "successful", )" + node + "}] }");
    const Quest* asset = loadAsset<Quest>(file);
    // A reference has to be returned, so a quest that does not load ends the test with an
    // exception.
    if (!asset) throw std::runtime_error("the quest is faulty");
    giveQuest(asset);
    return *playerQuest(asset->id);
  }
  // The actions run as the step becomes active, in the order given, and are done when this returns
  // unless they have a delay. The Manual condition keeps the step from ending, so the quest stays
  // active.
  Quest& doing(const std::string& actions) {
    return startQuest(R"("conditions": [{ "Manual": {} }], "actions": { "active": [)" + actions + "] }");
  }
  // The condition is all that the step waits for, so isDone on this quest tells whether it has
  // been met.
  Quest& awaiting(const std::string& condition) { return startQuest(R"("conditions": [)" + condition + "]"); }

  // A table that always gives these things; `tiered` gives the first on tier 1 and the second on tier 2.
  void table(const std::string& name, const std::vector<std::pair<int, int>>& things) {
    // Chance is kept out: each thing has its own group with one cell, and its least and greatest
    // stack are the same. The item's id also serves as the id of its group. Doubled braces are
    // single ones once fmt has formatted the text.
    std::vector<std::string> groups, items;
    for (const auto& [id, amount] : things) {
      groups.push_back(fmt::format(R"({{ "LootGroupID": {}, "LootGroupCells": [{{ "CellsCount": 1 }}] }})", id));
      items.push_back(
          fmt::format(R"({{ "DatabaseItem": "{0}", "LootGroupID": {1}, "StackSizeMin": {2}, "StackSizeMax": {2} }})",
                      textOf(ItemName(id)), id, amount));
    }
    content("loot/" + name + ".json",
            fmt::format(R"({{ "class": "LootGeneratorSettings", "LootGroups": [{}], "LootItems": [{}] }})",
                        fmt::join(groups, ","), fmt::join(items, ",")));
  }
  // Leaves "loot/low" and "loot/high" behind as tables that can also be named directly. There is
  // no entry for tier 3, and some tests rely on that gap.
  void tiered(const std::vector<std::pair<int, int>>& low, const std::vector<std::pair<int, int>>& high) {
    table("low", low);
    table("high", high);
    content("loot/tiered.json", R"({ "class": "LootLevelDependingSettings", "Loot": [
      { "QuestTier": "T1", "Generator": "loot/low" }, { "QuestTier": "T2", "Generator": "loot/high" }] })");
  }

  // Takes the steps in order: choose the blueprint, enter the building mode, show the piece at the
  // cell, give it a moment, then place it. If placing is refused, the ASSERT leaves only this
  // function and the calling test goes on, so a failure here can bring others after it.
  void build(const std::string& name, Cell cell) {
    BuildingAssistant& base = *BuildingAssistant::Instance;
    base.AutoBuildFurniture(Inventory::GetBuildingBlueprint(name));
    base.currentBlueprint = Inventory::GetBuildingBlueprint(name);
    base.currentBuildingMode = BuildingAssistant::BuildingModes::Create;
    base.InitCell(cell, false, false);
    advance(0.3);
    ASSERT_TRUE(base.PlaceBuildingItem()) << base.whyNotPlace().value_or("");
    base.ResetCurrentBuildingItem();
  }

  static GameManager& game() { return *GameManager::Instance; }
  static bool isDone(const Quest& quest) { return quest.state() == QuestState::Successful; }
  // What lies in the boxes on the spot.
  static std::vector<int> onTheSpot() {
    // Gives one id per filled slot, whatever the size of the stack. An empty result can mean an
    // empty box or no box at all.
    std::vector<int> ids;
    for (auto* box : findEvery<BoxTrigger>()) {
      if (distance(box->object().position(), {5, 0, 3}) > 0.1f) continue;
      for (const auto& item : box->items()) {
        if (item) ids.push_back(static_cast<int>(item->ID()));
      }
    }
    return ids;
  }

  static constexpr int kWood = static_cast<int>(ItemName::Resources_Wood);
  static constexpr int kRope = static_cast<int>(ItemName::Resources_Rope);
  // 13 is the lowest level of tier 2: the container test expects things of tier 1 at 12.
  static constexpr int kTierTwo = 13, kTierThree = 23;  // levels

 private:
  int quests_ = 0;
};

TEST_F(QuestActionsTest, TheClockIsPutOnlyWhereTheSceneLacksItsLight) {
  beginWith();
  // Each pair is the hour before and the hour expected after. The span from 20.5 to 4 runs over
  // midnight: 21 and 1 lie inside it and stay, while 14, 20 and 5 lie outside and are put to 20.5.
  for (const auto& [now, then] :
       {std::pair(14.0f, 20.5f), {20.0f, 20.5f}, {21.0f, 21.0f}, {1.0f, 1.0f}, {5.0f, 20.5f}}) {
    // The game keeps the time as a share of the day, so 14 hours become 14 / 24.
    GameManager::Instance->SetCurrentTimeOfDay(now / 24);
    doing(R"({ "TimeOfDayQuestAction": { "hour": 20.5, "until": 4 } })");
    EXPECT_NEAR(GameManager::Instance->CurrentTimeOfDay() * 24, then, 0.1f) << now;
  }
}

TEST_F(QuestActionsTest, MoneyIsHisAtOnceAndThingsComeByMail) {
  // The low table holds only rope, which must not turn up at tier 2. The high one has eight
  // things, seven of them kept as numbers of the player's own and the last, wood, as a thing to be
  // sent.
  tiered({{kRope, 1}}, {{270, 100}, {28, 2}, {348, 3}, {458, 4}, {817, 5}, {844, 6}, {271, 3}, {kWood, 7}});
  beginWith();
  // Emptied so that the single mail counted at the end can only come from this reward.
  GameSaver::storeSaver->ClearMails();
  game().SaveLVL(kTierTwo, false);
  game().SaveGold(0);
  const int reanimators = game().reanimator();
  doing(R"({ "SendLootByMailQuestAction": { "lootTable": "loot/tiered" } },
           { "CoinsQuestAction": { "m_value": 150, "m_operation": "subtract" } })");
  EXPECT_EQ(SendLootByMailQuestAction::lastLoot.size(), 8u);
  EXPECT_EQ(SendLootByMailQuestAction::lastLootExtra.size() + SendLootByMailQuestAction::lastLootMoney.size(), 2u);

  // Read after a restart, so the amounts must have been saved and not just changed in memory.
  restart();
  beginWith();
  // 0 and the 100 from the table, less the 150 subtracted: the balance may go below zero.
  EXPECT_EQ(game().gold(), -50);
  // The five amounts differ, so one that went to the wrong purse would show.
  EXPECT_THAT((std::vector{game().reanimator() - reanimators, game().Cap(), game().Credit(), game().ArenaCredit(),
                           game().ArenaCredit2()}),
              ElementsAre(2, 3, 4, 5, 6));
  // The amount of 3 counts as days from now; the minute of tolerance covers the time the test
  // itself takes.
  EXPECT_NEAR((game().ExperienceTime() - trustedLocalNow()).totalSeconds(), 3 * 86400, 60);
  ASSERT_EQ(GameSaver::storeSaver->mails.size(), 1u);
  EXPECT_EQ(std::pair(GameSaver::storeSaver->mails[0]->idItem, GameSaver::storeSaver->mails[0]->count),
            std::pair(kWood, 7));
}

TEST_F(QuestActionsTest, AnErrandIsWorthItsWayAtEachLevelButATradeIsNot) {
  beginWith();
  // The experience is set to 0 first, so what is read afterwards is what the action gave.
  const auto gained = [&](int level, const char* more = "") {
    game().SetLVL(level);
    game().SetExperience(0);
    doing(std::string(R"({ "Experience": { "amount": 250)") + more + " } }");
    return game().Experience();
  };
  // At level 6 the written 250 stands. At level 40 it is raised to about a twentieth of what that
  // level needs, and "leastOfLevel": 0 turns the raise off, so 250 is paid again.
  EXPECT_EQ(gained(6), 250);
  EXPECT_NEAR(gained(40), ExperienceLevels::need(40) / 20, 50);
  EXPECT_EQ(gained(40, R"(, "leastOfLevel": 0)"), 250);
}

TEST_F(QuestActionsTest, ThePopupIsToShowTheLastRewardAndWhatDidNotFitTheBag) {
  tiered({{kRope, 1}}, {{kWood, 1}});
  beginWith();
  game().SaveLVL(kTierTwo, false);
  constexpr const char* kReward = R"({ "SendItemsByMailQuestAction": { "lootTable": "loot/tiered" } })";
  // A hundred axes do not fit and go by mail; the reward after them, at tier 2, is wood.
  doing(std::string(R"({ "Item": { "item": "Weapons_Ax", "amount": 100 } },)") + kReward);
  game().SaveLVL(kTierThree, false);  // has no table, and gets the first
  doing(kReward);
  std::vector<ItemName> shown;
  for (const MailItemInfo& thing : SendItemsByMailQuestAction::lastLoot) shown.push_back(ItemName(thing.ID));
  // The second reward has replaced the wood of the first with rope, while the axes that found no
  // room are still listed, ahead of it.
  EXPECT_THAT(shown, ElementsAre(ItemName::Weapons_Ax, ItemName::Resources_Rope));
}

TEST_F(QuestActionsTest, ARoomierPackGoesOnHisBackHoweverFullTheOldOneIsAndAnAxeIntoHisEmptyHand) {
  beginWith();
  wear(ItemName::Clothes_RegularBackpack);
  // The worn pack gets a moment to take effect before the empty slots are counted and filled.
  advance(0.1);
  while (Inventory::GetCountEmptySlotsInventory() > 0) Inventory::AddItem(ItemName::Weapons_BoneAx);
  // Kept to show that no axe is lost when one pack is changed for the other.
  const auto axes = Inventory::GetItemCount(ItemName::Weapons_BoneAx, false);
  doing(R"({ "Item": { "item": "Clothes_MilitaryBackpack" } }, { "Item": { "item": "Weapons_Hatchet" } })");
  advance(0.1);
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Bag, 0)->Is(ItemName::Clothes_MilitaryBackpack));
  EXPECT_TRUE(Inventory::FindItemInventory(ItemName::Clothes_RegularBackpack));
  EXPECT_EQ(Inventory::GetItemCount(ItemName::Weapons_BoneAx, false), axes);
  // The sum only comes out if the hatchet took no slot: it goes to the weapon slot, which was
  // empty.
  EXPECT_EQ(Inventory::GetCountEmptySlotsInventory(), 4u) << "five more, less the old pack";
  ASSERT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0)) << "he had bare hands";
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0)->Is(ItemName::Weapons_Hatchet));
  // Now his hand is taken by the hatchet and the bag has free slots, so the axe goes into the bag.
  doing(R"({ "Item": { "item": "Weapons_Ax" } })");
  EXPECT_TRUE(Inventory::FindItemInventory(ItemName::Weapons_Ax)) << "what he holds stays in his hand";
}

TEST_F(QuestActionsTest, AnAdvertPaysOnlyTheBonusOfThePopupThatIsOpen) {
  beginWith();
  // The number is both the case and the mails expected: at 0 the popup is closed before the advert
  // pays, at 1 it is left open.
  for (const std::size_t letters : {0, 1}) {
    doing(R"({ "SendLootByMailQuestAction": { "lootTable": "LevelDependingSettings/Provisions" } })");
    ASSERT_TRUE(happensWithin(2, [] { return findFirst<ShowQuestRewardsToMail_Popup>(); }));
    if (letters == 0) findFirst<ShowQuestRewardsToMail_Popup>()->ClosePopup();
    advance(1);
    // Removes the mail of the reward itself, so that only the bonus is counted.
    GameSaver::storeSaver->ClearMails();
    EventManager::TriggerEvent("ReclamaQuestReward");
    EXPECT_EQ(GameSaver::storeSaver->mails.size(), letters);
  }
}

TEST_F(QuestActionsTest, ContainersAreFilledAndStayInTheirLocation) {
  tiered({{kRope, 1}}, {{kWood, 2}});
  content("templates/Stolen.json", R"({ "template": "World/Box_Crate", "InventoryItemLootCollectionGenerator": {},
                                        "LocationSavingObject": { "namePrefab": "Stolen" } })");
  // The actions with "Resource" in their name take a "resourcePath" without the folder, the others
  // a "prefab" that begins with "templates/".
  const std::string crate = R"("resourcePath": "World/Box_Crate", )",
                    named = R"("prefab": "templates/World/Box_Crate", )";
  const std::string byTier = R"("_lootTables": "loot/tiered")", byTable = R"("lootTable": "loot/high")";
  // The level decides which table of "loot/tiered" is used. At tier 3, which has none, the
  // container actions give nothing, unlike the mail action, which falls back to the first table.
  // "holds" lists wood once although the table gives 2, since onTheSpot counts slots.
  const struct {
    std::string action, fields;
    int level;
    std::vector<int> holds;
  } cases[] = {{"InstantiateResourceContainerPrefab", crate + byTable, 1, {kWood}},
               {"InstantiateContainerPrefab", named + byTable, 1, {kWood}},
               {"InstantiateResourceTierBaseContainer", crate + byTier, kTierTwo, {kWood}},
               {"InstantiateResourceTierBaseContainer", crate + byTier, kTierThree, {}},
               {"InstantiateTierBaseContainer", named + byTier, kTierTwo - 1, {kRope}},
               {"InstantiateResourceTierBaseSealedContainer",
                R"("resourcePath": "World/Box_Sealed", )" + byTier,
                kTierTwo,
                {kWood}},
               {"InstantiateResourceLootCollectionPrefab",
                R"("resourcePath": "Stolen", "lootCollectionKey": "Of{who}")",
                1,
                {kRope}}};
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.action);
    // Everything stored is cleared between the cases, or the box saved by one would stand on the
    // spot in the next.
    restart([] { storedSettings().clear(); });
    beginWith(kSpot);
    // Saved under the name that "Of{who}" becomes once the tag is filled in. Only the last case
    // reads it.
    LootCollection{{{.ID = kRope, .amount = 2}}}.Save("OfRick");
    game().SaveLVL(expected.level, false);
    doing("{ \"" + expected.action + R"(QuestAction": { "m_locationTransform": "Spot", )" + expected.fields + "} }");
    advance(0.1);
    EXPECT_EQ(onTheSpot(), expected.holds);
    // Nothing is cleared this time and the action is not run again, so the box and its contents
    // must come from what the location saved.
    restart();
    beginWith(kSpot);
    EXPECT_EQ(onTheSpot(), expected.holds) << "when he comes back";
  }
}

TEST_F(QuestActionsTest, AQuestSetsTheStageAndWhatIsMissingCostsOnlyItsOwnAction) {
  content("templates/Flag.json", "{}");
  beginWith(kSpot + std::string(R"(, { "name": "Sea", "position": [20, 4, 3] })"));
  auto& film = createObject("Film").add<TimelinePlayer>();
  film.playsAtOnce = false;
  film.length = 10;
  // Two of these cannot work: there is no "Nowhere", and "Sea" has no timeline to play. The
  // actions after them must still run.
  doing(R"({ "InstantiateResourcePrefabQuestAction": { "resourcePath": "Flag", "m_locationTransform": "Nowhere" } },
    { "PlayableDirectorQuestAction": { "m_gameObjectName": "Sea" } },
    { "InstantiateResourcePrefabQuestAction": { "resourcePath": "Flag", "m_locationTransform": "Sea" } },
    { "SetHeroPositionQuestAction": { "m_locationTransform": "Spot", "m_Look_At": "Sea" } },
    { "BubbleQuestAction": { "bubble": "Where is {who}?", "delay": 0.5 } })");
  EXPECT_EQ(findObject("Flag(Clone)")->position(), Vector3(20, 4, 3));
  ASSERT_TRUE(happensWithin(
      1, [] { return Status::Instance->QuestMessageText->object().find<Label>()->text() == "Where is Rick?"; }));
  // Spot and Sea both have z = 3, so looking at Sea means looking along x. Sea is 4 higher, and a
  // look tilted up to it would give 15 / 15.52, about 0.97, which the tolerance refuses: he turns
  // but does not tilt.
  EXPECT_LT(distance(place(), {5, 0, 3}), 0.3f);
  EXPECT_NEAR(hero().object().forward().x, 1, 0.01);

  // The deeds follow each other on the same film, each starting from the state the last one left,
  // so their order matters: "resume" needs the pause before it. The two flags are playing and
  // paused; after "stop" neither holds.
  const std::tuple<std::string, bool, bool> deeds[] = {
      {"play", true, false}, {"pause", false, true}, {"resume", true, false}, {"stop", false, false}};
  for (const auto& [deed, plays, isPaused] : deeds) {
    doing(R"({ "PlayableDirectorQuestAction": { "m_gameObjectName": "Film", "m_action": ")" + deed + "\" } }");
    EXPECT_EQ(std::pair(film.isPlaying(), film.isPaused()), std::pair(plays, isPaused)) << deed;
  }
}

TEST_F(QuestActionsTest, AQuestKeepsAndRenewsPlacesAndPutsThemOnTheMap) {
  beginWith();
  const std::string forest = GlobalSettingsLocations::settingOf(SceneName::LevelJungleEasy)->GetKeyPP();
  // Any text will do, as long as there is something for the clearing to remove.
  PlayerPrefsExtend::SetString(forest, "<as he left it/>");
  // The order of the actions counts: Cave1 is blocked, the unblocking empties the list, and
  // LevelRocksEasy is blocked after that, so it alone is left.
  const Quest& quest = doing(R"({ "BlockClearSaveSceneQuestAction": { "scenes": ["Cave1"] } },
    { "UnblockClearSaveSceneQuestAction": {} }, { "BlockClearSaveSceneQuestAction": { "scenes": ["LevelRocksEasy"] } },
    { "ClearSceneSaveQuestAction": { "scene": "LevelJungleEasy" } },
    { "AddScenesToClearSaveListQuestAction": { "sceneNames": ["LevelRocksEasy"] } },
    { "SpawnDynamicLocationQuestAction": { "location": "RottenRocks", "timeExistLocation": 600 } })");
  EXPECT_THAT(LocationManager::LoadUnclearedScenes(), ElementsAre(SceneName::LevelRocksEasy));
  EXPECT_EQ(PlayerPrefsExtend::GetString(forest), "");
  // The entry carries the id of the quest that asked for it, next to the name of the scene.
  const auto toClean = GlobalMap::GlobalMapHandle::Instance().GetCleaningLocations().locationsList.back();
  EXPECT_EQ(toClean.sceneName + " " + toClean.questIDs.at(0), "LevelRocksEasy " + quest.id);

  // RottenRocks was put on the map before he opened it and FallPoint is added while he looks at
  // it; both must be there.
  go("MapScene");
  doing(R"({ "SpawnDynamicLocationQuestAction": { "location": "FallPoint_Event", "timeExistLocation": 600 } })");
  for (const char* spot : {"Places/RottenRocks", "Places/FallPoint"}) EXPECT_TRUE(findObject(spot)) << spot;
}

TEST_F(QuestActionsTest, ABlueprintIsTaughtAndAQuestBeginsAnew) {
  content("quests/Again.json",
          R"({ "nodes": [{ "id": "Step", "ends": "successful", "conditions": [{ "Manual": {} }] }] })");
  content("quests/databases.json", R"({ "Story": ["Again"] })");
  content("templates/quests/Quests.json", R"({ "PlayerJournal": {}, "QuestsController": {} })");
  beginWith();
  giveQuest(QuestRuntime::findQuest("Again"));
  // The quest has already ended, so launching it has to start it over and not just add it.
  playerQuest("Again")->setState(QuestState::Failed);
  // The last action names a quest that does not exist and must do no harm to the two before it.
  doing(R"({ "LearnBlueprintQuestAction": { "craftingBlueprint": "TacticalBackpackAtDesk" } },
    { "LaunchQuestQuestAction": { "questID": "Again", "delay": 2 } }, { "LaunchQuestQuestAction": { "questID": "None" } })");
  EXPECT_TRUE(game().WasLearnedFoundingBlueprint(4074));
  EXPECT_EQ(InventoryManager::langDatabase().collectionFull.message(), "New blueprint: Tactical backpack");
  // The delay is 2: after 1.9 the quest must still wait, and at 2.1 it must be active.
  advance(1.9);
  EXPECT_FALSE(isQuestActive("Again"));
  advance(0.2);
  EXPECT_TRUE(isQuestActive("Again"));
}

TEST_F(QuestActionsTest, AStoredValueDecidesWhetherAMessageGoes) {
  beginWith();
  PlayerPrefsExtend::SetInt("int", 3);
  PlayerPrefsExtend::SetFloat("float", 1.5f);
  PlayerPrefsExtend::SetString("string", "Rick");
  // Numbers are compared as numbers, so "1.50" equals 1.5. Texts must match in case as well, so
  // "rick" is not "Rick", and "{who}" is filled in before the comparison.
  const std::tuple<const char*, const char*, const char*, bool> cases[] = {
      {"int", "equal", "3", true},      {"int", "notEqual", "3", false},    {"float", "equal", "1.50", true},
      {"float", "notEqual", "2", true}, {"string", "equal", "{who}", true}, {"string", "equal", "rick", false}};
  for (const auto& [kind, comparison, value, goes] : cases) {
    HeardMessages heard("Is");
    // The key and the type are the same word in each case, so {0} fills both.
    doing(fmt::format(R"({{ "ConditionPlayerPrefsValueMessageQuestAction": {{ "_PP_key": "{0}", "_PP_type": "{0}",
      "_PP_Condition": "{1}", "_PP_value": "{2}", "message": "Is", "value": "So" }} }})",
                      kind, comparison, value));
    // The bool serves as a count: one "So" if the message goes, an empty list if not.
    EXPECT_EQ(heard.all, std::vector<std::string>(goes, "So")) << kind << " " << comparison << " " << value;
  }
}

// What content may call on a follower.
class Waver : public Component {
 public:
  void Wave() { ++waves; }
  // A count and not a flag, so that the test can tell one call from two.
  int waves = 0;
  // Makes the method known by name, so that "onMessage": "Wave" in the template can reach it.
  OPERATIONS(Wave)
};
REGISTER(Waver)

TEST_F(QuestActionsTest, AFollowerLearnsWhoHeIsAndHearsOnlyWhatIsMeantForHim) {
  content("templates/Friend.json", R"({ "template": "followers/Follower", "Waver": {},
    "QuestGraphMessageEvent": { "messageText": "Greet", "onMessage": "Wave" } })");
  beginWith(kSpot + std::string(R"(, { "template": "story/Cover" })"));
  // Set up before the quest, since the message goes out while the quest starts.
  HeardMessages rounds("SET_PATROLLING");
  doing(R"({ "InstantiateResourceNpcQuestAction": { "resourcePath": "Friend", "m_locationTransform": "Spot",
                                                    "follower": { "npc_ID": "{who}", "npc_StartHealth": 40 } } },
    { "SetNpcPatrollingQuestAction": { "npc_ID": "{who}", "patrolPointsList": ["Spot"] } },
    { "ShowNpcDealPopupQuestAction": { "popupTitle": "For {who}", "dealID": 2, "questDealItemBase": [{ "item": "Resources_Wood", "amount": 3 }] } },
    { "ShowTimelineCoverQuestAction": {} })");
  EXPECT_EQ(findFirst<FollowerCharacterController>()->StartHealth, 40);
  // "{who}" has become Rick in the id, and there is nothing after the colon.
  EXPECT_THAT(rounds.all, ElementsAre("Rick:"));
  // Both calls carry the text he listens for, but the first is meant for Jill, so one wave is
  // right and two would be wrong.
  for (const char* call : {"Greet:Jill", "Greet:Rick"}) sendComposite(nullptr, call);
  EXPECT_EQ(findFirst<Waver>()->waves, 1);
  const auto& deal = *findFirst<NpcDealPopupContoller>();
  EXPECT_EQ(deal.titleText->term(), "For Rick");
  EXPECT_EQ(deal.dealID, 2);
  ASSERT_EQ(deal.itemSets.size(), 1u);
  EXPECT_EQ(std::pair(deal.itemSets[0].item, deal.itemSets[0].amount), std::pair(ItemName::Resources_Wood, 3));
  EXPECT_TRUE(TimelineLoadingCover::Get()->object().active());
}

TEST_F(QuestActionsTest, ConditionsWaitForTheirOwnNews) {
  // The messages in "notYet" must leave the quest open, and "last" must end it. Without
  // "m_message" the location condition waits for LocationManagerLoaded, and "m_value" is compared
  // with the part after the place. In the long case Rick has died and Owen is alive by the end of
  // "notYet", but Jill was hurt after she had been alive, so she alone is still awaited. With
  // "OnReanimateCompleted" the plain NPC_REANIMATED does not count.
  const struct {
    std::string condition;
    std::vector<const char*> notYet;
    const char* last;
  } cases[] = {
      {R"("LocationRelatedQuestCondition": { "m_message": "ExitFromLocation", "m_parameter": "Cave1" })",
       {"Location:Cave1", "ExitFromLocation:Home"},
       "ExitFromLocation:Cave1"},
      {R"("LocationRelatedQuestCondition": { "m_parameter": "Cave1", "m_value": 1 })",
       {"LocationManagerLoaded:Cave1:0"},
       "LocationManagerLoaded:Cave1:1"},
      {R"("QuestNPCCondition": { "m_NPC_List": [{ "id": "Rick", "state": "dead" }, { "id": "Jill", "state": "alive" }, { "id": "Owen" }] })",
       {"NPC_INJURED:Rick", "NPC_ALIVE:Jill", "NPC_INJURED:Jill", "NPC_DIED:Rick", "NPC_ALIVE:Owen"},
       "NPC_REANIMATED:Jill"},
      {R"("QuestNPCCondition": { "m_NPC_List": [{ "id": "Jill", "state": "alive" }], "ReanimationMethod": "OnReanimateCompleted" })",
       {"NPC_REANIMATED:Jill"},
       "NPC_REANIMATE_COMPLETED:Jill"}};
  beginWith();
  for (const auto& [condition, notYet, last] : cases) {
    const Quest& quest = awaiting("{" + condition + "}");
    for (const char* news : notYet) sendComposite(nullptr, news);
    EXPECT_FALSE(isDone(quest)) << condition;
    sendComposite(nullptr, last);
    EXPECT_TRUE(isDone(quest)) << condition;
  }
}

TEST_F(QuestActionsTest, AFirstNodeThatRepeatsTakesEachArrivalOnce) {
  begin("Home");
  // Two repeating nodes add to the same counter, one for each kind of condition that can notice an
  // arrival. The limit of 9 leaves room for a double count to show.
  content("quests/Arrivals.json",
          R"({ "counters": [{ "name": "Visits", "max": 9 }], "start": ["Here", "Hither"], "nodes": [
    { "id": "Here", "repeat": true, "next": [], "conditions": [{ "LocationRelatedQuestCondition": { "m_parameter": "Home" } }],
      "actions": { "true": [{ "Counter": { "counter": "Visits", "value": 1 } }] } },
    { "id": "Hither", "repeat": true, "next": [], "conditions": [{ "ContinuousMessageQuestCondition": { "message": "LocationManagerLoaded", "parameter": "Home" } }],
      "actions": { "true": [{ "Counter": { "counter": "Visits", "value": 1 } }] } }] })");
  const auto visits = [] { return playerQuest("Arrivals")->counter("Visits")->value(); };
  const LocationManager& place = *LocationManager::Instance;
  // The quest is given once before the location has told of his arrival and once after. Either way
  // each node must count it exactly once: 2 means neither missed nor counted twice.
  for (const bool isLate : {false, true}) {
    go(kBareScene);
    GameManager::Instance->LoadScene("Home");
    const auto isThere = [&] {
      return GameManager::GetActiveSceneName() == SceneName::Home && place.isInitializationCompleted;
    };
    ASSERT_TRUE(happensWithin(20, [&] { return isThere() && place.hasToldOfArrival == isLate; }));
    // The quest is given afresh in each round, so its counter begins at 0 again.
    playerJournal()->remove("Arrivals");
    giveQuest(loadAsset<Quest>("quests/Arrivals"));
    advance(2);
    EXPECT_EQ(visits(), 2) << "he is there already";
  }
  go(kBareScene);
  go("Home");
  advance(1);
  // One more real arrival adds one for each node: 2 + 2.
  EXPECT_EQ(visits(), 4);
}

TEST_F(QuestActionsTest, AStepNoticesWhatLeavesAPocket) {
  beginWith();
  give(ItemName::Heal_Bandages).currentStackSize = 2;
  Inventory::SetCurrentSkillbarItem(ItemName::Heal_Bandages, 2, 2);
  const Quest& usedUp = awaiting(R"({ "Item": { "item": "Heal_Bandages", "mode": "atMost", "value": 0 } })");
  // Checked before each removal, with 2 and then 1 left, so the quest may end only once the pocket
  // is empty.
  for (int left = 2; left > 0; --left) {
    EXPECT_FALSE(isDone(usedUp));
    auto& bandages = *Inventory::GetCurrentSkillbarItem(2);
    // The units are taken through the item's own collection, which here is the pocket and not the
    // bag.
    bandages.itemCollection->RemoveUnits(bandages, 1);
    frame();
  }
  EXPECT_TRUE(isDone(usedUp));
}

TEST_F(QuestActionsTest, AContinuousConditionLetsTheOthersHearFirst) {
  beginWith();
  HeardMessages changes(QuestRuntime::kStateChanged);
  const Quest& patient = awaiting(R"({ "ContinuousMessageQuestCondition": { "message": "Bell" } })");
  const Quest& other = awaiting(R"({ "Message": { "message": "Bell" } })");
  // Drops what was heard while the two quests were starting.
  changes.all.clear();
  sendComposite(nullptr, "Bell");
  // The patient quest was started first and still ends last. Each quest tells of its step first
  // and then, with nothing after the colon, of itself.
  EXPECT_THAT(changes.all, ElementsAre(other.id + ":Step", other.id + ":", patient.id + ":Step", patient.id + ":"));
}

TEST_F(QuestActionsTest, ThingsAreCountedInTheBagAndInTheBoxAtHomeAlsoFromAfar) {
  begin("Home");
  HeardMessages sums("PutInBag");
  // The 2 is the sum over both kinds, so one of each is enough.
  const Quest& both = awaiting(R"({ "FrameworkInventoryItemsQuestCondition":
    { "m_itemsName": ["Resources_Wood", "Resources_Rope"], "m_requiredValue": 2 } })");
  for (auto* box : findEvery<BoxTrigger>()) {
    if (box->uniqueName() != "box_home_init") continue;
    box->SetItems({&ItemManager::database()->item(ItemName::Resources_Wood)->CreateCopy()});
    box->ChangedBoxCollection();
  }
  // He leaves home, so the wood in the box must be counted without the box being there.
  go(kBareScene);
  const Quest& stock = awaiting(R"({ "FrameworkInventoryHomeItemQuestCondition":
    { "m_itemName": "Resources_Wood", "m_requiredValue": 2 } })");
  give(ItemName::Resources_Rope);
  frame();
  // The rope makes 1 of 2 for the first quest, which counts only the bag: with the wood at home it
  // would be done by now. The second quest has that 1 wood and wants another.
  EXPECT_FALSE(isDone(both) || isDone(stock));
  give(ItemName::Resources_Wood);
  frame();
  // One more wood ends both: rope and wood in the bag for the first, one at home and one in the
  // bag for the second.
  EXPECT_TRUE(isDone(both) && isDone(stock));
  EXPECT_THAT(sums.all, ElementsAre("Item:0", "Item:1", "Item:2"));
}

TEST_F(QuestActionsTest, WhatStandsAtHomeIsCountedAndNotAskedForAgain) {
  // The separator closes one message and opens the next, so any number of things fits into the
  // single pattern. The counter is full after one of them.
  const auto craftQuest = [&](const std::string& id, const std::vector<std::string>& things) {
    content("quests/" + id + ".json", fmt::format(R"({{ "counters": [{{ "name": "Made", "max": 1, "messages": [
      {{ "message": "Craft", "parameter": "{}" }}] }}], "nodes": [{{ "id": "Make", "ends": "successful", "conditions": [{{ "Manual": {{}} }}] }}] }})",
                                                  fmt::join(things, R"(" }, { "message": "Craft", "parameter": ")")));
    return loadAsset<Quest>("quests/" + id);
  };
  begin("Home");
  const Quest& built = awaiting(R"({ "BuildingCounterQuestCondition": { "itemName": "Melting Plant" } })");
  auto* smelter = Inventory::GetBuildingBlueprint("Melting Plant");
  const auto made = static_cast<ItemName>(smelter->resultItems.front().item->ID());
  give(made);
  for (int logs = 0; logs < 12; ++logs) give(ItemName::Resources_Wood);
  // Floor is laid under every cell the smelter will cover; the last row and column belong to it,
  // hence <=.
  const Footprint cells = footprintOf(*smelter, {9, 14});
  for (int i = cells.firstI; i <= cells.lastI; ++i) {
    for (int j = cells.firstJ; j <= cells.lastJ; ++j) build("Floor", {i, j});
  }
  // Neither the floors nor the smelter he carries as a thing count as a smelter that stands.
  EXPECT_FALSE(isDone(built));
  build("Melting Plant", {9, 14});
  EXPECT_TRUE(isDone(built));

  QuestsController& quests = *QuestsController::Instance;
  // "Smelter" names the thing by its name and "Riddle" by its number. Only the name is recognised
  // as already made, so the first quest is closed at once and the second has to be played.
  quests.mainCraftsQuestsList = {craftQuest("Smelter", {"Nothing", textOf(made), textOf(made)}),
                                 craftQuest("Riddle", {"Nothing", toText(static_cast<int>(made))}),
                                 craftQuest("Later", {"Weapons_Ax"})};
  quests.questJournal->add(QuestRuntime::findQuest("Main_adv_DavaZivOruraru_1"));
  // Counted after the quest above was added, so that it is not part of the difference.
  const std::size_t before = quests.questJournal->quests().size();
  quests.CheckRunQuest();
  EXPECT_TRUE(isQuestSuccessful("Smelter") && isQuestActive("Riddle"));
  // Two were added, the one closed at once and the one now active. "Later" must wait for its turn.
  EXPECT_EQ(quests.questJournal->quests().size(), before + 2);
}

}  // namespace
