#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "engine/looks/mesh.h"

namespace GlobalMap {

// The islands as content/map/landscape.json describes them: coasts, hills, woods and rivers in a few strokes. Points
// are x and z of the map's scene. Roads and places lie at height 0, and the hills make way for them.
struct Landscape {
  struct Hill {
    Vector2 at;
    float radius = 0;
    float height = 0;
    FIELDS(at, radius, height)
  };
  // Ground of another colour, fading towards its edge.
  struct Soil {
    Vector2 at;
    Vector2 radii;
    Colour colour;
    FIELDS(at, radii, colour)
  };
  // Things strewn about, wherever they find room.
  struct Grove {
    Vector2 at;
    Vector2 radii;
    int count = 0;
    std::vector<std::string> looks;
    float size = 1;
    bool atSea = false;
    FIELDS(at, radii, count, looks, size, atSea)
  };
  // Whatever is nearer to the open sea than `until` has this colour; distances from the coast are negative at sea.
  struct Shore {
    float until = 0;
    Colour colour;
    FIELDS(until, colour)
  };

  Vector2 low, high;                         // the corners of what is drawn
  std::vector<std::vector<Vector2>> coasts;  // one inside another is a lake
  std::vector<std::vector<Vector2>> rivers;  // from the spring to the mouth
  std::vector<Shore> shores;                 // from the deep inwards; the deepest water is the sky's colour
  std::vector<Hill> hills;
  std::vector<Soil> soils;
  std::vector<Grove> groves;
  Colour grass, rock, peak, road, verge, river;

  FIELDS(low, high, coasts, rivers, shores, hills, soils, groves, grass, rock, peak, road, verge, river)
};

using Way = std::vector<Vector3>;

// What people have made of the land, and the sun that its shadows are painted for.
struct Settlement {
  std::vector<Way> roads;
  std::vector<Vector3> clearings;
  Vector3 toSun = kUp;
};

// The lie of the land, measured on a grid.
class Survey {
 public:
  static constexpr float kSeaLevel = -1.5f;

  struct Spot {
    Vector3 place;
    float inland = 0;  // from the coast
    float room = 0;    // to the nearest road, river or clearing
    float light = 1;   // less in the shadow of a hill
  };

  Survey(const Landscape& landscape, const Settlement& settlement);

  int columns() const { return columns_; }
  int rows() const { return rows_; }
  const Spot& spot(int column, int row) const;  // beyond the grid, the one at its edge
  Spot at(float x, float z) const;              // between the points of the grid
  Colour soilAt(const Spot& spot) const;

 private:
  void measureCoast(const Way& coast, std::vector<bool>& isLand);
  void measureRoom(Vector3 from, Vector3 to, float halfWidth);
  template <class Visit>
  void forSpotsNear(Vector3 from, Vector3 to, float reach, Visit visit);
  float heightOf(const Spot& spot) const;
  float lightOf(const Spot& spot, Vector3 toSun) const;

  const Landscape& landscape_;
  int columns_;
  int rows_;
  std::vector<Spot> spots_;
};

// A smooth line through points of the map, with about `step` units between its own.
Way curveThrough(const std::vector<Vector3>& points, float step);
Way curveThrough(const std::vector<Vector2>& points, float step);

// Sea, land, rivers, roads and all that grows there, as one model.
Mesh drawLandscape(const Landscape& landscape, const Settlement& settlement);

}  // namespace GlobalMap
