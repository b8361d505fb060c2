/*
 * Starts the drawing of the sheet on another thread and keeps its shared result outside the
 * widget, so that a widget created later finds it and does not draw again.
 */
#include "game/global_map/classic/drawn_sheet.h"

#include <future>

#include "engine/core/per_run.h"
#include "engine/widgets/drawing/painter.h"
#include "game/global_map/classic/classic_map.h"
#include "game/locations/maps/fog_of_war.h"

REGISTER(DrawnSheet)

namespace {

PerRun<std::shared_future<std::shared_ptr<const DrawTexture>>> keptSheet;

}  // namespace

void DrawnSheet::onCreate() {
  if (keptSheet.valid()) return;
  // Only the places that are always there are shown yet.
  std::vector<Vector2> clearings;
  for (const auto* icon : object().parent()->findAllBelow<FindWayToLocation>())
    clearings.push_back({icon->position().x, icon->position().y});
  const SheetHand hand{rectangle().size(), edges->edgeColor, edges->threshold, clearings};
  // sheetDrawing itself runs here, before the thread starts; only the function that it returns
  // runs over there.
  keptSheet = std::async(std::launch::async, sheetDrawing(plan, hand)).share();
}

void DrawnSheet::paint(Painter& painter) const {
  painter.picture(rectangle().area(), {0, 0}, {1, 1}, shownColour());
}

std::shared_ptr<const DrawTexture> DrawnSheet::texture() const {
  // Waits here if the picture is not finished yet.
  return keptSheet.get();
}
