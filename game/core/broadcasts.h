#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>

#include "engine/core/event.h"
#include "engine/core/per_run.h"

// Events of the whole game that are known by name and carry up to three values. A listener hears those whose values are
// of exactly its types; nobody has to listen.
class Broadcasts {
 public:
  template <class Owner, class Base, class... Args>
  static void listen(std::string_view name, Owner* owner, void (Base::*operation)(Args...)) {
    event<Args...>(name).add(owner, operation);
  }
  template <class Owner, class Base, class... Args>
  static void unlisten(std::string_view name, Owner* owner, void (Base::*operation)(Args...)) {
    event<Args...>(name).remove(owner, operation);
  }
  template <class... Args>
  static void send(std::string_view name, Args... args) {
    static_assert(sizeof...(Args) <= 3);
    event<Args...>(name)(args...);
  }

 private:
  using Key = std::pair<std::string, std::type_index>;
  static inline PerRun<std::map<Key, std::shared_ptr<void>>> events_;

  template <class... Args>
  static Event<Args...>& event(std::string_view name) {
    std::shared_ptr<void>& found = events_[{std::string(name), typeid(Event<Args...>)}];
    if (!found) found = std::make_shared<Event<Args...>>();
    return *static_cast<Event<Args...>*>(found.get());
  }
};
