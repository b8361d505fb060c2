#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "engine/core/per_run.h"
#include "game/core/names/pack.h"
#include "game/ui/popups/popup.h"

class Image;
class Item;
class Label;
class Translation;

namespace GlobalMap {
class BaseMapLocationConfiguration;
}

// All that one machine or recipe needs, under the name by which its window asks: "ATV", "Item_12".
struct TipsSetParts {
  std::string uniqueName;
  std::string iconSetParts;
  std::string descriptionKey;
  Pack pack = Pack::_unknown;  // that sells it

  FIELDS(uniqueName, iconSetParts, descriptionKey, pack)
};

// Where one part comes from. The first of the three that is there is told.
struct TipsFindParts {
  std::string ItemID;  // "Item_12"
  std::string DescriptionTerm;
  std::string WorkbenchID;
  std::vector<Ref<GlobalMap::BaseMapLocationConfiguration>> LocationsList;

  FIELDS(ItemID, DescriptionTerm, WorkbenchID, LocationsList)
};

struct WorkbenchDescription {
  std::string WorkbenchID;
  std::string WorkbenchDescriptionKey;

  FIELDS(WorkbenchID, WorkbenchDescriptionKey)
};

// What the tips tell of parts: which belong together, and where each one is found.
class TipsPartsConfig : public Asset {
 public:
  const TipsSetParts* set(std::string_view uniqueName) const;
  // Its own entry; without one, what the map and the recipes know of the item.
  TipsFindParts source(uint32_t itemID) const;

  std::vector<TipsFindParts> LocationOfItemsList;
  std::vector<TipsSetParts> setPartsList;
  std::vector<WorkbenchDescription> WorkbenchDescriptionList;

  FIELDS(LocationOfItemsList, setPartsList, WorkbenchDescriptionList)
};

// A part that is asked for.
struct CurrentFindPart {
  uint32_t ID = 0;
  int amount = 0;
  uint32_t maxStackSize = 0;  // how many the survivor has
  std::string icon;
};

// Opens the popups that help a player who lacks parts.
class TipsPartsController : public Component {
 public:
  static inline PerRun<Ref<TipsPartsController>> Instance;

  bool CheckExistsTips(const std::string& uniqueName) const;
  void ShowTipsPopup(const std::string& uniqueName, const std::vector<CurrentFindPart>& CurrentFindPartList);
  void ShowTipsStorePopup(const std::string& uniqueName);

  void onCreate() override;

  Ref<TipsPartsConfig> config;

  FIELDS(config)
};

// One part in the list: how many are missing, and where they come from.
class LocationPart : public Component {
 public:
  void show(const CurrentFindPart& part, const TipsPartsConfig& config);

  Ref<Image> IconPart, IconWorkbench;
  Ref<Label> NumberPart, NamePart, places;
  Ref<Object> SubLocationBG, SubWorkbenchBG, SubDescriptionBG;
  Ref<Translation> Description, DescriptionWorkbench;

  FIELDS(IconPart, IconWorkbench, NumberPart, NamePart, places, SubLocationBG, SubWorkbenchBG, SubDescriptionBG,
         Description, DescriptionWorkbench)

 private:
  void showWorkbench(const std::string& id, const TipsPartsConfig& config);
};

// Lists the parts of a set, and where each is found.
class TipsPartsPopup : public Popup {
 public:
  void Show(const std::string& name, const std::vector<CurrentFindPart>& CurrentFindPartList);
  void OnButtonStoreClicked();

  Ref<LocationPart> partTemplate;
  Ref<Image> IconSetParts;
  Ref<Translation> DescriptionLoc;
  Ref<Button> ButtonStore;
  Ref<Object> content;

  FIELDS(partTemplate, IconSetParts, DescriptionLoc, ButtonStore, content)
  OPERATIONS(OnButtonStoreClicked)

 private:
  std::string uniqueName;
};

// Offers the pack that holds the whole set.
class TipsPartsStorePopup : public Popup {
 public:
  void Show(const std::string& uniqueName);
  void OnClickToShop();

  Ref<Item> itemTemplate;
  Ref<Image> IconSetParts;
  Ref<Translation> HeaderText, Description;
  Ref<Label> ButtonBuyText;
  Ref<Object> content;

  FIELDS(itemTemplate, IconSetParts, HeaderText, Description, ButtonBuyText, content)
  OPERATIONS(OnClickToShop)

 private:
  Pack pack_ = Pack::_unknown;
};
