/*
 * Splits, joins, trims, searches and changes the case of UTF-8 texts, and translates positions
 * counted in 16-bit units. takeLetter and addLetter are the base for everything that looks at
 * whole letters: the case functions read, change and write one letter at a time, and toUtf16 and
 * toUtf8 convert through the same pair. The functions that end in In16 convert the text on each
 * call, so their cost grows with its full length.
 */
#include "engine/text/strings.h"

#include <algorithm>

namespace {

constexpr std::string_view kWhiteSpace = " \t\r\n\v\f";
constexpr char32_t kReplacement = 0xFFFD;  // stands for bytes or units that are no letter

bool isContinuation(char c) {
  return (c & 0xC0) == 0x80;
}

bool between(char32_t letter, char32_t first, char32_t last) {
  return letter >= first && letter <= last;
}

// Alphabets in which each capital stands right before its small letter.
bool isPaired(char32_t letter) {
  // In these ranges capitals have even codes and small letters the odd code that follows, so
  // clearing or setting the lowest bit changes the case: 0x105 and 0x104.
  return between(letter, 0x100, 0x137) || between(letter, 0x14A, 0x177) || between(letter, 0x460, 0x481) ||
         between(letter, 0x48A, 0x4BF) || between(letter, 0x4D0, 0x52F) || between(letter, 0x1E00, 0x1E95) ||
         between(letter, 0x1EA0, 0x1EFF);
}

char32_t toUpper(char32_t letter) {
  if (between(letter, 'a', 'z')) return letter - 0x20;
  if (letter < 0x80) return letter;
  // 0xF7 is the division sign in the middle of the accented letters and has no capital.
  if (between(letter, 0xE0, 0xFE) && letter != 0xF7) return letter - 0x20;
  if (letter == 0xFF) return 0x178;
  // The dotless i lies inside the first paired range, so it must be dealt with before isPaired is
  // asked.
  if (letter == 0x131) return 'I';
  if (isPaired(letter)) return letter & ~char32_t{1};
  // 0x3C2, the sigma at the end of a word, would land on 0x3A2, which is no letter; it stays as it
  // is.
  if (between(letter, 0x3B1, 0x3C9) && letter != 0x3C2) return letter - 0x20;
  if (between(letter, 0x430, 0x44F)) return letter - 0x20;
  if (between(letter, 0x450, 0x45F)) return letter - 0x50;
  return letter;
}

char32_t toLower(char32_t letter) {
  if (between(letter, 'A', 'Z')) return letter + 0x20;
  if (letter < 0x80) return letter;
  if (between(letter, 0xC0, 0xDE) && letter != 0xD7) return letter + 0x20;
  if (letter == 0x178) return 0xFF;
  if (letter == 0x130) return 'i';
  if (isPaired(letter)) return letter | 1;
  if (between(letter, 0x391, 0x3A9)) return letter + 0x20;
  if (between(letter, 0x410, 0x42F)) return letter + 0x20;
  if (between(letter, 0x400, 0x40F)) return letter + 0x50;
  return letter;
}

template <class Change>
std::string changed(std::string_view text, Change change) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) addLetter(result, change(takeLetter(text)));
  return result;
}

}  // namespace

std::vector<std::string> split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  for (;;) {
    // An empty separator would be found at once without end, so the text then comes back as a
    // single piece. An empty text gives one empty piece, not none.
    const size_t end = separator.empty() ? std::string_view::npos : text.find(separator);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + separator.size());
  }
}

std::string join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string result;
  for (size_t i = 0; i < pieces.size(); ++i) {
    if (i > 0) result += separator;
    result += pieces[i];
  }
  return result;
}

std::string replaced(std::string_view text, std::string_view what, std::string_view by) {
  return join(split(text, what), by);
}

std::string_view trimmed(std::string_view text) {
  // With nothing but white space the search gives npos, which min turns into the full length. In
  // trimmedEnd npos + 1 wraps round to 0, so that case yields an empty view as well.
  text.remove_prefix(std::min(text.find_first_not_of(kWhiteSpace), text.size()));
  return trimmedEnd(text);
}

std::string_view trimmedEnd(std::string_view text) {
  return text.substr(0, text.find_last_not_of(kWhiteSpace) + 1);
}

bool contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}

bool equalsIgnoringCase(std::string_view one, std::string_view other) {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 0x20) : c; };
  return std::ranges::equal(one, other, {}, lower, lower);
}

std::string upperCase(std::string_view text) {
  return changed(text, toUpper);
}

std::string lowerCase(std::string_view text) {
  return changed(text, toLower);
}

char32_t takeLetter(std::string_view& text) {
  // The text must not be empty; callers loop while something is left.
  const auto lead = static_cast<unsigned char>(text.front());
  text.remove_prefix(1);
  if (lead < 0x80) return lead;
  const int following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  if (lead < 0xC2 || lead > 0xF4) return kReplacement;

  // The mask keeps the lead byte's own bits: 0x1F, 0x0F or 0x07 for one, two or three following
  // bytes.
  char32_t letter = lead & (0x3F >> following);
  for (int i = 0; i < following; ++i) {
    // The byte that doesn't fit is left in the text, so the next call starts with it and a good
    // letter after a broken one isn't lost.
    if (text.empty() || !isContinuation(text.front())) return kReplacement;
    letter = letter << 6 | (text.front() & 0x3F);
    text.remove_prefix(1);
  }
  return letter;
}

void addLetter(std::string& text, char32_t letter) {
  if (letter < 0x80) {
    text += static_cast<char>(letter);
    return;
  }
  const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
  constexpr unsigned char kLeads[] = {0, 0xC0, 0xE0, 0xF0};
  // The lead takes the top bits and each following byte six more: 0x20AC becomes E2 82 AC.
  text += static_cast<char>(kLeads[following] | letter >> (6 * following));
  for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (letter >> (6 * i) & 0x3F));
}

int lengthIn16(std::string_view text) {
  return static_cast<int>(toUtf16(text).size());
}

std::string sliceIn16(std::string_view text, int start, int count) {
  const std::u16string units = toUtf16(text);
  if (start < 0 || start >= static_cast<int>(units.size())) return "";
  // A cut through the middle of a pair leaves half an emoji, which toUtf8 writes as the
  // replacement character.
  return toUtf8(units.substr(start, count < 0 ? std::u16string::npos : count));
}

int findIn16(std::string_view text, std::string_view part, int start) {
  const size_t found = toUtf16(text).find(toUtf16(part), std::max(start, 0));
  return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

std::u16string toUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  while (!text.empty()) {
    const char32_t letter = takeLetter(text);
    if (letter < 0x10000) {
      units += static_cast<char16_t>(letter);
    } else {
      // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that pairs don't store: 0x1F600
      // gives 0xD83D and 0xDE00.
      units += static_cast<char16_t>(0xD7C0 + (letter >> 10));
      units += static_cast<char16_t>(0xDC00 | (letter & 0x3FF));
    }
  }
  return units;
}

std::string toUtf8(std::u16string_view text) {
  std::string result;
  result.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    const char32_t unit = text[i];
    if (!between(unit, 0xD800, 0xDFFF)) {
      addLetter(result, unit);
    } else if (unit < 0xDC00 && i + 1 < text.size() && between(text[i + 1], 0xDC00, 0xDFFF)) {
      // Takes both halves of a pair; the increment inside skips the second one, which would
      // otherwise be read again as a lone half.
      addLetter(result, 0x10000 + ((unit - 0xD800) << 10) + (text[++i] - 0xDC00));
    } else {
      addLetter(result, kReplacement);
    }
  }
  return result;
}
