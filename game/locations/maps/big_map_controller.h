#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/widgets/controls/pointer.h"

class GroundLocationMarkerBehaviour;
class Rectangle;
class Slider;
class Translation;

// Drags and zooms the large map: with one finger or two, the wheel, buttons or a slider. A double tap sets it back.
// The ground never leaves the view.
class MapDragging : public Component, public PointerListener {
 public:
  void SetZoomTarget(Object* target);  // its scale now is the one that a double tap brings back
  void RefreshBorders();
  void ClampPosition();
  void MoveToPoint(float x, float y);
  void ResetZoom();
  void OnZoomIn() { ApplyZoomStep(zoomButtonStep); }
  void OnZoomOut() { ApplyZoomStep(-zoomButtonStep); }
  void ApplyZoomStep(float step);
  void OnSliderChanged(float value) { zoomTo(value); }

  Ref<Rectangle> objTransform;  // is dragged; it lies in the middle of this widget
  Ref<Slider> zoomSlider;
  float minZoomScale = 1;
  float maxZoomScale = 4;
  float pinchSensitivity = 0.005f;
  float zoomButtonStep = 0.5f;
  float doubleTapInterval = 0.3f;
  float doubleTapMaxDistance = 50;

  void onFrame() override;
  void onPress(PointerEvent& event) override;
  void onDragStart(PointerEvent& event) override { onDrag(event); }
  void onDrag(PointerEvent& event) override;
  void onScroll(PointerEvent& event) override;

  FIELDS(objTransform, zoomSlider, minZoomScale, maxZoomScale, pinchSensitivity, zoomButtonStep, doubleTapInterval,
         doubleTapMaxDistance)
  OPERATIONS(OnZoomIn, OnZoomOut, OnSliderChanged, ResetZoom)

 private:
  void zoomTo(float scale);
  void showScale(float scale);

  Ref<Object> zoomTarget;
  Vector2 farUpLeft, farDownRight;  // how far the dragged widget may go
  float _defaultZoomScale = 1;
  std::optional<float> _sessionZoomScale;  // what the player chose last
  std::optional<float> _prevPinchDistance;
  double _lastTapTime = -10;
  Vector2 _lastTapPos;
};

// Lifts the small map out of its corner to fill the screen, and puts it back.
class BigMapController : public Component {
 public:
  static inline PerRun<Ref<BigMapController>> Instance;

  void BigMapShow();
  void BigMapHide();
  bool InitVariables();  // whether the location has a picture of its ground

  Ref<Rectangle> miniMapRectTransform;
  Ref<Object> corner;  // the frame in which the small map lies
  Ref<Object> fullView;
  Ref<MapDragging> mapDragging;
  Ref<Object> noSignalLabel;
  Ref<Translation> locationName;
  float scaleFullMap = 2;
  bool isFullScreenMap = false;

  void onCreate() override { Instance = this; }

  FIELDS(miniMapRectTransform, corner, fullView, mapDragging, noSignalLabel, locationName, scaleFullMap)
  OPERATIONS(BigMapShow, BigMapHide)

 private:
  Ref<GroundLocationMarkerBehaviour> radar;
  Ref<Object> home_;
};
