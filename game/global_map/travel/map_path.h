#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Line;
class PlayerMarker;

namespace GlobalMap {
class BaseLocation;
}

namespace GlobalMap::Pathfinding {

ENUM(PlayerPathType, Walk, Run, Boat, ATV)

// The journey under way, as the saved game keeps it.
struct PathToSave {
  int startTime = 0;
  int arrivalTime = 0;
  std::string targetLocation;
  std::vector<Vector3> pathPoints;
  PlayerPathType type = PlayerPathType::Walk;

  FIELDS(startTime, arrivalTime, targetLocation, pathPoints, type)
};

// Something that goes along a way and has to be at its end at a certain time: its object moves, and the line shows what
// lies ahead.
class Passage {
 public:
  // It stands as far along as the clock says.
  void begin(std::vector<Vector3> way, int startTime, int arrivalTime);
  // The rest of the way takes until then.
  void hurry(int arrivalTime);
  // One frame further. False once it has arrived.
  bool proceed(Object& traveller, Line* line);
  void show(Object& traveller, Line* line) const;

  const std::vector<Vector3>& way() const { return way_; }
  float length() const { return length_; }
  float remaining() const { return length_ - covered_; }
  float secondsLeft() const { return secondsLeft_; }

 private:
  void catchUp();

  std::vector<Vector3> way_;
  int startTime_ = 0;
  int arrivalTime_ = 0;
  float length_ = 0;
  float covered_ = 0;
  float secondsLeft_ = 0;
};

// The survivor's journey. It is stored from its first moment, so it goes on while the game rests or is closed.
class MapPath : public Component {
 public:
  using PlayerPathType = ::GlobalMap::Pathfinding::PlayerPathType;

  // With the journey's target; the first also when one is taken up again.
  static inline PerRun<Event<BaseLocation*>> OnStartTravelEvent;
  static inline PerRun<Event<BaseLocation*>> OnArrivalEvent;

  // None when there is no journey, or none that can be read.
  static std::optional<PathToSave> LoadPath();
  static void ClearSave();

  // Begins a journey, or takes one up that began earlier. One without points arrives in the next frame.
  void Init(BaseLocation& targetLoc, std::vector<Vector3> pointsArray, int currentTime, int arrivalTimeParam,
            PlayerPathType type);
  // He runs the rest of the way.
  void SpeedUpRoute();

  bool IsWorking() const { return isWorking_; }
  PlayerPathType type() const { return type_; }
  float remainingDistance() const { return passage_.remaining(); }
  float routDuration() const { return passage_.secondsLeft(); }

  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;

  Ref<Object> markerPoint;  // the survivor; seen only on his way
  Ref<Line> lineRenderer;

  FIELDS(markerPoint, lineRenderer)

 private:
  void SavePath(int startTime, int arrivalTime) const;
  void OnArrival();
  void NotificationWalk() const;

  Ref<BaseLocation> targetLocation_;
  Passage passage_;
  PlayerPathType type_ = PlayerPathType::Walk;
  bool isWorking_ = false;
};

}  // namespace GlobalMap::Pathfinding
