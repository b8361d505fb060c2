#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class InteractionObject;
class LocationSpawnSettings;
class Scene;
enum class SceneName : int;
struct SettingLocation;
namespace GlobalMap {
enum class LocationNameKey : int;
}

// Keeps what happens in the location where the survivor is. When he arrives it fills the place from its spawn table, or
// brings back what he left there; whenever the game is saved, it writes the location with it.
class LocationManager : public Component {
 public:
  static inline PerRun<Ref<LocationManager>> Instance;
  // The figures of the second character model, and what they can use; of the current scene.
  static inline PerRun<std::vector<Ref<Component>>> ActiveBaseCharatersList;
  static inline PerRun<std::vector<Ref<InteractionObject>>> ActiveInteractionObjectsList;

  static void DebugLog(const std::string& text);
  // For scripts that act on what a location holds: `co_await LocationManager::initialisation()`.
  static Wait initialisation();

  // A new location is first written when it has been filled: until then it counts as never visited.
  void SaveLocation();
  int GetNewId();
  int GetTierDiffucult() const;
  void SetReturnPointFrom(const Object& returnPoint, GlobalMap::LocationNameKey location, const Object* lockAtPoint);
  void GenerateDynamicObjects(LocationSpawnSettings* spawnSettings);  // beside what is there

  // The bag that the survivor drops where he dies.
  void CreateHeroCorpse();
  void DeleteHerosCorpse();

  // The states of things that came later, of those that outlive a renewal, and of the scene's own; the notes of
  // scripts. `Get…` is for what `Has…` has found.
  bool HasStateObjectDynamic(int id) const;
  void SetStateObjectDynamic(int id, const std::string& data);
  std::string GetStateObjectDynamic(int id) const;
  void ClearObjectDynamic(int id);
  bool HasStateNonRemoveObject(int id) const;
  void SetStateNonRemoveObject(int id, const std::string& data);
  std::string GetStateNonRemoveObject(int id) const;
  void ClearNonRemoveObject(int id);
  bool HasStateObjectStatic(int id) const;
  void SetStateObjectStatic(int id, const std::string& data);
  std::string GetStateObjectStatic(int id) const;  // empty for one that is gone
  void ClearObjectStatic(int id);
  bool HasAdditionalData(const std::string& dataKey) const;
  void SetAdditionalData(const std::string& dataKey, const std::string& data);
  std::string GetAdditionalData(const std::string& dataKey) const;

  // Locations that a quest keeps as they are, although the survivor travels on.
  static std::vector<SceneName> LoadUnclearedScenes();
  static void SaveUnclearedScenes(const std::vector<SceneName>& list);
  static void SetSceneUnCleared(SceneName sceneName);
  static void SetSceneCleared(SceneName sceneName);
  static void RemoveAllSceneUnCleared();
  static bool CheckSceneUncleared(SceneName sceneName);

  // The saves of any location.
  static void ClearLocationDynamicSave();  // he sets off on the global map
  static bool IsSaveOf(SceneName sceneName);
  // And its time is not up. All neighbours have their yard in one scene, so one of them has to be named.
  static bool CheckNamePrefabInSave(const std::string& namePrefab, SceneName sceneName,
                                    const std::string& neighbour = "");

  const SettingLocation* settingLocation = nullptr;  // none outside of locations
  Ref<Object> cavesTransform;                        // the cave entrance that chance has put here
  bool isInitializationCompleted = false;
  bool hasToldOfArrival = false;  // with the message for which quests wait
  bool isNew = false;             // filled now, not restored
  bool setHeroPosition = false;   // he stands where he left for a cave
  Event<> LocationManagerInit;    // a scene has been entered, location or not

  void onCreate() override;

 private:
  void write();
  void onPreviousSceneUnloaded(Scene& scene);
  void leavePrisonEvent();
  void open(SceneName sceneName);
  void onNextSceneLoaded(Scene& scene);
  void enter(Scene& scene);
  Routine generate();
  Routine tellLoaded(std::string sceneName, bool wasGenerated);

  void restore();
  void moveHeroToReturnPoint();
  void recreateAll(bool nonRemovable);
  void recreate(int id, const std::string& state, bool nonRemovable);
  void SimulatePhysic();
  void addEnemiesWhenFew();

  bool _isLoadFromSave = false;
  bool isFilled_ = false;
  RoutineHandle generation_;
};
