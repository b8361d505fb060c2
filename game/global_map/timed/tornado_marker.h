#pragma once

#include "engine/core/component.h"
#include "engine/text/date_time.h"
#include "game/global_map/travel/map_path.h"

class Label;

// Where tornadoes come from.
class TornadoSendingPlace : public Component {
 public:
  int GridCellId = 0;

  FIELDS(GridCellId)
};

// The forecast of the next tornado: in its last two hours it is seen on its way to the home. It only shows; the storm
// itself belongs to the home's weather.
class TornadoMarker : public Component {
 public:
  static constexpr int TornadoLifeTime = 7200;

  // When it reaches the home, by the local clock; now, where that is not known.
  static DateTime TornadoAppearTime();
  static void SetTornadoAppearTime(const DateTime& arrival);

  // Begins the forecast anew. One that has passed is followed by the next, some days later.
  void Init();
  float secondsLeft() const { return passage_.secondsLeft(); }

  Ref<TornadoSendingPlace> tornadoSendingPlace;
  Ref<GlobalMap::BaseLocation> tornadoArrivalPlace;
  Ref<Object> markerTransform;  // seen only on its way
  Ref<Line> lineRenderer;

  FIELDS(tornadoSendingPlace, tornadoArrivalPlace, markerTransform, lineRenderer)

 private:
  Routine StartTornadoDelay(int arrivalTime);
  void hide();

  GlobalMap::Pathfinding::Passage passage_;
};

// Its label, which counts down to the arrival.
class TornadoMarkerUI : public Component {
 public:
  void onLateFrame() override;

  Ref<TornadoMarker> tornado;
  Ref<Object> markerPanel;
  Ref<Label> timer;

  FIELDS(tornado, markerPanel, timer)
};
