#pragma once

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/navigation/navigation_mesh.h"

ENUM(Avoidance, Off, Low, High)

// Legs: carries its object along the navigation mesh, round walls and round others. It stands where its object is put:
// whoever places the object by hand has teleported it.
class Agent : public Component {
 public:
  float speed = 3.5f;
  float acceleration = 8;
  float turnSpeed = 360;  // in degrees a second
  bool turnsItself = true;
  float radius = 0.3f;
  float height = 1.8f;
  int type = 0;           // kept for those who compare it; there is one mesh for all
  int areas = kAllAreas;  // the kinds of ground it may enter
  float stoppingDistance = 0;
  Avoidance avoidance = Avoidance::High;
  int priority = 50;  // it makes way for those with the same or a lower number
  // Off: at a link it waits, until its owner has brought it across and calls `completeLink`.
  bool crossesLinks = true;

  bool isOnMesh();

  // Walks along a path that was found before. False off the mesh and for an invalid path.
  bool setPath(const NavigationPath& path);
  // Finds the path in one of the next frames; it is pending until then.
  bool setDestination(Vector3 destination);
  Vector3 destination() const { return destination_; }
  bool isPathPending() const { return pending_; }
  bool hasPath() const { return !path_.corners.empty(); }
  // What is left of the path; the first corner is where it stands.
  const NavigationPath& path() const;
  float remainingDistance() const;
  void resetPath();
  // A path from where it stands, inside the call.
  bool findPath(Vector3 to, NavigationPath& path);

  // Stands still, and goes on along the same path.
  void stop() { stopped_ = true; }
  void resume() { stopped_ = false; }
  bool isStopped() const { return stopped_; }

  Vector3 velocity() const { return velocity_; }
  void setVelocity(Vector3 velocity) { velocity_ = velocity; }

  // To the nearest point of the mesh, or nowhere.
  bool warp(Vector3 position);
  // By its own feet, this far at once; edges hold it.
  void move(Vector3 offset);

  bool isOnLink() const { return onLink_; }
  Vector3 linkEnd() const { return linkEnd_; }
  void completeLink();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(speed, acceleration, turnSpeed, turnsItself, radius, height, type, areas, stoppingDistance, avoidance,
         priority, crossesLinks)

 private:
  friend class Crowd;

  // Finds its feet again when somebody else has moved the object.
  void keepUp();
  void settle();
  // The same after the mesh has changed below, without a visible leap.
  void keepFooting();
  void putAt(const MeshPoint& place);
  void arriveAtCorner();
  Vector3 nextCorner() const { return path_.corners[next_]; }
  bool isLinkAhead() const;
  bool goesToLastCorner() const { return next_ + 1 >= static_cast<int>(path_.corners.size()); }

  MeshPoint place_;
  bool onMesh_ = false;
  bool placed_ = false;
  unsigned meshVersion_ = 0;
  Vector3 shownAt_;  // where it has put its object
  Vector3 lag_;      // from its place to there: when the mesh shifts under its feet, it follows step by step
  unsigned placementVersion_ = 0;

  NavigationPath path_;
  mutable NavigationPath left_;
  int next_ = 0;    // the corner it walks to
  float rest_ = 0;  // the way from there to the end
  Vector3 destination_;
  bool pending_ = false;
  bool doubtful_ = false;  // something has changed since the path was found
  bool stopped_ = false;
  Vector3 velocity_;

  bool onLink_ = false;
  Vector3 linkEnd_;
};
