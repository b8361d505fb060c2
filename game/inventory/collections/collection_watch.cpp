/*
 * Finds changes by comparison instead of relying on the events of a collection. Once a frame each
 * watched collection is written down as a list of kinds and amounts and compared with the list of
 * the last look. However many changes lie between two looks, listeners are called once.
 */
#include "game/inventory/collections/collection_watch.h"

#include <list>

#include "engine/core/run.h"
#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

namespace {

// The kind and amount in each slot, then the money.
using Contents = std::vector<std::pair<int64_t, double>>;

struct Watch {
  Ref<ItemCollectionBase> collection;
  Contents seen;
  Event<> changed;
};
// A list, because changesOf hands out references into its elements, which must stay valid while
// others are added.
PerRun<std::list<Watch>> watches;

void look(const ItemCollectionBase& collection, Contents& contents) {
  contents.clear();
  for (const auto& slot : collection.items()) {
    const InventoryItemBase* item = slot->item();
    contents.emplace_back(item ? int64_t{item->ID()} : -1, item ? item->currentStackSize : 0);
  }
  for (const CurrencyDecorator& money : collection.currenciesGroup.all()) contents.emplace_back(-1, money.amount);
}

void tellOfChanges() {
  // A watch without listeners is dropped here, so a caller must subscribe at once and not keep the
  // bare reference.
  watches.remove_if([](const Watch& watch) { return !watch.collection || watch.changed.empty(); });
  static Contents now;
  for (Watch& watch : watches) {
    if (!watch.collection) continue;
    look(*watch.collection, now);
    if (now == watch.seen) continue;
    // Stored before the call, so that what a listener changes counts as new next time.
    watch.seen = now;
    watch.changed();
  }
}

const FrameSystem watching(Turn::Animation, &tellOfChanges);

}  // namespace

Event<>& changesOf(ItemCollectionBase& collection) {
  for (Watch& watch : watches) {
    if (watch.collection == &collection) return watch.changed;
  }
  Watch& watch = watches.emplace_back(Watch{&collection});
  look(collection, watch.seen);
  return watch.changed;
}

}  // namespace Framework::Inventory
