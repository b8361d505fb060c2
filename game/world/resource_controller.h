#pragma once

#include "engine/core/component.h"

class WorldSprite;

// The ring under whatever the survivor has picked as his target: a thing to use, or an enemy. On a worn piece of the
// home it also offers the repair.
class ResourceController : public Component {
 public:
  void Marked(bool state);
  void SetOff();                // for good
  void hideWith(bool isClear);  // what stands on it can be seen through

  Ref<WorldSprite> spriteMarker;  // left out: the child "Marker", or a ring of the usual kind
  float ringSize = 1.5f;
  bool isActiveMark = false;

  void onStart() override { Marked(isActiveMark); }

  FIELDS(spriteMarker, ringSize)
  OPERATIONS(Marked, SetOff)

 private:
  void findMarker(bool isNeeded);
  void offerRepair() const;

  bool off = false;
  bool isClear_ = false;
};
