/*
 * Turns flags, long integers, vectors and lists into the integers and strings that
 * PlayerPrefsExtend takes, and back. Apart from the flags, all getters go through readRecord: a
 * parser reports a broken text by throwing, and readRecord then keeps the text aside and hands
 * back the default. Each setter has to write exactly the form that its getter parses.
 */
#include "game/core/saving/settings_extension.h"

#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"

namespace {

constexpr std::string_view kSeparator = ";";

}  // namespace

bool SettingsExtension::GetBool(std::string_view key, bool defaultValue) {
  return PlayerPrefsExtend::GetInt(key, defaultValue ? 1 : 0) == 1;
}

void SettingsExtension::SetBool(std::string_view key, bool value) {
  PlayerPrefsExtend::SetInt(key, value ? 1 : 0);
}

int64_t SettingsExtension::GetLong(std::string_view key, int64_t defaultValue) {
  return readRecord(key, defaultValue, valueOf<int64_t>);
}

void SettingsExtension::SetLong(std::string_view key, int64_t value) {
  PlayerPrefsExtend::SetString(key, toText(value));
}

Vector3 SettingsExtension::GetVector3(std::string_view key, Vector3 defaultValue) {
  return readRecord(key, defaultValue, [](const std::string& text) {
    const auto parts = split(text, kSeparator);
    // A wrong count throws, so "1;2" gives the caller the whole default and not a vector that is
    // half filled.
    if (parts.size() != 3) throw TextError("a place has three numbers");
    return Vector3{valueOf<float>(parts[0]), valueOf<float>(parts[1]), valueOf<float>(parts[2])};
  });
}

void SettingsExtension::SetVector3(std::string_view key, Vector3 value) {
  PlayerPrefsExtend::SetString(key,
                               join({shortestText(value.x), shortestText(value.y), shortestText(value.z)}, kSeparator));
}

std::vector<int32_t> SettingsExtension::GetIntArray(std::string_view key) {
  return readRecord(key, std::vector<int32_t>(), [](const std::string& text) {
    std::vector<int32_t> values;
    // One bad number spoils the whole list: "1;x;3" reads as an empty list, not as 1 and 3.
    for (const std::string& part : split(text, kSeparator)) values.push_back(valueOf<int32_t>(part));
    return values;
  });
}

void SettingsExtension::SetIntArray(std::string_view key, const std::vector<int32_t>& values) {
  std::vector<std::string> parts;
  for (const int32_t value : values) parts.push_back(toText(value));
  // An empty list becomes an empty text, which readRecord answers with its fallback, again an
  // empty list.
  PlayerPrefsExtend::SetString(key, join(parts, kSeparator));
}

std::vector<std::string> SettingsExtension::GetStringArray(std::string_view key) {
  return readRecord(key, std::vector<std::string>(), XMLHelper::Deserialize<std::vector<std::string>>);
}

void SettingsExtension::SetStringArray(std::string_view key, const std::vector<std::string>& values) {
  PlayerPrefsExtend::SetString(key, XMLHelper::Serialize(values));
}
