/*
 * Turns the clips that play into one matrix per joint. `pose` looks up each clip, samples its
 * curves with `PoseCurve::at`, mixes the results in list order and then places the joints from
 * parent to child. Both `pose` and `moveJoint` rely on parents standing before their children.
 */
#include "engine/looks/skeleton.h"

#include <algorithm>

Vector3 PoseCurve::at(float part, bool loops) const {
  if (keys.empty()) return {};
  part -= shift;
  if (loops) part = wrap(part, 1);
  // Keys must stand in rising order of `part`, since the first later one is taken as the next.
  const auto after = std::find_if(keys.begin(), keys.end(), [&](const Key& key) { return key.part > part; });
  if (!loops) {
    if (after == keys.begin()) return keys.front().value * factor;
    if (after == keys.end()) return keys.back().value * factor;
  }
  const Key& to = after == keys.end() ? keys.front() : *after;
  const Key& from = after == keys.begin() ? keys.back() : *(after - 1);
  // Wrapping measures across the seam of a loop: from a key at 0.75 to one at 0.25 is 0.5, and at
  // part 0 half of that is gone. A lone key gives 0 and holds.
  const float way = wrap(to.part - from.part, 1), gone = wrap(part - from.part, 1);
  return lerp(from.value, to.value, way > 0 ? smoothStep(0, 1, gone / way) : 0) * factor;
}

int Skeleton::joint(std::string_view name) const {
  const auto found = std::find_if(joints.begin(), joints.end(), [&](const Joint& joint) { return joint.name == name; });
  return found == joints.end() ? -1 : static_cast<int>(found - joints.begin());
}

void Skeleton::moveJoint(int joint, Vector3 fromParent) {
  const int parent = joints[joint].parent;
  const Vector3 shift = (parent < 0 ? Vector3() : joints[parent].place) + fromParent - joints[joint].place;
  for (int other = joint; other < std::ssize(joints); ++other) {
    // Parents have lower indices, so the climb ends at `joint` or, on another branch, below it.
    int above = other;
    while (above > joint) above = joints[above].parent;
    if (above == joint) joints[other].place += shift;
  }
}

const PoseClip* Skeleton::clip(std::string_view name) const {
  const auto found = clips.find(name);
  return found == clips.end() ? nullptr : &found->second;
}

std::vector<Matrix> Skeleton::pose(const std::vector<PlayingPose>& playing) const {
  std::vector<Rotation> turns(joints.size());
  std::vector<Vector3> moves(joints.size());
  std::vector<Vector3> angles(joints.size()), offsets(joints.size());
  std::vector<bool> own(joints.size());
  for (const PlayingPose& one : playing) {
    const PoseClip* clip = this->clip(one.clip);
    if (!clip) continue;
    std::fill(angles.begin(), angles.end(), Vector3());
    std::fill(offsets.begin(), offsets.end(), Vector3());
    // Without `onlyOwn`, a clip also pulls joints it has no curve for back towards zero.
    std::fill(own.begin(), own.end(), !one.onlyOwn);
    for (const PoseCurve& curve : clip->turns) {
      angles[curve.joint] += curve.at(one.part, clip->loops);
      own[curve.joint] = true;
    }
    for (const PoseCurve& curve : clip->moves) {
      offsets[curve.joint] += curve.at(one.part, clip->loops);
      own[curve.joint] = true;
    }
    for (std::size_t joint = 0; joint < joints.size(); ++joint) {
      if (!own[joint]) continue;
      // Weight 0.25 keeps three quarters of what earlier clips gave, so the order of `playing`
      // matters.
      turns[joint] = lerp(turns[joint], Rotation::fromEuler(angles[joint]), one.weight);
      moves[joint] = lerp(moves[joint], offsets[joint], one.weight);
    }
  }

  std::vector<Matrix> placements(joints.size());
  for (std::size_t joint = 0; joint < joints.size(); ++joint) {
    const int parent = joints[joint].parent;
    const Vector3 offset = joints[joint].place - (parent < 0 ? Vector3() : joints[parent].place) + moves[joint];
    const Matrix local = Matrix::placement(offset, turns[joint], kOne);
    placements[joint] = parent < 0 ? local : placements[parent] * local;
  }
  // Corners are given in the figure's space, so each matrix must first take away the joint's
  // resting place. This needs its own loop, as children build on their parent's matrix without
  // that step.
  for (std::size_t joint = 0; joint < joints.size(); ++joint)
    placements[joint] = placements[joint] * Matrix::placement(-joints[joint].place, {}, kOne);
  return placements;
}
