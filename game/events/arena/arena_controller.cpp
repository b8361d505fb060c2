// The way into the ring: the invitation, the smuggler, and what is saved.

#include "game/events/arena/arena_controller.h"

#include "engine/audio/sound_source.h"
#include "engine/widgets/label.h"
#include "game/characters/devices/sweeping_turrets.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/events/arena/arena_configuration.h"
#include "game/events/arena/arena_popups.h"
#include "game/events/arena/arena_quest_giver.h"
#include "game/events/arena/arena_statistics.h"
#include "game/events/arena/elevators.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/events/arena/gates_and_traps.h"
#include "game/events/arena/left_things.h"
#include "game/events/arena/round_panel.h"
#include "game/locations/global_settings_locations.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/windows/quest_herald.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/library.h"

REGISTER(Arena::ArenaController)

namespace Arena {

namespace {

// True until the offer has been made once, then stored as false, so that it is not repeated on
// later visits.
constexpr StoredValue<bool> kOfferIsDue{"ArenaFirstOfferShow", true};
constexpr float kSecondsToSweep = 1;

// Reading the templates of a whole table takes longer than a frame of a fight may.
void loadContenders(const ArenaConfiguration& config) {
  for (const ArenaStageConfiguration& stage : config.arenaStageList) {
    for (const RoundData& round : stage.roundDataList) {
      for (const EnemiesData& kind : round.enemiesDataList) Catalogue::templateOf(kind.prefabPath);
    }
  }
}

}  // namespace

void ArenaController::DoActionsOnEnterAtHome() {
  const SettingLocation* place = GlobalSettingsLocations::settingOf(SceneName::Arena);
  const bool isOpen = place && GameManager::Instance && GameManager::Instance->LVL() >= place->minLVL;
  const bool hasStory = QuestsController::Instance && !QuestsController::Instance->mainQuestsList.empty();
  // The hero needs the level that the arena's setting asks for, and there must be main quests.
  // These are judged now, while the offer itself waits for a quiet moment.
  if (!isOpen || !hasStory || !kOfferIsDue.get()) return;
  // Whoever leaves before Johnny gets a word in is called when he comes back.
  QuestHerald::whenQuiet(scenes().active(), [] {
    kOfferIsDue.set(false);
    // He may have the quest already. The offer then counts as made, but nothing is said or given.
    if (playerQuest(ArenaQuestGiverController::MESSAGE_MAIN)) return;
    QuestUtilities::ShowAllert({"<Johnny>Arena/Alerts/Offer_second/01_in"});
    giveQuest(QuestRuntime::findQuest(ArenaQuestGiverController::MESSAGE_MAIN));
  });
}

void ArenaController::onCreate() {
  Instance = this;
  QuestRuntime::listen(this, "QuestEnemyDead", textOf(sceneNameArena));
  QuestRuntime::listen(this, "LocationManagerLoaded", textOf(sceneNameArena));
  QuestRuntime::listen(this, "Arena", "StartBattle");
  QuestRuntime::listen(this, "EnemyKilledByTrap");
  ExitGame::BackPressed.add(this, &ArenaController::takeBackKey, ExitGame::kArena);

  // State and stage have to be known before the lines below judge them. catchUpWithQuests comes
  // last, so that what the quests say can still correct the state.
  Load();
  loadContenders(*config);
  // Who has been through all stages earns his entry again, but not while his bag lies in the ring.
  const bool isThrough = state == ArenaState::EndBattle && !isQuestActive(own("ReturnItemsAfterDie"));
  // A state of None moves on as well, because the smuggler has nothing to say in it. A stage other
  // than 0 means a run is under way, and its state is left alone.
  if (_stageIndexCurrent == 0 && (isThrough || state == ArenaState::None)) SetState(ArenaState::DoNotTakeQuests);
  catchUpWithQuests();
}

// Settles cases where the saved state and the quests disagree. If the main quest is active but the
// killing quest was never given, the state goes back to DoNotTakeQuests, so that the next talk
// with the smuggler hands the quests out.
void ArenaController::catchUpWithQuests() {
  const std::string main = questGiver->GetMainQuestID(), side = questGiver->GetMainSideQuestID();
  QuestRuntime::Quest* killing = playerQuest(questGiver->GetKillingQuestID());
  if (isQuestActive(main) && !killing) SetState(ArenaState::DoNotTakeQuests);

  // The first entry, earned long ago, does not pay for a second one.
  const bool isEarned = isQuestSuccessful(side) || (isQuestSuccessful(main) && !isQuestActive(side));
  // Touches the killing quest while it is active, and leaves one that is already over as it ended.
  if (isEarned && killing && isQuestActive(killing->id)) killing->setState(QuestRuntime::QuestState::Successful);
}

std::string ArenaController::own(std::string_view ending) const {
  // With arenaIndex 1 and "State" this gives "Arena1State". Saved values, quests and texts are all
  // named this way, so another format would lose touch with existing saves.
  return fmt::format("Arena{}{}", arenaIndex, ending);
}

void ArenaController::Load() {
  _stageIndexCurrent = PlayerPrefsExtend::GetInt(own("StageIndexCurrent"));
  // A saved stage may be missing from the configuration. It then counts as 0, which onCreate takes
  // for no run under way.
  if (!config->ExitsStage(_stageIndexCurrent)) _stageIndexCurrent = 0;
  state = static_cast<ArenaState>(PlayerPrefsExtend::GetInt(own("State")));
  // The state is saved as a number. Reordering ArenaState would change what existing saves mean,
  // and this test needs None to stay the lowest and EndBattle the highest.
  if (state < ArenaState::None || state > ArenaState::EndBattle) state = ArenaState::None;
}

void ArenaController::SetState(ArenaState arenaState) {
  state = arenaState;
  PlayerPrefsExtend::SetInt(own("State"), static_cast<int>(state));
}

void ArenaController::SetStageIndexCurrent(int stageIndex) {
  _stageIndexCurrent = stageIndex;
  PlayerPrefsExtend::SetInt(own("StageIndexCurrent"), stageIndex);
}

// One talk moves the entry on by a step: first the quests are given, then their completion is
// checked, and from StartBattle on he gives a welcome and has the gates opened. Talking does not
// lead from QuestExecution to StartBattle; the message "Arena" does that in OnMessage.
void ArenaController::Smuggler_SpeakWith() {
  switch (state) {
    case ArenaState::None:
      return;
    case ArenaState::DoNotTakeQuests:
      SetState(ArenaState::QuestExecution);
      return questGiver->GiveQuests(arenaIndex);
    case ArenaState::QuestExecution:
      // While the clearing quest is active he sends the hero back to it, until its node for the
      // way back is reached. If the quest is not active, the talk goes straight on to the
      // completed quests.
      if (isQuestActive(own("Clearing")) && !isNodeActive(own("Clearing"), ArenaQuestGiverController::kWayBack))
        return ShowAllert({own("/Quests/CompleteAndComeBack")});
      return questGiver->SendMessage_QuestsCompleted(arenaIndex);
    default:
      ShowAllert({own("/Smuggler/WelcomeArena")});
      tellQuests(this, "ArenaGates:Open");
  }
}

// It is always the smuggler who speaks.
void ArenaController::ShowAllert(const std::vector<std::string>& messagesKeys) const {
  std::vector<std::string> lines;
  for (const std::string& key : messagesKeys) lines.push_back("<Johnny>" + key);
  QuestUtilities::ShowAllert(lines);
}

void ArenaController::CheckReturnItemAfterDie() {
  // The first call sets the flag and starts the return; a later one finds it set and does nothing.
  if (!std::exchange(returnItemCheked, true)) start(LeftThings::handBack(sceneNameArena));
}

// Answers the messages that onCreate subscribes to. "Arena" is listened for with "StartBattle", so
// its text alone is enough here. The last branch takes EnemyKilledByTrap by elimination, so a new
// subscription needs a branch of its own before it.
void ArenaController::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == "Arena") {
    SetState(ArenaState::StartBattle);
  } else if (message.text == "LocationManagerLoaded") {
    callLater(this, &ArenaController::LocationManagerLoaded, kSecondsToSweep);
  } else if (message.text == "QuestEnemyDead") {
    judgeRound();
  } else if (!message.sender.as<EnemyTurretController>()) {
    // Kills by a turret are left out of the trap count. A message without a number adds its kill
    // with a value of 0.
    arenaStatistics->SetEnemyKilledByTrap(_stageIndexCurrent, roundIndexCurrent, 1, message.number().value_or(0));
  }
}

// In a fight the key offers to give up. The choice after a stage has to be made.
void ArenaController::takeBackKey(bool& isTaken) {
  // Another listener has already used the key.
  if (isTaken) return;
  if (arenaUI->popupEndStage->active()) {
    // The key is used up without any effect, so the popup stays open until a choice is made.
    isTaken = true;
  } else if (isInBattle_ && state == ArenaState::StageHasBegun && !isHeroDead() && !MenuExit::isAnyOpen()) {
    // Outside a running stage, with the hero dead or a menu open, isTaken stays false and the key
    // is left to other listeners.
    isTaken = true;
    CancelChallengeRequest();
  }
}

}  // namespace Arena
