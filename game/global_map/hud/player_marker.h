#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Image;
class Label;

// The survivor on his way: how he travels, how long it still takes, and the offer to run the rest of a walk.
class PlayerMarker : public Component {
 public:
  void OnSpeedUpRoute();

  void onLateFrame() override;

  Ref<Object> markerRectTransform;  // seen only during a journey
  Ref<Image> markerImage;
  std::string walkSprite, runSprite, boatSprite, atvSprite;  // they face to the right
  Ref<Object> walkPanel;
  Ref<Object> runPanel;
  std::vector<Ref<Label>> timers{2};
  Ref<Label> needEnergyToRun;

  FIELDS(markerRectTransform, markerImage, walkSprite, runSprite, boatSprite, atvSprite, walkPanel, runPanel, timers,
         needEnergyToRun)
  OPERATIONS(OnSpeedUpRoute)

 private:
  void face(Vector3 step);

  Vector3 markerOldPos_;
};
