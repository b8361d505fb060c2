#pragma once

#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"

// A dictionary as saved records hold it: two lists side by side. One read from a text may lack either.
template <class TKey, class TValue>
class Data_Dictionary {
 public:
  std::optional<std::vector<TKey>> keys;
  std::optional<std::vector<TValue>> values;

  FIELDS(keys, values)

  static Data_Dictionary Create(const Dictionary<TKey, TValue>& dic) {
    Data_Dictionary data{.keys = std::vector<TKey>(), .values = std::vector<TValue>()};
    for (const auto& [key, value] : dic) {
      data.keys->push_back(key);
      data.values->push_back(value);
    }
    return data;
  }

  // A key that stands twice keeps its last value. A key without a value raises std::out_of_range.
  static Dictionary<TKey, TValue> Create(const Data_Dictionary& data) {
    Dictionary<TKey, TValue> dic;
    if (!data.keys || !data.values) return dic;
    for (std::size_t i = 0; i < data.keys->size(); ++i) dic[(*data.keys)[i]] = data.values->at(i);
    return dic;
  }
};

// A dictionary addressed by two keys.
template <class K1, class K2, class V>
class MultiKeyDictionary : public Dictionary<K1, Dictionary<K2, V>> {
 public:
  bool ContainsKey(const K1& key1, const K2& key2) const {
    const Dictionary<K2, V>* inner = this->find(key1);
    return inner && inner->contains(key2);
  }
};
