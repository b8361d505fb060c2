#pragma once

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/failure.h"
#include "engine/core/ref.h"

// Identifies a member function, so that a listener can be found again.
using OperationKey = std::array<std::byte, 16>;

template <class Operation>
OperationKey operationKey(Operation operation) {
  static_assert(sizeof(Operation) <= sizeof(OperationKey));
  OperationKey key{};
  std::memcpy(key.data(), &operation, sizeof operation);
  return key;
}

// Something that others want to hear about. Raising it calls every listener at once, in the order of their adding.
// Listeners may add, remove, raise and destroy meanwhile; those that are gone by their turn are skipped.
// A listener drops out when its owner is destroyed. One that was added twice is called twice.
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void add(Owner* owner, void (Base::*operation)(Args...)) {
    auto call = [owner, operation](Args... args) { (owner->*operation)(args...); };
    add(referable(owner), std::move(call), operationKey(operation));
  }

  template <class Owner>
  void add(Owner* owner, Handler handler) {
    add(referable(owner), std::move(handler), {});
  }

  // For a listener without an owner: it stays until the event is cleared.
  void add(Handler handler) { listeners_.push_back(std::make_shared<Listener>(std::move(handler))); }

  // Removes one subscription of that operation.
  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void remove(Owner* owner, void (Base::*operation)(Args...)) {
    const OperationKey key = operationKey(operation);
    Referable* listener = referable(owner);
    drop(std::find_if(listeners_.begin(), listeners_.end(),
                      [&](const auto& entry) { return entry->owner == listener && entry->operation == key; }));
  }

  // Removes everything that this owner listens with.
  void remove(Referable* owner) {
    std::erase_if(listeners_, [&](const auto& entry) {
      if (entry->owner != owner) return false;
      entry->removed = true;
      return true;
    });
  }

  void clear() {
    for (auto& listener : listeners_) listener->removed = true;
    listeners_.clear();
  }

  bool empty() const {
    return std::none_of(listeners_.begin(), listeners_.end(), [](const auto& entry) { return entry->listens(); });
  }

  void operator()(Args... args) {
    if (listeners_.empty()) return;
    std::erase_if(listeners_, [](const auto& entry) { return !entry->listens(); });
    const auto snapshot = listeners_;
    for (const auto& listener : snapshot) {
      if (!listener->listens()) continue;
      guarded("event handler", listener->owner.get(), [&] { listener->handler(args...); });
    }
  }

 private:
  struct Listener {
    explicit Listener(Handler call) : handler(std::move(call)) {}
    Listener(Referable* listener, Handler call, OperationKey key)
        : handler(std::move(call)), owner(listener), owned(true), operation(key) {}
    bool listens() const { return !removed && (!owned || owner); }

    Handler handler;
    Ref<Referable> owner;
    bool owned = false;
    bool removed = false;
    OperationKey operation{};
  };

  template <class Owner>
  static Referable* referable(Owner* owner) {
    if constexpr (std::is_base_of_v<Referable, Owner>) {
      return owner;
    } else {
      return dynamic_cast<Referable*>(owner);
    }
  }

  void add(Referable* owner, Handler handler, OperationKey key) {
    listeners_.push_back(std::make_shared<Listener>(owner, std::move(handler), key));
  }

  void drop(typename std::vector<std::shared_ptr<Listener>>::iterator found) {
    if (found == listeners_.end()) return;
    (*found)->removed = true;
    listeners_.erase(found);
  }

  std::vector<std::shared_ptr<Listener>> listeners_;
};
