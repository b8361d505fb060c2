/*
 * Finds the bus once and keeps it for later calls; with a game manager, only the one on its object
 * counts.
 */
#include "game/core/event_manager.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"

REGISTER(EventManager)

EventManager* EventManager::instance() {
  if (eventManager) return eventManager;
  eventManager =
      GameManager::Instance ? GameManager::Instance->object().find<EventManager>() : findFirst<EventManager>();
  if (!eventManager) logError("There needs to be one active EventManger script on a GameObject in your scene.");
  return eventManager;
}

void EventManager::StartListening(const std::string& eventName, Component* owner, std::function<void()> listener) {
  if (EventManager* bus = instance()) bus->event<>(eventName).add(owner, std::move(listener));
}

// Asks the field and not instance(), so that leaving neither searches for a bus nor logs that
// there is none.
void EventManager::StopListening(const std::string& eventName, Component* owner) {
  if (eventManager) eventManager->event<>(eventName).remove(owner);
}

void EventManager::onStart() {
  // An object that carries a game manager is spared, since the whole object would go.
  if (instance() == this || object().find<GameManager>()) return;
  destroy(&object());
}
