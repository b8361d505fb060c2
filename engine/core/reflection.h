#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/enumeration.h"
#include "engine/core/for_each.h"
#include "engine/core/object.h"

// What the engine knows of the game's classes: their fields, operations and bases. A class names them once,
//
//   class LockedChest : public Component {
//    public:
//     void Pick();
//     float pickSeconds = 3;
//     FIELDS(pickSeconds)
//     OPERATIONS(Pick)
//   };
//
// and its source file says REGISTER(LockedChest). Content, records as JSON and XML, copies of templates and calls by
// name all work from that.

class ClassInfo;
class Collider;

enum class Kind {
  Flag,
  Integer,  // of `size` bytes
  Float,    // of `size` bytes
  Text,
  Enumeration,  // stored as a 32-bit integer
  Record,       // a class with fields
  List,
  Map,
  Optional,   // a value that may be absent
  Reference,  // a weak reference to an object, a component or an asset
};

// Everything there is to do with a value whose type is only known while the game runs.
struct Type {
  Kind kind = Kind::Integer;
  std::string name;  // as a record writes an entry of that type: "int", "string", "BuildingItem"
  std::size_t size = 0;
  bool isSigned = true;

  const Type& (*element)() = nullptr;  // of a list, an optional, and the values of a map
  const Type& (*key)() = nullptr;
  const ClassInfo& (*record)() = nullptr;
  const Enumeration* enumeration = nullptr;

  void (*copy)(void* to, const void* from) = nullptr;
  void* (*create)() = nullptr;
  void (*destroy)(void* value) = nullptr;
  std::shared_ptr<void> make() const { return {create(), destroy}; }

  // Lists, maps and optionals. An optional is a list of one entry or none; a map is read by place too.
  std::size_t (*count)(const void* container) = nullptr;
  void* (*at)(void* container, std::size_t place) = nullptr;
  const void* (*keyAt)(const void* container, std::size_t place) = nullptr;
  void (*clear)(void* container) = nullptr;
  void* (*append)(void* container) = nullptr;                   // lists and optionals; none when a fixed list is full
  void* (*insert)(void* container, const void* key) = nullptr;  // maps

  // References. `setTarget` answers whether the target is of the right type; none always is.
  Referable* (*target)(const void* reference) = nullptr;
  bool (*setTarget)(void* reference, Referable* target) = nullptr;
  const std::type_info* targetType = nullptr;

  bool holdsReferences() const;  // itself or anything in it

 private:
  mutable std::optional<bool> holdsReferences_;
};

template <class T>
const Type& typeOf();

struct Field {
  std::string name;
  std::size_t offset;
  const Type& (*type)();
  bool isRequired = false;  // a saved record without it is damaged

  void* in(void* owner) const { return static_cast<std::byte*>(owner) + offset; }
  const void* in(const void* owner) const { return static_cast<const std::byte*>(owner) + offset; }
};

struct Operation {
  using Member = std::array<std::ptrdiff_t, 2>;  // a pointer to a member function, of any class and signature

  std::string name;
  bool takesArgument;
  bool takesReference;  // to an object, a component or an asset
  Member member;
  void (*run)(void* owner, Member member, const Argument& argument);

  void call(void* owner, const Argument& argument) const { run(owner, member, argument); }
};

// The hooks that are called in every frame, and the one that two things call as long as they touch.
enum FrameHook { kPhysicsStepHook, kFrameHook, kLateFrameHook, kFrameHooks, kAreaStayHook = kFrameHooks };

class ClassInfo {
 public:
  ClassInfo(const std::type_info& type, void (*describe)(ClassInfo& info));
  ClassInfo(const ClassInfo&) = delete;
  ~ClassInfo();

  const std::string& name() const { return name_; }  // with its namespaces
  std::string_view shortName() const;
  const ClassInfo* base() const;  // none for Component, Asset and plain records
  bool isA(const ClassInfo& other) const;
  const std::type_info& type() const { return *type_; }

  const std::vector<Operation>& ownOperations() const { return operations_; }
  // Those of the bases first, in the order of declaration.
  const std::vector<Field>& fields() const;
  const Field* field(std::string_view name) const;
  const Operation* operation(std::string_view name) const;

  bool isAbstract() const { return !createComponent_ && !createAsset_; }
  Component* createComponent() const { return createComponent_ ? createComponent_() : nullptr; }
  Referable* createAsset() const { return createAsset_ ? createAsset_() : nullptr; }
  // Whether the class has that hook of its own. The others cost nothing.
  bool has(FrameHook hook) const { return frameHooks_ & 1 << hook; }

  // "Is this a T?", asked of components of this class. Each question gets a number when it is first asked.
  struct Question {
    const void* (*cast)(Component* component);
    std::size_t number = 0;
  };
  void* answer(Question& question, Component* component) const {
    const bool isKnown = question.number < distances_.size() && distances_[question.number] != kNotAsked;
    const int distance = isKnown ? distances_[question.number] : learn(question, component);
    return distance == kIsNone ? nullptr : reinterpret_cast<std::byte*>(component) + distance;
  }

  // By full name, or by the last part of it where only one class ends so. Logs an error when several do.
  static const ClassInfo* find(std::string_view name);
  static const ClassInfo* find(const std::type_info& type);
  // Throws when the class was never registered.
  static const ClassInfo& of(const std::type_info& type);
  static const std::vector<const ClassInfo*>& all();

 private:
  template <class T>
  friend class ClassDescription;

  static constexpr int kNotAsked = INT32_MIN;
  static constexpr int kIsNone = INT32_MIN + 1;
  int learn(Question& question, Component* component) const;

  // These stand in the source file, or each class of the game would compile them anew.
  void addField(std::string_view name, std::ptrdiff_t offset, const Type& (*type)());
  void requireField(std::string_view name);
  void addOperation(Operation operation);

  std::string name_;
  const std::type_info* type_ = nullptr;
  std::vector<Field> fields_;
  std::vector<Operation> operations_;
  Component* (*createComponent_)() = nullptr;
  Referable* (*createAsset_)() = nullptr;
  int frameHooks_ = 0;
  mutable std::vector<Field> allFields_;
  mutable bool hasAllFields_ = false;
  mutable std::vector<int> distances_;  // for each question: from the component to its part of that type
};

template <class T>
const ClassInfo& classOf();

#define FIELDS(...)                                    \
  template <class Described>                           \
  static void describeFields(Described& description) { \
    using Self = typename Described::Class;            \
    (void)sizeof(Self);                                \
    FOR_EACH(DESCRIBE_FIELD, __VA_ARGS__)              \
  }                                                    \
  friend struct Description;
#define DESCRIBE_FIELD(member) description.field(#member, &Self::member);

// Those of its own fields that a saved record can't do without. Any other may be missing, as in the records of an older
// version, and then keeps its default.
#define REQUIRED(...)                                    \
  template <class Described>                             \
  static void describeRequired(Described& description) { \
    using Self = typename Described::Class;              \
    FOR_EACH(DESCRIBE_REQUIRED, __VA_ARGS__)             \
  }                                                      \
  friend struct Description;
#define DESCRIBE_REQUIRED(member) description.require(#member, &Self::member);

#define OPERATIONS(...)                                    \
  template <class Described>                               \
  static void describeOperations(Described& description) { \
    using Self = typename Described::Class;                \
    (void)sizeof(Self);                                    \
    FOR_EACH(DESCRIBE_OPERATION, __VA_ARGS__)              \
  }                                                        \
  friend struct Description;
#define DESCRIBE_OPERATION(member) description.operation(#member, &Self::member);

// Makes a class known by name. Stands once, in the class's source file, with the namespaces in the name.
#define REGISTER(...) REGISTER_AS(__COUNTER__, __VA_ARGS__)
#define REGISTER_AS(number, ...) REGISTER_NUMBERED(number, __VA_ARGS__)
#define REGISTER_NUMBERED(number, ...) \
  [[maybe_unused]] static const ::RegisteredClass registeredClass##number(&::classOf<__VA_ARGS__>);

class RegisteredClass {
 public:
  explicit RegisteredClass(const ClassInfo& (*info)());

 private:
  friend class ClassInfo;
  const ClassInfo& (*info_)();
  RegisteredClass* next_;
};

#include "engine/core/reflection_details.h"
