/*
 * Reads the calls that content binds to things and carries them out. On reading, each text is
 * split into owner, operation and argument, and unknown operations are reported. When a Binding is
 * called, it looks for the owner of each call, chooses between the written argument and the passed
 * value, and leaves the rest to callWith, which turns a name into an object or asset where the
 * operation wants one.
 */
#include "engine/content/binding.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_set>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"

namespace {

using Value = ContentValue::Kind;

bool has(const Object& object, std::string_view operation) {
  const auto& components = object.components();
  return std::any_of(components.begin(), components.end(),
                     [&](const Component* component) { return component->classInfo().operation(operation); });
}

// 3 and 2.5 are numbers, true and false are flags, everything else is a text; quotes make a text of anything.
Argument readArgument(std::string_view text) {
  // A lone quote mark is no quoted text, hence the check of the size. '3' in quotes stays a text.
  if (text.size() > 1 && text.front() == text.back() && (text.front() == '\'' || text.front() == '"'))
    return std::string(text.substr(1, text.size() - 2));
  if (text == "true" || text == "false") return text == "true";
  // Tried before the fraction, so that 3 becomes an int and not a float.
  if (const auto whole = fromText<int>(text)) return *whole;
  if (const auto number = fromText<float>(text)) return *number;
  return std::string(text);
}

// None empties the argument, which at the call means that the passed value is used. A value of a
// wrong kind is reported and leaves the argument as it was.
void readValue(ContentReader& reader, Argument& argument, const ContentValue& from) {
  switch (from.kind) {
    case Value::None:
      argument = {};
      break;
    case Value::Flag:
      argument = from.flag;
      break;
    case Value::Number:
      if (from.isWhole) {
        argument = static_cast<int>(from.whole);
      } else {
        argument = static_cast<float>(from.number);
      }
      break;
    case Value::Text:
      argument = from.text;
      break;
    default:
      reader.fault(from, "a flag, a number or a text is needed");
  }
}

// Of all classes.
const std::unordered_set<std::string_view>& operationNames() {
  // Gathered at the first question and kept. The set holds views, so the operations must stay
  // where they are.
  static const std::unordered_set<std::string_view> known = [] {
    std::unordered_set<std::string_view> names;
    for (const ClassInfo* info : ClassInfo::all()) {
      for (const Operation& operation : info->ownOperations()) names.insert(operation.name);
    }
    return names;
  }();
  return known;
}

void readCall(ContentReader& reader, Binding::Call& call, const ContentValue& from) {
  call = Binding::Call(from.text);
  if (!call.ownerName.empty()) reader.refer(call.owner, call.ownerName, from, ContentReader::Missing::IsFine);

  // Finds misspelt names on reading. It only asks whether some class has the operation, not
  // whether this owner does.
  if (!operationNames().contains(call.operation))
    reader.fault(from, fmt::format("no class has an operation \"{}\"", call.operation));
}

void readBinding(ContentReader& reader, Binding& binding, const ContentValue& from) {
  // A single call is treated as a list of one.
  const std::vector<ContentValue> one{from};
  const auto& texts = from.is(Value::List) ? from.entries : one;
  // Full size at once, so that no call moves while the others are read. A faulty entry keeps its
  // place as an empty call.
  binding.calls.assign(texts.size(), {});
  for (std::size_t place = 0; place < texts.size(); ++place) {
    if (texts[place].is(Value::Text)) {
      readCall(reader, binding.calls[place], texts[place]);
    } else {
      reader.fault(texts[place], "an operation is needed, as in \"Buy(3)\"");
    }
  }
}

const ContentForm<Argument, readValue> arguments;
const ContentForm<Binding, readBinding> bindings;

// Searches below the object, then below its parent and so on up, so a near namesake wins over a
// distant one. Last comes the whole scene, with inactive objects.
Object* nearestCalled(std::string_view name, const Object& from) {
  for (Object* above = const_cast<Object*>(&from); above; above = above->parent()) {
    if (Object* named = above->descendant(name)) return named;
  }
  return findObject(name, Inactive::Include);
}

bool takesThing(const Object& owner, std::string_view operation) {
  const auto& components = owner.components();
  return std::any_of(components.begin(), components.end(), [&](const Component* component) {
    const Operation* known = component->classInfo().operation(operation);
    return known && known->takesReference;
  });
}

// An owner found on reading comes first, then a search by name, then the nearest object upwards
// that has the operation. Null when none of them fits.
Object* ownerOf(const Binding::Call& call, const Component& from) {
  if (call.owner) return call.owner;
  if (!call.ownerName.empty()) return nearestCalled(call.ownerName, from.object());
  Object* above = &from.object();
  while (above && !has(*above, call.operation)) above = above->parent();
  return above;
}

}  // namespace

bool callWith(Object& owner, std::string_view operation, const Argument& argument, const Object& from) {
  const auto* name = std::get_if<std::string>(&argument);
  if (!name || !takesThing(owner, operation)) return owner.call(operation, argument);
  Referable* thing = nearestCalled(*name, from);
  // Stored assets are asked only if no object has the name; of several under one path the first is
  // taken.
  if (const auto stored = thing ? std::vector<Referable*>() : storedAt(*name); !stored.empty()) thing = stored.front();
  if (!thing) logError("{}: there is no \"{}\" to call {} with", from.name(), *name, operation);
  // Called even with no thing, so the answer tells whether the operation was there, not whether
  // the name was found.
  return owner.call(operation, thing);
}

// "Shop.Buy(wood)" has its bracket at 8 and 14 characters, so the argument is the 4 from 9 on,
// "wood". The rest, "Shop.Buy", splits at its last dot. The bracket is cut off first, or the dot
// in "Buy(2.5)" would count.
Binding::Call::Call(std::string_view text) {
  const auto bracket = text.find('(');
  if (bracket != text.npos && text.ends_with(')')) {
    argument = readArgument(text.substr(bracket + 1, text.size() - bracket - 2));
    text = text.substr(0, bracket);
  }
  const auto dot = text.rfind('.');
  if (dot != text.npos) ownerName = text.substr(0, dot);
  // Without a dot, npos + 1 wraps round to 0 and the whole text is the operation.
  operation = text.substr(dot + 1);
}

void Binding::operator()(const Component& from, const Argument& value) const {
  for (const Call& call : calls) {
    Object* owner = ownerOf(call, from);
    // Index 0 is the empty argument: content gave none.
    const Argument& argument = call.argument.index() == 0 ? value : call.argument;
    // A call that fails is logged, and the next ones still run.
    if (!owner || !callWith(*owner, call.operation, argument, from.object()))
      logError("{}: there is nobody to call {} of", from.object().name(), call.operation);
  }
}
