/*
 * Builds the catalogue once from the content tables and answers questions about packs, prices and
 * sizes. onCreate loads the tables, lets complete fill the gaps of each pack, and then makes the
 * price texts from the price list. The static lookups go through Instance, so they need onCreate
 * to have run.
 */
#include "game/store/catalogue/store_packs.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/text/format.h"
#include "game/core/enum_util.h"

REGISTER(StorePacks)

namespace {

const ContentTable<Dictionary<std::string, PackData>> packTable("store/packs");
const ContentTable<std::vector<StoreItem>> wheelTable("store/wheel");

}  // namespace

void StorePacks::onCreate() {
  // A second catalogue leaves the first one, and any prices written into it since, untouched.
  if (Instance) return;
  Instance = this;
  pack0 = wheelTable();
  packs = packTable();
  for (auto& [id, data] : packs) complete(data);
  FillPrices();
}

void StorePacks::complete(PackData& data) const {
  // Only what is empty is taken over, so a pack can change the icon and still share the lines.
  if (const PackData* original = packs.find(data.copyOf)) {
    if (data.pack.empty()) data.pack = original->pack;
    for (const auto text : {&PackData::icon, &PackData::namePack, &PackData::description}) {
      if ((data.*text).empty()) data.*text = original->*text;
    }
  }
  // Every item's name is that of an icon, too.
  if (data.icon.empty() && !data.pack.empty()) data.icon = textOf(data.pack.front().item);
}

void StorePacks::FillPrices() {
  for (const PackConfig& config : storePacksConfig->packs) {
    if (config.isPriceGold) continue;
    prices.add(config.idLong, formatText("{0:0.00} {1}", config.priceUSD, " $"));
    prices_numbers.add(config.idLong, config.priceUSD);
  }
}

const PackConfig& StorePacks::config(std::string_view idLong) {
  return config(EnumUtil::ToPack(idLong));
}

std::string StorePacks::priceText(const PackConfig& config) {
  return config.isPriceGold ? toText(contents(config.idShort).gold) : Instance->prices.at(config.idLong);
}

const std::vector<std::string>& StorePacks::family(PackForm form) const {
  static const std::vector<std::string> kNone;
  switch (form) {
    case PackForm::first_aid:
      return first_aid_packs;
    case PackForm::second_chance:
      return second_chance_packs;
    case PackForm::weapon_repair:
      return weapon_repair_packs;
    case PackForm::armor_repair:
      return armor_repair_packs;
    default:
      return kNone;
  }
}

// The family of `normal` is empty and cannot match in the loop; an id that is in no list ends up
// there.
PackForm StorePacks::formOf(const std::string& idShort) const {
  for (const PackForm form : membersOf<PackForm>()) {
    if (std::ranges::count(family(form), idShort) > 0) return form;
  }
  return PackForm::normal;
}
