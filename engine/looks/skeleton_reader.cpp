/*
 * Builds a skeleton from a record: it copies the one named by "like", if any, then applies the
 * joints and after them the clips. That order matters, because curves look up their joint by name
 * and store its index. New joints are appended and known ones moved in place, so the indices in
 * copied clips stay valid.
 */
#include "engine/looks/skeleton_reader.h"

#include <algorithm>

#include "engine/looks/look_record.h"

namespace {

using Json = LookRecord::Json;

// A joint that is there already moves to its new place.
void readJoint(Skeleton& skeleton, const std::string& name, LookRecord record) {
  const Vector3 fromParent = record.vector("at");
  if (const int known = skeleton.joint(name); known >= 0) {
    skeleton.moveJoint(known, fromParent);
  } else {
    const std::string on = record.text("on");
    const int parent = on.empty() ? -1 : skeleton.joint(on);
    // A parent must have been read before, which keeps parents ahead of children as
    // `Skeleton::pose` needs.
    if (!on.empty() && parent < 0) failAt(record.place(), "hangs on \"" + on + "\", which is not above it");
    const Vector3 base = parent < 0 ? Vector3() : skeleton.joints[parent].place;
    // `at` counts from the parent, but `place` is in the figure's space: 0.3 above a parent at 1.2
    // is stored as 1.5.
    skeleton.joints.push_back({name, parent, base + fromParent});
  }
  record.finish();
}

// A curve is a list of [part, x, y, z] or one fixed [x, y, z]. Or it mirrors that of a joint above: "like arm_l" at
// once, "opposite leg_l" half a clip later.
PoseCurve readCurve(const Json& value, const Skeleton& skeleton, const std::vector<PoseCurve>& above,
                    const std::string& place) {
  PoseCurve curve;
  if (value.is_string()) {
    const std::string text = value.get<std::string>();
    const int source = skeleton.joint(text.substr(text.find(' ') + 1));
    const auto found = std::ranges::find(above, source, &PoseCurve::joint);
    if (found == above.end()) failAt(place, "copies a joint that has no curve above it");
    curve.keys = found->keys;
    curve.shift = text.starts_with("like ") ? 0 : 0.5f;
    // Values of 30, 10, 5 come out as 30, -10, -5.
    curve.factor = {1, -1, -1};  // the other side of the body
  } else if (value.is_array() && value.size() == 3 && value[0].is_number()) {
    // One key gives the same value at every part of the clip. The check for a number tells this
    // form from a list of three keys.
    curve.keys.push_back({0, {value[0].get<float>(), value[1].get<float>(), value[2].get<float>()}});
  } else {
    for (const Json& key : value) {
      if (!key.is_array() || key.size() != 4) failAt(place, "needs keys like [0.5, 30, 0, 0]");
      curve.keys.push_back({key[0].get<float>(), {key[1].get<float>(), key[2].get<float>(), key[3].get<float>()}});
    }
  }
  return curve;
}

// Turns can only copy from turns and moves from moves, as each list is searched by itself.
std::vector<PoseCurve> readCurves(LookRecord& clip, const char* key, const Skeleton& skeleton) {
  std::vector<PoseCurve> curves;
  const Json* all = clip.get(key);
  if (!all) return curves;
  for (const auto& [name, value] : all->items()) {
    const int joint = skeleton.joint(name);
    if (joint < 0) failAt(clip.placeOf(key), "there is no joint " + name);
    curves.push_back(readCurve(value, skeleton, curves, clip.placeOf(key) + "." + name));
    // Must be set before the next curve is read, since a mirrored one searches this list by joint.
    curves.back().joint = joint;
  }
  return curves;
}

PoseClip readClip(const Skeleton& skeleton, LookRecord record) {
  PoseClip clip;
  clip.seconds = record.number("seconds", 1);
  clip.loops = record.flag("loops");
  clip.turns = readCurves(record, "turns", skeleton);
  clip.moves = readCurves(record, "moves", skeleton);
  record.finish();
  return clip;
}

}  // namespace

std::shared_ptr<const Skeleton> readSkeleton(LookRecord record, const Skeletons& known) {
  auto skeleton = std::make_shared<Skeleton>();
  if (const std::string model = record.text("like"); !model.empty()) {
    const auto found = known.find(model);
    if (found == known.end()) failAt(record.place(), "there is no skeleton " + model + " above it");
    *skeleton = *found->second;
  }
  if (const Json* joints = record.get("joints")) {
    for (const auto& [name, value] : joints->items())
      readJoint(*skeleton, name, {value, record.placeOf("joints") + "." + name});
  }
  if (const Json* clips = record.get("clips")) {
    for (const auto& [name, value] : clips->items()) {
      // A text is the name of a clip that this one is a second name for.
      const PoseClip* other = value.is_string() ? skeleton->clip(value.get<std::string>()) : nullptr;
      // An entry replaces a copied clip of the same name as a whole. A second name takes a copy of
      // the other clip as it stands now, so changes made to that one afterwards don't reach it.
      skeleton->clips[name] = other ? *other : readClip(*skeleton, {value, record.placeOf("clips") + "." + name});
    }
  }
  record.finish();
  return skeleton;
}
