#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/matrix.h"

// One joint of a figure: it turns about its place and takes along what hangs on it.
struct Joint {
  std::string name;
  int parent = -1;
  Vector3 place;  // in the figure's space, while it stands with all angles at 0
};

// A curve of angles or offsets over a clip, from part 0 to part 1 of its length.
struct PoseCurve {
  struct Key {
    float part;
    Vector3 value;
  };

  int joint = 0;
  float shift = 0;  // runs this part of the clip later: the right leg does what the left one did
  Vector3 factor = kOne;
  std::vector<Key> keys;

  Vector3 at(float part, bool loops) const;
};

// How a figure moves in one clip.
struct PoseClip {
  float seconds = 1;
  bool loops = false;
  std::vector<PoseCurve> turns;  // degrees
  std::vector<PoseCurve> moves;  // metres
};

// A clip with its share in what a figure does right now.
struct PlayingPose {
  std::string_view clip;
  float part = 0;        // of its length
  float weight = 1;      // over what comes before it
  bool onlyOwn = false;  // leaves the joints alone that it has no curve for
};

// The joints that many figures share, and all that they can do.
class Skeleton {
 public:
  std::vector<Joint> joints;  // parents before children
  std::map<std::string, PoseClip, std::less<>> clips;

  int joint(std::string_view name) const;         // −1 when there is none
  void moveJoint(int joint, Vector3 fromParent);  // with all that hangs on it
  const PoseClip* clip(std::string_view name) const;

  // Where each joint takes the corners that move with it. Clips that the skeleton lacks leave it as it stands.
  std::vector<Matrix> pose(const std::vector<PlayingPose>& playing) const;
};
