#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The door through which the saved game reaches the stored settings. It remembers every key that the game has used,
// by kind of value, so that cloud and server copies can carry the whole game without knowing its keys.
// Values that belong to the device alone are written straight to storedSettings() and stay out of those copies.
class PlayerPrefsExtend {
 public:
  // Keys of values that say something of this device. They never travel, and a copy of another device keeps them.
  static constexpr std::string_view kVersionKey = "VersionApp";
  static constexpr std::string_view kNotificationsAskedKey = "notifications_requested";
  static constexpr std::string_view kLanguageKey = "Language";
  static constexpr std::string_view kWebPaymentsKey = "WebPayTransactions";
  static constexpr std::string_view kMachineClockKey = "MachineClock";
  static constexpr std::string_view kFullScreenKey = "FullScreen";
  static constexpr std::string_view kDeviceKeys[] = {
      "userID", kVersionKey, kNotificationsAskedKey, kLanguageKey, kWebPaymentsKey, kMachineClockKey, kFullScreenKey};

  // A value of another kind, or a number that is none, is kept aside and gives the default.
  static float GetFloat(std::string_view key, float defaultValue = 0);
  static int32_t GetInt(std::string_view key, int32_t defaultValue = 0);
  static std::string GetString(std::string_view key, std::string_view defaultValue = "");

  static void SetFloat(std::string_view key, float value);
  static void SetInt(std::string_view key, int32_t value);
  static void SetString(std::string_view key, std::optional<std::string_view> value);  // no value: logged, not written

  static bool HasKey(std::string_view key);
  static void DeleteKey(std::string_view key);
  static void DeleteAll();
  static void Save();  // asks `SavedGame` to save, at the end of this frame
  static void writeKeyLists();

  // Replaces the whole saved game, as the return to a copy does, in one step: it reaches the disk all at once, and a
  // failure brings the old game back. False after a failed flush; what `change` throws is passed on.
  // If the old game is in memory, this run writes nothing afterwards.
  static bool AllOrNothing(const std::function<void()>& change);

  // In the order in which the keys were first used.
  static const std::vector<std::string>& ListOfKeyFloat();
  static const std::vector<std::string>& ListOfKeyInt();
  static const std::vector<std::string>& ListOfKeyString();
};
