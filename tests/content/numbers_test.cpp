/*
 * Checks that members of the listed enumerations still have the numbers noted in a text file,
 * whose lines read enumeration, number, name. The test can first write that file anew, then reads
 * it back line by line and asks the enumeration for the text of each number. A renamed or
 * renumbered member fails, while a newly added one goes unnoticed until it is noted.
 */
#include <cstdlib>
#include <fstream>
#include <map>

#include "game/core/names/location_name.h"
#include "game/core/scene_name.h"
#include "game/global_map/places/location_keys.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "tests/game_test.h"

namespace {

constexpr const char* kReleased = "tests/content/released_numbers.txt";

// An enumeration taken out of here while the file still names it makes known.at() throw.
const Enumeration* const kNumbered[] = {&enumerationOf(Framework::Inventory::ItemName()),
                                        &enumerationOf(Framework::Inventory::BlueprintCategory()),
                                        &enumerationOf(SceneName()),
                                        &enumerationOf(GlobalMap::LocationNameKey()),
                                        &enumerationOf(GlobalMap::LocationDescriptionKey()),
                                        &enumerationOf(LocationName())};

// Saved games and messages know things by their numbers. With ASHMOOR_RELEASE in the environment those of today are
// noted, and hold from then on.
TEST_F(GameTest, WhatWasReleasedKeepsItsNumber) {
  const auto file = contentFolder().parent_path() / kReleased;
  if (std::getenv("ASHMOOR_RELEASE")) {
    // Opening empties the file, and leaving this block closes it, so that the reading below sees
    // the whole list.
    std::ofstream list(file);
    for (const Enumeration* each : kNumbered) {
      for (const auto& [text, value] : each->members()) list << each->name() << ' ' << value << ' ' << text << '\n';
    }
  }

  std::map<std::string, const Enumeration*> known;
  for (const Enumeration* each : kNumbered) known[each->name()] = each;
  std::ifstream list(file);
  std::string enumeration, name;
  std::size_t count = 0;
  for (std::int64_t number = 0; list >> enumeration >> number && std::getline(list >> std::ws, name); ++count)
    EXPECT_EQ(known.at(enumeration)->text(number), name) << number << " of " << enumeration;
  EXPECT_GT(count, 1000u);
}

}  // namespace
