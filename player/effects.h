#pragma once

#include <memory>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/vector3.h"

class Camera;
class Graphics;
class Line;
class Particles;
class WorldSprite;

// Particles, lines and flat pictures in the world. All of them go to the renderer as two batches: those that cover what
// lies behind them, and those that add their light to it.
class Effects {
 public:
  explicit Effects(Graphics& graphics);
  ~Effects();

  void update(const Camera& camera);

 private:
  class Batch;

  // A flat piece: its corners, and where they lie in the round spot that it shows.
  struct Piece {
    Vector3 corners[4];
    float spots[4][2];
    Colour colours[2];  // of the first and the last two corners
    float depth;
    int order;
    bool glows;
  };

  void add(const Particles& particles, const Camera& camera);
  void add(const Line& line, const Camera& camera);
  void add(const WorldSprite& sprite, const Camera& camera);
  void addSquare(Vector3 middle, Vector3 across, Vector3 up, Colour colour, const Camera& camera, int order,
                 bool glows);

  std::vector<Piece> pieces_;
  std::unique_ptr<Batch> covering_, glowing_;
};
