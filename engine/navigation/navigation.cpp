/*
 * Keeps lists of the surfaces, obstacles and agents that have joined, and answers questions about
 * the ground they share. A surface that comes or goes only marks the mesh as stale; the work is
 * done in ground(), which the questions and the crowd's turn go through. Once a frame update()
 * first lets the obstacles cut or fill their holes, and then moves the agents over the result.
 */
#include "engine/navigation/navigation.h"

#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/crowd.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/navigation/navigation_surface.h"

namespace {

// How far off the mesh a straight walk may begin.
constexpr float kTraceReach = 1;

const FrameSystem walking(Turn::Animation, [] { navigation().update(time().delta()); });

}  // namespace

Navigation::Navigation()
    : mesh_(std::make_unique<NavigationMesh>(NavigationMesh::Measures())), crowd_(std::make_unique<Crowd>()) {}
// Defaulted here, where Crowd is a complete type; the header only declares it, and unique_ptr
// could not destroy it there.
Navigation::~Navigation() = default;
Navigation::Navigation(Navigation&&) noexcept = default;
Navigation& Navigation::operator=(Navigation&&) noexcept = default;

Navigation& navigation() {
  static PerRun<Navigation> current;
  return current;
}

NavigationMesh& Navigation::ground() {
  if (surfacesStale_) takeUpSurfaces();
  // An obstacle that joined since the last update has no hole yet. update(0) lets it cut one
  // before the question is answered, without adding to the time it has stood.
  if (std::exchange(obstaclesCame_, false)) {
    for (NavigationObstacle* obstacle : obstacles_) {
      if (obstacle->isNew_) obstacle->update(0);
    }
  }
  return *mesh_;
}

void Navigation::takeUpSurfaces() {
  surfacesStale_ = false;
  std::vector<NavigationShape> all;
  for (const NavigationSurface* surface : surfaces_) {
    for (NavigationShape& shape : surface->shapes()) all.push_back(std::move(shape));
  }
  mesh_->build(std::move(all));
}

std::optional<Vector3> Navigation::nearest(Vector3 point, float radius, int areas) {
  auto place = ground().nearest(point, radius, areas);
  if (!place) return {};
  return place->point;
}

bool Navigation::findPath(Vector3 from, Vector3 to, NavigationPath& path, int areas) {
  return ground().findPath(from, to, areas, path);
}

MeshTrace Navigation::trace(Vector3 from, Vector3 to, int areas) {
  auto start = ground().nearest(from, kTraceReach, areas);
  // The call above has taken up all that is new, so the start belongs to the mesh as it is now.
  return start ? mesh_->trace(*start, to, areas) : MeshTrace{true, from, 0};
}

void Navigation::add(Agent& agent) {
  agents_.push_back(&agent);
}

void Navigation::remove(Agent& agent) {
  std::erase(agents_, &agent);
}

void Navigation::add(NavigationObstacle& obstacle) {
  obstacles_.push_back(&obstacle);
  obstaclesCame_ = true;
}

void Navigation::remove(NavigationObstacle& obstacle) {
  std::erase(obstacles_, &obstacle);
}

void Navigation::add(NavigationSurface& surface) {
  surfaces_.push_back(&surface);
  surfacesStale_ = true;
}

void Navigation::remove(NavigationSurface& surface) {
  std::erase(surfaces_, &surface);
  surfacesStale_ = true;
}

void Navigation::update(float seconds) {
  for (NavigationObstacle* obstacle : obstacles_) obstacle->update(seconds);
  // Without agents the ground is not asked for here, so a stale mesh waits for the next question.
  if (!agents_.empty()) crowd_->move(ground(), agents_, obstacles_, seconds, pathsPerFrame);
}
