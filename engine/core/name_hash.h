#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A name as a 32-bit number, the same in every build. Content and saves may hold either.
class NameHash {
 public:
  explicit(false) constexpr NameHash(int hash) : value(hash) {}
  explicit(false) constexpr NameHash(std::string_view name) : value(of(name)) {}
  explicit(false) constexpr NameHash(const char* name) : value(of(name)) {}
  explicit(false) NameHash(const std::string& name) : value(of(name)) {}

  operator int() const { return value; }

  int value;

 private:
  static constexpr int of(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ static_cast<std::uint8_t>(letter)) * 16777619u;
    return static_cast<int>(hash);
  }
};
