#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

struct Mesh;
struct RoomStyle;

// Places are [x, z] in whole metres, as seen from the object.
struct Room {
  std::string style;
  Vector2 from;
  Vector2 to;

  FIELDS(style, from, to)
};

// A building from a list of rectangles: floors, walls with their fittings, and gaps for the doors. The walls that stand
// between the camera and a room are kept low.
class Rooms : public Component {
 public:
  std::vector<Room> rooms;
  std::vector<Vector2> doors;  // on a wall; each opens a metre of it to both sides
  bool isIndoors = false;      // it is all the ground there is, and each room keeps the light of its lamps

  void onCreate() override;

  FIELDS(rooms, doors, isIndoors)

 private:
  // One metre of wall, as its room sees it.
  struct Wall {
    Vector2 middle;
    Vector2 inwards;
    bool isOuter;
    bool isDoor;
  };

  const Room* roomAt(Vector2 place) const;
  std::vector<Wall> wallsOf(const Room& room) const;
  void makeSolid(const Room& room, Object& part) const;
  Mesh meshOf(const Room& room) const;
  void addFloor(Mesh& mesh, const Room& room, const std::vector<Wall>& walls) const;
  void addWall(Mesh& mesh, const Wall& wall, const RoomStyle& style) const;
  void addPosts(Mesh& mesh, const Wall& wall, const RoomStyle& style, float height) const;
  void addFittings(Mesh& mesh, const Wall& wall, const RoomStyle& style) const;
};
