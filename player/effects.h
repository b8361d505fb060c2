#pragma once

#include <memory>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/vector3.h"

class Camera;
class Graphics;
class Line;
class Model;
class Particles;
class WorldSprite;

// Particles, lines, flat pictures and the dark spots under whatever stands. All of them go to the renderer as three
// batches: soft spots that cover what lies behind them, spots that add their light to it, and pictures.
class Effects {
 public:
  explicit Effects(Graphics& graphics);
  ~Effects();

  void update(const Camera& camera, float groundFog);

 private:
  class Batch;

  enum class Kind { Covering, Glowing, Picture };
  // A flat piece: its corners, and where they lie in the round spot or in the texture that it shows.
  struct Piece {
    Vector3 corners[4];
    Vector2 spots[4];
    Colour colours[2];  // of the first and the last two corners
    float depth;
    int order;
    Kind kind;
  };

  void add(const Particles& particles, const Camera& camera);
  void addFogBlocks(const Camera& camera);
  void addFootSpot(const Model& model, const Camera& camera, float darkness);
  void add(const Line& line, const Camera& camera);
  void add(const WorldSprite& sprite, const Camera& camera);
  // From the lower left to the upper right corner of what a square shows.
  struct Extent {
    Vector2 low{-1, -1}, high{1, 1};
  };
  void addSquare(Vector3 middle, Vector3 across, Vector3 up, Colour colour, const Camera& camera, int order, Kind kind,
                 const Extent& extent);

  std::vector<Piece> pieces_;
  Graphics& graphics_;
  std::unique_ptr<Batch> batches_[3];
};
