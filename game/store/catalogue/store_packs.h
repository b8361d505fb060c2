#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/catalogue/store_packs_config.h"

// The catalogue: what every pack holds, and what it costs as the player sees it. It is read from `content/store/`.
class StorePacks : public Component {
 public:
  static inline PerRun<Ref<StorePacks>> Instance;

  static const PackData& contents(const std::string& idShort) { return Instance->packs.at(idShort); }
  static const PackConfig& config(Pack pack) { return Instance->storePacksConfig->Get(pack); }
  static const PackConfig& config(std::string_view idLong);
  // As it is shown: the store's words for a price in money, the number alone for one in gold.
  static std::string priceText(const PackConfig& config);

  // The short ids of all sizes, the smallest first.
  const std::vector<std::string>& family(PackForm form) const;
  PackForm formOf(const std::string& idShort) const;

  void onCreate() override;

  Dictionary<std::string, PackData> packs;  // by short id
  // By long id; packs that cost gold have none. The purchaser writes the store's own over them.
  Dictionary<std::string, std::string> prices;
  Dictionary<std::string, float> prices_numbers;
  std::vector<StoreItem> pack0;  // what can stand on the wheel

  Ref<StorePacksConfig> storePacksConfig;
  std::vector<std::string> offerIcons;  // an offer's card shows any of them
  std::vector<std::string> first_aid_packs, second_chance_packs, weapon_repair_packs, armor_repair_packs;

  FIELDS(storePacksConfig, offerIcons, first_aid_packs, second_chance_packs, weapon_repair_packs, armor_repair_packs)

 private:
  void complete(PackData& data) const;
  void FillPrices();
};
