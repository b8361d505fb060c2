/*
 * Carries the things of a base between memory and the saved game, as packed XML under one key for
 * each base. Reading first moves the text of the old single key over, then takes what is stored,
 * or the base's plan where nothing is. Records that make no sense are dropped and the text is kept
 * aside, so one bad thing does not cost the whole base. Saving reports a failure instead of
 * throwing it.
 */
#include "game/building/model/building_collection.h"

#include <algorithm>
#include <cmath>

#include "engine/content/content.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/encodings.h"
#include "game/core/exception_extention.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/xml_helper.h"

// A record is called after its class.
namespace Stored {
struct BuildingCollection {
  std::vector<BuildingItem> BuildingItems;
  FIELDS(BuildingItems)
  REQUIRED(BuildingItems)
};
}  // namespace Stored

namespace {

constexpr const char* kLegacyKey = "buildingCollection";  // from the time when there was only one base
constexpr int kFarthestCell = 1000;

using Plan = ContentTable<std::vector<BuildingItem>>;
const Plan Home_DefaultBuildingData("building/Home");
const Plan BattlepassVillage_DefaultBuildingData("building/BattlepassVillage");
const Plan BattlepassChristmas_DefaultBuildingData("building/BattlepassChristmas");

const Plan& planOf(BuildingSceneName scene) {
  if (scene == BuildingSceneName::BattlepassVillage) return BattlepassVillage_DefaultBuildingData;
  if (scene == BuildingSceneName::BattlepassChristmas) return BattlepassChristmas_DefaultBuildingData;
  return Home_DefaultBuildingData;
}

std::string keyOf(BuildingSceneName scene) {
  // The plans are compared by address: a scene that falls back to the plan of Home shares its key
  // as well.
  const bool isVillage = &planOf(scene) != &Home_DefaultBuildingData;
  return textOf(isVillage ? scene : BuildingSceneName::Home) + "_BuildingData";
}

void moveLegacyBase(const std::string& key) {
  if (!PlayerPrefsExtend::HasKey(kLegacyKey)) return;
  if (PlayerPrefsExtend::HasKey(key)) {
    storedSettings().keepAside(kLegacyKey, "there is a newer base");
  } else {
    PlayerPrefsExtend::SetString(key, PlayerPrefsExtend::GetString(kLegacyKey));
  }
  // The old key goes in both cases, so later calls return at once. It must go last, since both
  // branches still need its text.
  PlayerPrefsExtend::DeleteKey(kLegacyKey);
}

// A plan leaves out the names that are only those of the blueprints.
std::vector<BuildingItem> defaultItems(BuildingSceneName scene) {
  std::vector<BuildingItem> items = planOf(scene)();
  for (BuildingItem& item : items) {
    if (item.uniqueName.empty()) item.uniqueName = item.blueprintName;
  }
  return items;
}

std::string textOf(std::vector<BuildingItem> items) {
  return packed(XMLHelper::Serialize(Stored::BuildingCollection{std::move(items)}));
}

bool isSound(const BuildingItem& item) {
  // Both limits are included: 1000 passes and 1001 does not. Durability has to be finite but may
  // be negative, since it counts down below 0.
  const auto isNear = [](int place) { return place >= -kFarthestCell && place <= kFarthestCell; };
  return !item.blueprintName.empty() && isNear(item.cellI) && isNear(item.cellJ) && std::isfinite(item.rotateAngle) &&
         std::isfinite(item.durability);
}

std::vector<BuildingItem> storedItems(const std::string& key) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  if (text.empty()) return {};
  try {
    // Unpacking and parsing are both inside the try, so a text broken at either step ends as an
    // empty base with its text kept aside.
    auto items = XMLHelper::Deserialize<Stored::BuildingCollection>(unpacked(text)).BuildingItems;
    // The number of erased records serves as the condition, so the text is kept aside once,
    // however many were dropped.
    if (std::erase_if(items, std::not_fn(isSound)))
      storedSettings().keepAside(key, "some things are none, or stand nowhere");
    return items;
  } catch (const std::exception& failure) {
    storedSettings().keepAside(key, std::string("#B# Building collection load: ") + failure.what());
    return {};
  }
}

}  // namespace

std::pair<std::string, std::string> BuildingCollection::ChooseBuildingData(BuildingSceneName bSceneName) {
  return {keyOf(bSceneName), textOf(defaultItems(bSceneName))};
}

std::string BuildingCollection::GetCompressBuildingData(BuildingSceneName bSceneName) {
  const auto [key, firstText] = ChooseBuildingData(bSceneName);
  moveLegacyBase(key);
  return PlayerPrefsExtend::GetString(key, firstText);
}

BuildingCollection BuildingCollection::Load(BuildingSceneName bSceneName) {
  const std::string key = keyOf(bSceneName);
  moveLegacyBase(key);
  BuildingCollection collection;
  // The key decides, not the number of things: a base that was saved with nothing in it stays
  // empty and does not get its plan again. Either list is a temporary that lives as long as the
  // loop, so its items can be moved out.
  for (BuildingItem& item : PlayerPrefsExtend::HasKey(key) ? storedItems(key) : defaultItems(bSceneName)) {
    collection.buildingItems.push_back(std::make_shared<BuildingItem>(std::move(item)));
  }
  return collection;
}

void BuildingCollection::Save(BuildingSceneName bSceneName) const {
  std::vector<BuildingItem> items;
  items.reserve(buildingItems.size());
  // The items are copied, because the windows and objects that share them go on using them. If
  // writing the XML throws, SetString is never reached.
  for (const auto& item : buildingItems) items.push_back(*item);
  try {
    PlayerPrefsExtend::SetString(keyOf(bSceneName), textOf(std::move(items)));
  } catch (const std::exception& failure) {
    ExceptionExtention::ShowException("#B# Building collection save", failure);
  }
}
