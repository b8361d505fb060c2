#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/reflection.h"

// What reading a saved record raises when its text is not one. There is never half a record.
struct RecordError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Single values of a type that is only known while the game runs, as both record writers need them.
std::int64_t integerIn(const Type& type, const void* value);
void setInteger(const Type& type, void* value, std::int64_t number);  // out of range raises RecordError

std::string floatTextIn(const Type& type, const void* value);  // reads back as exactly the same number
void setFloat(const Type& type, void* value, double number);

// Anything but lists, maps and records from its text: numbers, flags, texts and members of enumerations.
void setFromText(const Type& type, void* value, std::string_view text);
std::string textIn(const Type& type, const void* value);

// "BuildingItem" for the type of an entry, "ArrayOfString" for a list of texts.
std::string recordName(const Type& type);
