#pragma once

#include <memory>
#include <vector>

#include "engine/maths/vector3.h"

class Agent;
class NavigationMesh;
class NavigationObstacle;
class dtObstacleAvoidanceQuery;

// Moves all agents once a frame: along their paths, round each other, and never through a wall.
class Crowd {
 public:
  Crowd();
  ~Crowd();

  void move(NavigationMesh& mesh, const std::vector<Agent*>& agents, const std::vector<NavigationObstacle*>& obstacles,
            float seconds, int mostPaths);

 private:
  struct Walker {
    Agent* agent;  // none for an obstacle that is only walked around
    Vector3 position;
    Vector3 velocity;
    Vector3 wanted;
    float radius;
    int priority;
    bool stands;
  };

  void keepPaths(NavigationMesh& mesh, const std::vector<Agent*>& agents, int mostPaths);
  void gather(const std::vector<Agent*>& agents, const std::vector<NavigationObstacle*>& obstacles, float seconds);
  Vector3 wantedVelocity(Agent& agent, float seconds);
  void findNeighbours(const Walker& walker);
  void avoid(Walker& walker);
  Vector3 pushApart(const Walker& walker) const;
  void step(NavigationMesh& mesh, Walker& walker, float seconds);
  void crossLink(Agent& agent, float seconds);

  std::vector<Walker> walkers_;
  // The walkers by squares of the ground, chained within each.
  std::vector<int> firstInSquare_;
  std::vector<int> nextInSquare_;
  std::vector<std::pair<float, const Walker*>> neighbours_;
  std::unique_ptr<dtObstacleAvoidanceQuery, void (*)(dtObstacleAvoidanceQuery*)> query_;
  unsigned frame_ = 0;
};
