#pragma once

#include <compare>
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/component.h"

// The text messages by which the whole game talks to its quests: "a trap was disabled", "ten stalks of bamboo were
// cut".
namespace QuestRuntime {

// One value of a message: a whole number, a text or a list of texts.
class Value {
 public:
  Value() = default;
  explicit(false) Value(std::integral auto number) : value_(static_cast<int>(number)) {}
  explicit(false) Value(std::string text) : value_(std::move(text)) {}
  explicit(false) Value(std::string_view text) : value_(std::string(text)) {}
  explicit(false) Value(const char* text) : value_(std::string(text)) {}
  explicit(false) Value(std::vector<std::string> texts) : value_(std::move(texts)) {}

  // A text that is a whole number reads as one, and a number as its text; a list reads as neither.
  std::optional<int> number() const;
  std::string text() const;
  bool isText() const { return std::holds_alternative<std::string>(value_); }
  std::vector<std::string> texts() const;  // a single text is a list of one

 private:
  std::variant<std::string, int, std::vector<std::string>> value_;
};

// Who sent a message: a component, an object or nobody.
class Sender {
 public:
  Sender() = default;
  explicit(false) Sender(std::nullptr_t) {}
  explicit(false) Sender(Component* component) : component_(component), object_(objectOf(component)) {}
  explicit(false) Sender(Object* object) : object_(object) {}
  template <class T>
  explicit(false) Sender(const Ref<T>& sender) : Sender(sender.get()) {}

  Component* component() const { return component_; }
  Object* object() const { return object_; }
  std::string name() const { return object_ ? object_->name() : ""; }  // of the object

  // The sending component, if it is of that type.
  template <class T>
  T* as() const {
    return dynamic_cast<T*>(component_.get());
  }

 private:
  static Object* objectOf(Component* component) { return component ? &component->object() : nullptr; }

  Ref<Component> component_;
  Ref<Object> object_;
};

struct Message {
  // The value at that place, or none.
  std::optional<int> number(std::size_t place = 0) const;
  std::string value(std::size_t place = 0) const;  // as text

  Sender sender;
  std::string target;
  std::string text;
  std::string parameter;
  std::vector<Value> values;
};

struct Registration;

// What hears messages: a component, or anything else that weak references can point at.
class MessageListener {
 public:
  // Where a quest, or a part of one, stands in its journal.
  struct Rank {
    bool hasAsset = false;  // generated quests stand first
    int quest = 0;
    int node = -1;  // counters hear before nodes

    auto operator<=>(const Rank&) const = default;
  };

  virtual void OnMessage(const Message& message) = 0;
  // Those who have one hear a message in its order, whenever they began to listen: so a restart changes nothing.
  virtual std::optional<Rank> rank() const { return std::nullopt; }

 protected:
  ~MessageListener() = default;

 private:
  friend void listen(MessageListener*, std::string_view, std::string_view);
  friend void unlisten(MessageListener*, std::string_view, std::string_view);
  friend void unlisten(MessageListener*);

  std::vector<std::shared_ptr<Registration>> registrations_;
};

// Hears a message from now on, with that parameter or, where it is empty, with any. The same registration counts once,
// and a listener is called once for each message. A listener that is destroyed drops out by itself.
void listen(MessageListener* listener, std::string_view message, std::string_view parameter = {});
void unlisten(MessageListener* listener, std::string_view message, std::string_view parameter = {});
void unlisten(MessageListener* listener);  // all its registrations

// Every listener hears the message inside this call, in the order of registration or of rank. Handlers may send,
// listen, unlisten and destroy; who registers meanwhile hears the next message only.
void send(Message message);

template <class... Values>
void send(const Sender& sender, std::string_view message, std::string_view parameter = {}, Values&&... values) {
  send({sender, {}, std::string(message), std::string(parameter), {Value(std::forward<Values>(values))...}});
}

// Cuts "KilledSpy:AGR:1" into message, parameter and one value; later colons belong to the value.
Message composite(std::string_view text);
void sendComposite(const Sender& sender, std::string_view text);

// Runs the call when the outermost running delivery has ended, at once when none runs.
void afterDelivery(std::function<void()> call);
bool isDelivering();

}  // namespace QuestRuntime
