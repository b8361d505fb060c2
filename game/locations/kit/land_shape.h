#pragma once

#include <memory_resource>
#include <vector>

#include "engine/maths/vector2.h"
#include "game/locations/kit/land.h"

struct Cover;
struct Edge;

constexpr Vector2 kView{-0.7071f, 0.7071f};  // the way that the camera looks
constexpr float kFarthestSeenOnWater = 24;   // beyond the outline: piers lead out there

// The plan of a land as answers for any place on it: how far beyond the edge it lies, how high, and under which covers.
class LandShape {
 public:
  // One cover where one thing of the plan has put it. Later layers lie on earlier ones; the first lies everywhere.
  struct Layer {
    const Cover* cover;
    std::size_t source;  // a spot, an edge, a path or a patch
    float from;          // how deep inside that it begins
  };

  struct Sample {
    float height = 0;
    float light = 1;
    float headroom = 1000;  // how high things may reach there without filling the picture
    bool isOnPath = false;
    const Edge* raisedBy = nullptr;
    std::pmr::vector<float> inLayer;  // metres inside each; below 0 outside
    std::pmr::vector<float> inEdge;
  };

  explicit LandShape(const LandPlan& plan);

  float beyond(Vector2 place) const;           // metres; below 0 where one can walk
  bool isNearestToWater(Vector2 place) const;  // of all that lies beyond the edge
  bool isPaved(Vector2 place) const;           // a path, or a square patch
  // Whoever takes many on several cores gives each a room of its own, or they wait for each other at the heap.
  Sample at(Vector2 place, std::pmr::memory_resource* room = std::pmr::get_default_resource()) const;
  std::vector<Vector2> alongPaths(float step) const;

  const std::vector<Layer>& layers() const { return layers_; }
  const std::vector<const Edge*>& edges() const { return edges_; }
  Vector2 low() const { return low_; }  // the corners around all that one can walk on
  Vector2 high() const { return high_; }
  int seed() const { return plan_.seed; }

 private:
  struct Segment {
    Vector2 from, to;
    std::size_t edge;
  };

  std::size_t edgeNumber(const std::string& name);
  void addLayers(const std::string& coverName, std::size_t source, float from);
  float beyond(Vector2 place, std::vector<float>* toEdges) const;
  std::pmr::vector<float> depthsInEdges(Vector2 place, float inPath, std::pmr::memory_resource* room) const;
  float headroom(Vector2 place) const;
  void raise(Vector2 place, Sample& sample) const;

  LandPlan plan_;
  std::vector<Segment> outline_;
  std::vector<std::size_t> islandEdges_;
  std::vector<const Edge*> edges_;
  std::vector<std::string> laid_;  // the covers of paths and patches
  std::vector<Layer> layers_;
  Vector2 low_, high_;
};
