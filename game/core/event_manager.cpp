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
  if (EventManager* bus = instance()) bus->eventDictionary[eventName].add(owner, std::move(listener));
}

void EventManager::StopListening(const std::string& eventName, Component* owner) {
  if (eventManager) eventManager->eventDictionary[eventName].remove(owner);
}

void EventManager::TriggerEvent(const std::string& eventName) {
  EventManager* bus = instance();
  if (!bus) return;
  const auto found = bus->eventDictionary.find(eventName);
  if (found != bus->eventDictionary.end()) found->second();
}

void EventManager::onStart() {
  if (instance() == this || object().find<GameManager>()) return;
  destroy(&object());
}
