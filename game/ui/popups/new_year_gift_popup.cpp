#include "game/ui/popups/new_year_gift_popup.h"

#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "game/inventory/items/item_name.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

REGISTER(NewYearGiftPopup)

namespace {

constexpr int beginEventMonth = 12, beginEventDay = 15;
constexpr int endEventMonth = 1, endEventDay = 7;
const StoreItem storeItems[] = {{ItemName::Furniture_ChristmasTree, 1}, {ItemName::Food_Chocolate, 10}};

bool isInSeason(const DateTime& day) {
  return (day.month() == beginEventMonth && day.day() >= beginEventDay) ||
         (day.month() == endEventMonth && day.day() <= endEventDay);
}

}  // namespace

bool NewYearGiftPopup::TryShow() {
  Active = Store::Instance && WasGiftGiven_21_22.get() == 0 && isInSeason(localNow());
  if (!Active) return false;
  WasGiftGiven_21_22.set(1);
  for (const StoreItem& line : storeItems) Store::Instance->mailBoxData->NewMailItem(line);
  open("UI/NewYear/NewYearGiftPopup");
  return true;
}

void NewYearGiftPopup::onStart() {
  Popup::onStart();
  itemPrefab->SetDatasContainer(*itemsContainer_4, storeItems);
}
