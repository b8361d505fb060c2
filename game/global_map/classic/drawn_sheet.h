#pragma once

#include "engine/widgets/widget.h"
#include "game/global_map/classic/sheet_plan.h"

class MapEdgesPE;

// The paper of the older map with the land on it, as one picture. It is drawn once, while the rest of the map opens.
class DrawnSheet : public Widget {
 public:
  DrawnSheet() : Widget(true) {}

  void paint(Painter& painter) const override;
  std::shared_ptr<const DrawTexture> texture() const override;
  void onCreate() override;

  SheetPlan plan;
  Ref<MapEdgesPE> edges;  // the ink, and which washes get a line of it

  FIELDS(plan, edges)
};
