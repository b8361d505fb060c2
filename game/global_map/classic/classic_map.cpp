#include "game/global_map/classic/classic_map.h"

#include "engine/core/calendar.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/classic_neighbours.h"
#include "game/global_map/classic/classic_threats.h"
#include "game/global_map/classic/classic_timers.h"
#include "game/global_map/classic/classic_travel.h"
#include "game/global_map/classic/classic_values.h"

REGISTER(HardandSceneNameOnBtn)
REGISTER(FindWayToLocation)
REGISTER(CurrentLocation)

void FindWayToLocation::SendLocationNeirbNameToGM() {
  const FindWayToLocation* here = CurrentLocation::Instance->find(Stored::kLocName.get());
  const auto* neighbour = here ? here->object().find<NeirbornModelAndName>() : nullptr;
  GameManager::Instance->CurrentNeighbor = neighbour ? neighbour->name() : "";
  if (neighbour) Classic::kLastNeighbour.set(neighbour->name());
}

void FindWayToLocation::onStart() {
  caption->setText(shownName());
}

void FindWayToLocation::FindVector2() {
  findFirst<ClassicTravel>()->offer(*this);
}

std::string FindWayToLocation::shownName() const {
  if (const auto* neighbour = object().find<NeirbornModelAndName>()) return neighbour->name();
  if (id() == Classic::kRobberyTarget) return Classic::kNameOfRobberyTarget.get();
  return localisation().textOr(term, id());
}

FindWayToLocation* CurrentLocation::find(const std::string& nameID) const {
  for (FindWayToLocation* location : cam->findAllBelow<FindWayToLocation>()) {
    if (location->id() == nameID) return location;
  }
  return nullptr;
}

void CurrentLocation::onStart() {
  EventManager::StartListening("EnterLock", this, &CurrentLocation::LevelEnter);
  FindWayToLocation* stored = find(Stored::kLocName.get());
  SetLocationToMain(stored ? stored : Home.get());
  cam->setLocalPosition(-CurLocation->object().localPosition());
  if (CurLocation->id() != Classic::kLaboratory) Classic::forgetLaboratoryFloor();
}

void CurrentLocation::SetLocationToMain(FindWayToLocation* location) {
  CurLocation = location;
  for (FindWayToLocation* icon : cam->findAllBelow<FindWayToLocation>(Inactive::Include)) {
    icon->PlayerImage->setActive(icon == location);
    icon->ButtonEnterLocation->setActive(icon == location);
  }
  if (!location) return;
  NameOfDest->setText(location->shownName());
  SettingsExtension::SetVector3("localPosition", location->object().localPosition());
  EventManager::TriggerEvent("Vector2CurrentLoc");
}

void CurrentLocation::GoToLocation() {
  glide_.stop();
  glide_ = start(glide(-SettingsExtension::GetVector3("localPosition")));
}

void CurrentLocation::glideTo(Object* target) {
  glide_.stop();
  glide_ = start(glide(-target->localPosition()));
}

Routine CurrentLocation::glide(Vector3 goal) {
  for (float part = 0; part < 1;) {
    part += time().realDelta();
    cam->setLocalPosition(lerp(cam->localPosition(), goal, part));
    co_await nextFrame();
  }
}

void CurrentLocation::LevelEnter() {
  if (!CurLocation) return;
  const auto& door = *CurLocation->object().find<HardandSceneNameOnBtn>();
  const bool resumes = CurLocation->id() == Classic::kLaboratory && Stored::kContinueChimLab.get();
  const std::string scene = resumes ? Classic::kLaboratoryFloor.get() : door.nameLocation;

  if (auto* reloader = CurLocation->object().find<LocationReloader>()) reloader->TimeEnterWthrite();
  if (scene == Classic::kHome) comeHome();
  GameManager::Instance->difficulty = static_cast<DifficultyType>(door.difficulty);
  GameManager::Instance->LoadScene(scene);
}

void CurrentLocation::comeHome() const {
  if (!Stored::kTimeAtHome.exists()) Stored::kTimeAtHome.set(trustedLocalNow());
  ThreatOfAttack::stealIfDue();
  GameManager::Instance->SaveTravelTransport(Transport::None, "");
}
