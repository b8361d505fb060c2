/*
 * Lays a flat mesh over the water of a land. It first gathers the squares of two metres that touch
 * water, judges by their number how fine the mesh can be, then goes through them again and adds
 * two triangles for each wet square. Both passes read the same map of corners, so the shape is
 * asked once for each point and neighbouring squares share their vertices.
 */
#include "game/locations/kit/water_film.h"

#include <algorithm>
#include <map>

#include "game/locations/kit/kit.h"
#include "game/locations/kit/land_shape.h"

namespace {

constexpr int kSquare = 2;
constexpr std::size_t kSquaresOfPond = 120;  // a small water can have a finer shore
constexpr float kOverland = 1;               // as far does the film go on below the ground

class FilmMaker {
 public:
  explicit FilmMaker(const LandShape& shape) : shape_(shape) {}

  Mesh make() {
    const Vector2 low = shape_.low() - Vector2{1, 1} * kFarthestSeenOnWater,
                  high = shape_.high() + Vector2{1, 1} * kFarthestSeenOnWater;
    std::vector<std::pair<int, int>> squares;
    for (int z = roundedDown(low.y); z < high.y; z += kSquare) {
      for (int x = roundedDown(low.x); x < high.x; x += kSquare) {
        if (isWet(x, z, kSquare)) squares.emplace_back(x, z);
      }
    }
    // More than 120 squares stay at two metres; otherwise each is cut into four of one metre.
    const int step = squares.size() > kSquaresOfPond ? kSquare : kSquare / 2;
    for (const auto& [left, bottom] : squares) {
      for (int z = bottom; z < bottom + kSquare; z += step) {
        for (int x = left; x < left + kSquare; x += step) {
          if (isWet(x, z, step)) addSquare(x, z, step);
        }
      }
    }
    return std::move(mesh_);
  }

 private:
  struct Corner {
    float fromShore = 0;
    float light = 1;
    int vertex = -1;
  };

  // The reference stays valid as others are added, since a map does not move its entries. The
  // start at -kDeepestWater counts as dry; of several waters the one that reaches furthest over
  // the corner decides.
  Corner& corner(int x, int z) {
    const auto [known, isNew] = corners_.try_emplace({x, z});
    if (!isNew) return known->second;
    const LandShape::Sample sample = shape_.at({static_cast<float>(x), static_cast<float>(z)});
    known->second.light = sample.light;
    known->second.fromShore = -kDeepestWater;
    for (std::size_t edge = 0; edge < shape_.edges().size(); ++edge) {
      if (shape_.edges()[edge]->rise < 0)
        known->second.fromShore = std::max(known->second.fromShore, sample.inEdge[edge]);
    }
    return known->second;
  }

  // One corner is enough. The limit is -1 for a step of 2 and -0.5 for a step of 1, so a finer
  // film also ends closer to the shore.
  bool isWet(int x, int z, int step) {
    return std::max({corner(x, z).fromShore, corner(x + step, z).fromShore, corner(x, z + step).fromShore,
                     corner(x + step, z + step).fromShore}) > -kOverland * static_cast<float>(step) / kSquare;
  }

  void addSquare(int x, int z, int step) {
    const auto a = vertex(x, z), b = vertex(x, z + step), c = vertex(x + step, z + step), d = vertex(x + step, z);
    mesh_.indices.insert(mesh_.indices.end(), {a, b, c, a, c, d});
  }

  std::uint32_t vertex(int x, int z) {
    Corner& at = corner(x, z);
    if (at.vertex < 0) {
      at.vertex = static_cast<int>(mesh_.vertices.size());
      MeshVertex vertex{.position = {static_cast<float>(x), 0, static_cast<float>(z)}};
      // A corner 4 metres from the shore gets a red of 0.5; one on land gets 0.
      vertex.setColour({clamp01(at.fromShore / kDeepestWater), clamp01(at.light), 0});
      mesh_.vertices.push_back(vertex);
    }
    return static_cast<std::uint32_t>(at.vertex);
  }

  const LandShape& shape_;
  std::map<std::pair<int, int>, Corner> corners_;
  Mesh mesh_;
};

}  // namespace

Mesh waterFilm(const LandShape& shape) {
  return FilmMaker(shape).make();
}
