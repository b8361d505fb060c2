/*
 * Tells where the parts of a machine can be found and offers the pack of its set. The controller
 * opens either popup by a name, which TipsPartsConfig::set turns into a set; source() turns each
 * part into a description, a workbench or a list of places, and LocationPart shows the matching
 * panel. Both popups read the configuration through the controller's Instance, so that must exist
 * before they are filled.
 */
#include "game/ui/popups/tips_parts.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/string_extension.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/payment/purchaser.h"
#include "game/store/store.h"

REGISTER(TipsPartsConfig)
REGISTER(TipsPartsController)
REGISTER(LocationPart)
REGISTER(TipsPartsPopup)
REGISTER(TipsPartsStorePopup)

namespace {

constexpr const char* kPlacesOfTheMap = "map/locations";
constexpr std::size_t kMostPlaces = 4;

const InventoryItemBase* itemOf(int64_t id) {
  return ItemManager::database()->item(id);
}

bool isMade(uint32_t itemID) {
  for (const auto* category : ItemManager::database()->craftingCategories) {
    if (!category) continue;
    for (const auto* recipe : category->blueprints) {
      // Only the first result of a recipe counts; an item that is a later result is not found
      // through it.
      if (!recipe->resultItems.empty() && recipe->resultItems.front().item->ID() == itemID) return true;
    }
  }
  return false;
}

template <class Entry>
const Entry* entryOf(const std::vector<Entry>& entries, std::string Entry::*key, std::string_view wanted) {
  const auto found = std::ranges::find(entries, wanted, key);
  return found == entries.end() ? nullptr : &*found;
}

const TipsPartsConfig& config() {
  return *TipsPartsController::Instance->config;
}

}  // namespace

const TipsSetParts* TipsPartsConfig::set(std::string_view uniqueName) const {
  if (const TipsSetParts* own = entryOf(setPartsList, &TipsSetParts::uniqueName, uniqueName)) return own;
  // The steps of one machine share its set, unless a step has its own: "ATV Upgrade 2" is a step of "ATV".
  const std::size_t blank = uniqueName.rfind(' ');
  // Drops the last word and tries again: "ATV Upgrade 2", "ATV Upgrade", "ATV". With no blank left
  // there is no set.
  return blank == std::string_view::npos ? nullptr : set(uniqueName.substr(0, blank));
}

TipsFindParts TipsPartsConfig::source(uint32_t itemID) const {
  TipsFindParts found{.ItemID = "Item_" + toText(itemID)};
  // An item with its own entry gets that entry as it is, without a look at the map. Item 57 is
  // sought as "Item_57".
  if (const TipsFindParts* own = entryOf(LocationOfItemsList, &TipsFindParts::ItemID, found.ItemID)) return *own;

  for (auto* place : loadAssets<GlobalMap::BaseMapLocationConfiguration>(kPlacesOfTheMap)) {
    const bool hasIt = std::ranges::count(place->_iconsItems, static_cast<ItemName>(itemID)) > 0;
    // Places past the fourth are left out, in the order in which the assets come.
    if (hasIt && found.LocationsList.size() < kMostPlaces) found.LocationsList.emplace_back(place);
  }
  // The term is set only when no place has the item, because LocationPart shows a term in
  // preference to places.
  if (found.LocationsList.empty())
    found.DescriptionTerm = isMade(itemID) ? "TipsPartsFind/Made" : "TipsPartsFind/Search";
  return found;
}

void TipsPartsController::onCreate() {
  // The first controller stays; a later one destroys itself and leaves Instance alone.
  if (Instance) return destroy(this);
  Instance = this;
}

bool TipsPartsController::CheckExistsTips(const std::string& uniqueName) const {
  return config->set(uniqueName);
}

void TipsPartsController::ShowTipsPopup(const std::string& uniqueName,
                                        const std::vector<CurrentFindPart>& CurrentFindPartList) {
  Popup::open("UI/TipsFindParts/TipsPartsPopup")->find<TipsPartsPopup>()->Show(uniqueName, CurrentFindPartList);
}

void TipsPartsController::ShowTipsStorePopup(const std::string& uniqueName) {
  Popup::open("UI/TipsFindParts/TipsPartsStorePopup")->find<TipsPartsStorePopup>()->Show(uniqueName);
}

void LocationPart::show(const CurrentFindPart& part, const TipsPartsConfig& tips) {
  const std::string held = toText(part.maxStackSize);
  // maxStackSize serves here as the number held: 3 of 5 gives a coloured "3" before "/5", while 5
  // of 5 stays plain. The comparison goes by value even where one side is signed and the other is
  // not.
  const bool isEnough = std::cmp_greater_equal(part.maxStackSize, part.amount);
  IconPart->setSprite(part.icon);
  NumberPart->setText((isEnough ? held : StringExtension::Color(held, "#FC5554FF")) + "/" + toText(part.amount));
  if (const auto* item = itemOf(part.ID)) NamePart->setText(item->nameLocalize());

  const TipsFindParts source = tips.source(part.ID);
  if (!source.DescriptionTerm.empty()) {
    Description->setTerm(source.DescriptionTerm);
    return SubDescriptionBG->setActive(true);
  }
  // One panel is shown for each part: a description first, else a workbench, else the places.
  if (!source.WorkbenchID.empty()) return showWorkbench(source.WorkbenchID, tips);
  std::vector<std::string> names;
  for (const auto& place : source.LocationsList) names.push_back(localisation().textOrTerm(place->nameTerm()));
  places->setText(join(names, ", "));
  SubLocationBG->setActive(true);
}

void LocationPart::showWorkbench(const std::string& id, const TipsPartsConfig& tips) {
  const auto* told = entryOf(tips.WorkbenchDescriptionList, &WorkbenchDescription::WorkbenchID, id);
  // "Item_12" gives 12; what is no number after the replacement gives -1.
  const auto* bench = itemOf(fromText<int>(replaced(id, "Item_", "")).value_or(-1));
  // A description listed for the bench goes before its item name; with neither, the term stays as
  // it was.
  if (told || bench) DescriptionWorkbench->setTerm(told ? told->WorkbenchDescriptionKey : bench->nameKeyLocalize());
  IconWorkbench->setSprite(bench ? bench->icon() : "nothing");
  SubWorkbenchBG->setActive(true);
}

void TipsPartsPopup::Show(const std::string& name, const std::vector<CurrentFindPart>& CurrentFindPartList) {
  const TipsSetParts* set = config().set(name);
  // Set before the return below, so that without a set the button is not left open to taps.
  ButtonStore->setInteractive(set && Store::sells());
  if (!set) return;
  uniqueName = name;
  IconSetParts->setSprite(set->iconSetParts);
  DescriptionLoc->setTerm(set->descriptionKey);
  for (const CurrentFindPart& part : CurrentFindPartList) instantiate(*partTemplate, content).show(part, config());
}

void TipsPartsPopup::OnButtonStoreClicked() {
  TipsPartsController::Instance->ShowTipsStorePopup(uniqueName);
  ClosePopup();
}

void TipsPartsStorePopup::Show(const std::string& uniqueName) {
  const TipsSetParts* set = config().set(uniqueName);
  // Without a pack to sell, nothing is filled in and pack_ keeps its value.
  if (!set || set->pack == Pack::_unknown) return;
  pack_ = set->pack;
  const PackConfig& packConfig = StorePacks::config(pack_);
  const PackData& offer = StorePacks::contents(packConfig.idShort);
  IconSetParts->setSprite(set->iconSetParts);
  HeaderText->setTerm(offer.namePack);
  Description->setTerm(offer.description);
  ButtonBuyText->setText(StorePacks::priceText(packConfig));
  itemTemplate->SetDatasContainer(*content, offer.pack);
}

void TipsPartsStorePopup::OnClickToShop() {
  // isClosing() drops a further tap during the closing clip, which would otherwise start a second
  // purchase.
  if (pack_ == Pack::_unknown || isClosing()) return;
  Purchaser::Instance->BuyPack(pack_);
  ClosePopup();
}
