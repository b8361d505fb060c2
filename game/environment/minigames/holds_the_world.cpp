/*
 * Sends the pause message and limits input to this object while enabled, and takes both back when
 * disabled, so each step needs its counterpart.
 */
#include "game/environment/minigames/holds_the_world.h"

#include "game/core/names/quest_names.h"
#include "game/core/windows/input_manager.h"
#include "quest_runtime/messages.h"

REGISTER(HoldsTheWorld)

void HoldsTheWorld::onEnable() {
  QuestRuntime::send(this, QuestMessages::kPause);
  InputManager::LimitPlayerInputTo(object());
}

void HoldsTheWorld::onDisable() {
  QuestRuntime::send(this, QuestMessages::kUnpause);
  InputManager::RemovePlayerInputLimit(object());
}
