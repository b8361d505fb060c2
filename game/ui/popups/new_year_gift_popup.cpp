/*
 * Mails the gifts once and then shows them. give() reads the list from the popup's template
 * without opening it, and onStart builds its cells from the same field of the copy, so there is
 * one list to edit for both.
 */
#include "game/ui/popups/new_year_gift_popup.h"

#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "game/store/catalogue/pack_data.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

REGISTER(NewYearGiftPopup)

namespace {

constexpr const char* kPopup = "UI/NewYear/NewYearGiftPopup";
constexpr int beginEventMonth = 12, beginEventDay = 15;
constexpr int endEventMonth = 1, endEventDay = 7;

bool isInSeason(const DateTime& day) {
  // The season crosses the end of the year, so each month has its own test; both end days count.
  return (day.month() == beginEventMonth && day.day() >= beginEventDay) ||
         (day.month() == endEventMonth && day.day() <= endEventDay);
}

std::vector<StoreItem> linesOf(const NewYearGiftPopup& popup) {
  std::vector<StoreItem> lines;
  for (const auto& [item, number] : popup.gifts) lines.push_back({item, number});
  return lines;
}

}  // namespace

bool NewYearGiftPopup::give() {
  if (!Store::Instance || WasGiftGiven_21_22.get() != 0 || !isInSeason(localNow())) return false;
  // Marked before the mail goes out, so a further call finds the gift given.
  WasGiftGiven_21_22.set(1);
  for (const StoreItem& line : linesOf(*loadTemplate(kPopup)->find<NewYearGiftPopup>()))
    Store::Instance->mailBoxData->NewMailItem(line);
  return true;
}

bool NewYearGiftPopup::TryShow() {
  Active = give() && open(kPopup);
  return Active;
}

void NewYearGiftPopup::onStart() {
  Popup::onStart();
  itemPrefab->SetDatasContainer(*itemsContainer_4, linesOf(*this));
}
