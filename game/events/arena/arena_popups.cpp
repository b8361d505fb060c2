/*
 * Offers the survivor a battle when he enters the ring and hands his answers to ArenaController.
 * The two areas share its StartBattlePopupShowed: the ring sets it with the offer and the entrance
 * clears it, so that he is not asked again while he moves about inside. The questions pause the
 * game when enabled and release it when disabled.
 */
#include "game/events/arena/arena_popups.h"

#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/events/arena/arena_controller.h"

REGISTER(Arena::ArenaUI)
REGISTER(Arena::StartBattleTrigger)
REGISTER(Arena::EnteringArenaTrigger)
REGISTER(Arena::ArenaQuestion)
REGISTER(Arena::StartBattlePopup)
REGISTER(Arena::CancelChallengePopupUI)

namespace Arena {

void ArenaUI::ShowPopupStartBattle() {
  ArenaController::Instance->SetState(ArenaState::StartBattle);
  popupStartBattle->setActive(true);
}

void StartBattleTrigger::heroEntered() {
  ArenaController* arena = ArenaController::Instance;
  if (arena && !std::exchange(arena->StartBattlePopupShowed, true)) arena->arenaUI->ShowPopupStartBattle();
}

void EnteringArenaTrigger::heroEntered() {
  if (ArenaController::Instance) ArenaController::Instance->StartBattlePopupShowed = false;
}

void ArenaQuestion::onEnable() {
  QuestRuntime::send(this, QuestMessages::kPause);
}

void ArenaQuestion::onDisable() {
  QuestRuntime::send(this, QuestMessages::kUnpause);
}

void StartBattlePopup::onEnable() {
  // A stage index of 0 or 1 still asks whether to start; from 2 on he is asked whether to
  // continue.
  const bool goesOn = ArenaController::Instance && ArenaController::Instance->StageIndexCurrent() > 1;
  showTerm(messageTextLoc, goesOn ? "Arena/ContinueBattleQuestion" : "Arena/StartBattleQuestion");
  // The override hides the base method, so without this call the game would not pause.
  ArenaQuestion::onEnable();
}

void StartBattlePopup::AgreeBattle() {
  if (isRunning() && ArenaController::Instance) ArenaController::Instance->StartBattle();
  Close();
}

void StartBattlePopup::RejectBattle() {
  if (ArenaController::Instance) ArenaController::Instance->RejectBattle();
  Close();
}

void CancelChallengePopupUI::CancelChallenge() {
  if (ArenaController::Instance) ArenaController::Instance->CancelChallenge();
}

}  // namespace Arena
