/*
 * Moves a traveller along a way so that he reaches its end at a given time of the clock. Passage
 * derives the distance covered from start and arrival time, advances it by frame time and returns
 * to the clock when the two drift apart. MapPath runs one for the survivor: Init stores the
 * journey and announces it, each frame moves him on, and OnArrival ends it. Only the times and the
 * whole way are stored, for his place on it follows from them.
 */
#include "game/global_map/travel/map_path.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/scenery/line.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/global_map/hud/map_status.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/push_controller.h"
#include "game/global_map/travel/map_pathfinding.h"
#include "game/quests/windows/quest_herald.h"

REGISTER(GlobalMap::Pathfinding::MapPath)

namespace GlobalMap::Pathfinding {
namespace {

constexpr const char* kJourneyKey = "GlobalMapPath";
constexpr int kArrivalReminder = 1000;
constexpr float kLineSpeed = 0.63f;  // dashes for each second
// The clock counts whole seconds and frames count parts of them; further apart than this, time has passed unseen.
constexpr float kLargestDrift = 1.5f;

PathToSave readJourney(const std::string& text) {
  PathToSave journey = XMLHelper::Deserialize<PathToSave>(text);
  if (!parseEnum<LocationNameKey>(journey.targetLocation)) throw RecordError("the journey leads to no place");
  if (!std::isfinite(lengthOf(journey.pathPoints))) throw RecordError("the journey has no end");
  return journey;
}

// Widened before the subtraction, so that two times far apart cannot overflow an int.
float secondsBetween(int from, int to) {
  return static_cast<float>(int64_t{to} - from);
}

}  // namespace

void Passage::begin(std::vector<Vector3> way, int startTime, int arrivalTime) {
  way_ = std::move(way);
  length_ = lengthOf(way_);
  startTime_ = startTime;
  arrivalTime_ = arrivalTime;
  catchUp();
}

// Sets the start back to fit the new speed, or the next catchUp would make him jump. With 40 of
// 100 units and 20 seconds left, the start lies 20 * 100 / 40 = 50 seconds before the arrival,
// which again puts him at 60 units.
void Passage::hurry(int arrivalTime) {
  arrivalTime_ = arrivalTime;
  secondsLeft_ = secondsBetween(currentDate(), arrivalTime);
  // As if it had been this fast from the start.
  if (remaining() > 0) startTime_ = arrivalTime - halfUp(secondsLeft_ * length_ / remaining());
}

void Passage::catchUp() {
  // An empty way has no time left, whatever the clock says, so proceed reports the arrival at
  // once.
  secondsLeft_ = way_.empty() ? 0 : std::max(secondsBetween(currentDate(), arrivalTime_), 0.0f);
  covered_ = length_ * (1 - partOfWay(0, secondsBetween(startTime_, arrivalTime_), secondsLeft_));
}

bool Passage::proceed(Object& traveller, Line* line) {
  const float step = time().realDelta();
  // Corrects only a count that lags behind the clock, as after a pause: 30 seconds counted but 25
  // left by the clock is too far apart.
  if (secondsLeft_ - step - secondsBetween(currentDate(), arrivalTime_) > kLargestDrift) catchUp();
  if (secondsLeft_ <= step) return false;

  // Takes the share of the rest that the step has in the time left: 40 units, 20 seconds and a
  // step of 0.5 make one unit. The time left exceeds the step here, so it is not zero, and it must
  // be reduced only afterwards.
  covered_ += remaining() * step / secondsLeft_;
  secondsLeft_ -= step;
  if (line) line->textureOffset.x -= kLineSpeed * step;
  show(traveller, line);
  return true;
}

void Passage::show(Object& traveller, Line* line) const {
  std::vector<Vector3> rest = restOf(way_, covered_);
  if (!rest.empty()) traveller.setPosition(rest.front());
  if (line) line->points = std::move(rest);
}

std::optional<PathToSave> MapPath::LoadPath() {
  if (!GameManager::Instance) return std::nullopt;
  return readRecord<std::optional<PathToSave>>(kJourneyKey, std::nullopt, &readJourney);
}

void MapPath::ClearSave() {
  PlayerPrefsExtend::DeleteKey(kJourneyKey);
}

void MapPath::SavePath(int startTime, int arrivalTime) const {
  const PathToSave journey{startTime, arrivalTime, targetLocation_->storedName(), passage_.way(), type_};
  PlayerPrefsExtend::SetString(kJourneyKey, XMLHelper::Serialize(journey));
  PlayerPrefsExtend::Save();
}

void MapPath::Init(BaseLocation& targetLoc, std::vector<Vector3> pointsArray, int currentTime, int arrivalTimeParam,
                   PlayerPathType type) {
  targetLocation_ = &targetLoc;
  type_ = type;
  isWorking_ = true;
  // A clock that was set back costs him the way once more, not the hours in between.
  const int early = std::max(currentTime - currentDate(), 0);
  // Both ends move alike, so the duration stays. This has to come before the passage begins and
  // the journey is saved.
  currentTime -= early;
  arrivalTimeParam -= early;
  passage_.begin(std::move(pointsArray), currentTime, arrivalTimeParam);
  markerPoint->setPosition(targetLoc.object().position());
  passage_.show(*markerPoint, lineRenderer);
  markerPoint->setActive(true);
  SavePath(currentTime, arrivalTimeParam);
  OnStartTravelEvent(&targetLoc);
}

void MapPath::SpeedUpRoute() {
  const auto* ways = findFirst<MapPathfinding>();
  if (!isWorking_ || !ways) return;
  const int arrivalTime = currentDate() + ways->GetRunningTime(passage_.remaining());
  type_ = PlayerPathType::Run;
  passage_.hurry(arrivalTime);
  // The stored start is that of a run over the whole way. With 200 of 600 units left at 10 units a
  // second, it lies 60 seconds before an arrival in 20, so a loaded journey also has two thirds
  // behind it.
  SavePath(arrivalTime - ways->GetRunningTime(passage_.length()), arrivalTime);
}

void MapPath::onStart() {
  cancelReminders();
}

void MapPath::onFrame() {
  if (isWorking_ && !passage_.proceed(*markerPoint, lineRenderer)) OnArrival();
}

void MapPath::onPause(bool paused) {
  if (!isWorking_) return;
  if (paused) return NotificationWalk();
  cancelReminders();
  // Catches up with the clock at once and arrives here if the time ran out during the pause.
  onFrame();
}

void MapPath::OnArrival() {
  // The journey is over and its record gone before the listeners hear of it, so one that begins a
  // new journey does not lose it again.
  isWorking_ = false;
  ClearSave();
  if (lineRenderer) lineRenderer->points.clear();
  markerPoint->setActive(false);
  OnArrivalEvent(targetLocation_);
  PlayerPrefsExtend::Save();
  // Whatever he reads or looks through meanwhile comes first, and then he may be on his way again.
  QuestHerald::whenQuiet(*this, [this] {
    if (!isWorking_ && MapStatus::Instance) MapStatus::Instance->ShowMapLocationInfo(targetLocation_);
  });
}

void MapPath::NotificationWalk() const {
  scheduleReminder(kArrivalReminder, towardZero(routDuration()), "Walk_Title", "Walk_Message");
}

}  // namespace GlobalMap::Pathfinding
