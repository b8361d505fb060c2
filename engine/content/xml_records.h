#pragma once

#include <string>
#include <string_view>

#include "engine/content/record_values.h"

// Saved records as XML: one element per field, named as it and in the order of declaration, bases first. Most of the
// saved game has this form. An absent value is left out, an absent entry of a list is marked as nil, and a dictionary
// is two lists, `keys` and `values`. Reading takes elements in any order, skips unknown ones and leaves the default
// where one is missing. What can't be read raises RecordError.
std::string toXml(const Type& type, const void* record);
void fromXml(std::string_view document, const Type& type, void* record);

template <class T>
std::string toXml(const T& record) {
  return toXml(typeOf<T>(), &record);
}

template <class T>
T fromXml(std::string_view document) {
  T record{};
  fromXml(document, typeOf<T>(), &record);
  return record;
}
