/*
 * Fetches the localised sentences that building mode shows and gives one common way to refuse
 * something. Each sentence is looked up under the Building_Popup prefix when it is asked for, and
 * some then have a size or a level put into them. The refusal goes to the player through the hint
 * event of BuildingUIController, together with a sound.
 */
#include "game/building/windows/building_hints.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/ui/helpers/tap_sounds.h"

namespace BuildingHints {

namespace {

std::string text(const std::string& term) {
  return localisation().textOrTerm("Building_Popup/" + term);
}

}  // namespace

// Half on a floor it seems to stand on one.
std::string whereToPut(const CraftingBlueprint& thing) {
  const std::string place = thing.hintLocalize();
  // The size is added just for things that need a floor and take more than one cell: 2 rows by 3
  // columns put "2 x 3" in place of {size}, rows first.
  if (thing.needConstructionType != CraftingBlueprint::ConstructionTypes::Floor || thing.row * thing.col == 1)
    return place;
  return place + " " + replaced(text("TakesCells"), "{size}", fmt::format("{} x {}", thing.row, thing.col));
}

std::string notEnough() {
  return text("ResourcesIsNotEnough");
}

std::string cellIsTaken() {
  return text("CellWithSomeResourceOrHero");
}

std::string nothingComesBack() {
  return text("NothingComesBack");
}

std::string ladderNeedsFloor() {
  return text("PlaceNearTheFloor");
}

std::string floorNeedsLadder() {
  return text("FloorNeedsLadder");
}

std::string isBlocked() {
  return text("GOTW_cooldown");
}

std::string isNotEmpty() {
  return text("ItemIsNotEmpty");
}

std::string bagIsFull() {
  return text("BagIsFull");
}

std::string floorCarriesSomething() {
  return text("FloorIsNotFree");
}

std::string floorIsTooPlain(const CraftingBlueprint& improved) {
  return replaced(text("FloorIsTooPlain"), "{level}", std::to_string(improved.needConstructionLevel));
}

std::string isAtItsBest() {
  return text("CannotBeImproved");
}

std::string liesInRuins() {
  return text("LiesInRuins");
}

std::string isAssembled() {
  return text("ItemAssembled");
}

bool refuse(const std::optional<std::string>& reason) {
  // Without a reason nothing is shown or heard and the answer is false, so a caller can hand over
  // the result of a check and stop on true.
  if (!reason) return false;
  BuildingUIController::ShowBuildingHint(*reason, 0);
  TapSounds::refuse();
  return true;
}

}  // namespace BuildingHints
