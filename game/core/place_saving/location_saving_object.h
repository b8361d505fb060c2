#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/place_saving/i_saveable.h"

struct PlacedLocationDataSO;

// The identity of a thing in its location's save. What belongs to the scene is known by its name and finds its state
// again; what came later has a number, and is made anew from its template. Outside of locations nothing is kept.
class LocationSavingObject : public Component, public ISavingObject {
 public:
  // All of this tree comes with its owner, a scene or a template, each time. Whatever has no name is called after its
  // place there.
  static void makeStatic(Object& tree, const std::string& owner);

  int ID() const override;
  void SetID(int id) { _id = id; }
  void AssingID();  // a number for what came later and has none yet

  // Its owner starts: takes up what was saved of it, or saves itself for the first time.
  void DoFirstInit(ISaveable& saveableObject);

  void SetSavedState(const std::optional<std::string>& dataJson) override;
  std::optional<std::string> GetSavedState() const override;
  // The thing is gone for good, or will be when he leaves: whatever befalls it until then is not saved any more.
  void RemoveSavedState() override;
  bool isForgotten() const { return isForgotten_; }

  // A record begins with who the thing is.
  void introduce(PlacedLocationDataSO& record);

  bool NeedFirstInit = true;
  bool isNonRemove = false;  // outlives the renewal of its location
  int timeExpired = 0;       // seconds since 1970 after which it does not come back; 0: never
  bool isStatic = false;
  std::string uniqueName;
  std::string namePrefab;

  FIELDS(isNonRemove, timeExpired, isStatic, uniqueName, namePrefab)

 private:
  bool restore(ISaveable& saveableObject);
  void clearState();

  int _id = 0;
  bool isForgotten_ = false;
};
