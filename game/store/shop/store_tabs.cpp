/*
 * Decides which shop tabs are there and builds the cards on their pages. showTabs asks each
 * category whether it is due, which depends on its season and on whether a shelf of its page has
 * goods, and then switches one page on. Enabling that page is what makes StorePacksLoader create
 * its cards.
 */
#include "game/store/shop/store_tabs.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"
#include "game/core/share_manager.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/shop/pack_card.h"
#include "game/store/store.h"

REGISTER(StoreShelf)
REGISTER(StoreCategory)
REGISTER(StoreSubcategoriesControll)
REGISTER(StorePacksLoader)

namespace {

bool isHalloween() {
  const DateTime now = localNow();
  // Both ends are exclusive: it runs from just after midnight on 13 October to the end of 13
  // November.
  return now > DateTime(now.year(), 10, 13) && now < DateTime(now.year(), 11, 14);
}

// By the server's date, in a game that has a server to ask.
bool isChristmas() {
  const auto* clock = ShareManager::Instance.get();
  int seconds = 0;
  // With no clock, or with a server address but no date from it, the answer is no. An empty
  // address lets CurrentDateGlobal decide.
  if (!clock || (!clock->TryGetServerDate(seconds) && !clock->GLOBAL_TIME_URL.empty())) return false;
  const DateTime now = DateTime::ofUnixSeconds(clock->CurrentDateGlobal());
  // The season crosses New Year, so its ends are joined by "or": 20 December passes the first
  // test, 10 January the second, 1 March neither.
  return now >= DateTime(now.year(), 12, 4) || now < DateTime(now.year(), 1, 15);
}

PackCard& templateOf(const PackLoadData& card) {
  return *loadAsset<PackCard>("UI/Store/" + textOf(card.type));
}

bool isOnShelf(const PackLoadData& card) {
  return templateOf(card).isOfUse(card.packID);
}

void readCard(ContentReader& reader, PackLoadData& card, const ContentValue& from) {
  // The type keeps its default, Pack_16x9_3.
  if (from.is(ContentValue::Kind::Text)) return reader.read(card.packID, from);
  reader.readFields(classOf<PackLoadData>(), &card, from);
}

const ContentForm<PackLoadData, &readCard> cardForm;

}  // namespace

void StoreCategory::onCreate() {
  object().find<Toggle>()->changed.add(this, &StoreCategory::SwitchCategory);
}

void StoreCategory::SwitchCategory(bool value) {
  // Only the tab that goes on closes the popups; the one that goes off just hides its page.
  if (value && Store::Instance) Store::Instance->CloseStorePopups();
  setShown(categoryList, value);
}

bool StoreCategory::isDue() const {
  if (season == TabSeason::Always) return true;
  const bool isOutOfSeason =
      (season == TabSeason::Halloween && !isHalloween()) || (season == TabSeason::Christmas && !isChristmas());
  // offerViewAllInStore lifts the season alone; the tab still needs goods below.
  if (isOutOfSeason && !OfferController::Instance->offerViewAllInStore) return false;
  // Inactive shelves are searched too, because showTabs has hidden the page just before asking.
  return std::ranges::any_of(categoryList->findAllBelow<StoreShelf>(Inactive::Include), &StoreShelf::hasGoods);
}

int StoreCategory::showTabs(const std::vector<Ref<Toggle>>& tabs, int wanted) {
  // All pages are hidden first, so that the chosen one is filled anew.
  for (Toggle* tab : tabs) {
    const StoreCategory& category = *tab->object().find<StoreCategory>();
    category.categoryList->setActive(false);
    tab->object().setActive(category.isDue());
  }
  const auto isShown = [](const Toggle* tab) { return tab->object().active(); };
  // A wanted place may be negative, past the end or hidden; the first shown tab is taken then.
  // With none shown the answer is -1 and no page is switched on.
  const bool isThere = wanted >= 0 && wanted < std::ssize(tabs) && isShown(tabs[static_cast<std::size_t>(wanted)]);
  const auto place = isThere ? tabs.begin() + wanted : std::ranges::find_if(tabs, isShown);
  if (place == tabs.end()) return -1;
  Toggle* const chosen = *place;

  // A group lets its toggle go off only when another one is on.
  chosen->setOnSilently(true);
  for (Toggle* tab : tabs) tab->setOnSilently(tab == chosen);
  // The toggles were set silently, so the page is switched on here and not through SwitchCategory.
  chosen->object().find<StoreCategory>()->categoryList->setActive(true);
  return static_cast<int>(place - tabs.begin());
}

bool StorePacksLoader::hasGoods() const {
  return std::ranges::any_of(loadDatas, &isOnShelf);
}

void StorePacksLoader::onEnable() {
  // The list is emptied before its cards are destroyed, so refilling starts from nothing and no
  // card shows twice.
  for (Object* card : std::exchange(packObjects, {})) destroyNow(card);
  for (const PackLoadData& data : loadDatas) {
    if (!isOnShelf(data)) continue;
    PackCard& card = instantiate(templateOf(data), packContainer);
    card.show(data.packID);
    packObjects.emplace_back(&card.object());
  }
}
