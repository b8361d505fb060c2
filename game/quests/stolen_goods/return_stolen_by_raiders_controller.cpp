/*
 * Opens the thieves' place as soon as the player has seen what was stolen, with no waiting time.
 * The message leads to StartEvents, which chooses the places, saves the state and calls
 * CheckQuestState itself. Later calls of CheckQuestState carry the hunt on through the steps of
 * StolenGoodsChain.
 */
#include "game/quests/stolen_goods/return_stolen_by_raiders_controller.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "game/events/theft/home_theft.h"
#include "game/events/theft/loot_collection.h"

REGISTER(ReturnStolenByRaidersController)

namespace {

constexpr const char* kTheftWasShown = "ReturnStolenByRaiders";

}  // namespace

void ReturnStolenByRaidersController::onEnable() {
  // The base class listens for changes of quest state, which noticeWin needs; OnMessage passes
  // those on to it.
  StolenGoodsChain::onEnable();
  QuestRuntime::listen(this, kTheftWasShown, "StartEvents");
}

void ReturnStolenByRaidersController::onStart() {
  logInfo("## 01. Start ReturnStolenByRaidersController {}", textOf(state()));
}

void ReturnStolenByRaidersController::OnMessage(const QuestRuntime::Message& message) {
  message.text == kTheftWasShown ? StartEvents() : StolenGoodsChain::OnMessage(message);
}

void ReturnStolenByRaidersController::SaveState(State next) {
  kState.set(next);
  logInfo("## 01. Change ReturnStolenByRaidersState {}", textOf(next));
}

bool ReturnStolenByRaidersController::CheckStealItems() {
  return !LootCollection::Load(HomeTheft::kLootKey).stolenItems.empty();
}

void ReturnStolenByRaidersController::StartEvents() {
  if (!chooseEvents(trustedUtcNow())) return;
  // CheckQuestState opens the first place only in this state, so it must be saved before the call.
  SaveState(State::ReturnStolenEvents);
  CheckQuestState(SceneName::Home);
  logInfo("## 01. Start return stolen event time start {}", toText(trustedUtcNow() + TimeSpan::ofHours(2)));
}

bool ReturnStolenByRaidersController::CheckQuestState(SceneName sceneName) {
  bool hasOpened = false;
  if (state() == State::ReturnStolenEvents && !kEventId.get().empty()) {
    hasOpened = CheckStealItems();
    // With no remembered loot there is nothing to win back, and the chain returns to None.
    hasOpened ? openFirstPlace() : SaveState(State::None);
  }
  offerIfTheyGotAway();
  // The call stands first, so that || can't skip it when the first place has just opened.
  return openSecondPlaceIfBought(sceneName) || hasOpened;
}
