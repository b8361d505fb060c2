/*
 * Shows one of several ways through a place and hides the others. The number comes from a stored
 * draw, a quest's message, a new draw or the scene, and ends as a place in the list given to
 * `showOnly`. The entrance to the laboratory works beside this: a message opens it and a stored
 * flag opens it again at a later visit.
 */
#include "game/tutorials/way_managers.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/if_present.h"
#include "game/locations/location_manager.h"

REGISTER(WayManager)
REGISTER(MilitaryBunkerWayManager)
REGISTER(CargoLabWayManager)
REGISTER(Cargo_Ship_Outside_WayManager)
REGISTER(Fly_point_Outside_WayManager)
REGISTER(EnterToLabManager)
REGISTER(OffBoxInWayEnd)

namespace {

constexpr StoredValue<int> kLaboratoryWay{"LaboratoryWay"};

constexpr const char* kChangeWay = "ChangeWay";
constexpr int kWaysInBunker = 3, kWaysAroundFreighter = 6;

}  // namespace

// The range is checked before anything is touched, so a wrong number leaves the ways as they
// stand. The chosen one comes last, after the others have gone.
void WayManager::showOnly(const Ways& ways, int number) {
  if (number < 0 || number >= std::ssize(ways)) return;
  for (int way = 0; way < std::ssize(ways); ++way) {
    if (way != number) setShown(ways[static_cast<std::size_t>(way)].get(), false);
  }
  setShown(ways[static_cast<std::size_t>(number)].get(), true);
}

void MilitaryBunkerWayManager::onCreate() {
  EventIntForeWay = kWay.get();
  // A stored 0 means that nothing has been drawn yet. The draw gives 1 to 3, so the list needs one
  // less: 2 shows `YellowWay`, at place 1.
  if (EventIntForeWay == 0) kWay.set(EventIntForeWay = dice().below(1, kWaysInBunker + 1));
  showOnly({RedWay, YellowWay, GreenWay}, EventIntForeWay - 1);
}

void CargoLabWayManager::onCreate() {
  QuestRuntime::listen(this, kChangeWay);
  ChangeWay(kLaboratoryWay.get());
}

void CargoLabWayManager::ChangeWay(int number) {
  // Stored first, so that `onCreate` finds the same way at the next visit. 0 and 1 show `RedWay`,
  // 2 `YellowWay`, 3 `GreenWay`.
  kLaboratoryWay.set(EventIntForeWay = number);
  // The first two numbers mean the same.
  showOnly({RedWay, YellowWay, GreenWay}, number == 0 ? 0 : number - 1);
}

void CargoLabWayManager::OnMessage(const QuestRuntime::Message& message) {
  logInfo("ChangeWay: {}", message.parameter);
  if (const auto number = QuestRuntime::Value(message.parameter).number()) return ChangeWay(*number);
  logError("Wrong parametr type");
}

void Cargo_Ship_Outside_WayManager::onCreate() {
  // Already a place in the list, from 0 to 5, and not stored.
  EventIntForeWay = dice().below(0, kWaysAroundFreighter);
  showOnly({RedWay, GreenWay, BlackWay, WhiteWay, OrangeWay, PinkWay}, EventIntForeWay);
}

void EnterToLabManager::onStart() {
  QuestRuntime::listen(this, kIsOpen.key);
  start(openAgain());
}

Routine EnterToLabManager::openAgain() {
  while (!LocationManager::Instance || !LocationManager::Instance->isInitializationCompleted) co_await seconds(1);
  // A renewed place must forget the flag before it is read below, or the entrance would still be
  // open from last time.
  if (LocationManager::Instance->isNew) kIsOpen.set(false);
  if (kIsOpen.get()) ShowEnter();
}

void EnterToLabManager::ShowEnter() {
  setShown(EnterObstracles.get(), false);
  setShown(MapMarker.get(), true);
}

void EnterToLabManager::OnMessage(const QuestRuntime::Message&) {
  ShowEnter();
  kIsOpen.set(true);
}

void OffBoxInWayEnd::heroEntered() {
  setShown(OffBox.get(), false);
}
