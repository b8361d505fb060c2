/*
 * Turns pack ids into one another and finds how a pack is sold. onLoaded derives the ids of each
 * record from its `pack`, and both searches rely on them.
 */
#include "game/store/catalogue/store_packs_config.h"

#include <algorithm>

#include "engine/core/log.h"

REGISTER(StorePacksConfig)

namespace {

constexpr std::string_view kSubscriptionIds = "subscription_";
constexpr std::size_t kLengthOfLot = 2;  // "_1"

const PackConfig defaultPack;

}  // namespace

// Exactly two characters are cut, so "pack_4_2" gives "pack_4". A lot must therefore stay a single
// digit, or longIdOf could not be undone.
std::string shortIdOf(std::string_view idLong) {
  const bool hasLot = !idLong.starts_with(kSubscriptionIds) && idLong.size() > kLengthOfLot;
  return std::string(hasLot ? idLong.substr(0, idLong.size() - kLengthOfLot) : idLong);
}

std::string longIdOf(std::string_view idShort, int lot) {
  return idShort.starts_with(kSubscriptionIds) ? std::string(idShort) : fmt::format("{}_{}", idShort, lot);
}

void StorePacksConfig::onLoaded() {
  for (PackConfig& config : packs) {
    config.idLong = textOf(config.pack);
    config.idShort = shortIdOf(config.idLong);
    if (config.idGP.empty()) config.idGP = config.idLong;
  }
}

const PackConfig& StorePacksConfig::Get(Pack pack) const {
  const auto found = std::ranges::find(packs, pack, &PackConfig::pack);
  if (found != packs.end()) return *found;
  logError("Not found pack {}", textOf(pack));
  return defaultPack;
}

const PackConfig* StorePacksConfig::find(std::string_view id) const {
  // Long ids are searched through the whole list first, so they win over an equal product id of
  // another pack. The result points into `packs`.
  auto found = std::ranges::find(packs, id, &PackConfig::idLong);
  if (found == packs.end()) found = std::ranges::find(packs, id, &PackConfig::idGP);
  return found == packs.end() ? nullptr : &*found;
}
