/*
 * Keeps the chosen point apart from the current one. A release on a SelectPoint goes to its
 * Controller, which shows the name and stores the location; only GoToLocation then makes it the
 * current one.
 */
#include "game/global_map/classic/location_chooser.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/inventory/items/item_name.h"

REGISTER(Controller)
REGISTER(SelectPoint)
REGISTER(InventoryImages)
REGISTER(empty_for_animations_error)

namespace {

constexpr int kNumbersToLog[] = {1, 3, 5, 7, 9};
constexpr auto kItemToShow = static_cast<Framework::Inventory::ItemName>(11);

}  // namespace

void Controller::selectPoint(const SelectPoint& point) {
  // A point that does not lie below `points` is ignored.
  if (std::ranges::count(points->findAllBelow<SelectPoint>(), &point) == 0) return;
  selectedLocationText->setText(point.locationName);
  selectedLocation = point.thisLocation;
  // This loads the scene without GoToLocation, so currentLocation stays as it was.
  if (!point.levelName.empty()) scenes().load(point.levelName);
}

void Controller::GoToLocation() {
  if (currentLocation == selectedLocation) return logInfo("Мы уже находимся в этой локации");
  logInfo("Идём в локацию {}", textOf(selectedLocation));
  currentLocation = selectedLocation;
}

void InventoryImages::onStart() {
  for (std::size_t place = 0; place < std::size(kNumbersToLog); ++place)
    logInfo("{}={} !!!", place, kNumbersToLog[place]);
  image->setSprite(textOf(kItemToShow));
}
