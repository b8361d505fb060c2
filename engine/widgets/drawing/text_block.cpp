#include "engine/widgets/drawing/text_block.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <utility>

#include "engine/text/strings.h"

namespace {

constexpr std::pair<std::string_view, std::string_view> kNamedColours[] = {
    {"white", "FFFFFF"},  {"black", "000000"},  {"red", "E05040"},  {"green", "7FBF5A"}, {"blue", "5A96D8"},
    {"yellow", "F0C850"}, {"orange", "E89040"}, {"grey", "A0A0A0"}, {"gray", "A0A0A0"},
};

std::optional<Colour> parseColour(std::string_view text) {
  if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
  for (const auto& [name, hex] : kNamedColours) {
    if (text == name) return Colour::parse(hex);
  }
  return text.starts_with('#') ? Colour::parse(text) : std::nullopt;
}

// "24", "80%" of the size around it, or "0.6em"; none for anything else.
std::optional<float> parseLength(std::string_view text, float around) {
  float value = 0;
  const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (failure != std::errc()) return std::nullopt;
  const std::string_view unit(end, text.data() + text.size() - end);
  if (unit == "%") return value * around / 100;
  if (unit == "em") return value * around;
  if (unit.empty() || unit == "px") return value;
  return std::nullopt;
}

// What the open tags say about the letters to come.
struct Manner {
  std::string_view tag;
  bool bold;
  float size;
  Colour colour;
  float fixedAdvance;  // 0: each letter its own
};

class TagReader {
 public:
  TagReader(const TextStyle& style) : open_{{"", style.bold, style.size, {}, 0}} {}

  const Manner& manner() const { return open_.back(); }

  // Takes a tag from the front of the text, or leaves the text alone.
  bool take(std::string_view& text) {
    const auto end = text.find('>');
    if (end == std::string_view::npos) return false;
    std::string_view tag = text.substr(1, end - 1);
    const bool known = tag.starts_with('/') ? close(tag.substr(1)) : open(tag);
    if (known) text.remove_prefix(end + 1);
    return known;
  }

 private:
  bool close(std::string_view tag) {
    if (open_.size() == 1 || open_.back().tag != tag) return false;
    open_.pop_back();
    return true;
  }

  bool open(std::string_view tag) {
    const auto equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    const std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
    Manner next = manner();
    next.tag = name;
    if (name == "b") {
      next.bold = true;
    } else if (name == "color") {
      const auto colour = parseColour(value);
      if (!colour) return false;
      next.colour = *colour;
    } else if (name == "size" || name == "mspace") {
      const auto length = parseLength(value, next.size);
      if (!length || *length < 0) return false;
      (name == "size" ? next.size : next.fixedAdvance) = *length;
    } else if (name != "i") {
      return false;
    }
    open_.push_back(next);
    return true;
  }

  std::vector<Manner> open_;
};

using Letters = std::vector<TextBlock::Letter>;

// Where a line has to end, while the pens still hold the room that each letter takes.
struct LineEnd {
  std::size_t place;
  bool isInsideWord = false;
};

LineEnd endOfLine(const Letters& letters, std::size_t first, float width) {
  // A rounding error must not break a text that was measured to fit.
  constexpr float kTolerance = 0.01f;
  float x = 0;
  std::size_t end = first, afterBlank = first;
  for (; end < letters.size() && letters[end].letter != '\n'; ++end) {
    const bool isBlank = letters[end].letter == ' ';
    const bool isTooLong = width > 0 && x + letters[end].pen.x > width + kTolerance;
    if (isTooLong && !isBlank && end > first) return afterBlank > first ? LineEnd{afterBlank} : LineEnd{end, true};
    x += letters[end].pen.x;
    if (isBlank) afterBlank = end + 1;
  }
  return {end};
}

// Puts the pens of a line in their places, and that of a break behind it at its end.
TextBlock::TextLine placeLine(Letters& letters, std::size_t first, std::size_t end, const TextStyle& style, float top) {
  // Blanks at the end take no room.
  float x = 0, wordEnd = 0, largest = first == end ? style.size : 0;
  for (std::size_t place = first; place < end; ++place) {
    TextBlock::Letter& letter = letters[place];
    largest = std::max(largest, letter.size);
    const float advance = std::exchange(letter.pen.x, x);
    x += advance;
    if (letter.letter != ' ') wordEnd = x;
  }

  const Font& font = Font::face(FontFace::Plain);
  const float height = largest * font.lineHeight() * style.lineSpacing;
  const float baseLine = top - (height - largest * font.lineHeight()) / 2 - largest * font.ascent();
  for (std::size_t place = first; place < end; ++place) letters[place].pen.y = baseLine;
  if (end < letters.size() && letters[end].letter == '\n') letters[end].pen = {wordEnd, baseLine};
  return {first, end - first, wordEnd, top, height};
}

}  // namespace

TextBlock::TextBlock(std::string_view text, const TextStyle& style, float width) {
  TagReader tags(style);
  const char* const start = text.data();
  while (!text.empty()) {
    if (style.tags && text.front() == '<' && tags.take(text)) continue;
    const int place = static_cast<int>(text.data() - start);
    const char32_t letter = takeLetter(text);
    if (letter == '\r') continue;
    const Manner& manner = tags.manner();
    const FontFace face = manner.bold ? FontFace::Bold : FontFace::Plain;
    Font& font = Font::face(face);

    float advance = letter == '\n' ? 0 : manner.fixedAdvance ? manner.fixedAdvance : font.advance(letter) * manner.size;
    if (!letters_.empty() && !manner.fixedAdvance && letters_.back().face == face)
      letters_.back().pen.x += font.kerning(letters_.back().letter, letter) * manner.size;
    // In a fixed room a letter stands in the middle.
    if (!letters_.empty() && manner.fixedAdvance && letter != '\n' && letters_.back().letter != '\n') {
      const float lead = (advance - font.advance(letter) * manner.size) / 2;
      letters_.back().pen.x += lead;
      advance -= lead;
    }
    // Until the lines are known, the pen holds the room that the letter takes.
    letters_.push_back({letter, face, manner.size, {advance, 0}, manner.colour, place});
  }
  breakLines(style, style.wraps && width > 0 ? width : -1);
}

void TextBlock::breakLines(const TextStyle& style, float width) {
  const auto add = [&](std::size_t first, std::size_t end) {
    const TextLine& line = lines_.emplace_back(placeLine(letters_, first, end, style, -size_.y));
    size_ = {std::max(size_.x, line.width), size_.y + line.height};
  };
  for (std::size_t first = 0; first < letters_.size();) {
    const LineEnd end = endOfLine(letters_, first, width);
    breaksWords_ = breaksWords_ || end.isInsideWord;
    add(first, end.place);
    first = end.place;
    const bool isBreak = first < letters_.size() && letters_[first].letter == '\n';
    // A break at the very end opens one more, empty line.
    if (isBreak && ++first == letters_.size()) add(first, first);
  }
}

std::string withoutTags(std::string_view text) {
  std::string plain;
  TagReader tags(TextStyle{});
  while (!text.empty()) {
    if (text.front() == '<' && tags.take(text)) continue;
    addLetter(plain, takeLetter(text));
  }
  return plain;
}
