#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/looks/mesh.h"
#include "engine/maths/bounds.h"

class BuiltModel;
class LandShape;

// Places on the ground are [x, z], in the world.

// A part of the outline of a place; it ends where the next one begins.
struct LandStretch {
  std::string edge;
  std::vector<Vector2> through;

  FIELDS(edge, through)
};

// A pond, a rock or a thicket in the middle of a place.
struct LandIsland {
  std::string edge;
  Vector2 at;
  Vector2 size{4, 4};
  float heading = 0;

  FIELDS(edge, at, size, heading)
};

// Where it leaves the outline it cuts through whatever lies there, but nobody can follow it.
struct LandPath {
  std::string cover;
  float width = 2;
  std::vector<Vector2> through;

  FIELDS(cover, width, through)
};

struct LandPatch {
  std::string cover;
  Vector2 at;
  Vector2 size{4, 4};
  float heading = 0;
  bool isSquare = false;

  FIELDS(cover, at, size, heading, isSquare)
};

struct LandPlan {
  std::string ground;
  std::vector<LandStretch> outline;
  std::vector<LandIsland> islands;
  std::vector<LandPath> paths;
  std::vector<LandPatch> patches;  // they lie on the paths
  float wander = 1;                // how far the outline strays from its corners
  int seed = 0;

  FIELDS(ground, outline, islands, paths, patches, wander, seed)
};

// The ground of a place under the sky or in a cave, made from a plan of a few lines: flat where one can walk, with its
// paths and patches, what grows there, and thicket, cliffs or water all around, farther than the camera sees.
class Land : public Component {
 public:
  static inline PerRun<Ref<Land>> Instance;

  const LandShape& shape() const { return *shape_; }
  bool isFertile(Vector3 place) const;  // no road and no floor
  void dressAnew(const Bounds& where);  // something stands there now, or has gone

  LandPlan plan;

  void onCreate() override;

  FIELDS(plan)

 private:
  struct Tile {
    Ref<BuiltModel> model;
    Vector2 middle;
    bool isStale = true;
    Mesh mesh;  // until the model takes it
  };

  void makeFloor();
  void keepPathsFree();
  void makeTiles();
  void makeWaterMove();
  void dress(std::size_t tile);
  Mesh meshOf(std::size_t tile);

  std::shared_ptr<const LandShape> shape_;
  std::vector<Tile> tiles_;
};

// Nothing grows through this: a floor, a road, a wreck.
class BareGround : public Component {
 public:
  static std::vector<const BareGround*> touching(const Bounds& where);
  bool covers(Vector3 place, float margin) const;

  Vector3 centre;
  Vector2 size{2, 2};

  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  FIELDS(centre, size)

 private:
  Bounds bounds() const;
};
