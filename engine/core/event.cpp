/*
 * Keeps the listeners of an event sorted by their order and calls them when it is raised. Each is
 * a shared record with a removed flag, so a raise that walks its own snapshot still notices when a
 * handler takes another listener out. Listeners with a destroyed owner stay in the list until the
 * next tell() sweeps them out.
 */
#include "engine/core/event.h"

struct Listeners::Listener {
  // An empty owner has two meanings, which owned tells apart: never had one, or had one that is
  // gone.
  bool listens() const { return !removed && (!owned || owner); }

  std::unique_ptr<AnyHandler> handler;
  Ref<Referable> owner;
  bool owned = false;
  OperationKey operation{};
  int order = 0;
  bool removed = false;
};

Listeners::Listeners() = default;
Listeners::Listeners(const Listeners&) = default;
Listeners::Listeners(Listeners&&) noexcept = default;
Listeners& Listeners::operator=(const Listeners&) = default;
Listeners& Listeners::operator=(Listeners&&) noexcept = default;
Listeners::~Listeners() = default;

void Listeners::clear() {
  // A raise in progress may still hold these records, and the flag makes it skip them.
  for (const auto& listener : listeners_) listener->removed = true;
  listeners_.clear();
}

bool Listeners::empty() const {
  return std::ranges::none_of(listeners_, [](const auto& listener) { return listener->listens(); });
}

void Listeners::join(AnyHandler* handler, Referable* owner, const OperationKey& operation, int order) {
  insert(std::make_shared<Listener>(Listener{std::unique_ptr<AnyHandler>(handler), owner, true, operation, order}));
}

void Listeners::joinWithoutOwner(AnyHandler* handler) {
  insert(std::make_shared<Listener>(Listener{std::unique_ptr<AnyHandler>(handler)}));
}

void Listeners::insert(std::shared_ptr<Listener> listener) {
  // Goes behind those of equal order, so they keep the order of their adding: with 0, 0, 5 a new 0
  // becomes the third.
  const auto later = std::ranges::upper_bound(listeners_, listener->order, {}, &Listener::order);
  listeners_.insert(later, std::move(listener));
}

void Listeners::leave(Referable* owner, const OperationKey& operation) {
  const auto found = std::ranges::find_if(
      listeners_, [&](const auto& listener) { return listener->owner == owner && listener->operation == operation; });
  if (found == listeners_.end()) return;
  (*found)->removed = true;
  listeners_.erase(found);
}

void Listeners::leave(Referable* owner) {
  std::erase_if(listeners_, [&](const auto& listener) {
    if (listener->owner != owner) return false;
    listener->removed = true;
    return true;
  });
}

void Listeners::tell(void (*call)(AnyHandler& handler, void* values), void* values) {
  if (listeners_.empty()) return;
  std::erase_if(listeners_, [](const auto& listener) { return !listener->listens(); });
  // Handlers may change listeners_ or raise the event again. The copy keeps the loop valid and the
  // handlers alive; listeners added now wait for the next raise.
  const auto snapshot = listeners_;
  for (const auto& listener : snapshot) {
    if (!listener->listens()) continue;
    guarded("event handler", listener->owner.get(), [&] { call(*listener->handler, values); });
  }
}
