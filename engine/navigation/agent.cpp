#include "engine/navigation/agent.h"

#include <algorithm>
#include <utility>

#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"

REGISTER(Agent)

namespace {

// How far from the mesh an agent still finds its feet.
constexpr float kReach = 1;
constexpr float kReachFromUnder = 5;  // and out from under something large that was put where it stands

constexpr float kHeadOn = 0.3f;  // what is left of a step, when it has led straight into something
// Metres: how far aside he looks for a way past it, in which steps, and how far that has to lead ahead.
constexpr float kWidestToPass = 0.9f, kProbe = 0.1f, kPast = 0.6f;

// Whoever runs straight into a barrel or a person slides past it, on the side where it ends first. A wall stops
// everybody.
MeshPoint stepAside(NavigationMesh& mesh, const MeshPoint& from, Vector3 offset, int areas) {
  const Vector3 ahead = offset.atHeight(0).normalised();
  const Vector3 right{ahead.z, 0, -ahead.x};
  for (float aside = kProbe; aside <= kWidestToPass; aside += kProbe) {
    for (const Vector3 side : {right, -right}) {
      const MeshPoint beside = mesh.move(from, from.point + side * aside, areas);
      const bool isFree = (beside.point - from.point).atHeight(0).length() > aside - kProbe / 2;
      if (isFree && !mesh.trace(beside, beside.point + ahead * kPast, areas).interrupted)
        return mesh.move(from, from.point + side * offset.length(), areas);
    }
  }
  return from;
}

}  // namespace

void Agent::onCreate() {
  physics().ownerChanged(object());
}

void Agent::onEnable() {
  // The ground may still be on its way into the scene: the feet are looked for when they are needed.
  placed_ = onMesh_ = onLink_ = false;
  velocity_ = {};
  resetPath();
  navigation().add(*this);
}

void Agent::onDisable() {
  navigation().remove(*this);
  onMesh_ = false;
}

void Agent::settle() {
  placed_ = true;
  onLink_ = false;
  lag_ = {};
  NavigationMesh& mesh = navigation().ground();
  meshVersion_ = mesh.version();
  auto place = mesh.nearest(object().position(), kReach, areas);
  onMesh_ = place.has_value();
  if (place) putAt(*place);
}

void Agent::keepFooting() {
  Vector3 before = shownAt_;
  bool stood = onMesh_;
  settle();
  if (!stood) return;
  if (!onMesh_) {
    const auto beside = navigation().ground().nearest(before, kReachFromUnder, areas);
    if (!beside) return;
    place_ = *beside;
    onMesh_ = true;
  }
  lag_ = before - place_.point;
  putAt(place_);
}

void Agent::putAt(const MeshPoint& place) {
  place_ = place;
  shownAt_ = place.point + lag_;
  object().setPosition(shownAt_);
  placementVersion_ = object().placementVersion();
}

void Agent::keepUp() {
  if (!isRunning()) return;
  if (!placed_) return settle();
  if (onLink_ || placementVersion_ == object().placementVersion()) return;
  placementVersion_ = object().placementVersion();
  if (!(object().position() == shownAt_)) settle();
}

bool Agent::isOnMesh() {
  keepUp();
  return onMesh_;
}

bool Agent::setPath(const NavigationPath& path) {
  if (!isOnMesh() || path.status == PathStatus::Invalid || path.corners.empty()) return false;
  path_ = path;
  destination_ = path.corners.back();
  next_ = path.corners.size() > 1 ? 1 : 0;
  rest_ = 0;
  for (std::size_t i = next_ + 1; i < path_.corners.size(); ++i) {
    rest_ += distance(path_.corners[i - 1], path_.corners[i]);
  }
  pending_ = doubtful_ = false;
  return true;
}

bool Agent::setDestination(Vector3 destination) {
  if (!isOnMesh()) return false;
  destination_ = destination;
  pending_ = true;
  return true;
}

void Agent::resetPath() {
  path_.clear();
  pending_ = doubtful_ = false;
}

const NavigationPath& Agent::path() const {
  left_.clear();
  if (!hasPath()) return left_;
  left_.status = path_.status;
  left_.corners.assign(1, object().position());
  left_.corners.insert(left_.corners.end(), path_.corners.begin() + next_, path_.corners.end());
  for (int jump : path_.jumps) {
    if (jump >= next_) left_.jumps.push_back(jump - next_ + 1);
  }
  return left_;
}

float Agent::remainingDistance() const {
  return hasPath() ? distance(object().position(), nextCorner()) + rest_ : 0;
}

bool Agent::findPath(Vector3 to, NavigationPath& path) {
  path.clear();
  if (!isOnMesh()) return false;
  NavigationMesh& mesh = navigation().ground();
  if (!mesh.holds(place_)) keepFooting();
  return onMesh_ && mesh.findPath(place_, to, areas, path);
}

bool Agent::warp(Vector3 position) {
  auto place = navigation().ground().nearest(position, kReach, areas);
  if (!place || !isRunning()) return false;
  placed_ = onMesh_ = true;
  onLink_ = false;
  lag_ = {};
  putAt(*place);
  resetPath();
  return true;
}

void Agent::move(Vector3 offset) {
  if (!isOnMesh()) return;
  NavigationMesh& mesh = navigation().ground();
  if (!mesh.holds(place_)) keepFooting();
  if (!onMesh_) return;
  const MeshPoint reached = mesh.move(place_, place_.point + offset, areas);
  const bool isHeadOn = distance(reached.point, place_.point) < kHeadOn * offset.length();
  putAt(isHeadOn ? stepAside(mesh, place_, offset, areas) : reached);
}

bool Agent::isLinkAhead() const {
  return std::ranges::find(path_.jumps, next_) != path_.jumps.end();
}

void Agent::arriveAtCorner() {
  if (goesToLastCorner()) return;
  const bool jump = isLinkAhead();
  Vector3 corner = nextCorner();
  ++next_;
  rest_ = goesToLastCorner() ? 0 : std::max(0.0f, rest_ - distance(corner, nextCorner()));
  if (!jump) return;
  onLink_ = true;
  linkEnd_ = nextCorner();
}

void Agent::completeLink() {
  if (!onLink_) return;
  onLink_ = false;
  // Whoever has brought him across may have set him down beside the end.
  const Vector3 here = object().position();
  auto place = navigation().ground().nearest(distance(here, linkEnd_) < kReach ? here : linkEnd_, kReach, areas);
  onMesh_ = place.has_value();
  if (place) putAt(*place);
  if (hasPath() && nextCorner() == linkEnd_) arriveAtCorner();
}
