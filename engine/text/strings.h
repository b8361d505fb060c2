#pragma once

#include <string>
#include <string_view>
#include <vector>

// Everyday work on texts. Texts are UTF-8 and compared byte by byte.

std::vector<std::string> split(std::string_view text, std::string_view separator);  // empty pieces are kept
std::string join(const std::vector<std::string>& pieces, std::string_view separator);
std::string replaced(std::string_view text, std::string_view what, std::string_view by);  // every occurrence

// The part without white space at its ends; it points into the given text.
std::string_view trimmed(std::string_view text);
std::string_view trimmedEnd(std::string_view text);

bool contains(std::string_view text, std::string_view part);
bool equalsIgnoringCase(std::string_view one, std::string_view other);  // ASCII letters only

std::string upperCase(std::string_view text);  // Cyrillic and accented letters too
std::string lowerCase(std::string_view text);

// The next letter, which the text is cut off from. Bytes that are none read as the replacement character.
char32_t takeLetter(std::string_view& text);
void addLetter(std::string& text, char32_t letter);

// Positions and lengths that the game's rules name count 16-bit units: most letters are one, an emoji is two.
int lengthIn16(std::string_view text);
std::string sliceIn16(std::string_view text, int start, int count = -1);    // -1: up to the end
int findIn16(std::string_view text, std::string_view part, int start = 0);  // -1: not found

std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);
