#pragma once

#include "engine/core/dictionary.h"
#include "engine/looks/look_book.h"
#include "engine/scenery/visual.h"

// Gives an object its looks: a crate, a tree, a survivor with an axe in the hand.
class Model : public Visual {
 public:
  std::string look;
  Colour tint;  // below full opacity the model is seen through
  // What a figure carries or wears: the joint, or any other name for clothes that have joints of their own, and the
  // look.
  Dictionary<std::string, std::string> worn;

  // For the moment of a blow: light on top of its colours, and a figure's tilt about its feet.
  Colour flash{0, 0, 0, 0};
  Rotation lean;
  // A figure is seen as it is now for so long, while its clips run on.
  void holdPose(float seconds);

  // What it shines in now: its own tint and that of its material, which can also dissolve it.
  Colour shownTint() const;

  void onCreate() override;

  // None for a name that nothing has, and for a look with a mistake, which is logged.
  const Look* shownLook() const;
  // What a figure is doing: as the animator or the clip player here or above says, else it just stands about.
  std::vector<PlayingPose> poses() const;
  // Where each joint of a figure has taken its surroundings: by its clips, or as its ragdoll lies.
  std::vector<Matrix> pose() const;
  Bounds localBounds() const override;
  // Where a joint has taken its surroundings, as seen from the object; things in a hand go there.
  Matrix jointPlacement(std::string_view joint) const;

  FIELDS(look, tint, worn)

 private:
  std::vector<PlayingPose> held_;
  double heldUntil_ = 0;
};
