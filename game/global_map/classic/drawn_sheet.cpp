#include "game/global_map/classic/drawn_sheet.h"

#include "engine/core/per_run.h"
#include "engine/widgets/drawing/painter.h"
#include "game/global_map/classic/classic_map.h"
#include "game/locations/maps/fog_of_war.h"

REGISTER(DrawnSheet)

namespace {

PerRun<std::shared_ptr<const DrawTexture>> keptSheet;

}  // namespace

// Only the places that are always there are shown yet.
void DrawnSheet::onCreate() {
  for (const auto* icon : object().parent()->findAllBelow<FindWayToLocation>())
    clearings_.push_back({icon->position().x, icon->position().y});
}

void DrawnSheet::paint(Painter& painter) const {
  painter.picture(rectangle().area(), {0, 0}, {1, 1}, shownColour());
}

std::shared_ptr<const DrawTexture> DrawnSheet::texture() const {
  if (!keptSheet) keptSheet = drawSheet(plan, {rectangle().size(), edges->edgeColor, edges->threshold, clearings_});
  return keptSheet;
}
