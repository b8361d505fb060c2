#pragma once

#include <string>
#include <string_view>

#include "engine/content/record_values.h"

// Saved records as JSON: one object without white space, its members in the order of declaration, bases first.
// Enumerations are numbers, an absent text or list is an empty one, a dictionary is an object in its own order.
// Reading skips unknown members and leaves the default where one is missing that is not `REQUIRED`. What can't be read
// raises RecordError.
std::string toJson(const Type& type, const void* record);
void fromJson(std::string_view text, const Type& type, void* record);
std::string indentedJson(std::string_view text);

template <class T>
std::string toJson(const T& record) {
  return toJson(typeOf<T>(), &record);
}

template <class T>
T fromJson(std::string_view text) {
  T record{};
  fromJson(text, typeOf<T>(), &record);
  return record;
}
