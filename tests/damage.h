#pragma once

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/maths/random.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/encodings.h"
#include "engine/text/strings.h"

// The next word from that place on gets another spelling everywhere. Where it names a part, no reader finds that.
inline std::string withoutAPart(const std::string& text, std::size_t place) {
  const auto isLetter = [](unsigned char letter) { return std::isalpha(letter); };
  const auto begin = std::find_if(std::find_if_not(text.begin() + place, text.end(), isLetter), text.end(), isLetter);
  const std::string word(begin, std::find_if_not(begin, text.end(), isLetter));
  return word.empty() ? text : replaced(text, word, word + "Gone");
}

// Parts in each other, as deep as no stack goes, in the form that the text has.
inline std::string endless(const std::string& text) {
  constexpr int kDepth = 100'000;
  const bool isXml = text.starts_with('<');
  std::string begin, end;
  for (int level = 0; level < kDepth; ++level) {
    begin += isXml ? "<a>" : "[";
    end += isXml ? "</a>" : "]";
  }
  return begin + end;
}

// One of many ways in which a text goes bad.
inline StoredSettings::Value damaged(const StoredSettings::Value& sound, Random& chance) {
  const std::string* text = std::get_if<std::string>(&sound);
  if (!text) {
    const StoredSettings::Value others[] = {"many", NAN, 3e38f, -1e9f, INT32_MAX, INT32_MIN};
    return others[chance.index(std::size(others))];
  }
  std::string bad = *text;
  if (const std::string plain = unpacked(bad); plain != bad && chance.happens(0.5f)) {
    const StoredSettings::Value inside = damaged(plain, chance);
    if (const auto* changed = std::get_if<std::string>(&inside)) return packed(*changed);
  }
  const auto place = static_cast<std::size_t>(chance.below(0, static_cast<int>(bad.size()) + 1));
  const auto digits = bad.find_first_of("0123456789", place);
  switch (chance.below(0, 8)) {
    case 0:
      return 7;
    case 1:
      return chance.happens(0.5f) ? "{}" : "what?";
    case 2:
      return bad.substr(0, place);
    case 3:
      return bad.insert(place, 1, "<>\"{};=&\xff"[chance.below(0, 9)]);
    case 4:
      return bad.erase(place, 5);
    case 5:
      return withoutAPart(bad, place);
    default:
      if (digits == bad.npos) return bad + "?";
      const char* numbers[] = {"1e999", "4000000000", "2000000000", "-7", "99999"};
      const int other = chance.below(0, 6);
      return bad.replace(digits, bad.find_first_not_of("0123456789", digits) - digits,
                         other < 5 ? numbers[other] : endless(bad));
  }
}

inline std::map<std::string, StoredSettings::Value> allStoredValues() {
  std::map<std::string, StoredSettings::Value> values;
  for (const auto& keys :
       {storedSettings().keysOf<std::string>(), storedSettings().keysOf<int>(), storedSettings().keysOf<float>()}) {
    for (const std::string& key : keys) values[key] = *storedSettings().value(key);
  }
  return values;
}

// Stores these values and no others, every fifth of them damaged: in five rounds each has its turn. Answers what has
// become of those.
inline std::map<std::string, StoredSettings::Value> storeDamaged(
    const std::map<std::string, StoredSettings::Value>& sound, Random& chance, int round) {
  std::map<std::string, StoredSettings::Value> harmed;
  storedSettings().clear();
  for (int place = round; const auto& [key, value] : sound) {
    if (place++ % 5 == 0) harmed[key] = damaged(value, chance);
    storedSettings().set(key, harmed.contains(key) ? harmed[key] : value);
  }
  return harmed;
}

// What a hook, a routine or a handler has thrown is told with its name. A piece of the home that this game doesn't know
// is only left out.
inline bool wasThrown(std::string_view line) {
  const auto says = [&](const char* words) { return line.find(words) != line.npos; };
  return (says(", on") || says(", routine") || says(" handler:")) && !says("is kept") &&
         !says("there is no such blueprint");
}
