#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// One value of a content file. Content is JSON with comments, read into a tree in which every value knows its line.
struct ContentValue {
  enum class Kind { None, Flag, Number, Text, List, Record };

  Kind kind = Kind::None;
  int line = 0;
  std::string name;  // as a member of a record
  std::string text;
  double number = 0;
  std::int64_t whole = 0;  // the number again, exact, when it has no fraction
  bool isWhole = false;
  bool flag = false;
  std::vector<ContentValue> entries;  // of a list, or the members of a record

  bool is(Kind wanted) const { return kind == wanted; }
  const ContentValue* member(std::string_view wanted) const;
};

// What a text holds. Where it breaks off, everything before that place is still there, and `fault` says why.
struct ParsedContent {
  ContentValue value;
  std::string fault;
  int faultLine = 0;
};
ParsedContent parseContent(std::string_view text);
