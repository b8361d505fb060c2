#pragma once

#include "engine/widgets/widget.h"
#include "game/locations/maps/fog_of_war.h"

// What is seen of the fog: drifting puffs of cloud that lie on the map and are dragged with it. They draw aside where a
// clear circle opens, and close in where one goes. Radii count in the units of the canvas.
class FogVeil : public Widget {
 public:
  FogVeil() : Widget(false) {}

  void part();  // finds out for each puff how thick it is to be, and which way it gives way

  void paint(Painter& painter) const override;
  std::shared_ptr<const DrawTexture> texture() const override;
  void onLateFrame() override;

  Ref<FogOfWarEffect> fog;
  Ref<CloudPE> clouds;  // a few thin ones that pass over the clear land too; may be left out

  FIELDS(fog, clouds)

 private:
  struct Puff {
    Vector2 home;
    Vector2 away;  // from the nearest circle
    float size = 1;
    float phase = 0;
    int shape = 0;
    float thickness = 0;
    float wanted = 0;
  };

  void strewPuffs();
  void paintPassingClouds(Painter& painter) const;
  void paintPuff(Painter& painter, int shape, Vector2 middle, float size, float opacity) const;

  std::vector<FogOfWar::Point> points_;  // as the fog had them
  std::vector<Puff> puffs_;
  float age_ = 0;
  mutable std::shared_ptr<DrawTexture> shapes_;
};
