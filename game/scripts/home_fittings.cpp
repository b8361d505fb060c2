/*
 * Sets up the home as its scene starts: how the floor's piles lie, where the hero stands, and
 * which things yield to what is built. Much of it reads BuildingAssistant, which turns a position
 * into a cell and knows the floor's height there. An ObstacleCellController goes to that height
 * first and only then looks for ground that is free and can be reached. ObstacleForBuilding
 * instead listens to the building model and hides or shows its object as cells are covered and
 * freed.
 */
#include "game/scripts/home_fittings.h"

#include <algorithm>
#include <utility>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/storage/stored_settings.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_model.h"
#include "game/building/ways_at_home.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/if_present.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/saving/shared_values.h"

REGISTER(FloorController)
REGISTER(CarpetHeroRelocate)
REGISTER(ObstacleCellController)
REGISTER(ObstacleForBuilding)
REGISTER(ImprovedRadioController)
REGISTER(HomePierController)

namespace {

constexpr const char* kPileKey = "pileRotation";  // of this device alone
constexpr int kLooksForRoom = 6;
constexpr float kBesideGuest = 1;
constexpr float kBreadth = 0.2f, kHeightOfChest = 1;

// From the gate, through his own doors.
bool isWithinReach(const Object& newcomer) {
  const auto* thing = newcomer.find<InteractionObject>();
  const auto gate = groundAtGate();
  // Without an interaction object or a gate there is nothing to measure, and the newcomer counts
  // as reachable. The way is tried with the doors as they are, and OpenedDoors is made only if
  // that fails.
  if (!thing || !gate || placeToUse(*thing, *gate, kPlainGround)) return true;
  const OpenedDoors doors;
  return placeToUse(*thing, *gate, kPlainGround).has_value();
}

bool isBuiltOver(Vector3 place) {
  // The sphere hangs 1 above the place, so a floor underfoot does not count as something built
  // over it.
  const auto solid = physics().inSphere(place + kUp * kHeightOfChest, kBreadth, {.areas = Areas::Skip});
  return std::ranges::any_of(solid,
                             [](const Collider* part) { return part->object().findAbove<BuildingItemController>(); });
}

}  // namespace

int FloorController::pileRotation() {
  return storedSettings().getInt(kPileKey, 0);
}

void FloorController::onStart() {
  std::vector<int> others = pilesRotation;
  // The last angle is struck out before the draw: with 90 stored, the pick is among 0, 180 and
  // 270. With nothing stored the last angle counts as 0.
  std::erase(others, pileRotation());
  const int angle = dice().pick(others);
  storedSettings().setInt(kPileKey, angle);
  piles->setLocalRotation(Rotation::about(kUp, static_cast<float>(angle)));
}

void CarpetHeroRelocate::onStart() {
  const auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero || !BuildingAssistant::Instance || BuildingAssistant::Instance->isBuildingMode) return;
  auto* agent = hero->object().find<Agent>();
  // The agent must not steer while the hero is set down, so it is off around the move. A hero
  // without one is moved all the same.
  if (agent) agent->setEnabled(false);
  hero->object().setPosition(object().position());
  if (agent) agent->setEnabled(true);
}

int ObstacleCellController::startOrder() const {
  return BuildingAssistant::kStartOrder + 1;
}

void ObstacleCellController::onStart() {
  hasStarted_ = true;
  standOnFloor();
}

// All who come with it are there a moment later.
void ObstacleCellController::onEnable() {
  // The first enabling comes before onStart(), which does the work itself; later ones have to find
  // the place again.
  if (hasStarted_) callLater(this, &ObstacleCellController::standOnFloor, 0, WhenHidden::Drop);
}

void ObstacleCellController::standOnFloor() {
  const BuildingAssistant* base = BuildingAssistant::Instance;
  if (!base || base->buildedItemsGO.empty()) return;
  const Vector3 place = object().position();
  const Cell cell = base->addressOf(place);
  // Off the map there is no floor to ask for, and the height stays as it was.
  if (base->cellAt(cell.mapI, cell.mapJ)) moveTo(place.atHeight(base->heightAt(cell)));
  if (!keepsPlace) stepAside(kLooksForRoom);
}

// Others who make room may shut him in meanwhile, so he looks again for some frames. Whoever had to step aside himself
// lets everybody pass.
void ObstacleCellController::stepAside(int looks) {
  if (!isWithinReach(object()) || isBuiltOver(object().position())) {
    // If no ground is found it stays where it is, but its obstacles stop carving in either case.
    if (const auto ground = groundWithWayOut(object().position(), &object())) moveTo(*ground);
    for (NavigationObstacle* own : object().findAllBelow<NavigationObstacle>()) own->carves = false;
  }
  // Six looks in all, the first one at once. Hiding the object drops the rest, and onEnable()
  // begins anew.
  if (looks > 1) callLater([this, looks] { stepAside(looks - 1); }, 0, WhenHidden::Drop);
}

void ObstacleCellController::moveTo(Vector3 place) {
  // Several moves in a row keep the first starting point. Lifted from height 0 to 1 and then sent
  // 2 aside, it still has from_ at height 0, so the whole way is known. Only when something else
  // has moved it meanwhile does from_ start afresh.
  if (object().position() != to_) from_ = object().position();
  object().setPosition(to_ = place);
}

Vector3 ObstacleCellController::wayAsideFrom(Vector3 place) {
  const ObstacleCellController* nearest = nullptr;
  const auto away = [&](const ObstacleCellController& guest) { return (guest.from_ - place).atHeight(0).length(); };
  for (const ObstacleCellController* guest : findEvery<ObstacleCellController>()) {
    // Whoever has left the spot he was moved to no longer counts. Distance is measured on the
    // ground from where he first stood, and must be less than 1; with nobody there the answer is
    // no shift.
    const bool isStillThere = guest->object().position() == guest->to_;
    if (isStillThere && away(*guest) < kBesideGuest && (!nearest || away(*guest) < away(*nearest))) nearest = guest;
  }
  return nearest ? nearest->to_ - nearest->from_ : Vector3();
}

void ObstacleForBuilding::onStart() {
  if (!BuildingAssistant::Instance) return;
  BuildingAssistant::Instance->BuildingDataModel->changed.add(this, &ObstacleForBuilding::makeWay);
  makeWay();
}

void ObstacleForBuilding::makeWay() {
  const BuildingAssistant* base = BuildingAssistant::Instance;
  if (!base) return;
  const Cell cell = base->addressOf(object().position());
  const bool isBuiltOver = std::ranges::any_of(base->BuildingDataModel->GetAllBuildingItems(),
                                               [&](const auto& item) { return item->footprint().covers(cell); });
  // Acts only when the answer changes. On a cell that was free from the start nothing is switched,
  // so an object hidden for another reason stays hidden.
  if (std::exchange(hasMadeWay_, isBuiltOver) != isBuiltOver) (go ? *go : object()).setActive(!isBuiltOver);
}

void ImprovedRadioController::onStart() {
  Stored::kRadioIsImproved.set(true);
}

void HomePierController::onStart() {
  // Either value is enough. The trigger is only ever hidden here, not shown, and the values are
  // read once, at the start.
  const bool isAllowed = Stored::kPierRepaired.get() != 0 || PlayerPrefsExtend::GetInt("isAllowPierRepair") != 0;
  if (!isAllowed) setShown(peirLevel0Triger, false);
}
