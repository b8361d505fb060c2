#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/building/model/cell.h"

struct RoofShingleItem;

// One square of the grid as it is seen in building mode. It turns a tap into its cell and the edge that is nearest.
class CellController : public Component {
 public:
  Cell GetCell(Vector3 worldPosition) const;
  void SelectObject(Vector3 worldPosition, bool isAutoSelect, bool isFirstTimeAutoSelectCell) const;
  // It lies on whatever the cell has, ground or floor, and says whether what is in hand would fit.
  void show(float height, bool isFree);

  Cell cell;
  std::string plainLook, freeLook;

  FIELDS(plainLook, freeLook)
};

// The frame around what is selected. Its corners follow the size without growing themselves.
class SelectItemController : public Component {
 public:
  void ChangeArea(Vector3 size);

  Ref<Object> area;
  Ref<Object> TopLeftCorner, TopRightCorner, BottomLeftCorner, BottomRightCorner;  // below the area
  Ref<Object> TopLeftGO, TopRightGO, BottomLeftGO, BottomRightGO;

  FIELDS(area, TopLeftCorner, TopRightCorner, BottomLeftCorner, BottomRightCorner, TopLeftGO, TopRightGO, BottomLeftGO,
         BottomRightGO)
};

// The piece of a roof over one cell: it has gutters where the room has walls.
class RoofShingleController : public Component {
 public:
  void show(const RoofShingleItem& roofShingleItem);

  Ref<Object> gutterLeft, gutterRight, gutterTop, gutterBottom;

  FIELDS(gutterLeft, gutterRight, gutterTop, gutterBottom)
};

// The places of one kind of furniture that does not stand on the grid. The object is called after the kind, without
// blanks; the n-th thing of that kind stands on the n-th point.
class FurnitureFixedPoints : public Component {
 public:
  std::vector<Ref<Object>> points;

  FIELDS(points)
};
