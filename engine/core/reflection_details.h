/*
 * Turns what the compiler knows about types into tables that can be read at run time. typeOf gives
 * each value type one Type, whose general part it fills itself and whose kind is filled by the
 * matching TypeMaker; classOf gives each class one ClassInfo, filled by a ClassDescription that
 * the class's own describe functions call back. Fields and elements refer to other types by the
 * address of typeOf, not by its result, so a record that holds a list of itself does not enter its
 * own unfinished static.
 */
#pragma once

// How classes and types describe themselves; included by reflection.h alone.

#include <array>
#include <functional>

#include "engine/core/type_name.h"

// The parts of the engine's plain values, which know nothing of classes and fields themselves.
#define FIELDS_OF(Name, ...)                                   \
  template <class Described>                                   \
  void describeFieldsOf(Described& description, const Name*) { \
    using Self = Name;                                         \
    FOR_EACH(DESCRIBE_FIELD, __VA_ARGS__)                      \
  }
// Each line makes an overload of describeFieldsOf that is chosen by the type of its second
// argument alone; that pointer is null and must not be read. An overload written after Description
// is found only if it stands in the namespace of its type.
FIELDS_OF(Vector2, x, y)
FIELDS_OF(Vector3, x, y, z)
FIELDS_OF(Rotation, x, y, z, w)
FIELDS_OF(Colour, r, g, b, a)
FIELDS_OF(GridPoint, x, y)

// Reaches the descriptions of a class, private ones too.
struct Description {
  // Each of the four parts is optional, and the test runs with the access rights of Description. A
  // class whose describe functions are private must make it a friend, or they are passed over
  // without an error.
  template <class T, class Described>
  static void describe(Described& description) {
    if constexpr (requires { T::describeFields(description); }) T::describeFields(description);
    if constexpr (requires { T::describeRequired(description); }) T::describeRequired(description);
    if constexpr (requires { T::describeOperations(description); }) T::describeOperations(description);
    if constexpr (requires { describeFieldsOf(description, static_cast<const T*>(nullptr)); })
      describeFieldsOf(description, static_cast<const T*>(nullptr));
  }
};

// What an argument holds; nothing, 0 or "" where it holds something else.
double numberFrom(const Argument& argument);
const std::string& textFrom(const Argument& argument);
Referable* referenceFrom(const Argument& argument);

// Lives only while its constructor runs: the describe functions of T receive it and call field,
// require and operation, which write into the ClassInfo.
template <class T>
class ClassDescription {
 public:
  using Class = T;

  explicit ClassDescription(ClassInfo& info) : info_(info) {
    if constexpr (requires { typename T::IsComponent; }) {
      // An abstract component gets no maker, yet its frame hooks are still recorded below. The
      // maker returns a bare new object, which the caller has to own.
      if constexpr (!std::is_abstract_v<T>) info.createComponent_ = [] { return static_cast<Component*>(new T); };
      info.frameHooks_ = frameHooks();
    } else if constexpr (std::is_base_of_v<Referable, T> && !std::is_abstract_v<T>) {
      info.createAsset_ = []() -> Referable* { return new T; };
    }
    Description::describe<T>(*this);
  }

  // A class without a list of its own inherits that of its base: its members belong to the base, which has them
  // already.
  template <class Value, class Owner>
  void field(const char* name, Value Owner::*member) {
    // The type of &Self::member names the class that declares the member, not the one it was
    // reached through. When T inherits the list of its base, Owner is that base, differs from T,
    // and nothing is added twice.
    if constexpr (std::is_same_v<Owner, T>) {
      // A pointer to a member is its distance from the start of the class.
      info_.addField(name, std::bit_cast<std::ptrdiff_t>(member), &typeOf<Value>);
    }
  }

  // Only the type of the pointer matters here: it tells which class owns the field, so that an
  // inherited list adds nothing.
  template <class Value, class Owner>
  void require(const char* name, Value Owner::*) {
    if constexpr (std::is_same_v<Owner, T>) info_.requireField(name);
  }

  template <class Result, class Owner>
  void operation(const char* name, Result (Owner::*member)()) {
    // The exact member type is lost in Operation::Member and restored in call, which is why call
    // is instantiated with the same Result. The two flags say that it takes no argument and hence
    // no reference.
    if constexpr (std::is_same_v<Owner, T>)
      info_.addOperation({name, false, false, std::bit_cast<Operation::Member>(member), &call<Result>});
  }

  template <class Result, class Owner, class Passed>
  void operation(const char* name, Result (Owner::*member)(Passed)) {
    if constexpr (std::is_same_v<Owner, T>) {
      // A parameter counts as a reference if it is a pointer or if its type, without const and &,
      // has a nested Target; fromArgument makes the same distinction.
      constexpr bool kIsReference = std::is_pointer_v<Passed> || requires {
        typename std::remove_cvref_t<Passed>::Target;
      };
      info_.addOperation(
          {name, true, kIsReference, std::bit_cast<Operation::Member>(member), &callWith<Result, Passed>});
    }
  }

 private:
  // While nobody overrides a hook, &T::onFrame still has the type of a member of Component. An
  // override in T or in a class between them changes that type and sets the bit: a class that
  // overrides only onFrame yields 1 << kFrameHook. FrameLists::join asks for these hooks before it
  // lists a component.
  static int frameHooks() {
    int hooks = 0;
    // A hook that is out of reach here was declared by a class of the game, so it is one of its own.
    if constexpr (!requires { requires std::is_same_v<decltype(&T::onPhysicsStep), void (Component::*)()>; })
      hooks |= 1 << kPhysicsStepHook;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::onFrame), void (Component::*)()>; })
      hooks |= 1 << kFrameHook;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::onLateFrame), void (Component::*)()>; })
      hooks |= 1 << kLateFrameHook;
    // The signature must match the declaration in Component exactly, here with its Collider&; with
    // any other type the comparison fails and every class would seem to have the hook.
    if constexpr (!requires { requires std::is_same_v<decltype(&T::onAreaStay), void (Component::*)(Collider&)>; })
      hooks |= 1 << kAreaStayHook;
    return hooks;
  }

  // The owner must have been turned into void* from a T*, since the cast back makes no adjustment
  // for a base class. The unused argument gives this the same signature as callWith, so both fit
  // in one Operation.
  template <class Result>
  static void call(void* owner, Operation::Member member, const Argument&) {
    run<Result>(*static_cast<T*>(owner), std::bit_cast<Result (T::*)()>(member));
  }

  // The argument is converted to the bare type and passed on as a temporary, so an operation can
  // take a value or a const reference; a non-const reference does not compile.
  template <class Result, class Passed>
  static void callWith(void* owner, Operation::Member member, const Argument& argument) {
    run<Result>(*static_cast<T*>(owner), std::bit_cast<Result (T::*)(Passed)>(member),
                fromArgument<std::remove_cvref_t<Passed>>(argument));
  }

  // An operation that is a routine is started on its component.
  template <class Result, class Member, class... Args>
  static void run(T& owner, Member member, Args&&... args) {
    // Void and plain results have no IsRoutine and take the other branch, where the result is
    // dropped. T needs a start function only if one of its operations returns a routine.
    if constexpr (requires { typename Result::IsRoutine; }) {
      owner.start((owner.*member)(std::forward<Args>(args)...));
    } else {
      (owner.*member)(std::forward<Args>(args)...);
    }
  }

  // A component may be meant by its object.
  template <class Wanted>
  static Wanted* referred(Referable* value) {
    // The value itself comes first and a component of its object second. Null fails both casts and
    // gives null.
    if (auto* found = dynamic_cast<Wanted*>(value)) return found;
    const auto* object = dynamic_cast<const Object*>(value);
    return object ? object->template find<std::remove_const_t<Wanted>>() : nullptr;
  }

  // The order of the cases matters: what is left at the end is taken for a number, so references,
  // text and enumerations must be sorted out before.
  template <class Wanted>
  static Wanted fromArgument(const Argument& argument) {
    if constexpr (std::is_pointer_v<Wanted>) {
      return referred<std::remove_pointer_t<Wanted>>(referenceFrom(argument));
    } else if constexpr (requires { typename Wanted::Target; }) {
      return referred<typename Wanted::Target>(referenceFrom(argument));
    } else if constexpr (std::is_constructible_v<Wanted, std::string>) {
      return Wanted(textFrom(argument));
    } else if constexpr (Enumerated<Wanted>) {
      const std::string& text = textFrom(argument);
      // Text wins over the number: an unknown name gives Wanted(), the value 0, and only an
      // argument without text is read by number.
      return text.empty() ? static_cast<Wanted>(numberFrom(argument)) : parseEnum<Wanted>(text).value_or(Wanted());
    } else {
      // A fraction is cut off for whole numbers, so 2.7 arrives as 2, while a bool is true for
      // everything but 0.
      return static_cast<Wanted>(numberFrom(argument));
    }
  }

  ClassInfo& info_;
};

template <class T>
const ClassInfo& classOf() {
  // Made on the first call and kept until the program ends, so its address can be stored.
  // Constructing the description is all the work there is.
  static const ClassInfo info(typeid(T), [](ClassInfo& made) { ClassDescription<T> description(made); });
  return info;
}

// One specialisation for each family of types. An engine type of another kind adds its own.
template <class T>
struct TypeMaker {
  // The fallback for types without a specialisation. The name needs the ClassInfo at once, so
  // typeOf<T> makes classOf<T>; the way back is only a stored address.
  static void describe(Type& type) {
    static_assert(!std::is_pointer_v<T>, "a field that points at something is a Ref");
    type.kind = Kind::Record;
    type.record = &classOf<T>;
    type.name = classOf<T>().shortName();
  }
};

template <>
struct TypeMaker<bool> {
  static void describe(Type& type) {
    type.kind = Kind::Flag;
    type.name = "boolean";
  }
};

template <class T>
requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) struct TypeMaker<T> {
  static void describe(Type& type) {
    type.kind = Kind::Integer;
    type.isSigned = std::is_signed_v<T>;
    constexpr const char* kSigned[] = {"byte", "short", "int", "long"};
    constexpr const char* kUnsigned[] = {"unsignedByte", "unsignedShort", "unsignedInt", "unsignedLong"};
    // Turns the size into an index: 1, 2, 4 and 8 bytes give 0, 1, 2 and 3. The name thus follows
    // the width and not the C++ spelling, so a four-byte long is an "int".
    constexpr int kPlace = std::countr_zero(sizeof(T));
    type.name = type.isSigned ? kSigned[kPlace] : kUnsigned[kPlace];
  }
};

template <class T>
requires std::is_floating_point_v<T>
struct TypeMaker<T> {
  static void describe(Type& type) {
    type.kind = Kind::Float;
    type.name = sizeof(T) == sizeof(float) ? "float" : "double";
  }
};

template <>
struct TypeMaker<std::string> {
  static void describe(Type& type) {
    type.kind = Kind::Text;
    type.name = "string";
  }
};

template <class T>
requires std::is_enum_v<T>
struct TypeMaker<T> {
  static void describe(Type& type) {
    static_assert(Enumerated<T>, "write the enumeration with ENUM, so that its members have names");
    type.kind = Kind::Enumeration;
    // Set first, since the name is read through it.
    type.enumeration = &enumerationOf(T());
    type.name = type.enumeration->name();
  }
};

template <class T>
struct TypeMaker<std::vector<T>> {
  static_assert(!std::is_same_v<T, bool>, "a list of flags is a std::vector<char>, whose entries have addresses");
  using List = std::vector<T>;

  static void describe(Type& type) {
    type.kind = Kind::List;
    type.element = &typeOf<T>;
    type.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
    // The place is not checked and must be below count.
    type.at = [](void* list, std::size_t place) -> void* { return &(*static_cast<List*>(list))[place]; };
    type.clear = [](void* list) { static_cast<List*>(list)->clear(); };
    // Growing may move the whole list, so pointers from earlier calls of at or append do not
    // outlast this one.
    type.append = [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); };
  }
};

// Behaves as a list of at most one entry: count is 0 or 1, at ignores the place and needs a value
// to be there, and append replaces a value instead of adding a second.
template <class T>
struct TypeMaker<std::optional<T>> {
  using Value = std::optional<T>;

  static void describe(Type& type) {
    type.kind = Kind::Optional;
    type.element = &typeOf<T>;
    type.count = [](const void* value) -> std::size_t { return static_cast<const Value*>(value)->has_value(); };
    type.at = [](void* value, std::size_t) -> void* { return &**static_cast<Value*>(value); };
    type.clear = [](void* value) { static_cast<Value*>(value)->reset(); };
    type.append = [](void* value) -> void* { return &static_cast<Value*>(value)->emplace(); };
  }
};

template <class K, class V>
struct TypeMaker<Dictionary<K, V>> {
  using Map = Dictionary<K, V>;

  static void describe(Type& type) {
    type.kind = Kind::Map;
    type.key = &typeOf<K>;
    type.element = &typeOf<V>;
    type.count = [](const void* map) { return static_cast<const Map*>(map)->size(); };
    type.at = [](void* map, std::size_t place) -> void* { return &static_cast<Map*>(map)->entry(place).second; };
    type.keyAt = [](const void* map, std::size_t place) -> const void* {
      return &static_cast<const Map*>(map)->entry(place).first;
    };
    type.clear = [](void* map) { static_cast<Map*>(map)->clear(); };
    // Takes the place of append, since an entry cannot be made without its key. The key must point
    // to a K.
    type.insert = [](void* map, const void* key) -> void* {
      return &(*static_cast<Map*>(map))[*static_cast<const K*>(key)];
    };
  }
};

template <class T>
struct TypeMaker<Ref<T>> {
  static void describe(Type& type) {
    type.kind = Kind::Reference;
    type.targetType = &typeid(T);
    type.target = [](const void* reference) -> Referable* {
      return dynamic_cast<Referable*>(static_cast<const Ref<T>*>(reference)->get());
    };
    // A target of the wrong class empties the reference and returns false; a null target empties
    // it too but returns true, since that was asked for.
    type.setTarget = [](void* reference, Referable* target) {
      T* wanted = dynamic_cast<T*>(target);
      *static_cast<Ref<T>*>(reference) = wanted;
      return wanted || !target;
    };
  }
};

// The functions for copying, making and destroying are set only where T allows them. What create
// returns starts out value-initialised, so an int is 0, and must go back to destroy of the same
// type.
template <class T>
const Type& typeOf() {
  static const Type type = [] {
    Type made;
    made.size = sizeof(T);
    if constexpr (std::is_copy_assignable_v<T>)
      made.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (std::is_default_constructible_v<T>) {
      made.create = []() -> void* { return new T(); };
      made.destroy = [](void* value) { delete static_cast<T*>(value); };
    }
    TypeMaker<T>::describe(made);
    return made;
  }();
  return type;
}

// The commonest types are compiled once, in the source file.
#define COMMON_TYPES(prefix)                                      \
  prefix template const Type& typeOf<bool>();                     \
  prefix template const Type& typeOf<int>();                      \
  prefix template const Type& typeOf<std::int64_t>();             \
  prefix template const Type& typeOf<float>();                    \
  prefix template const Type& typeOf<double>();                   \
  prefix template const Type& typeOf<std::string>();              \
  prefix template const Type& typeOf<Vector3>();                  \
  prefix template const Type& typeOf<Ref<Object>>();              \
  prefix template const Type& typeOf<std::vector<int>>();         \
  prefix template const Type& typeOf<std::vector<float>>();       \
  prefix template const Type& typeOf<std::vector<std::string>>(); \
  prefix template const Type& typeOf<std::vector<Ref<Object>>>();
// With extern, files that include this make no instantiations of their own; the source file must
// expand the same list without it, or the program does not link.
COMMON_TYPES(extern)
