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

// Who listens to an event, whatever it carries. Kept apart from `Event`, so that it is compiled only once.
class Listeners {
 public:
  Listeners();
  Listeners(const Listeners&);
  Listeners(Listeners&&) noexcept;
  Listeners& operator=(const Listeners&);
  Listeners& operator=(Listeners&&) noexcept;
  ~Listeners();

  void clear();
  bool empty() const;

 protected:
  // A handler of some signature that only its event knows.
  struct AnyHandler {
    virtual ~AnyHandler() = default;
  };

  // These take the handler over.
  void join(AnyHandler* handler, Referable* owner, const OperationKey& operation, int order);
  void joinWithoutOwner(AnyHandler* handler);
  void leave(Referable* owner, const OperationKey& operation);
  void leave(Referable* owner);
  void tell(void (*call)(AnyHandler& handler, void* values), void* values);

  template <class Owner>
  static Referable* referable(Owner* owner) {
    if constexpr (std::is_base_of_v<Referable, Owner>) {
      return owner;
    } else {
      return dynamic_cast<Referable*>(owner);
    }
  }

 private:
  struct Listener;
  void insert(std::shared_ptr<Listener> listener);

  std::vector<std::shared_ptr<Listener>> listeners_;
};

// Something that others want to hear about. Raising it calls every listener at once, in the order of their adding;
// where the order matters, they name their place in it, and the lower one is called first.
// Listeners may add, remove, raise and destroy meanwhile; those that are gone by their turn are skipped.
// A listener drops out when its owner is destroyed. One that was added twice is called twice.
template <class... Args>
class Event : public Listeners {
 public:
  using Handler = std::function<void(Args...)>;

  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void add(Owner* owner, void (Base::*operation)(Args...), int order = 0) {
    join(new Operation<Base>(owner, operation), referable(owner), operationKey(operation), order);
  }

  template <class Owner>
  void add(Owner* owner, Handler handler, int order = 0) {
    join(new Function(std::move(handler)), referable(owner), {}, order);
  }

  // For a listener without an owner: it stays until the event is cleared.
  void add(Handler handler) { joinWithoutOwner(new Function(std::move(handler))); }

  // Removes one subscription of that operation.
  template <class Owner, class Base>
  requires std::is_base_of_v<Base, Owner>
  void remove(Owner* owner, void (Base::*operation)(Args...)) { leave(referable(owner), operationKey(operation)); }

  // Removes everything that this owner listens with.
  void remove(Referable* owner) { leave(owner); }

  void operator()(Args... args) {
    auto pass = [&](AnyHandler& handler) { static_cast<Call&>(handler).with(args...); };
    tell([](AnyHandler& handler, void* values) { (*static_cast<decltype(pass)*>(values))(handler); }, &pass);
  }

 private:
  struct Call : AnyHandler {
    virtual void with(Args... args) = 0;
  };

  template <class Base>
  struct Operation : Call {
    Operation(Base* owner, void (Base::*operation)(Args...)) : owner(owner), operation(operation) {}
    void with(Args... args) override { (owner->*operation)(args...); }
    Base* owner;
    void (Base::*operation)(Args...);
  };

  struct Function : Call {
    explicit Function(Handler handler) : handler(std::move(handler)) {}
    void with(Args... args) override { handler(args...); }
    Handler handler;
  };
};
