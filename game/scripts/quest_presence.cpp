/*
 * Lets objects come and go with quests, either by a quest's state or by a message. EventObject and
 * SealedChestDestroyer share forget, which drops the saved state of an object before it is
 * destroyed. InterestPlaceQuestHelper removes nothing: it lends its quests to a list in
 * QuestsController while it exists, and takes them back at its end.
 */
#include "game/scripts/quest_presence.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/quests/controller/quests_controller.h"

REGISTER(EventObject)
REGISTER(DestroyerGameObject)
REGISTER(ChiefWivesQuestController)
REGISTER(InterestPlaceQuestHelper)
REGISTER(SealedChestDestroyer)

namespace {

constexpr float kSecondsUntilJournalIsThere = 0.1f;

}  // namespace

void EventObject::leaveUnlessActive(Object& object, std::string_view questID) {
  // Without a hero the object stays, whatever the quest's state.
  if (!heroObject() || isQuestActive(questID)) return;
  forget(object);
  destroy(&object);
}

void EventObject::forget(const Object& object) {
  if (auto* saving = object.find<LocationSavingObject>()) saving->RemoveSavedState();
}

void EventObject::OnMessage(const QuestRuntime::Message& message) {
  // Every EventObject listens to the same message, so the parameter picks those of one quest. Only
  // the saved state goes; the object itself stays.
  if (message.parameter == questID) forget(object());
}

void DestroyerGameObject::onCreate() {
  callLater(this, &DestroyerGameObject::check, kSecondsUntilJournalIsThere);
}

void DestroyerGameObject::check() {
  if (!heroObject() || !isQuestSuccessful(QuestID)) return;
  flagSetInactive ? object().setActive(false) : destroy(&object());
}

void ChiefWivesQuestController::check() {
  if (std::ranges::any_of(questsShepherd, [](const auto& quest) { return quest && isQuestActive(quest->id); })) {
    setShown(ChiefWive, false);
  }
}

void SealedChestDestroyer::onEnable() {
  listen(this, QuestMessage);
  listen(this, SecondQuestMessage);
}

void SealedChestDestroyer::OnMessage(const QuestRuntime::Message&) {
  EventObject::forget(object());
  destroy(&object());
}

void InterestPlaceQuestHelper::onCreate() {
  if (!QuestsController::Instance) return;
  // Duplicates are let in on purpose of the count: two helpers with the same quest make two
  // entries.
  for (const auto& quest : questsCanActivate)
    QuestsController::Instance->locationQuestsCompletedConditionForStart.emplace_back(quest);
}

// The next place has its own.
void InterestPlaceQuestHelper::onDestroy() {
  if (!QuestsController::Instance) return;
  auto& admitted = QuestsController::Instance->locationQuestsCompletedConditionForStart;
  for (const auto& quest : questsCanActivate) {
    // Erases one entry per quest, not all equal ones. With two entries from two helpers, the quest
    // can still be offered until the second helper goes.
    if (const auto own = std::ranges::find(admitted, quest); own != admitted.end()) admitted.erase(own);
  }
}
