#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The members of one enumeration with their texts: stored keys, scene names and protocol are made of them.
class Enumeration {
 public:
  struct Member {
    std::string text;
    std::int64_t value;
  };

  // `members` is the list as it stands in the source: "None, Home = 4, Cave2 AS(\"Cave 2.0\")".
  Enumeration(std::string_view name, std::string_view members);

  const std::string& name() const { return name_; }
  const std::vector<Member>& members() const;
  // The first number behind all members.
  std::int64_t nextFree() const;

  // The text of a value; its number where no member has it.
  std::string text(std::int64_t value) const;

  // Ignores case and surrounding blanks, and takes a number as it is. None for anything else.
  std::optional<std::int64_t> find(std::string_view text) const;

  // Members that stand in no source. They are asked for when one is wanted that the source doesn't have.
  class Further {
   public:
    virtual ~Further() = default;
    virtual const std::vector<Member>& after(const std::vector<Member>& ofTheSource) = 0;  // all of them
  };
  void extend(Further& further) const { further_ = &further; }

 private:
  template <class Fits>
  const Member* search(Fits fits) const;

  std::string name_;
  std::vector<Member> members_;
  mutable Further* further_ = nullptr;
};

// ENUM(DayStages, Morning, Day = 4, Evening) is an `enum class DayStages : int` whose members know their names.
// A member whose stored text is no identifier carries it behind: `Cave2 AS("Cave 2.0")`.
#define ENUM(Name, ...)                                        \
  enum class Name : int { __VA_ARGS__ };                       \
  inline const Enumeration& enumerationOf(Name) {              \
    static const Enumeration enumeration(#Name, #__VA_ARGS__); \
    return enumeration;                                        \
  }

// The same inside a class.
#define MEMBER_ENUM(Name, ...)                                 \
  enum class Name : int { __VA_ARGS__ };                       \
  friend const Enumeration& enumerationOf(Name) {              \
    static const Enumeration enumeration(#Name, #__VA_ARGS__); \
    return enumeration;                                        \
  }

#define AS(text)

template <class E>
concept Enumerated = requires(E value) {
  enumerationOf(value);
};

template <Enumerated E>
std::string textOf(E value) {
  return enumerationOf(value).text(static_cast<std::int64_t>(value));
}

template <Enumerated E>
std::optional<E> parseEnum(std::string_view text) {
  const auto value = enumerationOf(E()).find(text);
  if (!value) return std::nullopt;
  return static_cast<E>(*value);
}

// Every member in the order of its declaration.
template <Enumerated E>
std::vector<E> membersOf() {
  std::vector<E> values;
  for (const auto& member : enumerationOf(E()).members()) values.push_back(static_cast<E>(member.value));
  return values;
}
