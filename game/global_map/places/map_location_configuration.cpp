#include "game/global_map/places/map_location_configuration.h"

#include "engine/content/content.h"
#include "engine/widgets/icon_book.h"
#include "engine/widgets/theme.h"
#include "game/core/not_built.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/item_name.h"

REGISTER(GlobalMap::BaseMapLocationConfiguration)
REGISTER(GlobalMap::StaticMapLocationConfiguration)
REGISTER(GlobalMap::DynamicMapLocationConfiguration)
REGISTER(GlobalMap::InnerLocationConfiguration)
REGISTER(GlobalMap::AdditionalStepForUpdating)
REGISTER(GlobalMap::DeleteMilitaryBunkerWayAction)

namespace GlobalMap {
namespace {

constexpr const char* kTerms = "Destinations_Name/";

std::string pictureIfAny(const std::string& name) {
  return iconBook().icons.contains(name) ? name : "";
}

}  // namespace

std::string BaseMapLocationConfiguration::nameTerm() const {
  return kTerms + textOf(nameKey);
}

std::string BaseMapLocationConfiguration::descriptionTerm() const {
  return kTerms + textOf(descriptionKey);
}

std::string BaseMapLocationConfiguration::LocationPreview() const {
  return pictureIfAny("Map/BG/" + locationPreviewResources);
}

std::string BaseMapLocationConfiguration::LocationImage() const {
  return pictureIfAny("Map/MapIcons/" + textOf(sceneToLoad));
}

std::string BaseMapLocationConfiguration::IconNPCs() const {
  return pictureIfAny("Map/IconNPCs/" + iconNPCsName);
}

bool BaseMapLocationConfiguration::leadsTo(SceneName scene) const {
  return sceneToLoad == scene || (nestedLocation && nestedLocation->sceneToLoad == scene);
}

void BaseMapLocationConfiguration::clearSaves() const {
  notBuilt("LocationSaver::ClearSave");
}

void DeleteMilitaryBunkerWayAction::StepAction() {
  PlayerPrefsExtend::DeleteKey("MilitaryBunkerWay");
}

BaseMapLocationConfiguration* configurationOf(SceneName scene) {
  for (auto* place : loadAssets<BaseMapLocationConfiguration>("map/locations")) {
    if (place->sceneToLoad == scene) return place;
  }
  return nullptr;
}

}  // namespace GlobalMap
