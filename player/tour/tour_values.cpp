/*
 * Looks at the game and writes into it by names given as text. failure() judges one condition and
 * answers with an empty text when it holds; expect() asks it once, and await() asks again frame
 * after frame. valueNamed() follows a path with dots to one value, which failure() reads as text
 * and set() overwrites. call() runs an operation of an object by its name.
 */
#include <fmt/core.h>

#include <stdexcept>

#include "engine/content/record_values.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "player/tour/lookup.h"
#include "player/tour/tour.h"

namespace {

constexpr double kLongestWait = 20;

// All texts on a widget, one after the other.
std::string textsOf(const Object& object) {
  std::string texts;
  for (const Label* label : object.findAllBelow<Label>()) texts += (texts.empty() ? "" : " | ") + label->text();
  return texts;
}

// One value of the game: "Door.YardDoor.guests", "Survivor.position.x".
struct Value {
  const Type* type = nullptr;
  // Points into the live object, or into copy. It is good only as long as the object lives, so a
  // Value is used at once and not kept over a frame.
  void* place = nullptr;
  std::shared_ptr<void> copy;  // of what is not a field

  std::string text() const { return textIn(*type, place); }
};

Value valueNamed(const std::string& path) {
  const std::vector<std::string> parts = split(path, ".");
  if (parts.size() < 2) throw std::runtime_error(path + " should name an object and something of it");
  Object& object = objectNamed(parts[0]);

  Value value;
  std::size_t next = 2;
  if (parts[1] == "position") {
    auto position = std::make_shared<Vector3>(object.position());
    // A position comes from a call and not from a field, so a copy is made and kept alive here.
    // set() refuses a value with a copy, since writing to it would not move the object.
    value = {&typeOf<Vector3>(), position.get(), position};
  } else {
    Component* component = object.findByName(parts[1]);
    if (!component) throw std::runtime_error(parts[0] + " has no " + parts[1]);
    const Field* field = parts.size() > 2 ? component->classInfo().field(parts[2]) : nullptr;
    if (!field) throw std::runtime_error(path + " names no field");
    // The cast to void* gives the start of the whole object, whatever base class the pointer
    // names, and the field is looked up from that address.
    value = {&field->type(), field->in(dynamic_cast<void*>(component)), nullptr};
    next = 3;
  }
  // Each further part goes one record deeper: in "Survivor.position.x", x is looked up in Vector3.
  // Only a record can be entered.
  for (; next < parts.size(); ++next) {
    const Field* field = value.type->kind == Kind::Record ? value.type->record().field(parts[next]) : nullptr;
    if (!field) throw std::runtime_error(path + " names no field");
    value.place = field->in(value.place);
    value.type = &field->type();
  }
  return value;
}

bool compare(const std::string& actual, const std::string& relation, const std::string& wanted) {
  // A wanted text that begins with a digit may also match as a number, so that "5" equals "5.0";
  // other texts must match letter by letter.
  if (relation == "=")
    return actual == wanted || (std::isdigit(wanted[0]) && std::atof(actual.c_str()) == std::atof(wanted.c_str()));
  const double left = std::atof(actual.c_str()), right = std::atof(wanted.c_str());
  if (relation == "<") return left < right;
  if (relation == ">") return left > right;
  if (relation == "!=") return actual != wanted;
  throw std::runtime_error("a comparison is =, !=, < or >, not " + relation);
}

}  // namespace

std::string Tour::failure(const Words& words, std::size_t from) {
  const std::string& what = word(words, from, "something to look at");
  const std::string& relation = word(words, from + 1, "a comparison");
  if (relation == "shown" || relation == "hidden") {
    const Object* object = findNamed(what);
    // What does not exist counts as hidden, so "hidden" holds for a missing object too.
    const bool shown = object && object->activeInScene();
    return shown == (relation == "shown") ? "" : what + (shown ? " is shown" : " is not shown");
  }
  if (relation == "near") {
    const std::string& other = word(words, from + 2, "a second thing");
    const float away = distance(objectNamed(what).position(), objectNamed(other).position());
    const double most = number(words, from + 3, "a distance");
    return away <= most ? "" : fmt::format("it is {:.2f} m away", away);
  }
  if (relation == "says") {
    const std::string texts = textsOf(objectNamed(what));
    return texts.find(word(words, from + 2, "a text")) != std::string::npos ? "" : "it says \"" + texts + "\"";
  }
  const std::string actual = valueNamed(what).text();
  return compare(actual, relation, word(words, from + 2, "a value")) ? "" : "it is " + actual;
}

void Tour::expect(const Words& words) {
  const std::string wrong = failure(words, 1);
  if (!wrong.empty()) throw std::runtime_error(wrong);
}

void Tour::await(const Words& words) {
  std::string wrong;
  for (double waited = 0; waited < kLongestWait; waited += kFrame) {
    // The first look comes before any frame, so a condition that already holds costs no time. A
    // missing object ends the wait at once for "near", "says" and values, because objectNamed()
    // fails the step; only "shown" waits for it to appear.
    wrong = failure(words, 1);
    if (wrong.empty()) return;
    pass(kFrame);
  }
  throw std::runtime_error(fmt::format("after {} seconds {}", kLongestWait, wrong));
}

void Tour::set(const Words& words) {
  const Value value = valueNamed(word(words, 1, "a value of the game"));
  if (value.copy) throw std::runtime_error("this value can only be looked at");
  setFromText(*value.type, value.place, word(words, 2, "its new value"));
}

void Tour::call(const Words& words) {
  const std::string& operation = word(words, 2, "an operation");
  const Argument argument = words.size() > 3 ? Argument(words[3]) : Argument();
  if (!objectNamed(word(words, 1, "an object")).call(operation, argument))
    throw std::runtime_error("nobody there has it");
}
