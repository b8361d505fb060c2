/*
 * Joins the quests to a small scene: people and things react when the player's collider enters
 * their area, by opening a dialogue or sending a message, and a quest action can put something
 * into the player's hands. The journal's progress goes to a single slot, both when a saved game is
 * written and when the scene's object is disabled.
 */
#include "tests/samples/clearing.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "engine/physics/collider.h"
#include "game/core/saving/saved_game.h"
#include "game/quests/journal_storage.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_giver.h"
#include "quest_runtime/save_slots.h"

REGISTER(ClearingJournal)
REGISTER(ClearingPerson)
REGISTER(ClearingFind)
REGISTER(ClearingGiftQuestAction)

namespace {

constexpr int kSlot = 1;
constexpr const char* kPlayerTag = "Player";

}  // namespace

// Stands before the journal on its object, which reads its slot as soon as it is created.
void ClearingJournal::onCreate() {
  QuestRuntime::SaveSlots::current().setStorage(std::make_shared<JournalStorage>());
}

void ClearingJournal::onStart() {
  object().find<QuestRuntime::Journal>()->listen();
  SavedGame::Writing.add(this, [] { QuestRuntime::SaveSlots::current().save(kSlot); });
}

// When the clearing is left.
void ClearingJournal::onDisable() {
  QuestRuntime::SaveSlots::current().save(kSlot);
}

void ClearingPerson::onAreaEnter(Collider& other) {
  if (other.object().tag() != kPlayerTag) return;
  if (auto* agent = other.object().find<Agent>()) agent->resetPath();
  // Looks at a point on its own height, so that it turns without tilting.
  object().lookAt(other.object().position().atHeight(object().position().y));
  object().find<QuestRuntime::QuestGiver>()->openDialogue(&other.object());
}

void ClearingFind::onAreaEnter(Collider& other) {
  if (other.object().tag() != kPlayerTag) return;
  if (isTaken) object().setActive(false);
  // Sent even when the thing has just been switched off, since this call goes on to its end.
  QuestRuntime::sendComposite(this, message);
}

void ClearingGiftQuestAction::run(QuestRuntime::Quest&) {
  Object* survivor = findByTag(kPlayerTag);
  auto* model = survivor ? survivor->find<Model>() : nullptr;
  if (!model) return logWarning("there is nobody to give a {} to", look);
  // Whatever the joint held before is replaced.
  model->worn[joint] = look;
}
