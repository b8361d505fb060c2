/*
 * Forecasts the next tornado and shows it moving over the map. Init settles the stored arrival
 * date, turns it into a time of the game clock and starts one routine, which waits until two hours
 * before and then drives the marker through a Passage. TornadoMarkerUI reads that marker and the
 * seconds left, so it shows nothing while the marker is off.
 */
#include "game/global_map/timed/tornado_marker.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/scenery/line.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/travel/map_pathfinding.h"

REGISTER(TornadoSendingPlace)
REGISTER(TornadoMarker)
REGISTER(TornadoMarkerUI)

namespace {

constexpr int kDaysBetween = 3;     // or a multiple of them
constexpr int kFarthestDays = 365;  // a date beyond that is as good as never
constexpr float kSpin = -420;       // degrees for each second

}  // namespace

DateTime TornadoMarker::TornadoAppearTime() {
  return Stored::kTornadoAppearTime.get().value_or(trustedLocalNow());
}

void TornadoMarker::SetTornadoAppearTime(const DateTime& arrival) {
  Stored::kTornadoAppearTime.set(arrival);
}

void TornadoMarker::Init() {
  DateTime arrival = TornadoAppearTime();
  const DateTime now = trustedLocalNow();
  logInfo("Дата следующего торнадо {}", toText(arrival));
  // An unknown date comes back as the present and so counts as passed: it gets a new one as well.
  if (arrival <= now) {
    // Seven days late gives 2 + 1 = 3 periods, which is nine days after the old date and two days
    // ahead. Each 1 that is drawn adds three days more.
    int periods = roundedDown((now - arrival).totalDays() / kDaysBetween) + 1;
    while (dice().below(0, 2) == 1) ++periods;
    arrival = arrival + TimeSpan::ofDays(periods * kDaysBetween);
    SetTornadoAppearTime(arrival);
  }

  // An earlier routine would go on moving the same marker beside the new one.
  stopRoutines();
  hide();
  const TimeSpan ahead = std::min(arrival - now, TimeSpan::ofDays(kFarthestDays));
  start(StartTornadoDelay(currentDate() + roundedUp(ahead.totalSeconds())));
}

Routine TornadoMarker::StartTornadoDelay(int arrivalTime) {
  const int startTime = arrivalTime - TornadoLifeTime;
  while (currentDate() < startTime) co_await realSeconds(1);

  const auto& ways = GlobalMap::GlobalMap::Instance->ways();
  // Begun late, the passage starts further along. An empty way ends the loop at once.
  passage_.begin(ways.CreatePathByCellNumbers(tornadoSendingPlace->GridCellId, tornadoArrivalPlace->GridCellId),
                 startTime, arrivalTime);
  markerTransform->setActive(true);
  while (passage_.proceed(*markerTransform, lineRenderer)) {
    markerTransform->setRotation(Rotation::about(kUp, kSpin * time().realDelta()) * markerTransform->rotation());
    co_await nextFrame();
  }
  hide();
}

void TornadoMarker::hide() {
  markerTransform->setActive(false);
  if (lineRenderer) lineRenderer->points.clear();
}

void TornadoMarkerUI::onLateFrame() {
  const Object& funnel = *tornado->markerTransform;
  markerPanel->setActive(funnel.active());
  if (!funnel.active()) return;
  pinTo(*markerPanel, funnel.position());
  timer->setText(hoursText(roundedUp(tornado->secondsLeft())));
}
