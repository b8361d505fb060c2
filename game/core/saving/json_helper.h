#pragma once

#include <optional>
#include <vector>

#include "engine/content/json_records.h"

// Lists as JSON and back, wrapped in an object: {"Items":[…]}. An unreadable text raises RecordError.
class JsonHelper {
 public:
  template <class T>
  struct Wrapper {
    std::optional<std::vector<T>> Items;

    FIELDS(Items)
  };

  template <class T>
  static std::string ToJson(const std::vector<T>& array, bool prettyPrint = false) {
    const std::string text = toJson(Wrapper<T>{array});
    return prettyPrint ? indentedJson(text) : text;
  }

  template <class T>
  static std::vector<T> FromJson(std::string_view json) {
    auto items = fromJson<Wrapper<T>>(json).Items;
    if (!items) throw RecordError("the list is missing");
    return std::move(*items);
  }
};
