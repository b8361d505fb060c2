/*
 * Holds the hand-set measures that fit the stat rows and the crafting details to the shape of the
 * screen. StatRow takes its paddings from one of two tables and leaves 16x9 alone. The crafting
 * functions set a value for every shape, with move choosing the set of numbers and byRatio the
 * number within it. All of them write fixed values and do not add to the present ones, so calling
 * them again gives the same result.
 */
#include "game/inventory/windows/interface.h"

#include <optional>

#include "engine/core/object.h"
#include "engine/widgets/layout.h"
#include "game/core/game_manager.h"

namespace Corvane::Inventory {

namespace {

using Room = std::optional<float>;

// The room beside a row of the list of stats, where it differs from the row's own.
struct RowRoom {
  std::string_view statName;
  // An empty Room keeps the row's present padding on that side, which 0 would not do.
  Room left, right, top, bottom;
};

constexpr Room kSame = std::nullopt;
// The names are compared letter by letter with the statName passed in, so a stat renamed elsewhere
// must be renamed in both tables.
constexpr RowRoom kVeryWide[] = {{"HP", -80, kSame, kSame, kSame},
                                 {"Experience", -530, -290, kSame, kSame},
                                 {"LVL", -410, kSame, kSame, kSame},
                                 {"Radiation", -530, kSame, kSame, kSame},
                                 {"Hunger", -60, kSame, -320, kSame},
                                 {"Water", -370, kSame, -320, kSame},
                                 {"Damage", kSame, kSame, kSame, -300},
                                 {"Armor", kSame, kSame, kSame, -300},
                                 {"Movement Speed", kSame, kSame, kSame, -300},
                                 {"Attack Speed", kSame, kSame, kSame, -300}};
constexpr RowRoom kNarrow[] = {{"HP", 40, kSame, kSame, kSame},
                               {"Experience", -530, -285, kSame, -3020},
                               {"LVL", -390, kSame, kSame, -2940},
                               {"Radiation", -410, kSame, kSame, kSame},
                               {"Hunger", 70, kSame, -320, kSame},
                               {"Water", -240, kSame, -320, kSame},
                               {"Damage", kSame, kSame, kSame, -1172},
                               {"Armor", kSame, kSame, kSame, -1172},
                               {"Movement Speed", kSame, kSame, kSame, -1172},
                               {"Attack Speed", kSame, kSame, kSame, -1172}};

float byRatio(float usual, float narrow, float veryWide) {
  // A shape that is neither 4x3 nor 2n gets the usual number.
  const Ratio ratio = GameManager::GetRatio();
  return ratio == Ratio::_4x3 ? narrow : ratio == Ratio::_2n ? veryWide : usual;
}

void setHeight(Object& container, float y) {
  const Vector3 place = container.localPosition();
  container.setLocalPosition({place.x, y, place.z});
}

}  // namespace

void Interface::StatRow(Object& window, std::string_view statName) {
  const Ratio ratio = GameManager::GetRatio();
  auto* row = window.find<Row>();
  if (!row || ratio == Ratio::_16x9) return;
  // Any shape left here other than 2n uses the narrow table. For "Hunger" on 2n the left becomes
  // -60 and the top -320, while right and bottom stay as they were. A name in neither table
  // changes nothing.
  for (const RowRoom& room : ratio == Ratio::_2n ? kVeryWide : kNarrow) {
    if (room.statName != statName) continue;
    const Padding now = row->padding();
    row->setPadding({room.left.value_or(now.left), room.right.value_or(now.right), room.top.value_or(now.top),
                     room.bottom.value_or(now.bottom)});
  }
}

void Interface::CraftingItemDetailsResult(Object& container, int move) {
  // For move 1 the height is 25, or 110 on 4x3. Any other move gives 264, 325 on 4x3 or 260 on 2n.
  setHeight(container, move == 1 ? byRatio(25, 110, 25) : byRatio(264, 325, 260));
}

void Interface::CraftingItemDetailsStat(Object& container, int move) {
  // Move 2 has its own heights and returns early; what remains is 1 against all other values.
  if (move == 2) return setHeight(container, byRatio(85, 110, 85));
  setHeight(container, move == 1 ? byRatio(-300, -260, -350) : byRatio(-145, -70, -140));
}

void Interface::CraftingItemDetailsRequired(Object& container, int move) {
  if (auto* grid = container.find<Grid>()) {
    // Cells are 140 wide and high except for move 1 on the usual shape, where they shrink to 100.
    const float size = move == 1 ? byRatio(100, 140, 140) : 140;
    grid->setCellSize({size, size});
  }
}

}  // namespace Corvane::Inventory
