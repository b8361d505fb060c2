#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "game/core/names/short_names.h"
#include "game/core/scene_name.h"
#include "game/global_map/places/location_keys.h"

namespace GlobalMap {

// What is known of a place before anybody has been there: its name, its scene, its danger, its pictures and what it
// yields. Each has a file in content/map/locations/.
class BaseMapLocationConfiguration : public Asset {
 public:
  virtual std::string nameTerm() const;
  virtual std::string descriptionTerm() const;

  // Its pictures; empty where there is none of that name.
  std::string LocationPreview() const;  // a look: the country around it, for the preview
  std::string LocationImage() const;    // a look: its landmark, there and on the map
  std::string IconNPCs() const;         // an icon: who lives there

  // Whether that scene is its own or the one below it.
  bool leadsTo(SceneName scene) const;
  // The next visit finds the place, and what lies below it, made anew.
  void clearSaves() const;

  bool isCanGoByBoat = false;
  Islands locatedOnAnIsland = Islands::First;
  bool enabled = true;
  LocationNameKey nameKey = LocationNameKey::None;
  int number = 0;  // of a place that `LocationNameKey` doesn't list; near home, that `LocationName` doesn't
  LocationDescriptionKey descriptionKey = LocationDescriptionKey::None;  // none: "Harbour" has "Harbour_description"
  SceneName sceneToLoad = SceneName::_Unknow;
  DifficultyLevels difficulty = DifficultyLevels::None;
  std::string locationIcon;
  std::string locationPreviewResources;
  std::string iconNPCsName;
  std::vector<ItemName> _iconsItems;
  Ref<BaseMapLocationConfiguration> nestedLocation;  // an underground part

  FIELDS(isCanGoByBoat, locatedOnAnIsland, enabled, nameKey, number, descriptionKey, sceneToLoad, difficulty,
         locationIcon, locationPreviewResources, iconNPCsName, _iconsItems, nestedLocation)
};

// Something more that is to be done when a place is renewed.
class AdditionalStepForUpdating : public Asset {
 public:
  virtual void StepAction() {}
};

// The bunker forgets which way through it the survivor took.
class DeleteMilitaryBunkerWayAction : public AdditionalStepForUpdating {
 public:
  void StepAction() override;
};

// A place that is always there, and may be renewed from time to time.
class StaticMapLocationConfiguration : public BaseMapLocationConfiguration {
 public:
  int renewalDate() const;  // as `currentDate()`
  bool isDueForRenewal() const;
  void scheduleRenewal() const;  // it has just been renewed

  std::vector<Ref<AdditionalStepForUpdating>> AdditionalStepsForUpdating;
  bool canUpdate = true;
  int updateDelay = 0;  // seconds

  FIELDS(AdditionalStepsForUpdating, canUpdate, updateDelay)
};

// A place that comes and goes.
class DynamicMapLocationConfiguration : public BaseMapLocationConfiguration {};

// A place that is reached only from inside another one.
class InnerLocationConfiguration : public BaseMapLocationConfiguration {};

// A place of the older map, in content/map/near_home/. The island's keys don't know it.
class NearHomeLocationConfiguration : public BaseMapLocationConfiguration {
 public:
  std::string nameTerm() const override;
  std::string descriptionTerm() const override;

  std::string term;  // what follows "Destinations_Name/"

  FIELDS(term)
};

}  // namespace GlobalMap
