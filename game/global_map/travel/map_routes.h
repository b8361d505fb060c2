#pragma once

#include <vector>

#include "engine/core/component.h"

namespace GlobalMap::Routes {

ENUM(MovingObjects, Player, Other)
ENUM(WaysToTravel, Walk, Run, Transport)

// Something that takes a given time from one cell of the map to another.
class Route : public Component {
 public:
  void Init(int start, int arrival, int from, int to);

  Event<Route*> OnArrivalRouteEvent;
  int startTime = 0;
  int arrivalTime = 0;
  int startPoint = 0;
  int targetPoint = 0;

 private:
  Routine Work();
};

// The routes under way, each a copy of the template for who travels and how.
class MapRoutes : public Component {
 public:
  struct RoutesTemplate {
    MovingObjects MovingObject = MovingObjects::Player;
    WaysToTravel WayToTravel = WaysToTravel::Walk;
    Ref<Route> Template;

    FIELDS(MovingObject, WayToTravel, Template)
  };

  // `arrivalTime` is in seconds from now. Nothing happens without a template of that kind.
  void CreateRoute(int arrivalTime, int startPoint, int targetPoint, MovingObjects movingObject,
                   WaysToTravel wayToTravel);
  const std::vector<Ref<Route>>& GetRoutes() const { return routes_; }

  std::vector<RoutesTemplate> RoutesTemplates;

  FIELDS(RoutesTemplates)

 private:
  void OnArrivalRoute(Route* route);

  std::vector<Ref<Route>> routes_;
};

}  // namespace GlobalMap::Routes
