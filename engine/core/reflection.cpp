/*
 * Gathers the registered classes and answers questions about them by name, type and base. Static
 * RegisteredClass objects first link themselves into a list; the first lookup then builds the
 * sorted list of all() and the tables of Classes from it, once, so a class registered later is not
 * found. Inherited fields and operations come from following base(), which itself needs those
 * tables. What is costly to work out, such as full field lists and cast distances, is kept after
 * the first question.
 */
#include "engine/core/reflection.h"

#include <cxxabi.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <unordered_map>

#include "engine/core/log.h"

namespace {

// Ready before any constructor runs, because static objects in other source files add to it in no
// fixed order.
constinit RegisteredClass* firstRegistered = nullptr;

// Every registered class, found by its type, its full name and the last part of its name.
struct Classes {
  Classes() {
    for (const ClassInfo* info : ClassInfo::all()) {
      byType[info->type()] = info;
      byName[info->name()].push_back(info);
      if (info->shortName() != info->name()) byName[info->shortName()].push_back(info);
    }
  }

  std::unordered_map<std::type_index, const ClassInfo*> byType;
  // The keys are views into the names held by the ClassInfos, so those have to stay alive and keep
  // their names.
  std::unordered_map<std::string_view, std::vector<const ClassInfo*>> byName;
};

const Classes& classes() {
  static const Classes known;
  return known;
}

// The compiler keeps the bases of a class beside its type; the first one is at the start of the class.
const std::type_info* firstBase(const std::type_info& type) {
  // The first kind describes a class with a single public, non-virtual base, the second any other
  // class with bases. A class without bases is neither and gives none.
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) return single->__base_type;
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
    return several->__base_info[0].__base_type;
  return nullptr;
}

// Asks each type once, since a record may hold a list of its own kind.
bool findsReference(const Type& type, std::set<const Type*>& asked) {
  // A type met before is either answered already or still being asked further up. Answering no
  // loses nothing, since a yes would have ended the search.
  if (!asked.insert(&type).second) return false;
  switch (type.kind) {
    case Kind::Reference:
      return true;
    case Kind::List:
    case Kind::Optional:
    case Kind::Map:
      // For a map this covers the values only; its keys are not asked.
      return findsReference(type.element(), asked);
    case Kind::Record:
      return std::ranges::any_of(type.record().fields(),
                                 [&](const Field& field) { return findsReference(field.type(), asked); });
    default:
      return false;
  }
}

}  // namespace

// Keeps only the function. It is not called until all() runs, so registering builds no ClassInfo.
RegisteredClass::RegisteredClass(const ClassInfo& (*info)()) : info_(info), next_(firstRegistered) {
  firstRegistered = this;
}

ClassInfo::ClassInfo(const std::type_info& type, void (*describe)(ClassInfo& info))
    : name_(readableTypeName(type.name())), type_(&type) {
  describe(*this);
}

ClassInfo::~ClassInfo() = default;

void ClassInfo::addField(std::string_view name, std::ptrdiff_t offset, const Type& (*type)()) {
  // A private member is known without its underscore.
  if (name.ends_with('_')) name.remove_suffix(1);
  fields_.push_back({std::string(name), static_cast<std::size_t>(offset), type});
}

void ClassInfo::requireField(std::string_view name) {
  // Marks only fields added before, and only the class's own. It has to happen before fields() is
  // first called, which copies them with their marks.
  for (Field& field : fields_) field.isRequired |= field.name == name;
}

void ClassInfo::addOperation(Operation operation) {
  operations_.push_back(std::move(operation));
}

const std::vector<const ClassInfo*>& ClassInfo::all() {
  static const std::vector<const ClassInfo*> registered = [] {
    std::vector<const ClassInfo*> found;
    for (const RegisteredClass* entry = firstRegistered; entry; entry = entry->next_) found.push_back(&entry->info_());
    // Makes the order independent of the order of registration, and brings equal entries together,
    // as std::unique drops only neighbours.
    std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->name() < b->name(); });
    found.erase(std::unique(found.begin(), found.end()), found.end());  // registered twice
    return found;
  }();
  return registered;
}

const ClassInfo* ClassInfo::find(std::string_view name) {
  const auto& byName = classes().byName;
  const auto found = byName.find(name);
  if (found == byName.end()) return nullptr;
  // A full name wins over a last part: with Chest and a::Chest known, "Chest" gives the former
  // without an error. With a::Chest and b::Chest it logs one and gives a::Chest, the first in the
  // sorted order.
  const auto exact = std::ranges::find(found->second, name, &ClassInfo::name);
  if (exact != found->second.end()) return *exact;
  if (found->second.size() > 1)
    logError("several classes are called {}: {} and {}", name, found->second[0]->name(), found->second[1]->name());
  return found->second.front();
}

const ClassInfo* ClassInfo::find(const std::type_info& type) {
  const auto& byType = classes().byType;
  const auto found = byType.find(type);
  return found == byType.end() ? nullptr : found->second;
}

const ClassInfo& ClassInfo::of(const std::type_info& type) {
  if (const ClassInfo* info = find(type)) return *info;
  const std::string name = readableTypeName(type.name());
  throw std::logic_error("the class " + name + " is not known: its source file lacks REGISTER(" + name + ")");
}

int ClassInfo::learn(Question& question, Component* component) const {
  static std::size_t questions = 0;
  // Numbers start at 1, as 0 means that the question has none yet. They are shared by all classes,
  // so a class first asked question 5 grows its table to 6 places and leaves the other new ones as
  // not asked.
  if (question.number == 0) question.number = ++questions;
  if (distances_.size() <= question.number) distances_.resize(question.number + 1, kNotAsked);
  // The distance holds for every component of this class, so the given one must be exactly of this
  // class and not of a subclass. It can be 0, which is why "none" has a value of its own.
  const auto* part = static_cast<const std::byte*>(question.cast(component));
  return distances_[question.number] =
             part ? static_cast<int>(part - reinterpret_cast<std::byte*>(component)) : kIsNone;
}

std::string_view ClassInfo::shortName() const {
  const std::string_view name = name_;
  // Looks for the colons only before the template arguments: "a::Box<b::Key>" gives "Box<b::Key>",
  // not "Key>".
  const auto colon = name.substr(0, name.find('<')).rfind("::");
  return colon == std::string_view::npos ? name : name.substr(colon + 2);
}

const ClassInfo* ClassInfo::base() const {
  // The first that is known: one without fields or operations of its own need not be registered.
  for (const std::type_info* type = firstBase(*type_); type; type = firstBase(*type)) {
    if (const ClassInfo* known = find(*type)) return known;
  }
  return nullptr;
}

// A class counts as itself. Only the chain of first bases is followed, so a second base is never
// found here, unlike with answer(), which uses a real cast.
bool ClassInfo::isA(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->base()) {
    if (info == &other) return true;
  }
  return false;
}

const std::vector<Field>& ClassInfo::fields() const {
  if (hasAllFields_) return allFields_;
  hasAllFields_ = true;
  // The base's offsets hold here unchanged, because the first base lies at the start of the class.
  // Fields added after this first call would not show up.
  if (const ClassInfo* parent = base()) allFields_ = parent->fields();
  allFields_.insert(allFields_.end(), fields_.begin(), fields_.end());
  return allFields_;
}

const Field* ClassInfo::field(std::string_view name) const {
  const auto& known = fields();
  // A field of a derived class hides one of its base.
  const auto found = std::find_if(known.rbegin(), known.rend(), [&](const Field& field) { return field.name == name; });
  return found == known.rend() ? nullptr : &*found;
}

const Operation* ClassInfo::operation(std::string_view name) const {
  // Starts at the class itself, so its operation hides one of the same name in a base. Within a
  // class the first one added wins.
  for (const ClassInfo* info = this; info; info = info->base()) {
    for (const Operation& operation : info->operations_) {
      if (operation.name == name) return &operation;
    }
  }
  return nullptr;
}

bool Type::holdsReferences() const {
  // A "no" is kept as well: the optional is empty only until the first call.
  if (!holdsReferences_) {
    std::set<const Type*> asked;
    holdsReferences_ = findsReference(*this, asked);
  }
  return *holdsReferences_;
}

double numberFrom(const Argument& argument) {
  return std::visit(
      [](const auto& value) -> double {
        // A flag counts as 1 or 0. Text, a reference and an empty argument give 0; text is not
        // parsed, so "3" gives 0 too.
        if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>) return value;
        return 0;
      },
      argument);
}

const std::string& textFrom(const Argument& argument) {
  // Static, so that the returned reference stays valid when there is no text. Otherwise it points
  // into the argument and lasts only as long as that does.
  static const std::string none;
  const auto* text = std::get_if<std::string>(&argument);
  return text ? *text : none;
}

Referable* referenceFrom(const Argument& argument) {
  const auto* reference = std::get_if<Referable*>(&argument);
  return reference ? *reference : nullptr;
}

COMMON_TYPES()
