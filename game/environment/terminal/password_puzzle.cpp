/*
 * Builds a word puzzle: cells of random symbols, eight of them replaced by words, one of which is
 * the password. The places are drawn first, then all cells are filled, and the words overwrite the
 * filler at those places.
 */
#include "game/environment/terminal/password_puzzle.h"

#include <algorithm>
#include <string_view>

#include "engine/core/run.h"

namespace {

constexpr const char* kInitWords[] = {
    "Bunker",   "Warning",  "Password", "Zombie",   "Mutants",  "Weapon",  "Research", "Prizoner",
    "Scramble", "Noggin",   "Silence",  "Darkness", "Assassin", "Murder",  "Devourer", "Priority",
    "Routine",  "Negative", "Blueleg",  "Cocker",   "Charlie",  "Contact", "Society",  "Chicken",
    "Antidote", "Eclipse",  "Redleg",   "Shithook", "Zoomie",   "Medevac", "Firebird", "Yellow"};
constexpr std::string_view kFillerSymbols = "@#$%A";
constexpr int kLengthOfFiller = 7;

std::string takeWord(std::vector<std::string>& pool, int place) {
  std::string word = pool[place];
  pool.erase(pool.begin() + place);
  return word;
}

}  // namespace

std::string PasswordPuzzle::drawFiller() {
  std::string filler;
  for (int symbol = 0; symbol < kLengthOfFiller; ++symbol) filler += dice().pick(kFillerSymbols);
  return filler;
}

std::optional<PasswordPuzzle> PasswordPuzzle::draw(int cellCount, int rightWorldIndex) {
  // The loop below needs eight different places between the first and last cell. Ten cells offer
  // exactly places 1 to 8; with fewer it would never end.
  if (cellCount < kLeastCells) return std::nullopt;
  PasswordPuzzle puzzle;
  std::vector<int>& places = puzzle.wordsForSelection;
  while (std::ssize(places) < kWords) {
    const int place = dice().whole(0, cellCount - 2);
    if (place != 0 && std::ranges::count(places, place) == 0) places.push_back(place);
  }
  for (int cell = 0; cell < cellCount; ++cell) puzzle.cells.push_back(drawFiller());

  // Each word is taken out of the pool, so none stands twice.
  std::vector<std::string> pool(std::begin(kInitWords), std::end(kInitWords));
  const std::string password = takeWord(pool, dice().index(pool.size()));
  for (const int place : places) puzzle.cells[place] = takeWord(pool, dice().index(pool.size() - 1));
  // The index has to be from 0 to 7, as it is not checked here. The password replaces the word
  // already put there, which leaves seven wrong ones.
  puzzle.rightCell = places[rightWorldIndex];
  puzzle.cells[puzzle.rightCell] = password;
  return puzzle;
}
