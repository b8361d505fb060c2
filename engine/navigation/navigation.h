#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/navigation/navigation_mesh.h"

constexpr int kPlainGround = 1;  // of the kinds of ground to walk on

class Agent;
class Crowd;
class NavigationObstacle;
class NavigationSurface;

// The walkable ground of the current run, and everyone who walks on it.
class Navigation {
 public:
  Navigation();
  ~Navigation();
  Navigation(Navigation&&) noexcept;
  Navigation& operator=(Navigation&&) noexcept;

  // The nearest point of the ground, if one lies within the radius.
  std::optional<Vector3> nearest(Vector3 point, float radius, int areas = kAllAreas);
  // Computed inside the call. False, with an invalid path, when either end is off the mesh.
  bool findPath(Vector3 from, Vector3 to, NavigationPath& path, int areas = kAllAreas);
  // Whether an edge of the mesh interrupts the straight way. From off the mesh it does at once.
  MeshTrace trace(Vector3 from, Vector3 to, int areas = kAllAreas);

  // As it stands; the questions above first take up surfaces and obstacles that are new.
  NavigationMesh& mesh() { return *mesh_; }
  // The same with them taken up.
  NavigationMesh& ground();

  // How many destinations of agents get their paths in one frame; the others wait.
  int pathsPerFrame = 16;

  // The components join and leave by themselves.
  void add(Agent& agent);
  void remove(Agent& agent);
  void add(NavigationObstacle& obstacle);
  void remove(NavigationObstacle& obstacle);
  void add(NavigationSurface& surface);
  void remove(NavigationSurface& surface);
  void rebuild() { surfacesStale_ = true; }
  void update(float seconds);

 private:
  void takeUpSurfaces();

  std::unique_ptr<NavigationMesh> mesh_;
  std::unique_ptr<Crowd> crowd_;
  std::vector<NavigationSurface*> surfaces_;
  std::vector<NavigationObstacle*> obstacles_;
  std::vector<Agent*> agents_;
  bool surfacesStale_ = false;
  bool obstaclesCame_ = false;
};

Navigation& navigation();
