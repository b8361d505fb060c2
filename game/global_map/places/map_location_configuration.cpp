/*
 * Turns the keys of a place into the terms, looks and icons under which its texts and pictures are
 * found, and keeps the date of its next renewal. While the program starts, it also gathers names
 * of places from the content folders for the two enumerations. Pictures are looked up before their
 * name is given out, so callers get an empty string instead of a name that leads nowhere. Saves
 * and renewal dates go by the scene, not by nameKey.
 */
#include "game/global_map/places/map_location_configuration.h"

#include "engine/content/content_store.h"
#include "engine/content/new_members.h"
#include "engine/looks/look_book.h"
#include "engine/widgets/drawing/icon_book.h"
#include "engine/widgets/drawing/theme.h"
#include "game/core/game_clock.h"
#include "game/core/names/location_name.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/save/location_saver.h"
#include "game/tutorials/way_managers.h"

REGISTER(GlobalMap::BaseMapLocationConfiguration)
REGISTER(GlobalMap::StaticMapLocationConfiguration)
REGISTER(GlobalMap::DynamicMapLocationConfiguration)
REGISTER(GlobalMap::InnerLocationConfiguration)
REGISTER(GlobalMap::NearHomeLocationConfiguration)
REGISTER(GlobalMap::AdditionalStepForUpdating)
REGISTER(GlobalMap::DeleteMilitaryBunkerWayAction)

namespace GlobalMap {
namespace {

constexpr const char* kTerms = "Destinations_Name/";
constexpr const char* kOfDescriptions = "_description";
constexpr int kLongestRest = 2 * kSecondsInDay;  // of any place, also of one that a quest wants to be left alone

// A file that can't be parsed is passed over, and the others still count.
void findPlaces(NewMembers& found, const char* folder, const char* nameMember) {
  for (const std::string& path : ContentStore::current().files(folder)) {
    std::string file;
    const auto place = ContentStore::current().parse(path, file);
    if (place) found.add(file, *place, nameMember);
  }
}

NewMembers newPlaces(enumerationOf(LocationNameKey()),
                     [](NewMembers& found) { findPlaces(found, "map/locations", "nameKey"); });
// Places near home are told apart by their scene, so the name is taken from another member and
// goes into another enumeration.
NewMembers newPlacesNearHome(enumerationOf(LocationName()),
                             [](NewMembers& found) { findPlaces(found, "map/near_home", "sceneToLoad"); });

std::string lookIfAny(const std::string& name) {
  return LookBook::shared().find(name) ? name : "";
}

}  // namespace

std::string BaseMapLocationConfiguration::nameTerm() const {
  return kTerms + textOf(nameKey);
}

std::string BaseMapLocationConfiguration::descriptionTerm() const {
  // Forest without a description key gives "Destinations_Name/Forest_description"; with
  // JungleDescription it gives "Destinations_Name/JungleDescription", without the ending.
  return kTerms +
         (descriptionKey == LocationDescriptionKey::None ? textOf(nameKey) + kOfDescriptions : textOf(descriptionKey));
}

std::string BaseMapLocationConfiguration::LocationPreview() const {
  return lookIfAny("Map/BG/" + locationPreviewResources);
}

std::string BaseMapLocationConfiguration::LocationImage() const {
  // The landmark is named after the scene, so places that share a scene share it too.
  return lookIfAny("Map/MapIcons/" + textOf(sceneToLoad));
}

std::string BaseMapLocationConfiguration::IconNPCs() const {
  const std::string icon = "Map/IconNPCs/" + iconNPCsName;
  return iconBook().icons.contains(icon) ? icon : "";
}

// Looks one level down: a place nested inside the nested one isn't found.
bool BaseMapLocationConfiguration::leadsTo(SceneName scene) const {
  return sceneToLoad == scene || (nestedLocation && nestedLocation->sceneToLoad == scene);
}

void BaseMapLocationConfiguration::clearSaves() const {
  LocationSaver::ClearSave(sceneToLoad);
  if (nestedLocation) LocationSaver::ClearSave(nestedLocation->sceneToLoad);
}

// The keys of the base class play no part here: the term "Harbour" gives
// "Destinations_Name/Harbour", and its description adds "_description" to that.
std::string NearHomeLocationConfiguration::nameTerm() const {
  return kTerms + term;
}

std::string NearHomeLocationConfiguration::descriptionTerm() const {
  return nameTerm() + kOfDescriptions;
}

void DeleteMilitaryBunkerWayAction::StepAction() {
  MilitaryBunkerWayManager::kWay.remove();
}

int StaticMapLocationConfiguration::renewalDate() const {
  // The date is stored under the text of the scene, so two configurations with the same scene
  // would share one date.
  return Stored::kRenewalTime.get(textOf(sceneToLoad));
}

bool StaticMapLocationConfiguration::isDueForRenewal() const {
  // A place with canUpdate off is never due, whatever date is stored.
  return canUpdate && !isAhead(renewalDate(), kLongestRest);
}

void StaticMapLocationConfiguration::scheduleRenewal() const {
  // Replaces the old date, counting from now: at 1000 with a delay of 3600 it becomes 4600. The
  // additional steps and clearSaves() are not run from here; whoever renews the place has to call
  // them.
  Stored::kRenewalTime.set(textOf(sceneToLoad), currentDate() + updateDelay);
}

}  // namespace GlobalMap
