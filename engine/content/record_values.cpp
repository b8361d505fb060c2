/*
 * Converts single values between raw memory and whole numbers, floating-point numbers or text,
 * with a Type saying at run time how the bytes are to be taken. Text goes through `setFromText`
 * and `textIn`, which choose by kind and hand most whole numbers on to `setInteger` and
 * `integerIn`. A number or text that doesn't fit raises RecordError before the target is written,
 * so the old value stays.
 */
#include "engine/content/record_values.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

// Copies the bytes instead of casting the pointer, so an enumeration can be read as a 32-bit
// number without breaking the aliasing rules.
template <class T>
T load(const void* value) {
  T result;
  std::memcpy(&result, value, sizeof result);
  return result;
}

// Widening keeps the sign of T: the byte 0xFF gives -1 as int8_t and 255 as uint8_t.
template <class T>
std::int64_t wholeIn(const void* value) {
  return load<T>(value);
}

template <class T>
void store(void* value, std::int64_t number) {
  const T result = static_cast<T>(number);
  // Narrows and widens again to see whether anything was lost: 300 in a uint8_t comes back as 44,
  // and -1 as 255, so both raise.
  if (sizeof(T) < sizeof number && static_cast<std::int64_t>(result) != number) {
    throw RecordError(std::to_string(number) + " is out of range");
  }
  std::memcpy(value, &result, sizeof result);
}

template <class T>
T required(std::string_view text, const Type& type) {
  if (const auto value = fromText<T>(text)) return *value;
  throw RecordError("\"" + std::string(text) + "\" is no value of the kind " + type.name);
}

std::int64_t memberOf(const Enumeration& enumeration, std::string_view text) {
  if (const auto value = enumeration.find(text)) return *value;
  throw RecordError("\"" + std::string(text) + "\" is no member of " + enumeration.name());
}

}  // namespace

std::int64_t integerIn(const Type& type, const void* value) {
  switch (type.size) {
    case 1:
      return type.isSigned ? wholeIn<std::int8_t>(value) : wholeIn<std::uint8_t>(value);
    case 2:
      return type.isSigned ? wholeIn<std::int16_t>(value) : wholeIn<std::uint16_t>(value);
    case 4:
      return type.isSigned ? wholeIn<std::int32_t>(value) : wholeIn<std::uint32_t>(value);
    // Takes eight bytes as signed in either case. An unsigned value of 2^63 or more comes out
    // negative, which is why the text functions treat that type apart.
    default:
      return load<std::int64_t>(value);
  }
}

void setInteger(const Type& type, void* value, std::int64_t number) {
  switch (type.size) {
    case 1:
      return type.isSigned ? store<std::int8_t>(value, number) : store<std::uint8_t>(value, number);
    case 2:
      return type.isSigned ? store<std::int16_t>(value, number) : store<std::uint16_t>(value, number);
    case 4:
      return type.isSigned ? store<std::int32_t>(value, number) : store<std::uint32_t>(value, number);
    default:
      return store<std::int64_t>(value, number);
  }
}

std::string floatTextIn(const Type& type, const void* value) {
  // A float must not be widened first: 0.1f as a double would need 0.10000000149011612 to read
  // back the same.
  return type.size == sizeof(float) ? shortestText(load<float>(value)) : shortestText(load<double>(value));
}

void setFloat(const Type& type, void* value, double number) {
  if (type.size == sizeof(float)) {
    constexpr double kLargest = std::numeric_limits<float>::max();
    // The largest float is about 3.40282347e38, a little below this, its shortest text. A double
    // read from that text must pass the check, and the clamp then brings it back to the largest
    // float.
    constexpr double kLargestAsWritten = 3.4028235e38;  // rounded up
    // Infinities and NaN skip the range check and are stored as they are.
    if (std::isfinite(number)) {
      if (std::fabs(number) > kLargestAsWritten) throw RecordError(shortestText(number) + " is out of range");
      number = std::clamp(number, -kLargest, kLargest);
    }
    *static_cast<float*>(value) = static_cast<float>(number);
  } else {
    *static_cast<double*>(value) = number;
  }
}

void setFromText(const Type& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Kind::Text:
      *static_cast<std::string*>(value) = text;
      break;
    // "1" and "0" are settled here; any other text must be one that `fromText` knows as a flag, or
    // it raises.
    case Kind::Flag:
      *static_cast<bool*>(value) = text == "1" || (text != "0" && required<bool>(text, type));
      break;
    case Kind::Enumeration:
      store<std::int32_t>(value, memberOf(*type.enumeration, text));
      break;
    case Kind::Float:
      if (type.size == sizeof(float)) {
        *static_cast<float*>(value) = required<float>(text, type);
      } else {
        *static_cast<double*>(value) = required<double>(text, type);
      }
      break;
    case Kind::Integer:
      // Values above the largest int64_t would be refused if parsed as signed. Other widths are
      // parsed as int64_t and then checked by `setInteger`, so "300" for a byte parses but is out
      // of range.
      if (type.size == 8 && !type.isSigned) {
        *static_cast<std::uint64_t*>(value) = required<std::uint64_t>(text, type);
      } else {
        setInteger(type, value, required<std::int64_t>(text, type));
      }
      break;
    default:
      throw RecordError("a saved record can't hold a " + type.name);
  }
}

std::string textIn(const Type& type, const void* value) {
  switch (type.kind) {
    case Kind::Text:
      return *static_cast<const std::string*>(value);
    case Kind::Flag:
      return *static_cast<const bool*>(value) ? "true" : "false";
    case Kind::Enumeration:
      return type.enumeration->text(load<std::int32_t>(value));
    case Kind::Float:
      return floatTextIn(type, value);
    case Kind::Integer:
      return type.size == 8 && !type.isSigned ? toText(load<std::uint64_t>(value)) : toText(integerIn(type, value));
    default:
      throw RecordError("a saved record can't hold a " + type.name);
  }
}

// An optional takes the name of what it holds, and arguments in angle brackets are cut off. Lists
// nest: a list of lists of `int` becomes "ArrayOfArrayOfInt".
std::string recordName(const Type& type) {
  if (type.kind == Kind::Optional) return recordName(type.element());
  if (type.kind == Kind::Map) return "Dictionary";
  if (type.kind != Kind::List) return type.name.substr(0, type.name.find('<'));
  std::string entry = recordName(type.element());
  entry[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(entry[0])));
  return "ArrayOf" + entry;
}
