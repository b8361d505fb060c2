/*
 * Turns JSON text into a tree of values that know their lines, without the JSON library's own tree
 * in between. The library pulls characters through a counting iterator and reports what it finds
 * to a builder, which takes the current line from the same `int` that the iterator raises. A fault
 * ends the reading, but the tree built up to there is kept in the result.
 */
#include "engine/content/content_value.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>

#include "engine/content/levels.h"

namespace {

// Walks through a text and counts the lines that lie behind it. The parser copies it, so the count stands outside.
class LineCounter {
 public:
  using iterator_category = std::input_iterator_tag;
  using value_type = char;
  using difference_type = std::ptrdiff_t;
  using pointer = const char*;
  using reference = const char&;

  LineCounter(const char* at, int* line) : at_(at), line_(line) {}
  const char& operator*() const { return *at_; }
  LineCounter& operator++() {
    // The parser reads one character too many behind a number, so a line counts only when the next one has begun.
    if (newline_) ++*line_;
    // Only notes the break. In "3\n" the parser has to take the break to know that the number is
    // over, and the line is still 1 when it reports the 3.
    newline_ = *at_++ == '\n';
    return *this;
  }
  LineCounter operator++(int) {
    const LineCounter before = *this;
    ++*this;
    return before;
  }
  bool operator==(const LineCounter& other) const { return at_ == other.at_; }

 private:
  const char* at_;
  int* line_;
  bool newline_ = false;
};

// Builds the tree out of what the parser reports.
class TreeBuilder : public nlohmann::json_sax<nlohmann::json> {
 public:
  // The root lies at the bottom of `open_` and a second time above that once it is opened, so
  // closing it still leaves one entry.
  TreeBuilder(ParsedContent& result, const int& line) : result_(result), line_(line) { open_ = {&result.value}; }

  bool null() override { return put(ContentValue::Kind::None), true; }
  bool boolean(bool flag) override {
    put(ContentValue::Kind::Flag).flag = flag;
    return true;
  }
  bool number_integer(number_integer_t number) override {
    ContentValue& value = put(ContentValue::Kind::Number);
    value.number = static_cast<double>(number);
    value.whole = number;
    value.isWhole = true;
    return true;
  }
  bool number_unsigned(number_unsigned_t number) override {
    return number_integer(static_cast<number_integer_t>(number));
  }
  bool number_float(number_float_t number, const string_t&) override {
    ContentValue& value = put(ContentValue::Kind::Number);
    value.number = number;
    // 2.0 counts as whole, 2.5 does not. Below 1e15 a double holds integers exactly, and the cast
    // to 64 bits can't overflow.
    value.isWhole = number == std::floor(number) && std::abs(number) < 1e15;
    if (value.isWhole) value.whole = static_cast<std::int64_t>(number);
    return true;
  }
  bool string(string_t& text) override {
    put(ContentValue::Kind::Text).text = std::move(text);
    return true;
  }
  bool binary(binary_t&) override { return false; }
  bool start_object(std::size_t) override { return open(ContentValue::Kind::Record); }
  bool start_array(std::size_t) override { return open(ContentValue::Kind::List); }
  bool end_object() override { return close(); }
  bool end_array() override { return close(); }

  // Adds the member before its value is known. The next `put` fills this last entry and keeps the
  // line of the name, even if the value begins further down.
  bool key(string_t& name) override {
    ContentValue& member = open_.back()->entries.emplace_back();
    member.name = std::move(name);
    member.line = line_;
    return true;
  }

  bool parse_error(std::size_t, const std::string& found, const nlohmann::detail::exception& failure) override {
    result_.faultLine = line_;
    const std::string_view what = failure.what();
    // The library's message starts with its own error code and position, so only the part from
    // "unexpected" on is kept.
    const auto reason = what.find("unexpected");
    result_.fault = reason == what.npos ? "not understood: " + found : std::string(what.substr(reason));
    return false;
  }

 private:
  // Finds the place for a value: the member that `key` has just added, a new entry of the open
  // list, or else the root itself.
  ContentValue& put(ContentValue::Kind kind) {
    ContentValue* value = open_.back();
    if (value->is(ContentValue::Kind::Record)) {
      value = &value->entries.back();
    } else if (value->is(ContentValue::Kind::List)) {
      value = &value->entries.emplace_back();
    }
    value->kind = kind;
    if (value->line == 0) value->line = line_;
    return *value;
  }
  bool open(ContentValue::Kind kind) {
    // The root's extra entry makes the size one more than the open levels: at 200 open levels it
    // is 201, and the next one is refused.
    if (std::ssize(open_) > kMostLevels) {
      result_.faultLine = line_;
      result_.fault = kTooManyLevels;
      return false;
    }
    open_.push_back(&put(kind));
    return true;
  }
  bool close() {
    open_.pop_back();
    return true;
  }

  ParsedContent& result_;
  const int& line_;
  std::vector<ContentValue*> open_;  // an outer value gets no further entries while an inner one is open
};

}  // namespace

const ContentValue* ContentValue::member(std::string_view wanted) const {
  // Of several members with the same name the first one is found. The pointer leads into
  // `entries`, so it holds only as long as they don't change.
  const auto found =
      std::find_if(entries.begin(), entries.end(), [&](const ContentValue& entry) { return entry.name == wanted; });
  return found == entries.end() ? nullptr : &*found;
}

ParsedContent parseContent(std::string_view text) {
  constexpr std::string_view kUtf8Mark = "\xEF\xBB\xBF";
  if (text.starts_with(kUtf8Mark)) text.remove_prefix(kUtf8Mark.size());
  ParsedContent result;
  int line = 1;
  TreeBuilder builder(result, line);
  // The last two arguments refuse anything behind the value and skip comments. The returned flag
  // isn't needed, since the builder has put any fault into the result.
  nlohmann::json::sax_parse(LineCounter(text.data(), &line), LineCounter(text.data() + text.size(), &line), &builder,
                            nlohmann::json::input_format_t::json, true, true);
  return result;
}
