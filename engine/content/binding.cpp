#include "engine/content/binding.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/content/content_reader.h"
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
  if (text.size() > 1 && text.front() == '\'' && text.back() == '\'')
    return std::string(text.substr(1, text.size() - 2));
  if (text == "true" || text == "false") return text == "true";
  if (const auto whole = fromText<int>(text)) return *whole;
  if (const auto number = fromText<float>(text)) return *number;
  return std::string(text);
}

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

void readCall(ContentReader& reader, Binding::Call& call, const ContentValue& from) {
  std::string_view text = from.text;
  const auto bracket = text.find('(');
  if (bracket != text.npos && text.ends_with(')')) {
    call.argument = readArgument(text.substr(bracket + 1, text.size() - bracket - 2));
    text = text.substr(0, bracket);
  }
  if (const auto dot = text.rfind('.'); dot != text.npos) {
    call.ownerName = text.substr(0, dot);
    text = text.substr(dot + 1);
    reader.refer(call.owner, call.ownerName, from, ContentReader::Missing::IsFine);
  }
  call.operation = text;

  const auto& classes = ClassInfo::all();
  if (std::none_of(classes.begin(), classes.end(), [&](const ClassInfo* info) { return info->operation(text); }))
    reader.fault(from, fmt::format("no class has an operation \"{}\"", text));
}

void readBinding(ContentReader& reader, Binding& binding, const ContentValue& from) {
  const std::vector<ContentValue> one{from};
  const auto& texts = from.is(Value::List) ? from.entries : one;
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

Object* ownerOf(const Binding::Call& call, const Component& from) {
  if (call.owner) return call.owner;
  if (!call.ownerName.empty()) return findObject(call.ownerName, Inactive::Include);
  Object* above = &from.object();
  while (above && !has(*above, call.operation)) above = above->parent();
  return above;
}

}  // namespace

void Binding::operator()(const Component& from, const Argument& value) const {
  for (const Call& call : calls) {
    Object* owner = ownerOf(call, from);
    if (!owner || !owner->call(call.operation, call.argument.index() == 0 ? value : call.argument))
      logError("{}: there is nobody to call {} of", from.object().name(), call.operation);
  }
}
