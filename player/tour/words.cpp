/*
 * Cuts a line into words letter by letter and hands them out by place, as text or as a number.
 */
#include "player/tour/words.h"

#include <fmt/core.h>

#include <stdexcept>

Words wordsOf(const std::string& line) {
  Words words;
  bool quoted = false, open = false;
  for (const char letter : line) {
    // Between words a # ends the line; inside one it is a letter, so a#b stays whole.
    if (letter == '#' && !quoted && !open) break;
    if (letter == '"') {
      // A quote opens a word at once, so "" gives an empty one, and a"b c"d is the single word ab
      // cd.
      quoted = !quoted;
      if (quoted && !open) words.emplace_back();
      open = true;
    } else if ((letter == ' ' || letter == '\t' || letter == '\r') && !quoted) {
      open = false;
    } else {
      if (!open) words.emplace_back();
      open = true;
      words.back() += letter;
    }
  }
  return words;
}

const std::string& word(const Words& words, std::size_t place, const char* what) {
  if (place >= words.size()) throw std::runtime_error(fmt::format("\"{}\" needs {}", words[0], what));
  return words[place];
}

double number(const Words& words, std::size_t place, const char* what) {
  const std::string& text = word(words, place, what);
  std::size_t read = 0;
  double value = 0;
  try {
    value = std::stod(text, &read);
  } catch (const std::exception&) {
  }
  // "3m" leaves read at 1 of 2 and fails; where stod throws, read stays 0.
  if (read == 0 || read != text.size()) throw std::runtime_error(text + " is no number");
  return value;
}
