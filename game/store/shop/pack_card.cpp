/*
 * Fills a shop card from the catalogue's data and makes bought goods fly from it. FillInfo() sets
 * the texts, the icon, the price and the cells, then has the card listen for the delivery of its
 * pack, or of each size if it stands for a family. All listening goes through listen(), which
 * remembers the event names so that onDisable() can end it. A derived card that overrides
 * FillInfo() calls this one first and may add events of its own through listen().
 */
#include "game/store/shop/pack_card.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/shop/price_tag.h"
#include "game/store/store.h"
#include "game/store/store_events.h"

REGISTER(PackCard)

namespace {

constexpr float kRoomBetweenFlyingIcons = 70;

// The item is looked at before the currency, so gold and reanimators have their own events however
// the pack was paid for. The pack's short id is added to the name by the caller.
const char* eventOfDelivery(const StoreItem& line, const PackConfig& config) {
  if (line.item == ItemName::Resources_Gold) return StoreEvents::kGoldBought;
  if (line.item == ItemName::Heal_Reanimator) return StoreEvents::kReanimatorsBought;
  return config.isPriceGold ? StoreEvents::kFuelBought : StoreEvents::kItemsBought;
}

}  // namespace

void PackCard::show(const std::string& idShort) {
  object().setName(idShort);
  object().setActive(true);
}

bool PackCard::isOfUse(const std::string& idShort) const {
  // Goods for gold stay of use where the store can't take money.
  return Store::sells() || !StorePacks::config(longIdOf(idShort)).costsMoney();
}

const PackData& PackCard::data() const {
  return StorePacks::contents(packID());
}

const PackConfig& PackCard::config() const {
  return StorePacks::config(longIdOf(packID()));
}

void PackCard::FillInfo() {
  const PackData& shown = data();
  showTerm(packName, shown.namePack);
  // A description that only repeats the name is not shown.
  if (shown.description != shown.namePack) showTerm(packDescription, shown.description);
  if (packIcon) packIcon->setSprite(shown.icon);
  // A pack without a number of its own borrows that of its only line: one line of 5 shows "X5".
  // With several lines there is no single number to borrow, and a number of 1 or less shows
  // nothing.
  const int number = shown.number > 0 || shown.pack.size() != 1 ? shown.number : shown.pack.front().number;
  showText(amount, number > 1 ? "X" + toText(number) : "");
  if (price) price->show(config());
  if (itemContainer) fillCells();

  // The card of a family stands for all its sizes.
  const StorePacks& catalogue = *StorePacks::Instance;
  const std::vector<std::string>& family = catalogue.family(catalogue.formOf(packID()));
  if (family.empty()) flyWhenBought(packID());
  for (const std::string& size : family) flyWhenBought(size);
}

// Where the lines are too many, the last cell tells how many more there are.
void PackCard::fillCells() {
  const std::span<const StoreItem> lines = data().pack;
  const auto cells = static_cast<std::size_t>(slotsLength);
  // One cell is given up for the remainder: with 6 cells and 9 lines, 5 lines are shown and the
  // last cell says "+ 4".
  const std::size_t shown = lines.size() > cells ? cells - 1 : lines.size();
  // Cells from an earlier filling would otherwise stay beside the new ones.
  clearChildren(*itemContainer);
  cellTemplate->SetDatasContainer(*itemContainer, lines.first(shown));
  if (shown < lines.size())
    instantiate(*cellTemplate, itemContainer).restNumber->setText("+ " + toText(lines.size() - shown));
}

void PackCard::flyWhenBought(const std::string& idShort) {
  const std::vector<StoreItem>& lines = StorePacks::contents(idShort).pack;
  const PackConfig& sold = StorePacks::config(longIdOf(idShort));
  // The icons are spread evenly about the card's middle: three lines start at -70, 0 and 70.
  float aside = -kRoomBetweenFlyingIcons * static_cast<float>(lines.size() - 1) / 2;
  for (const StoreItem& line : lines) {
    // The line is held by reference into the catalogue, so its pack has to outlive the listening.
    // The offset is copied, because it changes with each line.
    listen(eventOfDelivery(line, sold) + idShort, [this, &line, aside] {
      Store::Instance->fly(line, object().position() + Vector3{aside * Canvas::around(object())->scale(), 0, 0});
    });
    aside += kRoomBetweenFlyingIcons;
  }
}

void PackCard::listen(const std::string& eventName, std::function<void()> handler) {
  EventManager::StartListening(eventName, this, std::move(handler));
  heard_.push_back(eventName);
}

void PackCard::onDisable() {
  // The list is emptied as it is taken, so a card that is filled again starts with a fresh one.
  for (const std::string& eventName : std::exchange(heard_, {})) EventManager::StopListening(eventName, this);
}

void PackCard::noteViewed() const {
  Store::Instance->viewed_pack = packID();
}
