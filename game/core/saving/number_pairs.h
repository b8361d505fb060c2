/*
 * Turns a dictionary into one text and back. The separators are not escaped, so a name must
 * contain neither ';' nor '='.
 */
#pragma once

#include "engine/core/dictionary.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

// Small records of numbers by name or number, stored as "15=2;40=1".

template <class Key>
std::string pairsText(const Dictionary<Key, int>& values) {
  std::vector<std::string> pairs;
  for (const auto& [key, value] : values) pairs.push_back(fmt::format("{}={}", key, value));
  return join(pairs, ";");
}

template <class Key>
Dictionary<Key, int> readPairs(const std::string& text) {
  Dictionary<Key, int> values;
  for (const std::string& pair : split(text, ";")) {
    const auto parts = split(pair, "=");
    // Pieces without '=' or without a name are skipped: "15=2;=3;x" yields only 15.
    if (parts.size() < 2 || parts[0].empty()) continue;
    if constexpr (std::is_same_v<Key, std::string>) {
      values[parts[0]] = valueOf<int>(parts[1]);
    } else {
      values[valueOf<Key>(parts[0])] = valueOf<int>(parts[1]);
    }
  }
  // A key that stands twice has kept its last value.
  return values;
}
