#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "game/core/saving/player_prefs_extend.h"

// A value of the saved game that several places read, declared once with its key, kind and default:
//
//   constexpr StoredValue<bool> kFlagTutorial{"FlagTutorial", true};
//
// T is a flag, an integer, an enumeration, a float or std::string.
template <class T>
struct StoredValue {
  using Passed = std::conditional_t<std::is_same_v<T, std::string>, std::string_view, T>;

  T get() const { return getOr(fallback); }
  T getOr(Passed other) const {
    if constexpr (std::is_same_v<T, std::string>) {
      return PlayerPrefsExtend::GetString(key, other);
    } else if constexpr (std::is_same_v<T, float>) {
      return PlayerPrefsExtend::GetFloat(key, other);
    } else if constexpr (std::is_same_v<T, bool>) {
      return PlayerPrefsExtend::GetInt(key, other) == 1;
    } else {
      return static_cast<T>(PlayerPrefsExtend::GetInt(key, static_cast<int>(other)));
    }
  }

  void set(Passed value) const {
    if constexpr (std::is_same_v<T, std::string>) {
      PlayerPrefsExtend::SetString(key, value);
    } else if constexpr (std::is_same_v<T, float>) {
      PlayerPrefsExtend::SetFloat(key, value);
    } else {
      PlayerPrefsExtend::SetInt(key, static_cast<int>(value));
    }
  }

  bool exists() const { return PlayerPrefsExtend::HasKey(key); }
  void remove() const { PlayerPrefsExtend::DeleteKey(key); }

  std::string_view key;
  Passed fallback{};
};
