#pragma once

#include <optional>
#include <string>
#include <vector>

// A screen full of rubbish with eight words in it, of which one is the password.
struct PasswordPuzzle {
  static constexpr int kWords = 8;
  static constexpr int kLeastCells = kWords + 2;  // the first and the last never hold a word

  // None where there are too few cells.
  static std::optional<PasswordPuzzle> draw(int cellCount, int rightWorldIndex);
  static std::string drawFiller();

  std::vector<std::string> cells;
  std::vector<int> wordsForSelection;  // the cells with words
  int rightCell = 0;
};
