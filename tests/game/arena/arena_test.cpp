/*
 * Plays arena fights from the talk that opens the gates to the reward, in both arenas or with
 * stages written for one test. A fight runs through enterRing(), then winStage() for as many
 * stages as wanted, then a choice in the popup between the reward and the next stage. stages() has
 * to come before the scene begins, since the arena reads its configuration from there. Other tests
 * restart the game halfway to see what was stored, or check the catalogue, the shop's stock and
 * the prices without a fight.
 */
#include <gmock/gmock.h>

#include "engine/core/scene.h"
#include "game/characters/devices/sweeping_turrets.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/special_attack.h"
#include "game/core/player/player_quests.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_quest_giver.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/events/arena/elevators.h"
#include "game/events/arena/end_stage_popup.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/events/arena/gates_and_traps.h"
#include "game/events/arena/stage_loot_complect.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/npcs/shops/shop_generator.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/windows/quest_window.h"
#include "tests/location_test.h"

namespace {

using Arena::ArenaState;
using QuestRuntime::QuestState;

class ArenaTest : public LocationTest {
 protected:
  // Looked up on every call and not kept, because tests restart the game and change scenes
  // halfway.
  static Arena::ArenaController& arena() { return *Arena::ArenaController::Instance; }
  static PlayerMainCharacterController& hero() { return *PlayerMainCharacterController::Instance; }
  // The popup is inactive until a stage ends, so the search has to include inactive objects.
  static Arena::EndStagePopup& choice() { return *findFirst<Arena::EndStagePopup>(Inactive::Include); }
  static int credits() { return GameManager::Instance->ArenaCredit(); }
  static bool isOpen(const char* gate) { return findObject(gate)->find<ArenaGates>()->gateOpened; }

  // Replaces the first arena's whole list of stages, so the rows must be complete JSON objects,
  // separated by commas.
  void stages(const std::string& rows) {
    content("arena/Arena.json", R"({ "class": "Arena::ArenaConfiguration", "arenaStageList": [)" + rows + "] }");
  }

  // Whatever is said is heard out at once.
  void pass(double seconds, double step = kFrame) {
    for (double passed = 0; passed < seconds; passed += step) {
      // Talk windows are hidden before each frame, so one that opens during the last frame is
      // still there on return.
      for (auto* talk : findEvery<QuestRuntime::QuestWindow>()) talk->hide();
      run().frame(step);
    }
  }

  void enterRing(const std::string& scene = "Arena") {
    begin(scene);
    pass(3);
    hero().InTransit = true;
    hero().MovementController()->TeleportTo({1.5f, 0, 1.4f});
    pass(0.5);
    // The popup must have appeared by now, as its absence is not checked: the hero has to stand
    // where it is offered, and half a second has to be enough.
    findFirst<Arena::StartBattlePopup>()->AgreeBattle();
  }

  // The dead can still hang below the container, so they are sorted out here. The list is a copy,
  // which lets callers kill while they walk through it.
  static std::vector<EnemyCharacterController*> contenders() {
    std::vector<EnemyCharacterController*> all = arena().enemyContainer->findAllBelow<EnemyCharacterController>();
    std::erase_if(all, [](const auto* enemy) { return enemy->isDie; });
    return all;
  }

  // The kind of damage matters to the reward: a death by Trap is counted apart.
  static void kill(BaseCharacterController& enemy, DamageType how = DamageType::None) {
    enemy.TakeDamage(9999, how, false, false, 0);
  }

  // Kills whoever has come up once a second until the stage ends. The limit of 240 seconds turns a
  // stuck round into a false result instead of an endless loop. If no stage is running the loop is
  // skipped, and the answer is just whether the popup is up.
  bool winStage() {
    for (int second = 0; second < 240 && arena().GetState() == ArenaState::StageHasBegun; ++second) {
      pass(1, 0.25);
      for (auto* enemy : contenders()) kill(*enemy);
    }
    return choice().isRunning();
  }

  static void pressBack() {
    // Whoever handles the key sets this; if it stays false, nobody did.
    bool isTaken = false;
    ExitGame::BackPressed(isTaken);
    EXPECT_TRUE(isTaken);
  }
};

class WholeArena : public ArenaTest, public ::testing::WithParamInterface<const char*> {};

TEST_P(WholeArena, NoRoundGetsStuckAndTheLastStageLeavesTheBestStock) {
  enterRing(GetParam());
  // Gathers the kinds of trap that are switched on in any stage. By the end all nine must have had
  // their turn.
  std::set<Arena::TypeTrap> traps;
  for (int stage = 1; stage <= arena().config->GetMaxStageIndex(); ++stage) {
    ASSERT_EQ(arena().StageIndexCurrent(), stage);
    for (const auto* trap : findEvery<Arena::ArenaTrap>()) {
      if (trap->trapsObjectOnlineArray.front()->active()) traps.insert(trap->typeTrap);
    }
    ASSERT_TRUE(winStage()) << "stage " << stage << ", round " << arena().roundIndexCurrent;
    // After the last stage there is no next one to choose, so the reward is taken there.
    arena().IsLastStage() ? choice().CollectReward() : choice().NextStage();
  }
  EXPECT_EQ(traps.size(), 9u);
  // Two balances are added up, so the check holds whichever of them an arena pays into.
  EXPECT_EQ(credits() + GameManager::Instance->ArenaCredit2(), arena().GetChallengeReward());
  EXPECT_EQ(arena().StageIndexCurrent(), 0);
  EXPECT_EQ(ArenaShopLootHandler::UpdateCurrentLoot().ArenaShopLoot, ArenaShopLoot::Stage41);
  const auto& stock = *_Game::Scripts::Shops::ShopGenerator::CurrentShop->Shop;
  EXPECT_EQ(stock.size(), 8u);
  EXPECT_FALSE(ArenaShopLootHandler::IsTimeUpdateArenaShop(stock));
}

// The later TEST_P of this suite runs for both names too, as gtest joins tests and values at
// start-up, whatever their order in the source.
INSTANTIATE_TEST_SUITE_P(Arenas, WholeArena, ::testing::Values("Arena", "Arena2"));

TEST_F(ArenaTest, EveryNameInAStageStandsForSomething) {
  EXPECT_EQ(Arena::EnemiesData::GetEnemyData().size(), 144u);
  for (const auto* config : loadAssets<Arena::ArenaConfiguration>("arena")) {
    for (const auto& stage : config->arenaStageList) {
      for (const auto& round : stage.roundDataList) {
        // Goes through every round of every stage, so a misspelt name shows here and not when its
        // round comes up in play.
        for (const auto& kind : round.enemiesDataList)
          EXPECT_TRUE(Arena::Catalogue::templateOf(kind.prefabPath)) << kind.prefabPath;
      }
    }
  }
}

TEST_F(ArenaTest, AHeavyBlowGrowsWithTheTierAsCommonOnesDo) {
  // create() is handed the hero, who exists only once a scene is running.
  begin("Arena");
  for (const std::string kind : {"Kadavr_Fat", "Kadavr_Miner_Light", "Robot_Shooting"}) {
    const auto blowsAt = [&](const char* tier) {
      const Object& made = *Arena::Catalogue::create(kind + tier, hero().object(), nullptr);
      return std::pair<float, float>(made.find<EnemyCharacterController>()->HitDamage,
                                     made.find<SlamAttack>()->SlamDamage);
    };
    const auto [common, heavy] = blowsAt("_T0");
    const auto [lastCommon, lastHeavy] = blowsAt("_T6");
    EXPECT_GT(lastCommon, common) << kind;
    // A slam of 100 at the first tier has to be 240 to 260 at the last.
    EXPECT_NEAR(lastHeavy / heavy, 2.5, 0.1) << kind;
    EXPECT_GT(heavy, 8 * common) << kind;
  }
}

TEST_F(ArenaTest, AStagePaysForKillsTrapsAndRecordsAndOnlyOnce) {
  stages(R"({ "stageIndex": 1, "roundDataList": ["Quick: Kadavr_Fat_T2 4", "Slow: Kadavr_Man_T1 1; 1 then 5"] },
            { "stageIndex": 2, "roundDataList": ["Next: Rat_T0 1"] })");
  enterRing();
  EXPECT_FALSE(isOpen("RingGate"));
  pass(11);
  ASSERT_EQ(contenders().size(), 4u);
  // One of the four falls to a trap and pays differently from the other three.
  kill(*contenders().front(), DamageType::Trap);
  // The second round's only enemy falls while the round still pauses.
  ASSERT_TRUE(winStage());

  // The back key is taken, but must not close the popup, or the choice would be lost.
  pressBack();
  EXPECT_TRUE(choice().isRunning());
  choice().CollectReward();
  // Neither a second collecting nor moving on may do anything once the reward is paid; the sum and
  // the open gate below show it.
  choice().CollectReward();
  choice().NextStage();
  // (450 + 40) / 10 is 49, and with 165 and 500 it makes 714. Three shares of 150 and one of 40
  // match the enemies that fell without a trap.
  constexpr int kEarned = (3 * 150 + 40) / 10 + 165 + 500;
  EXPECT_EQ(credits(), kEarned);
  EXPECT_TRUE(isOpen("RingGate"));

  // A moment's play before the restart, because the checks after it read what was stored.
  pass(0.1);
  restart();
  begin("Arena");
  EXPECT_EQ(credits(), kEarned);
  EXPECT_EQ(arena().StageIndexCurrent(), 2);
}

TEST_F(ArenaTest, GivingUpKeepsTheStageAndLosesThePot) {
  stages(R"({ "stageIndex": 1, "roundDataList": ["First: Rat_T0 1"] },
            { "stageIndex": 2, "roundDataList": ["Second: Rat_T0 9, Arena/ExplodingBarrel 1; 1 then 3"] })");
  enterRing();
  ASSERT_TRUE(winStage());
  // Moving on instead of collecting leaves the first stage's reward in the pot, which giving up
  // then forfeits.
  choice().NextStage();
  pass(11);
  pressBack();
  findFirst<Arena::CancelChallengePopupUI>()->CancelChallenge();
  findFirst<Arena::CancelChallengePopupUI>()->Close();
  pass(10);
  // Ten more seconds have brought none of the other rats: giving up stops the round's supply.
  EXPECT_EQ(arena().enemySpawnedCount, 1);
  EXPECT_EQ(credits(), 0);
  EXPECT_EQ(arena().StageIndexCurrent(), 2);
  EXPECT_TRUE(isOpen("RingGate"));
  // The popup must not leave the game paused or slowed.
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(ArenaTest, ALiftsLoadIsInPlayOnlyWhileItIsUp) {
  stages(R"({ "stageIndex": 1, "roundDataList": ["Up: Kadavr_Fat_T6 1, Turret 1, Box_Shepherd 1; 1 then 3"] })");
  enterRing();
  pass(12);
  // The turret comes up on the first lift and the crate on the second.
  const Arena::Elevator& lift = *arena().elevators->elevatorsList[0];
  auto& gun = *lift.spawnedObject->find<EnemyTurretController>();
  // Asks the location's list of enemies afresh each time, since the gun joins it only when its
  // lift has arrived.
  const auto isTarget = [&] { return std::ranges::count(LocationSettings::Instance->EnemyBaseControllers, &gun) > 0; };
  EXPECT_FALSE(isTarget());
  pass(4);
  EXPECT_TRUE(isTarget());
  EXPECT_NEAR(gun.object().position().y, 0, 0.2);
  auto& crate = *arena().elevators->elevatorsList[1]->spawnedObject->find<BoxTrigger>();
  EXPECT_EQ(std::ranges::count_if(crate.items(), [](const auto& thing) { return thing != nullptr; }), 2);
  crate.OnTriggerUsed(nullptr);
  InventoryManager::AddItem(ItemName::Resources_Rope);
  // The crate is open at this point, yet must refuse what the survivor tries to put in.
  EXPECT_FALSE(BoxUI::Instance->SendTapped(*InventoryManager::FindItemInventory(ItemName::Resources_Rope)))
      << "it would sink with the lift";
  crate.OnTriggerUnUsed(nullptr);

  kill(gun);
  pass(3);
  // With its gun dead the lift has gone down, and a call to raise them all must not bring it up
  // again.
  arena().elevators->LiftUpAll();
  EXPECT_EQ(lift.state, Arena::Elevator::ElevatorState::isDown);
}

TEST_F(ArenaTest, TrapsAndBarrelsKillForHim) {
  stages(R"({ "stageIndex": 1, "typeTrapsList": ["ToxicGasTrap_1"],
              "roundDataList": ["Bait: Kadavr_Man_T0 2, Arena/ExplodingBarrel 1"] })");
  enterRing();
  pass(11);
  auto& barrel = *findObject("ExplodingBarrel(Clone)")->find<BaseCharacterController>();
  // One place is for the gas in the middle, the other 1.5 from the barrel. There are two places
  // for two enemies; with more in the round, the index below would run past the end.
  const Vector3 places[] = {{0, 0, 0}, barrel.object().position() + Vector3{1.5f, 0, 0}};
  for (int index = 0; auto* enemy : contenders()) {
    enemy->movementController->TeleportTo(places[index++]);
    enemy->movementController->Stop();
    // They have to stay where they are put, or they would walk out of the gas and the blast.
    enemy->movementController->IsStopMoving = true;
  }
  kill(barrel);
  pass(4);
  // A death by the barrel counts as one by a trap, so both are in the number.
  EXPECT_EQ(arena().GetEnemyKilledByTrapCount(), 2);
}

TEST_F(ArenaTest, AGameThatEndsInAFightComesBackToAnEmptyRing) {
  enterRing();
  pass(12);
  // Saved in the middle of the round, so the next start has a fight to forget.
  GameManager::Instance->SaveInventory();
  pass(0.1);
  restart();
  begin("Arena");
  pass(3);
  EXPECT_THAT(LocationSettings::Instance->EnemyBaseControllers, ::testing::IsEmpty());
  arena().Smuggler_SpeakWith();
  EXPECT_TRUE(isOpen("OuterGate"));
  EXPECT_TRUE(isOpen("RingGate"));
}

TEST_P(WholeArena, TheEntryIsEarnedAndAfterTheLastStageEarnedAgain) {
  const std::string name = GetParam();
  begin(name);
  // For "Arena" this asks for "ArenaMain" and then "ArenaMainSide", with "ArenaClearing" beside
  // both.
  for (const std::string& quest : {name + "Main", name + "MainSide"}) {
    pass(3);
    arena().Smuggler_SpeakWith();
    pass(1);
    // The restart falls between two talks, so the quests have to survive it or be given again.
    restart();
    begin(name);
    pass(3);
    arena().Smuggler_SpeakWith();
    pass(1);
    ASSERT_TRUE(isQuestActive(quest) && isQuestActive(name + "Clearing"));
    EXPECT_FALSE(isOpen("OuterGate"));

    const std::string place = textOf(arena().questGiver->GetSceneKillingQuest());
    // Eight deaths are reported straight to the quests, under the place that the giver has named,
    // which saves travelling there.
    for (int dead = 0; dead < 8; ++dead) tellQuests(nullptr, "EnemyDead:" + place);
    arena().Smuggler_SpeakWith();
    pass(1);
    EXPECT_TRUE(isQuestSuccessful(quest) && isQuestSuccessful(name + "Clearing"));
    EXPECT_TRUE(isOpen("OuterGate"));

    // Puts the arena where its last stage would leave it, so the second pass finds the entry
    // closed again.
    arena().SetState(ArenaState::EndBattle);
    go(name);
  }
}

TEST_F(ArenaTest, JohnnyInvitesHimAtHomeOnceTheArenaIsOpen) {
  hasStory = true;
  begin("Home");
  EXPECT_FALSE(playerQuest("ArenaMain"));
  // The setting is written during the restart, so the next start reads it; without it the quest
  // was absent above.
  restart([] { storedSettings().setFloat("LVL", 23); });
  begin("Home");
  // The raiders may have the first word.
  go("Home");
  QuestRuntime::QuestSettings::current().alerts().close();
  EXPECT_TRUE(happensWithin(5, [] { return isNodeActive("ArenaMain", "Talk"); }));
}

TEST_F(ArenaTest, HisBagWaitsForTwentyMinutesUnderTheArenasOwnQuest) {
  enterRing();
  giveQuest(QuestRuntime::findQuest("ArenaClearing"));  // Johnny's first task is behind him
  pass(1);
  // Three ways: he returns in time, he comes too late, or he quits after his death and starts the
  // game again.
  for (const auto& [isLate, quits] : {std::pair(false, false), {true, false}, {false, true}}) {
    // Without something in the bag there would be nothing to drop.
    InventoryManager::AddItem(ItemName::Resources_Wood);
    hero().InTransit = false;
    arena().SetStageIndexCurrent(0);
    arena().SetState(ArenaState::EndBattle);  // he has won it all, and falls to his wounds
    hero().TakeDamage(9999, DamageType::None, false, false, 0);
    pass(4);
    if (quits) {
      restart();
      begin("Home");
    } else {
      Resurrection::wakeAtHome();
      arrive();
    }
    pass(1);
    ASSERT_TRUE(isQuestActive("ArenaReturnItemsAfterDie"));
    // The general quest for lost things must not start beside the arena's own.
    EXPECT_FALSE(playerQuest("Event_ReturnItems"));

    // One minute over the limit. The clock's wall time is moved, not played through.
    if (isLate) run().clock.setWall(run().clock.wall() + std::chrono::minutes(21));
    go("Arena");
    pass(3);
    auto* bag = findFirst<DroppedBag>();
    // Late means no bag at all, and a failed quest at the end.
    ASSERT_EQ(bag == nullptr, isLate);
    if (bag) {
      EXPECT_TRUE(isQuestActive("ArenaReturnItemsAfterDie"));
      arena().Smuggler_SpeakWith();
      EXPECT_TRUE(isOpen("OuterGate"));
      // Emptying the bag is what fulfils the quest; until then it stays active and the gate stays
      // open to him.
      bag->object().find<BoxTrigger>()->DestroyItems();
      pass(1);
    }
    EXPECT_EQ(playerQuest("ArenaReturnItemsAfterDie")->state(), isLate ? QuestState::Failed : QuestState::Successful);
  }
}

TEST_F(ArenaTest, NoShopSellsWhatAQuestTakesAway) {
  // Quest items have to be worth 0 and wares more than 0, so no item can be both.
  for (const auto& item : ItemManager::database()->items) {
    if (!item || !item->isUniqueQuestItem) continue;
    EXPECT_EQ(item->CapCoins(), 0) << item->name();
  }
  for (const StageLootComplect& set : StageLootComplect::AllStagesLoot()) {
    for (const ItemSettings& ware : set.Weapon)
      EXPECT_GT(ware.DatabaseItem->CapCoins(), 0) << ware.DatabaseItem->name();
  }
}

TEST_F(ArenaTest, TheStockChangesWithTheTierAndNeverFalls) {
  using _Game::Scripts::Shops::ShopGenerator;
  using enum ArenaShopLoot;
  // Stored data that cannot be read has to count as no stock, which makes the first visit due.
  PlayerPrefsExtend::SetString("ArenaShopDataUpdateKey", "{ torn");
  begin("Arena");
  auto& stock = ShopGenerator::stockOf(Corvane::Inventory::TypeShop::ArenaCreditShop);
  // The order of the visits matters, as stock and tier carry over. Stage 24 keeps what 7 brought,
  // 25 brings the next tier, and the 0 that follows a won arena must not take it back.
  const struct {
    int stage;
    bool isDue;
    ArenaShopLoot tier;
  } visits[] = {{1, true, Stage1_3},   {3, false, Stage1_3}, {4, true, Stage4_6},  {7, true, Stage7_9},
                {24, false, Stage7_9}, {25, true, Stage20},  {40, false, Stage20}, {0, false, Stage20}};
  for (const auto& visit : visits) {
    arena().SetStageIndexCurrent(visit.stage);
    EXPECT_EQ(ArenaShopLootHandler::IsTimeUpdateArenaShop(stock), visit.isDue) << visit.stage;
    EXPECT_EQ(ArenaShopLootHandler::UpdateCurrentLoot().ArenaShopLoot, visit.tier) << visit.stage;
    // Restocking only when due leaves the old stock for the next visit to judge.
    if (visit.isDue) GameManager::Instance->GenarateTheShop(stock, Corvane::Inventory::TypeShop::ArenaCreditShop);
  }
}

}  // namespace
