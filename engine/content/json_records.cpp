/*
 * Writes records as compact JSON and reads them back, led by their Type descriptions instead of
 * code for each record. Both ways are recursive: a record, list, map or optional hands its parts
 * to the same function until a scalar is reached. Writing appends straight to one string, while
 * reading first parses the whole text into a tree and then fills the record from it. Failures come
 * out as RecordError, and a record may be partly filled by then.
 */
#include "engine/content/json_records.h"

#include <fmt/format.h>

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/content/levels.h"

using Json = nlohmann::ordered_json;

namespace {

constexpr int kIndent = 4;
// Just under the largest 64-bit integer, which is about 9.22e18.
constexpr double kLargestWhole = 9e18;

class JsonWriter {
 public:
  std::string document(const Type& type, const void* record) {
    write(type, record);
    return std::move(text_);
  }

 private:
  void write(const Type& type, const void* value) {
    switch (type.kind) {
      case Kind::Text:
        return quoted(*static_cast<const std::string*>(value));
      case Kind::Enumeration:
        text_ += std::to_string(integerIn(type, value));
        return;
      case Kind::Float:
        return number(floatTextIn(type, value));
      case Kind::Optional:
        if (type.count(value) > 0) return write(type.element(), entry(type, value, 0));
        return absent(type.element());
      case Kind::Record:
        return series('{', '}', type.record().fields(), [&](const Field& field) {
          quoted(field.name);
          text_ += ':';
          write(field.type(), field.in(value));
        });
      case Kind::List:
        return places('[', ']', type, value, [&](std::size_t i) { write(type.element(), entry(type, value, i)); });
      case Kind::Map:
        // JSON allows only texts as names, so a key is written in its text form and quoted even if
        // it is a number. `readMap` turns it back.
        return places('{', '}', type, value, [&](std::size_t i) {
          quoted(textIn(type.key(), type.keyAt(value, i)));
          text_ += ':';
          write(type.element(), entry(type, value, i));
        });
      default:
        text_ += textIn(type, value);
    }
  }

  // An empty optional has no value to write, so the type of its element decides what stands there.
  void absent(const Type& type) { text_ += type.kind == Kind::Text ? "\"\"" : type.kind == Kind::List ? "[]" : "null"; }

  // What is no number in JSON reads as none.
  void number(const std::string& digits) { text_ += digits == "NaN" || digits.ends_with("INF") ? "null" : digits; }

  template <class List, class Write>
  void series(char open, char close, const List& list, Write write) {
    text_ += open;
    bool first = true;
    for (const auto& one : list) {
      if (!first) text_ += ',';
      first = false;
      write(one);
    }
    text_ += close;
  }

  template <class Write>
  void places(char open, char close, const Type& type, const void* container, Write write) {
    text_ += open;
    for (std::size_t i = 0; i < type.count(container); ++i) {
      if (i > 0) text_ += ',';
      write(i);
    }
    text_ += close;
  }

  // `at` wants a pointer that can be written through. The writer only reads what it gets back, so
  // the record stays as it is.
  static const void* entry(const Type& type, const void* container, std::size_t place) {
    return type.at(const_cast<void*>(container), place);
  }

  void quoted(std::string_view content) {
    text_ += '"';
    for (const char c : content) {
      switch (c) {
        case '"':
          text_ += "\\\"";
          break;
        case '\\':
          text_ += "\\\\";
          break;
        case '\n':
          text_ += "\\n";
          break;
        case '\r':
          text_ += "\\r";
          break;
        case '\t':
          text_ += "\\t";
          break;
        default:
          if (static_cast<unsigned char>(c) < ' ') {
            text_ += fmt::format("\\u{:04x}", static_cast<int>(c));
          } else {
            text_ += c;
          }
      }
    }
    text_ += '"';
  }

  std::string text_;
};

void read(const Json& json, const Type& type, void* value);

// Puts the name before the message at each level on the way out, so a fault deep inside reads like
// "outer: inner: …". Entries of lists add nothing to this path.
void readMember(const std::string& name, const Json& json, const Type& type, void* value) {
  try {
    read(json, type, value);
  } catch (const RecordError& error) {
    throw RecordError(name + ": " + error.what());
  }
}

void expect(bool expected, const Json& json, const Type& type) {
  if (!expected) throw RecordError(fmt::format("{} stands where a {} should", json.type_name(), type.name));
}

void readScalar(const Json& json, const Type& type, void* value) {
  // A string is taken for any scalar, so a number, flag or enumeration may also be given in its
  // text form. A text, however, takes nothing but a string.
  if (type.kind == Kind::Text || json.is_string()) {
    expect(json.is_string(), json, type);
    setFromText(type, value, json.get_ref<const std::string&>());
  } else if (type.kind == Kind::Flag) {
    expect(json.is_boolean(), json, type);
    *static_cast<bool*>(value) = json.get<bool>();
  } else if (type.kind == Kind::Float) {
    expect(json.is_number(), json, type);
    setFloat(type, value, json.get<double>());
  } else {
    expect(json.is_number(), json, type);
    // A number with a fraction or an exponent arrives as a double and is cut to an integer: 2.5
    // gives 2. Casting a double beyond the 64-bit range is undefined, so 1e19 must be refused
    // before that.
    if (!json.is_number_integer() && std::fabs(json.get<double>()) > kLargestWhole)
      throw RecordError(json.dump() + " is out of range");
    setInteger(type, value, json.get<std::int64_t>());
  }
}

void readMap(const Json& json, const Type& type, void* map) {
  expect(json.is_object(), json, type);
  // The entries in the text replace the old ones and are not merged with them.
  type.clear(map);
  for (const auto& [name, entry] : json.items()) {
    const std::shared_ptr<void> key = type.key().make();
    setFromText(type.key(), key.get(), name);
    readMember(name, entry, type.element(), type.insert(map, key.get()));
  }
}

void readList(const Json& json, const Type& type, void* list) {
  expect(json.is_array(), json, type);
  type.clear(list);
  for (const Json& entry : json) {
    void* place = type.append(list);
    // `append` gives no place when the list can't take another entry.
    if (!place) throw RecordError("the list has too many entries");
    read(entry, type.element(), place);
  }
}

// Goes by the declared fields, not by the members in the text. The record isn't cleared first, so
// a field without a member keeps the value it had. A null counts as missing, which is a fault for
// a required field.
void readRecord(const Json& json, const Type& type, void* record) {
  expect(json.is_object(), json, type);
  for (const Field& field : type.record().fields()) {
    const auto member = json.find(field.name);
    if (member != json.end() && !member->is_null()) {
      readMember(field.name, *member, field.type(), field.in(record));
    } else if (field.isRequired) {
      throw RecordError(field.name + " is missing");
    }
  }
}

void read(const Json& json, const Type& type, void* value) {
  // A null changes nothing: a list entry or map element stays as it was created, and an optional
  // keeps what it held.
  if (json.is_null()) return;
  switch (type.kind) {
    case Kind::Optional:
      type.clear(value);
      // An optional is handled like a list with at most one entry: it is emptied, gets one place,
      // and the value is read into that.
      return read(json, type.element(), type.append(value));
    case Kind::Record:
      return readRecord(json, type, value);
    case Kind::List:
      return readList(json, type, value);
    case Kind::Map:
      return readMap(json, type, value);
    default:
      return readScalar(json, type, value);
  }
}

// Counts brackets outside of quotes, without needing valid JSON. {"a":["]"]} gives 2, because the
// quoted bracket is passed over.
int levelsIn(std::string_view text) {
  int level = 0, deepest = 0;
  bool isQuoted = false;
  for (std::size_t place = 0; place < text.size(); ++place) {
    const char sign = text[place];
    if (sign == '"') isQuoted = !isQuoted;
    if (!isQuoted) {
      if (sign == '[' || sign == '{') deepest = std::max(deepest, ++level);
      if (sign == ']' || sign == '}') --level;
    } else if (sign == '\\') {
      // Skips the escaped character, so that \" doesn't end the quoted text.
      ++place;
    }
  }
  return deepest;
}

Json parsed(std::string_view text) {
  // Has to come before parsing, since the tree of a text nested too deeply must not come into
  // being at all.
  if (levelsIn(text) > kMostLevels) throw RecordError(kTooManyLevels);
  try {
    return Json::parse(text);
  } catch (const Json::exception& error) {
    throw RecordError(error.what());
  }
}

}  // namespace

std::string toJson(const Type& type, const void* record) {
  return JsonWriter().document(type, record);
}

void fromJson(std::string_view text, const Type& type, void* record) {
  const Json json = parsed(text);
  // `read` would pass over a null without a word, and the caller would take an untouched record
  // for a loaded one.
  expect(!json.is_null(), json, type);
  read(json, type, record);
}

std::string indentedJson(std::string_view text) {
  return parsed(text).dump(kIndent);
}
