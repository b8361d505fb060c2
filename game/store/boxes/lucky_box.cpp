/*
 * Keeps the box's progress in two stored values, the number of adverts and the time at which the
 * wait ends. Changes go through keep, which writes both and asks for a save. The last advert sets
 * no wait, as the box can be opened at once; opening starts again from 0.
 */
#include "game/store/boxes/lucky_box.h"

#include "game/core/event_manager.h"
#include "game/core/game_clock.h"
#include "game/core/saving/saved_game.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/store_events.h"
#include "game/store/store_saver.h"

namespace LuckyBox {
namespace {

constexpr int waitingShortTime = kSecondsInMinute, waitingLongTime = kSecondsInDay;

void keep(int adverts, int wait) {
  StoreSaver::LuckyBoxAds.set(adverts);
  StoreSaver::LuckyBoxTimer.set(wait > 0 ? currentDate() + wait : 0);
  SavedGame::askForSave();
}

}  // namespace

int advertsWatched() {
  // isComplete tests for equality, so a stored number above the limit has to be brought down to it
  // here.
  return std::clamp(StoreSaver::LuckyBoxAds.get(), 0, kAdvertsNeeded);
}

bool isComplete() {
  return advertsWatched() == kAdvertsNeeded;
}

int secondsToWait() {
  // An end that lies farther away than the whole wait was written by a clock that has been set back since.
  const int longest = advertsWatched() == 0 ? waitingLongTime : waitingShortTime;
  const int left = secondsBetween(currentDate(), StoreSaver::LuckyBoxTimer.get());
  // With two adverts watched and an end 5000 seconds away, the end moves to 60 seconds from now
  // and 60 is returned.
  if (left > longest) keep(advertsWatched(), longest);
  return std::clamp(left, 0, longest);
}

bool takesAdvert() {
  return !isComplete() && secondsToWait() == 0;
}

void countAdvert() {
  const int adverts = std::min(advertsWatched() + 1, kAdvertsNeeded);
  keep(adverts, adverts < kAdvertsNeeded ? waitingShortTime : 0);
}

std::vector<StoreItem> open(const std::string& idShort) {
  if (!isComplete()) return {};
  const std::vector<StoreItem> won = LootBoxes::unpack(idShort);
  if (won.empty()) return {};
  keep(0, waitingLongTime);
  EventManager::TriggerEvent(StoreEvents::kAdvertsChanged + idShort);
  return won;
}

}  // namespace LuckyBox
