#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"

class NavigationObstacle;
namespace GlobalMap {
class BaseMapLocationConfiguration;
}

// An area through which the survivor leaves his scene: for the global map, for a scene below this one, or back up. It
// faces into the scene.
class LocationExit : public Component {
 public:
  // False from the moment he leaves until shortly after he has arrived: he may arrive on top of an exit.
  static inline PerRun<bool> IsWork;
  static inline PerRun<Event<>> PlayerLeftTheLocation;

  static constexpr StoredValue<bool> kIsHomeLocationFirstExit{"isHomeLocationFirstExit", true};

  // The quests hear that he leaves the place, on foot or by whatever takes him along. Whoever is carried off doesn't.
  static void tellOfLeaving(Component& sender, const std::string& whereTo);

  void ExitFromLocation();  // once in the life of its scene
  void OffNavmeshObstacleOnWalls();

  std::string SceneNameTo;
  std::string ExitName;  // remembered, so that he can come back the same way
  bool ChangeNextSceneEnterPosition = false;
  bool ContinueChimLab = false;
  bool GotoParentScene = false;
  bool GotoSubScene = false;
  std::vector<Ref<NavigationObstacle>> walls;
  Ref<NavigationObstacle> navMeshObstacle;  // keeps him at home until he has built something

  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaStay(Collider& other) override;
  void onAreaExit(Collider& other) override;

  FIELDS(SceneNameTo, ExitName, ChangeNextSceneEnterPosition, ContinueChimLab, GotoParentScene, GotoSubScene, walls,
         navMeshObstacle)
  OPERATIONS(ExitFromLocation, OffNavmeshObstacleOnWalls)

 private:
  void storeWayOn(const std::string& here) const;

  bool flagSaved = false;
  // On his way to a tree, to an enemy or from a blow. Only the stick means to leave, and only where it leads out.
  bool isStrayedInto_ = false;
};

// An area that leads straight into another place of the map, a cave or a bunker, and notes where he comes out again.
class LocationTransition : public Component {
 public:
  bool isTransitionActive = true;
  Ref<Object> returnPoint;
  Ref<Object> lookAtPoint;
  Ref<GlobalMap::BaseMapLocationConfiguration> moveToLocation;

  void onAreaEnter(Collider& other) override;

  FIELDS(isTransitionActive, returnPoint, lookAtPoint, moveToLocation)
};

// Where the survivor stands when he comes up from a scene below.
class ExitPointFromSubScene : public Component {
 public:
  void onStart() override;
};

// On a hard way the rocks stay, and the exit lies farther out.
class LocationRockInit : public Component {
 public:
  Ref<Object> Rocks;
  Ref<Object> ExitLocation;
  Ref<Object> ExitLocationLarge;

  void onCreate() override;

  FIELDS(Rocks, ExitLocation, ExitLocationLarge)
};
