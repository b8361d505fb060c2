/*
 * Ties scene objects to the quests in two ways. Some look at the state of a quest once, at the
 * start or shortly after, and hide, remove themselves or send a message; others listen and act
 * when a message comes. Objects that go for good first have their saved state removed through
 * EventObject::forget, which SealedChestDestroyer shares.
 */
#include "game/world/scripts/quest_scripts.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/path_mover.h"
#include "engine/scenery/particles.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(FootStepMark)
REGISTER(FireEvent)
REGISTER(EventObject)
REGISTER(DestroyerGameObject)
REGISTER(ChiefWivesQuestController)
REGISTER(HomeMobsController)
REGISTER(SeaGifts_OpenContainer)
REGISTER(SealedChestDestroyer)

namespace {

constexpr float kSecondsUntilTrail = 1.5f;
constexpr float kAboveTheGround = 0.01f;
constexpr float kSecondsUntilJournalIsThere = 0.1f;

}  // namespace

Routine FootStepMark::walk() {
  co_await seconds(kSecondsUntilTrail);
  if (!messageStr.empty()) tellQuests(this, messageStr);
  const Ref<PathMover> autoMover = object().find<PathMover>();
  if (autoMover) autoMover->StartMoving();
  // The test comes last, so even without a mover one print is made.
  do {
    co_await seconds(Delay);
    step();
  } while (autoMover && autoMover->isMoving());
}

void FootStepMark::step() {
  // footLeft starts false, so the left foot prints first, then the right. It changes even if one
  // side has no particles, which keeps the other in step.
  Particles* foot = footLeft ? _particleSystemR : _particleSystemL;
  footLeft = !footLeft;
  if (!foot) return;
  // It lies flat, and points where the walker goes.
  ParticleStart print;
  print.position = foot->object().position().atHeight(object().position().y + kAboveTheGround);
  print.angles = Vector3{90, object().rotation().euler().y, 0};
  foot->emit(print);
}

void EventObject::leaveUnlessActive(Object& object, std::string_view questID) {
  // Without a hero the object is left alone, as an inactive quest proves nothing then.
  if (!heroObject() || isQuestActive(questID)) return;
  forget(object);
  destroy(&object);
}

void EventObject::forget(const Object& object) {
  if (auto* saving = object.find<LocationSavingObject>()) saving->RemoveSavedState();
}

void EventObject::OnMessage(const QuestRuntime::Message& message) {
  // Every EventObject hears this message, and the parameter picks the ones of a single quest.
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
  // One active quest is enough; empty places in the list are passed over.
  if (std::ranges::any_of(questsShepherd, [](const auto& quest) { return quest && isQuestActive(quest->id); })) {
    setShown(ChiefWive, false);
  }
}

void HomeMobsController::SpawnMobs() {
  tellQuests(this, QuestMessage);
}

void HomeMobsController::onStart() {
  const QuestRuntime::Quest* quest = playerQuest(QuestID);
  const QuestRuntime::Node* fight = quest ? quest->node(QuestNode) : nullptr;
  if (!heroObject() || !LocationSettings::Instance || !fight || fight->state() != QuestRuntime::NodeState::Active)
    return;
  const auto lives = [](const auto& enemy) { return enemy && enemy->Health > 0; };
  // An empty list also counts as all dead, so the enemies must have joined the location before
  // this runs.
  if (std::ranges::none_of(LocationSettings::Instance->EnemyBaseControllers, lives))
    tellQuests(this, QuestMessageSecond);
}

void SeaGifts_OpenContainer::onStart() {
  listen(this, stringKey);
  // Set back before it is read, or the 1 from an earlier beach would open the new container at
  // once.
  if (LocationManager::Instance && LocationManager::Instance->isNew) PlayerPrefsExtend::SetInt(stringKey, 0);
  if (PlayerPrefsExtend::GetInt(stringKey) == 1) playClipOf(&object());
}

void SeaGifts_OpenContainer::OnMessage(const QuestRuntime::Message&) {
  playClipOf(&object());
  PlayerPrefsExtend::SetInt(stringKey, 1);
}

void SealedChestDestroyer::onEnable() {
  listen(this, QuestMessage);
  listen(this, SecondQuestMessage);
}

void SealedChestDestroyer::OnMessage(const QuestRuntime::Message&) {
  // Destroying the object alone would leave its saved state behind.
  EventObject::forget(object());
  destroy(&object());
}
