#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/text/date_time.h"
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

// Many values of one kind, each under the same beginning and a name of its own: "NoteStatus_7".
template <class T>
struct StoredValues {
  using Passed = typename StoredValue<T>::Passed;

  T get(std::string_view name) const { return StoredValue<T>{keyOf(name), fallback}.get(); }
  void set(std::string_view name, Passed value) const { StoredValue<T>{keyOf(name)}.set(value); }
  bool exists(std::string_view name) const { return PlayerPrefsExtend::HasKey(keyOf(name)); }
  void remove(std::string_view name) const { PlayerPrefsExtend::DeleteKey(keyOf(name)); }
  std::string keyOf(std::string_view name) const { return std::string(prefix).append(name); }

  std::string_view prefix;
  Passed fallback{};
};

// A date of the saved game. Both forms are read; `form` says which one is written.
struct StoredDate {
  enum class Form { Ticks, Text };

  std::optional<DateTime> get() const;  // one that can't be read is kept aside
  void set(const DateTime& date) const;
  bool exists() const { return PlayerPrefsExtend::HasKey(key); }
  void remove() const { PlayerPrefsExtend::DeleteKey(key); }

  std::string_view key;
  Form form = Form::Ticks;
};
