/*
 * Turns a quest into JSON text and back. `questText` walks the reflected fields, gives some
 * records a shorter form, and adds the progress as one more member. `questFromText` takes that
 * member out again, reads the rest as a quest, and applies the progress last, once the quest has
 * been read without a fault.
 */
#include <nlohmann/json.hpp>

#include "engine/content/asset.h"
#include "engine/content/content_reader.h"
#include "engine/content/record_values.h"
#include "quest_runtime/progress.h"
#include "quest_runtime/quest_file.h"

namespace QuestRuntime {

namespace {

using Json = nlohmann::ordered_json;

// No field of a quest may have this name: `questText` would overwrite it and `questFromText` would
// take it out.
constexpr const char* kProgress = "progress";

// Declared ahead because fields and values write each other in turn, down through nested records.
Json written(const Type& type, const void* value);

Json writtenFields(const ClassInfo& info, const void* owner) {
  Json record = Json::object();
  for (const Field& field : info.fields()) {
    Json value = written(field.type(), field.in(owner));
    // Only null is dropped. A false flag, a zero or an empty list is still written.
    if (!value.is_null()) record[field.name] = std::move(value);
  }
  return record;
}

Json written(const Text& text) {
  // With nothing but a term, the plain string is enough. A text of its own needs the record, so
  // that the term beside it isn't lost.
  if (text.text.empty()) return text.term;
  return {{"term", text.term}, {"text", text.text}};
}

Json written(const Value& value) {
  if (value.isText()) return value.text();
  if (const auto number = value.number()) return *number;
  return value.texts();
}

// { "MessageAction": { "message": "TrapDisabled" } }
template <class T>
Json written(const Owned<T>& owned) {
  if (!owned) return nullptr;
  const ClassInfo& info = ClassInfo::of(typeid(*owned));
  const auto* heading = owned.template as<HeadingContent>();
  // Casting to void gives the start of the whole object, which is what the fields of its actual
  // class need; the pointer to the base may lie elsewhere in it. A heading skips its fields and
  // puts its text directly below its name.
  return {{std::string(info.shortName()),
           heading ? written(heading->text) : writtenFields(info, dynamic_cast<const void*>(owned.get()))}};
}

// Records that quest files write in a form of their own.
Json writtenRecord(const Type& type, const void* value) {
  // The kinds with a short form have to be caught here; whatever gets past them is written field
  // by field.
  const std::type_info& kind = type.record().type();
  if (kind == typeid(Text)) return written(*static_cast<const Text*>(value));
  if (kind == typeid(Number)) return static_cast<const Number*>(value)->text();
  if (kind == typeid(Value)) return written(*static_cast<const Value*>(value));
  if (kind == typeid(Owned<Condition>)) return written(*static_cast<const Owned<Condition>*>(value));
  if (kind == typeid(Owned<Action>)) return written(*static_cast<const Owned<Action>*>(value));
  if (kind == typeid(Owned<Content>)) return written(*static_cast<const Owned<Content>*>(value));
  return writtenFields(type.record(), value);
}

// What is absent is null, and left out of its record.
Json written(const Type& type, const void* value) {
  const auto entry = [&](std::size_t place) {
    // `at` wants a pointer that isn't const, though the value is only read here.
    return written(type.element(), type.at(const_cast<void*>(value), place));
  };
  switch (type.kind) {
    case ::Kind::Flag:
      return *static_cast<const bool*>(value);
    case ::Kind::Integer:
      return integerIn(type, value);
    case ::Kind::Float:
      // Converting a float 0.1 directly to JSON's double would give 0.10000000149; going through
      // the text lets the text decide the digits.
      return Json::parse(floatTextIn(type, value), nullptr, false);
    case ::Kind::Text:
      return *static_cast<const std::string*>(value);
    case ::Kind::Enumeration:
      return textIn(type, value);
    case ::Kind::Record:
      return writtenRecord(type, value);
    case ::Kind::Optional:
      return type.count(value) > 0 ? entry(0) : Json();
    case ::Kind::List: {
      Json list = Json::array();
      for (std::size_t place = 0; place < type.count(value); ++place) list.push_back(entry(place));
      return list;
    }
    case ::Kind::Map: {
      Json map = Json::object();
      // Names in JSON are strings, so a key of another kind is written as its text.
      for (std::size_t place = 0; place < type.count(value); ++place)
        map[textIn(type.key(), type.keyAt(value, place))] = entry(place);
      return map;
    }
    case ::Kind::Reference: {
      // An asset is written as its path, not with its contents. A reference to anything else
      // becomes null and so drops out of its record.
      const auto* asset = dynamic_cast<const Asset*>(type.target(value));
      return asset ? Json(asset->path()) : Json();
    }
  }
  return nullptr;
}

}  // namespace

std::string questText(const Quest& quest) {
  Json text = writtenFields(classOf<Quest>(), &quest);
  const Progress progress = progressOf(quest);
  // Added after the fields, and thus last in the text, since this kind of JSON keeps the order of
  // insertion.
  text[kProgress] = written(typeOf<Progress>(), &progress);
  return text.dump();
}

// Gives null if the text can't be parsed or if reading it brings a fault; the faults are reported
// under `name`.
std::unique_ptr<Quest> questFromText(const std::string& text, const std::string& name) {
  ContentReader reader(name);
  ParsedContent parsed = parseContent(text);
  if (!parsed.fault.empty()) {
    reader.fault({.line = parsed.faultLine}, parsed.fault);
    return nullptr;
  }

  Progress progress;
  // A text without progress leaves the default one, which is applied below all the same.
  if (const ContentValue* saved = parsed.value.member(kProgress)) reader.read(progress, *saved);
  // Has to follow the reading of the progress, because `saved` points into the entries that are
  // thinned out here.
  std::erase_if(parsed.value.entries, [](const ContentValue& member) { return member.name == kProgress; });
  auto quest = std::make_unique<Quest>();
  reader.read(*quest, parsed.value);
  // Comes before the check, so that faults found while setting references reject the quest too.
  reader.setReferences();
  if (reader.foundFaults()) return nullptr;
  quest->own();
  apply(progress, *quest);
  return quest;
}

}  // namespace QuestRuntime
