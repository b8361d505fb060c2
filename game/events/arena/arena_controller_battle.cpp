// Stages, rounds and what they pay.

#include "engine/audio/sound_source.h"
#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/arena/arena_popups.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/events/arena/arena_statistics.h"
#include "game/events/arena/elevators.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/events/arena/gates_and_traps.h"
#include "game/events/arena/round_panel.h"
#include "game/locations/location_loader.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"

namespace Arena {

namespace {

// Only its existence is asked: once the first farewell has been considered it exists, and from
// then on the dice alone decide.
constexpr StoredValue<int> kFarewellWasShown{"ArenaQuestsCompletedShowed"};
constexpr float kSecondsBetweenSpawns = 0.1f;
constexpr float kSecondsBetweenLooksAtTheFallen = 0.5f;

void showCount(Label& title, const char* term, int current, int last) {
  title.setText(fmt::format("{} {}/{}", localisation().textOr(term, ""), current, last));
}

}  // namespace

// The new battle starts from nothing: the statistics, the leftovers in the ring and the sum earned
// are cleared before StartStage begins to fill them again.
void ArenaController::StartBattle() {
  if (arenaInnerDoor) arenaInnerDoor->CloseGate();
  arenaStatistics->Clear();
  sweep();
  challengeReward = 0;
  // A saved stage that the configuration does not have falls back to the lowest one, so with
  // stages 1 to 5 a saved 0 starts stage 1.
  StartStage(config->ExitsStage(_stageIndexCurrent) ? _stageIndexCurrent : config->GetMinStageIndex());
}

// The stage index is set early because TrapManagement and the reports read it from the controller
// and not from the argument.
void ArenaController::StartStage(int stageIndex) {
  isInBattle_ = true;
  SetState(ArenaState::StageHasBegun);
  SetStageIndexCurrent(stageIndex);
  arenaStatistics->ClearStage(stageIndex);
  enemySpawnedCount = 0;
  allEnemiesInRoundSpawned = false;

  roundIndexCurrent = config->GetMinRoundIndex(stageIndex);
  // A round that is still waiting between two spawns would otherwise go on putting its enemies
  // into the new stage.
  round_.stop();
  round_ = start(StartRound(stageIndex, roundIndexCurrent));
  TrapManagement(false);
  traderRadio->stop();
  battleMusic->play();
  report("StageStart");
}

Routine ArenaController::StartRound(int stageIndex, int roundIndex) {
  const std::vector<EnemiesSpawnData> kinds = config->GetRoundSpawnData(stageIndex, roundIndex);
  int steps = 0;
  enemiesToCome_ = 0;
  // The most numerous kind sets the number of steps, while only the enemy route counts towards the
  // end of the round. Three enemies of one kind followed by a kind with one barrel give 3 steps
  // and 3 enemies to come, in the order enemy, barrel, enemy, enemy.
  for (const EnemiesSpawnData& kind : kinds) {
    steps = std::max(steps, kind.countSpawn);
    if (Catalogue::routeOf(kind.prefabPath) == Catalogue::Route::Enemy) enemiesToCome_ += kind.countSpawn;
  }

  roundAndTimerUI->Show();
  elevators->LiftDownAll();
  report("RoundStart");
  showTitles(true);
  co_await seconds(TIME_BETWEEN_ROUNDS_SEC);

  // The clock starts after the pause, so the ten seconds of waiting do not count against the
  // record that GetTimeReward looks for.
  timeStartCurrentRound = trustedUtcNow();
  roundAndTimerUI->StartTimerRound();
  tellQuests(this, "ArenaRoundBegins");

  // Each step brings one of every kind that has any left.
  const RoundData& round = *config->GetRoundData(stageIndex, roundIndex);
  const int batch = round.numberOfEnemiesInSingleSpawn;
  for (int step = 1; step <= steps; ++step) {
    for (const EnemiesSpawnData& kind : kinds) {
      if (kind.countSpawn < step) continue;
      co_await seconds(kSecondsBetweenSpawns);
      spawn(kind.prefabPath);
    }
    // With a batch of 2 and 5 steps the pause follows steps 2 and 4. With 4 steps it also follows
    // the last, and the round cannot be judged until it is over. Testing the batch first keeps the
    // remainder from dividing by zero.
    if (batch > 0 && round.spawnDelay > 0 && step % batch == 0) co_await seconds(round.spawnDelay);
  }
  allEnemiesInRoundSpawned = true;
  elevators->LiftUpAll();

  // The last of them may have fallen already, and no further death would tell.
  co_await nextFrame();
  judgeRound();
}

void ArenaController::showTitles(bool shown) {
  if (shown) {
    showCount(*stageNumberText, "Arena/StageTitle", _stageIndexCurrent, config->GetMaxStageIndex());
    showCount(*roundNumberText, "Arena/RoundTitle", roundIndexCurrent, config->GetMaxRoundIndex(_stageIndexCurrent));
  }
  for (const Label* title : {stageNumberText.get(), roundNumberText.get()}) setShown(title->object().parent(), shown);
}

// Several calls may be waiting for the same round. The first to reach NextRound clears
// allEnemiesInRoundSpawned, so a late one stops at this test instead of ending the next round too
// early.
void ArenaController::judgeRound() {
  if (state != ArenaState::StageHasBegun || !allEnemiesInRoundSpawned || enemiesLeft() > 0) return;
  // Who has fallen together with the last of them has won only if he gets up again.
  if (isHeroDead()) return callLater(this, &ArenaController::judgeRound, kSecondsBetweenLooksAtTheFallen);
  logInfo("***NextRound");
  report("RoundEnd");
  NextRound();
}

void ArenaController::NextRound() {
  // The time must be stored before the index moves on, or it would be booked to the following
  // round.
  arenaStatistics->SetRoundTime(_stageIndexCurrent, roundIndexCurrent, trustedUtcNow() - timeStartCurrentRound);
  allEnemiesInRoundSpawned = false;
  // After the last round the index stays one past the end: with a maximum of 5 it is 6 while the
  // player chooses, until StartStage sets it back.
  if (++roundIndexCurrent <= config->GetMaxRoundIndex(_stageIndexCurrent)) {
    round_ = start(StartRound(_stageIndexCurrent, roundIndexCurrent));
  } else {
    // keepChoiceOpen, started by EndStage, runs only in this state, so the state has to change
    // first.
    SetState(ArenaState::BettwenStage);
    EndStage(false);
  }
}

void ArenaController::EndStage(bool noShowPopup) {
  elevators->Clear();
  showTitles(false);
  setShown(roundAndTimerUI, false);
  // The three sums are taken from the statistics of the current stage, so this must happen before
  // the stage index changes. They add up over the battle, since only StartBattle sets the total
  // back to 0.
  challengeReward += GetKillReward() + GetTimeReward() + GetEnemyKilledByTrapReward();
  traderRadio->play();
  battleMusic->stop();
  TrapManagement(true);
  if (!noShowPopup) start(keepChoiceOpen());
  tellQuests(this, "ArenaEndStage");
  report("StageEnd");
}

// A death closes the popup. If he is reanimated he needs it again, since the gate is still shut.
Routine ArenaController::keepChoiceOpen() {
  // NextStage and CollectRewardAndEndBattle end this loop by changing the state.
  for (; state == ArenaState::BettwenStage; co_await nextFrame()) {
    if (!isHeroDead() && !LocationLoader::isChangingScene()) arenaUI->ShowPopupEndStage();
  }
}

bool ArenaController::IsLastStage() const {
  return !config->ExitsStage(_stageIndexCurrent + 1);
}

void ArenaController::NextStage() {
  const int next = config->GetNextNumberStageIndex(_stageIndexCurrent);
  // The state alone is not enough, since a loaded one may say that a stage has just ended though
  // no battle is going on.
  if (isInBattle_ && state == ArenaState::BettwenStage && config->ExitsStage(next)) StartStage(next);
}

void ArenaController::CollectRewardAndEndBattle() {
  if (!isInBattle_ || state != ArenaState::BettwenStage) return;
  // Leaving the BettwenStage state before paying makes a second call return at the test above, so
  // the credits are paid once.
  endBattle();
  const int next = config->GetNextNumberStageIndex(_stageIndexCurrent);
  if (next == 0) ArenaShopLootHandler::keepTierReached();
  SetStageIndexCurrent(next);

  using enum Corvane::Inventory::TypeShopCurrency;
  Corvane::Inventory::Purse::receive(arenaIndex == "2" ? Arena2Credits : ArenaCredits, challengeReward);

  // The first time he always has a word for the winner, and later three times in four.
  if (dice().whole(0, 3) >= 1 || !kFarewellWasShown.exists()) ShowAllert({own("/Alerts/EndBattleMsg")});
  kFarewellWasShown.set(1);
  report("CollectRewardAndEndBattle");
}

void ArenaController::CancelChallengeRequest() {
  CancelChallengePopup->setActive(true);
}

// EndStage still adds the stage's reward to the total, but nothing is paid, because only
// CollectRewardAndEndBattle fills the purse. The stage index stays, so the next battle begins with
// the stage he gave up.
void ArenaController::CancelChallenge() {
  if (!isInBattle_ || state != ArenaState::StageHasBegun) return;
  EndStage(true);
  endBattle();
  // Without this a round in the middle of its spawning would send in more enemies after the battle
  // is over.
  round_.stop();
  blowUpBarrels();
  report("CancelChallenge");
}

void ArenaController::endBattle() {
  isInBattle_ = false;
  SetState(ArenaState::EndBattle);
  arenaInnerDoor->OpenGate();
}

int ArenaController::GetKillReward() const {
  const float healthPerCredit = config->GetKillRewardCoef(_stageIndexCurrent);
  // Health taken by traps is left out here because GetEnemyKilledByTrapReward pays for it. With
  // 1000 in all, 200 of it by traps, and a coefficient of 50, this gives 800 / 50 = 16 credits.
  const int health = arenaStatistics->GetStageEnemyTotalHP(_stageIndexCurrent) -
                     arenaStatistics->GetEnemyKilledByTrapHP(_stageIndexCurrent);
  return healthPerCredit == 0 ? 0 : towardZero(static_cast<float>(health) / healthPerCredit);
}

int ArenaController::GetTimeReward() const {
  const auto beatsRecord = [](const RoundStatistic& round) {
    // Enemies with 900 health set a record of 900 / 30 = 30 seconds: 29 seconds earn the reward,
    // exactly 30 do not. A round without any health on record can never earn it.
    return static_cast<float>(round.time.totalSeconds()) < static_cast<float>(round.totalEnemyHP) / timeRoundCoeff;
  };
  const auto records = std::ranges::count_if(arenaStatistics->GetStageStatistic(_stageIndexCurrent), beatsRecord);
  return static_cast<int>(records) * config->GetTimeReward(_stageIndexCurrent);
}

int ArenaController::GetEnemyKilledByTrapReward() const {
  const int health = arenaStatistics->GetEnemyKilledByTrapHP(_stageIndexCurrent);
  // This coefficient multiplies, while the one for kills divides: 200 health at 0.1 gives 20
  // credits.
  return towardZero(config->GetKillByTrapRewardCoef(_stageIndexCurrent) * static_cast<float>(health));
}

int ArenaController::GetEnemyKilledByTrapCount() const {
  return arenaStatistics->GetEnemyKilledByTrapCount(_stageIndexCurrent);
}

TimeSpan ArenaController::GetTimeStage() const {
  return arenaStatistics->GetStageTotalTime(_stageIndexCurrent);
}

// The battle goes on whatever becomes of its analytics.
void ArenaController::report(const char* step) const {
  // Reports are sent in the middle of starting and ending stages, so an exception that escaped
  // from here would leave such a step half done.
  if (!GameAnaliticsManager::Instance) return;
  try {
    GameAnaliticsManager::Instance->EnyCustomEvent("New_Main_CacheOfTheDeadSergeant", 0,
                                                   {{"Arena", arenaIndex.empty() ? "1" : arenaIndex},
                                                    {"State", step},
                                                    {"Stage", std::to_string(_stageIndexCurrent)},
                                                    {"Round", std::to_string(roundIndexCurrent)}});
  } catch (const std::exception& error) {
    logError("The arena's report failed: {}", error.what());
  }
}

}  // namespace Arena
