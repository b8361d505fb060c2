/*
 * Subscribes to those of the two messages that are filled in; either one has the container remove
 * itself before the object is destroyed.
 */
#include "game/scripts/quest_bag.h"

#include "engine/core/scene.h"
#include "game/world/interaction/saved_interaction_object.h"

REGISTER(BagQuestDestroyer)

void BagQuestDestroyer::onEnable() {
  for (const std::string& message : {QuestMessage, SecondQuestMessage}) {
    if (!message.empty()) QuestRuntime::listen(this, message);
  }
}

void BagQuestDestroyer::DestroyBag() {
  if (auto* container = object().find<SavedInteractionObject>()) container->Remove();
  destroy(&object());
}
