#pragma once

#include <string>
#include <unordered_map>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Events of the whole game that are known by name and carry nothing: "PlayerDamageTaken". The bus stands beside the
// game manager and lives as long.
class EventManager : public Component {
 public:
  // The bus in use, or none, which is logged.
  static EventManager* instance();

  template <class Owner, class Base>
  static void StartListening(const std::string& eventName, Owner* owner, void (Base::*operation)()) {
    if (EventManager* bus = instance()) bus->eventDictionary[eventName].add(owner, operation);
  }
  template <class Owner, class Base>
  static void StopListening(const std::string& eventName, Owner* owner, void (Base::*operation)()) {
    if (eventManager) eventManager->eventDictionary[eventName].remove(owner, operation);
  }
  static void StartListening(const std::string& eventName, Component* owner, std::function<void()> listener);
  static void StopListening(const std::string& eventName, Component* owner);  // with whatever it listens
  static void TriggerEvent(const std::string& eventName);

  // One that came with a later scene goes, with its object.
  void onStart() override;

 private:
  static inline PerRun<Ref<EventManager>> eventManager;

  std::unordered_map<std::string, Event<>> eventDictionary;
};
