#pragma once

#include "engine/widgets/widget.h"
#include "game/locations/maps/fog_of_war.h"

// What is seen of the fog: a sheet of cloud that lies on the map and is dragged with it, with a ragged hole for each
// circle. It is drawn anew only when the circles have changed. Their radii count in the units of the canvas.
class FogVeil : public Widget {
 public:
  FogVeil() : Widget(false) {}

  Ref<FogOfWarEffect> fog;

  void paint(Painter& painter) const override;
  std::shared_ptr<const DrawTexture> texture() const override;
  void onLateFrame() override;

  FIELDS(fog)

 private:
  Colour colourAt(Vector2 place) const;

  std::vector<FogOfWar::Point> points_;  // as the fog has them
  float scale_ = 1;                      // of the canvas, when they were taken
  mutable std::shared_ptr<DrawTexture> picture_;
};
