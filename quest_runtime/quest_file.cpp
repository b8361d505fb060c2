/*
 * Builds quests from parsed content. The forms near the end tie the quest's own types to the
 * functions that read them, so nested conditions, actions, contents and texts find their way here
 * while readQuest() reads the fields. On the way readOwned() notes each thing it makes in parts,
 * with its line. readQuest() then takes that list, sets the references, lets the quest own its
 * nodes and counters and has everything checked.
 */
#include "quest_runtime/quest_file.h"

#include <fmt/format.h>

#include <unordered_map>

#include "engine/content/content_reader.h"
#include "engine/core/per_run.h"
#include "quest_runtime/quest_checks.h"

REGISTER(QuestRuntime::Content)
REGISTER(QuestRuntime::HeadingContent)
REGISTER(QuestRuntime::BodyContent)
REGISTER(QuestRuntime::WrittenBodyContent)
REGISTER(QuestRuntime::IconContent)
REGISTER(QuestRuntime::ButtonContent)

namespace QuestRuntime {

namespace {

using Kind = ContentValue::Kind;

// Conditions, actions and contents that were read since the last quest began.
PerRun<std::vector<WrittenPart>> parts;

// The classes of one kind by the names that quest files use: "Message" for MessageCondition, "CoinsQuestAction".
std::unordered_map<std::string, const ClassInfo*> classesBelow(const ClassInfo& base) {
  std::unordered_map<std::string, const ClassInfo*> all;
  const std::string_view ending = base.shortName();
  for (const ClassInfo* info : ClassInfo::all()) {
    if (info->isAbstract() || !info->isA(base)) continue;
    const std::string name(info->shortName());
    // A full name replaces what is there, while a shortened one gives way to it. So if one class
    // is called "Message" and another "MessageCondition", "Message" means the first, in whatever
    // order they come.
    all[name] = info;
    if (name.ends_with(ending)) all.emplace(name.substr(0, name.size() - ending.size()), info);
  }
  return all;
}

template <class T>
const ClassInfo* findClass(const std::string& name) {
  // One table for each kind, built at the first lookup and kept from then on.
  static const auto classes = classesBelow(classOf<T>());
  const auto found = classes.find(name);
  return found == classes.end() ? nullptr : found->second;
}

// { "Message": { "message": "TrapDisabled" } }
template <class T>
void readOwned(ContentReader& reader, Owned<T>& owned, const ContentValue& from) {
  if (!from.is(Kind::Record) || from.entries.size() != 1)
    return reader.fault(from, "a record with one member is needed: the class and its fields");
  const ContentValue& fields = from.entries.front();
  const ClassInfo* info = findClass<T>(fields.name);
  if (!info) return reader.fault(fields, fmt::format("there is no {} \"{}\"", classOf<T>().shortName(), fields.name));

  std::unique_ptr<Referable> thing(info->createAsset());
  // Noted before its fields are read, so a thing stands ahead of those nested in it. The entry
  // refers to this very object: moving its owner keeps it valid, a copy would be another object.
  parts.push_back({thing.get(), fields.line});
  // A heading is written as its text alone, without a record of fields around it.
  if (auto* heading = dynamic_cast<HeadingContent*>(thing.get())) {
    reader.read(heading->text, fields);
  } else if (fields.is(Kind::Record)) {
    // The cast to void* gives the start of the whole object, whatever its class, and not that of
    // its Referable part, which may lie elsewhere.
    reader.readFields(*info, dynamic_cast<void*>(thing.get()), fields);
  } else {
    reader.fault(fields, "a record of fields is needed");
  }
  // classesBelow() lets in only classes that are a T, so the cast finds one and the released
  // object gets its owner.
  owned = std::unique_ptr<T>(dynamic_cast<T*>(thing.release()));
}

void readContent(ContentReader& reader, Owned<Content>& content, const ContentValue& from) {
  // A text alone is a body, and bodies from files are told apart from those that code makes.
  const bool isBody = from.is(Kind::Record) && from.entries.size() == 1 && from.entries.front().name == "Body";
  // Other classes go the common way. Bodies skip it and so don't enter parts; the checks have
  // nothing to ask of them.
  if (!from.is(Kind::Text) && !isBody) return readOwned(reader, content, from);
  auto body = std::make_unique<WrittenBodyContent>();
  if (isBody) {
    reader.readFields(classOf<WrittenBodyContent>(), body.get(), from.entries.front());
  } else {
    // "<Owen>Story/Hello": the markers of who speaks may stand before the term.
    const std::size_t markers = from.text.starts_with('<') ? from.text.rfind('>') + 1 : 0;
    const bool isSpoken = markers > 0 && from.text.find(' ') == std::string::npos && markers < from.text.size();
    if (isSpoken) body->name = from.text.substr(0, markers);
    body->text = Text(from.text.substr(isSpoken ? markers : 0));
  }
  content = std::move(body);
}

void readText(ContentReader& reader, Text& text, const ContentValue& from) {
  if (from.is(Kind::Text)) {
    text = Text(from.text);
  } else if (from.is(Kind::Record)) {
    reader.readFields(classOf<Text>(), &text, from);
  } else {
    reader.fault(from, "a text is needed");
  }
}

void readNumber(ContentReader& reader, Number& number, const ContentValue& from) {
  if (from.is(Kind::Text)) {
    number = Number(from.text);
  } else {
    // Whatever isn't a text is read as a whole number, and the reader deals with what isn't one.
    int whole = 0;
    reader.read(whole, from);
    number = Number(whole);
  }
}

void readValue(ContentReader& reader, Value& value, const ContentValue& from) {
  if (from.is(Kind::Text)) {
    value = Value(from.text);
  } else if (from.is(Kind::List)) {
    std::vector<std::string> texts;
    reader.read(texts, from);
    value = Value(std::move(texts));
  } else {
    int whole = 0;
    reader.read(whole, from);
    value = Value(whole);
  }
}

const ContentForm<Owned<Condition>, readOwned<Condition>> conditions;
const ContentForm<Owned<Action>, readOwned<Action>> actions;
const ContentForm<Owned<Content>, readContent> contents;
const ContentForm<Text, readText> texts;
const ContentForm<Number, readNumber> numbers;
const ContentForm<Value, readValue> values;

std::string nameOf(std::string_view file) {
  // Without a slash npos + 1 is 0 and the whole name stays. Only the last ending goes:
  // "quests/Trap.old.json" becomes "Trap.old".
  file = file.substr(file.rfind('/') + 1);
  return std::string(file.substr(0, file.rfind('.')));
}

}  // namespace

std::unique_ptr<Quest> readQuest(const std::string& file, const ContentValue& from) {
  ContentReader reader(file);
  auto quest = std::make_unique<Quest>();
  // Set before reading, so that an "id" in the file replaces it.
  quest->id = nameOf(file);
  parts.clear();
  reader.read(*quest, from);
  std::vector<WrittenPart> written;
  // Reading another quest clears parts and fills it anew, so this quest's entries have to be out
  // of it before references are set.
  written.swap(parts);  // a reference may lead to another quest's file
  reader.setReferences();
  quest->own();
  // Half a quest would only lead to faults that aren't there.
  if (!reader.foundFaults()) checkQuest(reader, *quest, from, written);
  // Asked once more, since the checks may have added faults of their own.
  return reader.foundFaults() ? nullptr : std::move(quest);
}

}  // namespace QuestRuntime
