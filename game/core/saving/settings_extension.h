#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/vector3.h"

// Values of more kinds than the stored settings hold, written through PlayerPrefsExtend and thus part of the saved
// game. A missing value reads as the default; so does one that can't be read, which is then kept aside.
class SettingsExtension {
 public:
  static bool GetBool(std::string_view key, bool defaultValue = false);  // the integer 1; any other one is false
  static void SetBool(std::string_view key, bool value);

  static int64_t GetLong(std::string_view key, int64_t defaultValue = 0);  // decimal text
  static void SetLong(std::string_view key, int64_t value);

  static Vector3 GetVector3(std::string_view key, Vector3 defaultValue = {});  // "x;y;z"
  static void SetVector3(std::string_view key, Vector3 value);

  static std::vector<int32_t> GetIntArray(std::string_view key);  // "1;2;3"
  static void SetIntArray(std::string_view key, const std::vector<int32_t>& values);

  static std::vector<std::string> GetStringArray(std::string_view key);  // an XML list
  static void SetStringArray(std::string_view key, const std::vector<std::string>& values);
};
