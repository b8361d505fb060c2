/*
 * Turns parsed content into typed values in memory, led by the reflected type of each target: read
 * picks a case by kind and calls itself for elements and fields. References are only noted on the
 * way, with their address and name, and setReferences resolves them once everything has been read.
 * Until then the memory that was read into must stay where it is. Forms, finders and folder
 * readers come from registries that constructors fill, and faults go to a list shared by all
 * readers.
 */
#include "engine/content/content_reader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <typeindex>
#include <unordered_map>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"
#include "engine/core/type_name.h"

namespace {

using Value = ContentValue::Kind;

PerRun<std::vector<std::string>> faults;

// Made at first use, because registering objects in other files may be constructed before the
// globals of this one.
std::unordered_map<std::type_index, AnyContentForm::Read>& forms() {
  static std::unordered_map<std::type_index, AnyContentForm::Read> all;
  return all;
}

std::unordered_map<std::type_index, ReferenceFinder::Find>& finders() {
  static std::unordered_map<std::type_index, ReferenceFinder::Find> all;
  return all;
}

std::vector<std::pair<std::string, ContentFolder::Read>>& folders() {
  static std::vector<std::pair<std::string, ContentFolder::Read>> all;
  return all;
}

const char* nameOf(ContentValue::Kind kind) {
  // These stand in the order of ContentValue::Kind, whose number picks the text. A new kind needs
  // its text at the same place.
  constexpr const char* kNames[] = {"null", "a flag", "a number", "a text", "a list", "a record"};
  return kNames[static_cast<int>(kind)];
}

bool fits(const Type& type, std::int64_t number) {
  // Eight bytes are settled first, since a shift by 64 bits is undefined. One byte has 256 values:
  // -128 to 127 when signed, 0 to 255 when not.
  if (type.size == sizeof number) return type.isSigned || number >= 0;
  const std::int64_t values = std::int64_t{1} << (8 * type.size);
  return type.isSigned ? number >= -values / 2 && number < values / 2 : number >= 0 && number < values;
}

// Numbers lie in memory with their lowest byte first.
void store(const Type& type, void* value, std::int64_t number) {
  std::memcpy(value, &number, type.size);
}

// Answers whether the list holds just that many numbers.
bool readNumbers(const ContentValue& from, std::initializer_list<float*> numbers) {
  // All checks come before the first write, so a list that doesn't fit leaves the numbers
  // untouched and the caller can try another length.
  if (!from.is(Value::List) || from.entries.size() != numbers.size()) return false;
  for (const ContentValue& entry : from.entries) {
    if (!entry.is(Value::Number)) return false;
  }
  auto entry = from.entries.begin();
  for (float* number : numbers) *number = static_cast<float>((entry++)->number);
  return true;
}

void readVector2(ContentReader& reader, Vector2& vector, const ContentValue& from) {
  if (!readNumbers(from, {&vector.x, &vector.y})) reader.fault(from, "two numbers are needed, as in [1, 2]");
}

void readVector3(ContentReader& reader, Vector3& vector, const ContentValue& from) {
  if (!readNumbers(from, {&vector.x, &vector.y, &vector.z}))
    reader.fault(from, "three numbers are needed, as in [1, 2, 3]");
}

// Three angles about x, y and z, or the heading alone.
void readRotation(ContentReader& reader, Rotation& rotation, const ContentValue& from) {
  Vector3 degrees;
  // A lone 90 is a turn about y; the other two angles keep their defaults.
  if (from.is(Value::Number)) {
    degrees.y = static_cast<float>(from.number);
  } else if (!readNumbers(from, {&degrees.x, &degrees.y, &degrees.z})) {
    return reader.fault(from, "a heading or three angles are needed, as in [0, 90, 0]");
  }
  rotation = Rotation::fromEuler(degrees);
}

void readColour(ContentReader& reader, Colour& colour, const ContentValue& from) {
  if (from.is(Value::Text)) {
    if (const auto parsed = Colour::parse(from.text)) {
      colour = *parsed;
      return;
    }
  }
  // A text that is no colour gets here too, fails both tries and ends in the fault. Three numbers
  // leave the alpha as it was.
  if (readNumbers(from, {&colour.r, &colour.g, &colour.b, &colour.a})) return;
  if (readNumbers(from, {&colour.r, &colour.g, &colour.b})) return;
  reader.fault(from, "a colour is needed, as in \"#c8742a\" or [1, 0.5, 0, 1]");
}

// Constructing these enters the readers by type; nothing needs to call them by name.
const ContentForm<Vector2, readVector2> vectors2;
const ContentForm<Vector3, readVector3> vectors3;
const ContentForm<Rotation, readRotation> rotations;
const ContentForm<Colour, readColour> colours;

// Points the reference at the object, or at its first component that fits.
bool pointAt(const Type& type, void* reference, Object& object) {
  // setTarget refuses what doesn't fit the reference's type, so the same call serves as test and
  // assignment.
  if (type.setTarget(reference, &object)) return true;
  for (Component* component : object.components()) {
    if (type.setTarget(reference, component)) return true;
  }
  return false;
}

// Looks for "Lid" or "Chest/Lid" in a tree, depth first.
bool pointBelow(const Type& type, void* reference, Object& tree, std::string_view path) {
  const auto slash = path.find('/');
  // For "Chest/Lid" the first part must be this object's name, and the rest is looked up from
  // here. If that fails the search goes on below, where another "Chest" may have the lid.
  if (tree.name() == path.substr(0, slash)) {
    Object* named = slash == path.npos ? &tree : tree.child(path.substr(slash + 1));
    if (named && pointAt(type, reference, *named)) return true;
  }
  for (Object* child : tree.children()) {
    if (pointBelow(type, reference, *child, path)) return true;
  }
  return false;
}

}  // namespace

std::vector<std::string>& contentFaults() {
  return faults;
}

AnyContentForm::AnyContentForm(const std::type_info& type, Read read) {
  // A second form for the same type takes the place of the first.
  forms()[type] = read;
}

ReferenceFinder::ReferenceFinder(const std::type_info& target, Find find) {
  finders()[target] = find;
}

ContentFolder::ContentFolder(std::string folder, Read read) {
  folders().emplace_back(std::move(folder), read);
}

ContentFolder::Read ContentFolder::readerOf(std::string_view file) {
  // Where one folder lies inside another, the one that was entered first wins.
  for (const auto& [folder, read] : folders()) {
    if (file.starts_with(folder)) return read;
  }
  return nullptr;
}

void ContentReader::fault(const ContentValue& at, std::string_view what) {
  // A line may hold many values.
  const bool isNamed = !at.name.empty() && what.find(at.name) == what.npos;
  // Gives "items/Axe.json:4: weight: a number is needed, not a text". The name is left out when it
  // is empty or the message has it already.
  std::string line = fmt::format("{}:{}: {}{}{}", file_, at.line, isNamed ? at.name : "", isNamed ? ": " : "", what);
  logError("{}", line);
  faults.push_back(std::move(line));
  foundFaults_ = true;
}

void ContentReader::read(const Type& type, void* value, const ContentValue& from) {
  // Notes the mismatch itself, so that a case only has to skip its assignment.
  const auto needs = [&](Value kind) {
    if (from.is(kind)) return true;
    fault(from, fmt::format("{} is needed, not {}", nameOf(kind), nameOf(from.kind)));
    return false;
  };

  switch (type.kind) {
    case Kind::Flag:
      if (needs(Value::Flag)) *static_cast<bool*>(value) = from.flag;
      break;
    case Kind::Integer:
      // A list of flags is made of bytes.
      if (type.size == 1 && from.is(Value::Flag)) {
        store(type, value, from.flag);
      } else if (needs(Value::Number)) {
        readWhole(type, value, from);
      }
      break;
    case Kind::Float:
      if (!needs(Value::Number)) break;
      if (type.size == sizeof(float)) {
        *static_cast<float*>(value) = static_cast<float>(from.number);
      } else {
        *static_cast<double*>(value) = from.number;
      }
      break;
    case Kind::Text:
      if (needs(Value::Text)) *static_cast<std::string*>(value) = from.text;
      break;
    case Kind::Enumeration:
      readEnumeration(type, value, from);
      break;
    case Kind::Record: {
      // A form goes before the check for a record, since it may take other shapes, such as a
      // colour written as text.
      const auto form = forms().find(type.record().type());
      if (form != forms().end()) {
        form->second(*this, value, from);
      } else if (needs(Value::Record)) {
        readFields(type.record(), value, from);
      }
      break;
    }
    case Kind::List:
      if (needs(Value::List)) readList(type, value, from);
      break;
    case Kind::Map:
      if (needs(Value::Record)) readMap(type, value, from);
      break;
    case Kind::Optional:
      // Null leaves it empty. Otherwise the element is made before it is read, so a wrong value
      // still leaves an element there, as it was made.
      type.clear(value);
      if (!from.is(Value::None)) read(type.element(), type.append(value), from);
      break;
    case Kind::Reference:
      // Emptied at once, so that an old target doesn't outlast a name that can't be found.
      type.setTarget(value, nullptr);
      if (!from.is(Value::None) && needs(Value::Text)) refer(type, value, from.text, from, Missing::IsFault);
      break;
  }
}

void ContentReader::readWhole(const Type& type, void* value, const ContentValue& from) {
  if (!from.isWhole) return fault(from, "a whole number is needed");
  if (!fits(type, from.whole)) return fault(from, fmt::format("{} is too big here", from.whole));
  store(type, value, from.whole);
}

void ContentReader::readEnumeration(const Type& type, void* value, const ContentValue& from) {
  // A number is checked for its size alone, not for being one of the members.
  if (from.is(Value::Number)) return readWhole(type, value, from);
  const auto member = from.is(Value::Text) ? type.enumeration->find(from.text) : std::nullopt;
  if (member) return store(type, value, *member);
  fault(from, fmt::format("{} has no member \"{}\"", type.enumeration->name(), from.text));
}

// All entries are made before the first is read, so that none moves once something points at it.
void ContentReader::readList(const Type& type, void* value, const ContentValue& from) {
  type.clear(value);
  // With five entries and room for three, the count ends at 3: three are read and the fault is
  // noted at the fourth.
  std::size_t count = 0;
  while (count < from.entries.size() && type.append(value)) ++count;
  for (std::size_t place = 0; place < count; ++place) read(type.element(), type.at(value, place), from.entries[place]);
  if (count < from.entries.size()) fault(from.entries[count], "the list is full");
}

void ContentReader::readMap(const Type& type, void* value, const ContentValue& from) {
  // Goes over the entries twice. The first pass puts in all the keys, and the second reads the
  // values, so that no insertion comes after a reference inside a value has been noted.
  type.clear(value);
  const auto key = type.key().make();
  std::vector<const ContentValue*> known;
  for (const ContentValue& entry : from.entries) {
    if (!readKey(type.key(), key.get(), entry)) continue;
    type.insert(value, key.get());
    // An insertion that leaves the count as it was has met an old key. With "a", "b", "a" the
    // third finds two keys in the map and two entries known, and is passed over.
    if (type.count(value) == known.size()) {
      fault(entry, fmt::format("\"{}\" stands here twice", entry.name));
    } else {
      known.push_back(&entry);
    }
  }
  for (const ContentValue* entry : known) {
    // These keys were readable in the first pass, so the answer needs no look. Inserting one again
    // gives back the place of its value.
    readKey(type.key(), key.get(), *entry);
    read(type.element(), type.insert(value, key.get()), *entry);
  }
}

bool ContentReader::readKey(const Type& type, void* key, const ContentValue& from) {
  if (type.kind == Kind::Text) {
    *static_cast<std::string*>(key) = from.name;
    return true;
  }
  // Members of enumerations and numbers; one enumeration serves them all.
  static const Enumeration kNumbers("number", "");
  const Enumeration& known = type.kind == Kind::Enumeration ? *type.enumeration : kNumbers;
  const auto number = known.find(from.name);
  // A number too big for the key's type is refused, as cutting it down could make it another key.
  if (number && fits(type, *number)) {
    store(type, key, *number);
    return true;
  }
  fault(from, fmt::format("\"{}\" is no {}", from.name, type.name));
  return false;
}

// Whoever reads the record passes the second one over: it would clear lists whose references are still to be set.
void ContentReader::checkNames(const ContentValue& from) {
  // Each member is compared with those before it, so of "a", "b", "a" only the third is at fault.
  for (auto member = from.entries.begin(); member != from.entries.end(); ++member) {
    const auto isTwin = [&](const ContentValue& other) { return other.name == member->name; };
    if (std::any_of(from.entries.begin(), member, isTwin))
      fault(*member, fmt::format("\"{}\" stands here twice", member->name));
  }
}

void ContentReader::readFields(const ClassInfo& info, void* owner, const ContentValue& from) {
  checkNames(from);
  for (const ContentValue& member : from.entries) {
    // Lookup by name gives one entry for a name that stands twice; comparing addresses lets that
    // one through and skips its twin.
    if (from.member(member.name) != &member) continue;
    const Field* field = info.field(member.name);
    if (field) {
      read(field->type(), field->in(owner), member);
    } else {
      fault(member, fmt::format("{} has no field \"{}\"", info.name(), member.name));
    }
  }
}

void ContentReader::refer(const Type& type, void* reference, std::string name, const ContentValue& at,
                          Missing missing) {
  // An empty name asks for nothing: no fault follows, and the reference stays as it is.
  if (!name.empty())
    namings_.push_back({&type, reference, std::move(name), {.line = at.line, .name = at.name}, holder_, missing});
}

void ContentReader::setReferences(const std::vector<Object*>& roots) {
  // The notes are taken out of the reader first, so each is resolved once and a second call finds
  // only new ones.
  for (const Naming& naming : std::exchange(namings_, {})) {
    // The order matters: a near object hides a stored one of the same name, and stored files are
    // looked at only when nothing near fits.
    if (pointNear(naming, roots) || pointAtStored(*naming.type, naming.reference, naming.name)) continue;
    if (naming.missing == Missing::IsFine) continue;
    fault(naming.at,
          fmt::format("there is no {} \"{}\"", readableTypeName(naming.type->targetType->name()), naming.name));
  }
}

// Of several things of one name the nearest is meant.
bool ContentReader::pointNear(const Naming& naming, const std::vector<Object*>& roots) {
  const auto isBelow = [&](Object* tree) { return pointBelow(*naming.type, naming.reference, *tree, naming.name); };
  // Begins at the holder and widens by one parent at a time, searching the whole tree below each.
  // A reference inside one chest thus finds that chest's "Lid" before a neighbour's. Without a
  // holder only the roots are left.
  for (Object* above = naming.holder; above; above = above->parent()) {
    if (isBelow(above)) return true;
  }
  return std::any_of(roots.begin(), roots.end(), isBelow);
}

bool ContentReader::pointAtStored(const Type& type, void* reference, std::string_view path) {
  const auto finder = finders().find(*type.targetType);
  // What a finder answers with is final, even if it doesn't fit. Only when it finds nothing is the
  // name tried as a path.
  if (finder != finders().end()) {
    if (Referable* found = finder->second(std::string(path))) return type.setTarget(reference, found);
  }
  for (Referable* stored : storedAt(path)) {
    auto* object = dynamic_cast<Object*>(stored);
    // A stored object can also stand for one of its components, so a reference to a component may
    // name a whole template.
    if (object ? pointAt(type, reference, *object) : type.setTarget(reference, stored)) return true;
  }
  return false;
}
