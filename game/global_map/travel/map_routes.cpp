/*
 * Runs timed routes that exist as objects only while they last. CreateRoute copies the first
 * template that fits, listens to the copy and starts it; its routine waits out the duration and
 * raises the arrival event, upon which MapRoutes drops and destroys it.
 */
#include "game/global_map/travel/map_routes.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/core/game_clock.h"

REGISTER(GlobalMap::Routes::Route)
REGISTER(GlobalMap::Routes::MapRoutes)

namespace GlobalMap::Routes {

void Route::Init(int start, int arrival, int from, int to) {
  startTime = start;
  arrivalTime = arrival;
  startPoint = from;
  targetPoint = to;
  // The parameter hides the method of the same name, hence the `this`.
  this->start(Work());
}

Routine Route::Work() {
  logInfo("Маршрут работает");
  co_await seconds(arrivalTime - startTime);
  logInfo("Движение по маршруту завершенно");
  OnArrivalRouteEvent(this);
}

void MapRoutes::CreateRoute(int arrivalTime, int startPoint, int targetPoint, MovingObjects movingObject,
                            WaysToTravel wayToTravel) {
  for (const RoutesTemplate& kind : RoutesTemplates) {
    if (kind.MovingObject != movingObject || kind.WayToTravel != wayToTravel) continue;
    Route& route = instantiate(*kind.Template, &object());
    routes_.push_back(&route);
    // Has to listen before Init starts the wait.
    route.OnArrivalRouteEvent.add(this, &MapRoutes::OnArrivalRoute);
    return route.Init(currentDate(), currentDate() + arrivalTime, startPoint, targetPoint);
  }
}

void MapRoutes::OnArrivalRoute(Route* route) {
  // Leaves the list first, so GetRoutes does not hand out a destroyed route.
  std::erase(routes_, route);
  destroy(&route->object());
}

}  // namespace GlobalMap::Routes
