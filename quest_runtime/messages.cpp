/*
 * Delivers text messages to the listeners registered for them. Registrations are kept per pair of
 * message and parameter, and each is shared between that list and its listener, so marking it
 * removed takes effect on both sides. A send collects the lists for the exact parameter and for
 * any, orders them, and calls each listener that is still there. Sends may nest; calls put off
 * with `afterDelivery` wait until the outermost delivery is done.
 */
#include "quest_runtime/messages.h"

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/text/numbers.h"

namespace QuestRuntime {

struct Registration {
  bool listens() const { return !removed && owner; }

  Ref<Referable> owner;  // the listener, as the engine knows it
  // A bare pointer, to be used only while `listens()` holds, because the owner reference is what
  // tells that the listener still exists.
  MessageListener* listener;
  // Only compared, never followed. The address stays good because the map doesn't move its
  // elements when it grows and no subject is erased from it.
  const void* list;  // the one that it stands in
  std::uint64_t order;
  bool removed = false;
};

namespace {

// Sends inside each other beyond this are a loop in the content.
constexpr int kDeepestSend = 100;

using Registrations = std::vector<std::shared_ptr<Registration>>;

void dropSilent(Registrations& registrations) {
  std::erase_if(registrations, [](const auto& entry) { return !entry->listens(); });
}

// What a registration waits for. An empty parameter stands for any.
struct Subject {
  std::string_view message;
  std::string_view parameter;
};

struct StoredSubject {
  // Lets hash and comparison work on views for stored keys too, so a lookup builds no strings.
  operator Subject() const { return {message, parameter}; }

  std::string message;
  std::string parameter;
};

struct SubjectHash {
  using is_transparent = void;
  std::size_t operator()(const Subject& subject) const {
    const std::hash<std::string_view> hash;
    return hash(subject.message) * 31 + hash(subject.parameter);
  }
};

struct SubjectEqual {
  using is_transparent = void;
  bool operator()(const Subject& one, const Subject& other) const {
    return one.message == other.message && one.parameter == other.parameter;
  }
};

// Everything that messages need to know in one run.
struct Exchange {
  // Null if nobody ever registered for the subject. Otherwise the list comes back without its
  // silent entries and may be empty.
  Registrations* find(const Subject& subject) {
    const auto found = registrations.find(subject);
    if (found == registrations.end()) return nullptr;
    dropSilent(found->second);
    return &found->second;
  }

  std::unordered_map<StoredSubject, Registrations, SubjectHash, SubjectEqual> registrations;
  std::uint64_t lastOrder = 0;
  std::vector<std::function<void()>> afterwards;
  // Counts the sends that are running, including those made by calls after a delivery, during
  // which `delivering` is already false.
  int nested = 0;
  bool delivering = false;
};

PerRun<Exchange> exchange;

// Those who hear the message, in the order of registration. `mayRepeat` when a listener can stand there twice: for the
// parameter and for any.
Registrations listenersOf(const Message& message, bool& mayRepeat) {
  // A copy, so handlers can listen and unlisten without disturbing the walk in `deliver`, and the
  // shared pointers keep each registration alive through it.
  Registrations all;
  if (const Registrations* any = exchange.find({message.text, {}})) all = *any;
  if (message.parameter.empty()) return all;
  const Registrations* exact = exchange.find({message.text, message.parameter});
  if (!exact || exact->empty()) return all;

  mayRepeat = !all.empty();
  // An index rather than an iterator, as the insert may reallocate. Both halves are already
  // sorted, since `listen` appends with a growing order: 1, 4 for any and 2, 3 for the parameter
  // merge into 1, 2, 3, 4.
  const auto middle = static_cast<std::ptrdiff_t>(all.size());
  all.insert(all.end(), exact->begin(), exact->end());
  std::inplace_merge(all.begin(), all.begin() + middle, all.end(),
                     [](const auto& one, const auto& other) { return one->order < other->order; });
  return all;
}

// Those with a rank change places among themselves; the others keep theirs.
void sortByRank(Registrations& listeners) {
  if (listeners.size() < 2) return;
  std::vector<std::size_t> places;
  std::vector<std::pair<MessageListener::Rank, std::shared_ptr<Registration>>> ranked;
  for (std::size_t place = 0; place < listeners.size(); ++place) {
    const auto rank = listeners[place]->listener->rank();
    if (!rank) continue;
    places.push_back(place);
    ranked.emplace_back(*rank, std::move(listeners[place]));
  }
  // Take A, B, C, D, where only B and D have a rank and D's comes first: the result is A, D, C, B.
  // Equal ranks stay in the order of registration.
  std::ranges::stable_sort(ranked, {}, [](const auto& entry) { return entry.first; });
  for (std::size_t turn = 0; turn < places.size(); ++turn) listeners[places[turn]] = std::move(ranked[turn].second);
}

void deliver(const Message& message) {
  bool mayRepeat = false;
  Registrations listeners = listenersOf(message, mayRepeat);
  sortByRank(listeners);
  std::vector<const MessageListener*> called;
  for (const auto& registration : listeners) {
    // Asked again right before each call, because an earlier handler may have removed or destroyed
    // this listener.
    if (!registration->listens()) continue;
    MessageListener* listener = registration->listener;
    if (std::find(called.begin(), called.end(), listener) != called.end()) continue;
    if (mayRepeat) called.push_back(listener);
    guarded("message handler", registration->owner, [&] { listener->OnMessage(message); });
  }
}

}  // namespace

std::optional<int> Value::number() const {
  if (const int* number = std::get_if<int>(&value_)) return *number;
  if (const auto* text = std::get_if<std::string>(&value_)) return fromText<int>(*text);
  return std::nullopt;
}

std::string Value::text() const {
  if (const int* number = std::get_if<int>(&value_)) return toText(*number);
  if (const auto* text = std::get_if<std::string>(&value_)) return *text;
  return "";
}

std::vector<std::string> Value::texts() const {
  if (const auto* texts = std::get_if<std::vector<std::string>>(&value_)) return *texts;
  // A value made without arguments holds an empty text, so it gives a list with one empty string,
  // not an empty list.
  return {text()};
}

std::optional<int> Message::number(std::size_t place) const {
  return place < values.size() ? values[place].number() : std::nullopt;
}

std::string Message::value(std::size_t place) const {
  return place < values.size() ? values[place].text() : "";
}

void listen(MessageListener* listener, std::string_view message, std::string_view parameter) {
  if (!listener) return;
  const Ref<Referable> owner = dynamic_cast<Referable*>(listener);
  if (!owner) return logError("a listener to \"{}\" is nothing that a reference can point at", message);

  auto known = exchange.registrations.find(Subject{message, parameter});
  if (known == exchange.registrations.end())
    known = exchange.registrations.try_emplace({std::string(message), std::string(parameter)}).first;
  Registrations& list = known->second;
  // Listening again to the same subject changes nothing, and the listener keeps its earlier place
  // in the order.
  const bool listensAlready = std::any_of(listener->registrations_.begin(), listener->registrations_.end(),
                                          [&](const auto& entry) { return entry->list == &list && entry->listens(); });
  if (listensAlready) return;

  // Those that fell silent go when the list would grow, since nobody may ever send this message.
  if (list.size() == list.capacity()) dropSilent(list);
  list.push_back(std::make_shared<Registration>(Registration{owner, listener, &list, ++exchange.lastOrder}));
  listener->registrations_.push_back(list.back());
}

void unlisten(MessageListener* listener, std::string_view message, std::string_view parameter) {
  if (!listener) return;
  // If nobody ever registered for the subject this is null, which no entry has as its list, so
  // nothing is removed.
  const Registrations* list = exchange.find({message, parameter});
  std::erase_if(listener->registrations_, [&](const auto& entry) {
    if (entry->list != list) return false;
    // The list still holds this registration until its next clean-up. The mark is what makes a
    // running delivery pass over it.
    entry->removed = true;
    return true;
  });
}

void unlisten(MessageListener* listener) {
  if (!listener) return;
  for (const auto& entry : std::exchange(listener->registrations_, {})) entry->removed = true;
}

void send(Message message) {
  // A hundred sends can run inside each other; the next one inside them is logged and dropped.
  if (exchange.nested >= kDeepestSend)
    return logError("the message \"{}:{}\" is dropped: {} messages were sent inside each other", message.text,
                    message.parameter, kDeepestSend);

  // A send from within a handler finds `delivering` set and leaves the waiting calls to the outer
  // one.
  const bool isOutermost = !exchange.delivering;
  exchange.delivering = true;
  ++exchange.nested;
  deliver(message);
  if (isOutermost) {
    exchange.delivering = false;
    // What these calls send is a delivery of its own, with its own calls afterwards.
    for (const auto& call : std::exchange(exchange.afterwards, {})) guarded("call after a delivery", nullptr, call);
  }
  // Lowered only after the waiting calls have run, so a chain in which such calls keep sending
  // still reaches the limit.
  --exchange.nested;
}

// "A:B:C:D" becomes message A, parameter B and the one value "C:D". "A" alone has neither
// parameter nor value.
Message composite(std::string_view text) {
  Message message;
  const auto first = text.find(':');
  message.text = text.substr(0, first);
  if (first == std::string_view::npos) return message;
  text.remove_prefix(first + 1);
  const auto second = text.find(':');
  message.parameter = text.substr(0, second);
  if (second != std::string_view::npos) message.values.emplace_back(text.substr(second + 1));
  return message;
}

void sendComposite(const Sender& sender, std::string_view text) {
  Message message = composite(text);
  message.sender = sender;
  send(std::move(message));
}

void afterDelivery(std::function<void()> call) {
  if (!exchange.delivering) return call();
  exchange.afterwards.push_back(std::move(call));
}

bool isDelivering() {
  return exchange.delivering;
}

}  // namespace QuestRuntime
