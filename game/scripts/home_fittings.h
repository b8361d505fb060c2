#pragma once

#include <vector>

#include "engine/core/component.h"

// What floors, carpets, grass and radios do in a base.

// No two floors that are set up one after the other have their piles turned alike.
class FloorController : public Component {
 public:
  static int pileRotation();
  void onStart() override;

  std::vector<int> pilesRotation{0, 90, 180, 270};
  Ref<Object> piles;

  FIELDS(pilesRotation, piles)
};

// A carpet on which the survivor finds himself when he comes home.
class CarpetHeroRelocate : public Component {
 public:
  void onStart() override;
};

// Keeps the cell under it free. Whatever is solid does that anyway; this is for what one can walk through, and for what
// comes later than the buildings: it stands on the floor that lies there, or beside what is in its way.
class ObstacleCellController : public Component {
 public:
  // How far whoever was to stand there has moved: what hangs over him goes with him.
  static Vector3 wayAsideFrom(Vector3 place);

  bool keepsPlace = false;  // steps aside for nothing, as whoever sits at a table

  void onStart() override;
  void onEnable() override;
  int startOrder() const override;  // what is built stands by then

  FIELDS(keepsPlace)

 private:
  void standOnFloor();
  void stepAside(int looks);
  void moveTo(Vector3 place);

  bool hasStarted_ = false;
  Vector3 from_, to_;
};

// Grass, pebbles and bushes that make way for what is built over them, and are back when that is gone.
class ObstacleForBuilding : public Component {
 public:
  void onStart() override;

  Ref<Object> go;  // left out: all of it

  FIELDS(go)

 private:
  void makeWay();

  bool hasMadeWay_ = false;
};

// With this radio in the house the map shows the neighbours.
class ImprovedRadioController : public Component {
 public:
  void onStart() override;
};

// Nobody works on the home's pier before the story has allowed it.
class HomePierController : public Component {
 public:
  void onStart() override;

  Ref<Object> peirLevel0Triger;

  FIELDS(peirLevel0Triger)
};
