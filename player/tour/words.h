#pragma once

#include <string>
#include <vector>

// One line of a tour: the name of the step, and what follows it.
using Words = std::vector<std::string>;

// Words are parted by blanks; quotes hold some together.
Words wordsOf(const std::string& line);

// The word at that place. Where it is missing or no number, the step fails and says `what` belongs there.
const std::string& word(const Words& words, std::size_t place, const char* what);
double number(const Words& words, std::size_t place, const char* what);
