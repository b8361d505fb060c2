#pragma once

#include <string>

#include "engine/core/enumeration.h"
#include "engine/maths/vector3.h"

// One square of a base's grid, counted from 1: I runs along x, J along z. For a wall it also names one of its edges.
struct Cell {
  MEMBER_ENUM(Positions, Left, Right, Top, Bottom)  // towards lower I, higher I, higher J, lower J

  Cell() = default;
  Cell(int i, int j, Positions side = Positions::Left) : mapI(i), mapJ(j), position(side) {}

  bool isPlacedSomeResource = false;  // a tree or a rock stands on it
  bool isPlacedHero = false;
  int mapI = 0;
  int mapJ = 0;
  Positions position = Positions::Left;

  // Its middle in the grid's frame, and half its size.
  float PosX = 0, PosY = 0, PosZ = 0;
  float deltaX = 0, deltaZ = 0;

  std::string Key() const;        // "3,21_Bottom"
  Vector3 DeltaPosition() const;  // from the middle to the edge
  Vector3 DeltaRotation() const;  // of what stands on the edge

  bool isAt(int i, int j) const { return mapI == i && mapJ == j; }
  bool isVertical() const { return position == Positions::Left || position == Positions::Right; }  // runs along J
  // The same edge as the neighbour calls it.
  Cell across() const;
  Cell withSide(Positions side) const;

  bool operator==(const Cell& other) const { return isAt(other.mapI, other.mapJ) && position == other.position; }
};

// The cells that something covers, both ends included. It is anchored on the last one.
struct Footprint {
  int firstI, firstJ, lastI, lastJ;

  bool covers(int i, int j) const { return i >= firstI && i <= lastI && j >= firstJ && j <= lastJ; }
  bool covers(const Cell& cell) const { return covers(cell.mapI, cell.mapJ); }
  bool overlaps(const Footprint& other) const;
  bool isCutBy(const Cell& wall) const { return covers(wall) && covers(wall.across()); }
};
