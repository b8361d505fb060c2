/*
 * Walks through every header below the game folder and fails for each include of a game header
 * whose room lies on a higher floor than its own.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <string>

#include "engine/content/content_files.h"

namespace {

const std::map<std::string, int> kFloorOfRoom = {
    {"core", 1},     {"inventory", 2}, {"ui", 2},    {"characters", 3}, {"global_map", 3}, {"locations", 4},
    {"building", 4}, {"crafting", 4},  {"world", 5}, {"quests", 5},     {"environment", 5}};
constexpr int kTopFloor = 6;

// Of a path like "game/core/tags.h".
int floorOf(const std::filesystem::path& file) {
  // The second part of the path names the room. A header directly in game has its file name there,
  // finds no floor and counts as top.
  const auto found = kFloorOfRoom.find(*std::next(file.begin()));
  return found == kFloorOfRoom.end() ? kTopFloor : found->second;
}

}  // namespace

TEST(Floors, AHeaderIncludesNothingFromAboveItsOwnFloor) {
  const auto root = contentFolder().parent_path();
  int includes = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(root / "game")) {
    if (entry.path().extension() != ".h") continue;
    const auto header = entry.path().lexically_relative(root);
    std::ifstream lines(entry.path());
    for (std::string line; std::getline(lines, line);) {
      if (!line.starts_with("#include \"game/")) continue;
      ++includes;
      EXPECT_LE(floorOf(line.substr(line.find('"') + 1)), floorOf(header)) << header << ": " << line;
    }
  }
  // An empty walk would pass unnoticed without this.
  EXPECT_GT(includes, 0);
}
