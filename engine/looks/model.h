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

  // The joints at which a figure has lost something; all that hung on them is gone, too.
  std::vector<std::string> lost;
  // With a joint's name it is no figure but that limb alone, lying stiff, with the joint at its object's place.
  std::string limb;

  // For the moment of a blow: light on top of its colours, and a figure's tilt about its feet.
  Colour flash{0, 0, 0, 0};
  Rotation lean;
  // A figure is seen as it is now for so long, while its clips run on.
  void holdPose(float seconds);

  // What it shines in now: its own tint and that of its material, which can also dissolve it.
  Colour shownTint() const;

  void onCreate() override;

  // None for a name that nothing has, and for a look with a mistake, which is logged.
  virtual const Look* shownLook() const;
  // What a figure is doing: as the animator or the clip player here or above says, else it just stands about.
  std::vector<PlayingPose> poses() const;
  // Where each joint of a figure has taken its surroundings: by its clips, or as its ragdoll lies.
  std::vector<Matrix> pose() const;
  Bounds localBounds() const override;
  // Where a joint has taken its surroundings, as seen from the object; things in a hand go there.
  Matrix jointPlacement(std::string_view joint) const;

  // Whether that part of the figure is there to be seen.
  bool hasJoint(std::string_view joint) const;
  // Takes the corners of whatever is not there out of the figure's mesh.
  void leaveOutMissing(Mesh& mesh) const;
  Bounds limbBounds() const;

  FIELDS(look, tint, worn, lost, limb)

 private:
  bool hasJoint(const Skeleton& skeleton, int joint) const;

  std::vector<PlayingPose> held_;
  double heldUntil_ = 0;
};
