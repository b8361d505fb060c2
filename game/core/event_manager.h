#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Events of the whole game that are known by name: "PlayerDamageTaken". They may carry up to three values, and a
// listener hears those whose values are of exactly its types. The bus stands beside the game manager and lives as long.
class EventManager : public Component {
 public:
  // The bus in use, or none, which is logged.
  static EventManager* instance();

  template <class Owner, class Base, class... Args>
  static void StartListening(const std::string& eventName, Owner* owner, void (Base::*operation)(Args...)) {
    if (EventManager* bus = instance()) bus->event<Args...>(eventName).add(owner, operation);
  }
  template <class Owner, class Base, class... Args>
  static void StopListening(const std::string& eventName, Owner* owner, void (Base::*operation)(Args...)) {
    if (eventManager) eventManager->event<Args...>(eventName).remove(owner, operation);
  }
  static void StartListening(const std::string& eventName, Component* owner, std::function<void()> listener);
  static void StopListening(const std::string& eventName, Component* owner);  // with whatever it listens
  template <class... Args>
  static void TriggerEvent(const std::string& eventName, Args... args) {
    static_assert(sizeof...(Args) <= 3);
    if (EventManager* bus = instance()) bus->event<Args...>(eventName)(args...);
  }

  // One that came with a later scene goes, with its object.
  void onStart() override;

 private:
  static inline PerRun<Ref<EventManager>> eventManager;

  template <class... Args>
  Event<Args...>& event(const std::string& eventName) {
    std::shared_ptr<void>& found = eventDictionary[{eventName, typeid(Event<Args...>)}];
    if (!found) found = std::make_shared<Event<Args...>>();
    return *static_cast<Event<Args...>*>(found.get());
  }

  std::map<std::pair<std::string, std::type_index>, std::shared_ptr<void>> eventDictionary;
};
