#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/widgets/rectangle.h"

// Points at something in the world from the edge of the screen as long as it is out of sight. Meanwhile the image of
// its object has a sprite; otherwise it has none and is switched off.
class EdgeArrow : public Component {
 public:
  Ref<Object> target;
  std::string sprite = "arrow_up";
  float margin = 70;  // from the edge of the window, in units of the canvas

  bool isShown() const { return shown_; }

  void onLateFrame() override;

  FIELDS(target, sprite, margin)

 private:
  // The target's place in the window; none without a target or a camera.
  bool aim(Vector2& point, bool& inSight, const Area& room) const;
  void show(bool shown);

  bool shown_ = false;
};
