#pragma once

#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class MapMarker;
class Rectangle;
enum class CategoryOfMarkers : int;

// The small map in the corner of a location. The survivor's arrow stays in the middle; the picture of the ground slides
// below it, turned as the camera is, with the icons of what is near him.
class MapCanvasController : public Component {
 public:
  static inline PerRun<Ref<MapCanvasController>> Instance;
  static constexpr float speed = 8.5f;  // units of the map for a metre

  static Vector3 placeOnMap(Vector3 place) { return {place.x * speed, place.z * speed, 0}; }
  float heading() const { return heading_; }  // the direction of the world that points up
  Object* layerOf(CategoryOfMarkers category);
  void SetMarker(MapMarker& marker);
  bool hasMarkerAt(Vector3 place, std::string_view sprite, float reach) const;

  // Bad reception.
  void ShowGlitchEffect();
  void HideGlitchEffect();

  Ref<Rectangle> markersPanel;  // turns
  Ref<Rectangle> RectCanvas;    // slides
  Ref<Object> mapArrow;
  Ref<Object> glitchImage;
  bool rotateMap = false;  // the picture turns with the survivor, and his arrow points up
  bool isActiveChanging = true;
  float minDistance = 17;  // icons farther away are left out

  void onEnable() override;
  void onDisable() override;
  void onLateFrame() override;

  FIELDS(markersPanel, RectCanvas, mapArrow, glitchImage, rotateMap, isActiveChanging, minDistance)
  OPERATIONS(ShowGlitchEffect, HideGlitchEffect)

 private:
  Routine switchNearAndFar();
  void showIfNear(const MapMarker& marker) const;

  std::vector<Ref<MapMarker>> Markers;  // those that move
  std::vector<Ref<MapMarker>> AllMarkers;
  std::vector<Ref<Object>> layers_;
  RoutineHandle switching_;
  float heading_ = 0;
};
