/*
 * Keeps the waits and the debt of the wheel in stored values, and chooses its sectors and where it
 * stops. owePrize has to come before pay, which does nothing without a debt. Two weights are in
 * use: fill draws the sectors by chanceBox, and ChooseWinItem picks one of them by chanceWin.
 */
#include "game/store/boxes/prize_wheel.h"

#include "game/core/draw_by_weight.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"

namespace PrizeWheel {
namespace {

constexpr int waitingTime = 10 * kSecondsInMinute;
constexpr int max_spin_number = 20;  // after the day's first
constexpr StoredValue<bool> kPrizeIsOwed{"SecretBoxPrizeOwed"};

constexpr std::pair<SecretItemGroup, int> kSectorsOfColour[] = {
    {SecretItemGroup::red, 1}, {SecretItemGroup::yellow, 1}, {SecretItemGroup::green, 2}, {SecretItemGroup::blue, 3}};

// An end that lies farther away than its term was written by a clock that has been set back since.
int secondsUntil(const StoredValue<int>& end, int term) {
  // With a term of 600 seconds, an end 4000 seconds away is moved to 300 seconds from now.
  if (secondsBetween(currentDate(), end.get()) > term) end.set(currentDate() + term / 2);
  return secondsBetween(currentDate(), end.get());
}

// The first spin begins a day.
void countSpin() {
  // The number goes back to 0 only when a spin is counted, not at the moment the day ends. Until
  // then secondsToWait still sees the old number, but an end that has passed no longer holds the
  // player back.
  if (secondsUntil(StoreSaver::SecretBoxRestart, kSecondsInDay) <= 0) {
    StoreSaver::SecretBoxSpinNumber.set(0);
    StoreSaver::SecretBoxRestart.set(currentDate() + kSecondsInDay);
  }
  // The number stops at 21, the first value that secondsToWait takes for a used-up day.
  StoreSaver::SecretBoxSpinNumber.set(std::min(StoreSaver::SecretBoxSpinNumber.get(), max_spin_number) + 1);
}

std::vector<StoreItem> ofColour(std::span<const StoreItem> lines, SecretItemGroup colour) {
  std::vector<StoreItem> found;
  std::ranges::copy_if(lines, std::back_inserter(found), [&](const StoreItem& line) { return line.group == colour; });
  return found;
}

}  // namespace

int secondsToWait() {
  const int cooldown = secondsUntil(StoreSaver::SecretBoxTimer, waitingTime);
  if (StoreSaver::SecretBoxSpinNumber.get() <= max_spin_number) return cooldown;
  // The later end decides: with 200 seconds of cooldown and 3600 left of the day, the wait is
  // 3600.
  return std::max(cooldown, secondsUntil(StoreSaver::SecretBoxRestart, kSecondsInDay));
}

void beginWait() {
  StoreSaver::SecretBoxTimer.set(currentDate() + waitingTime);
  SavedGame::askForSave();
}

bool isPrizeOwed() {
  return kPrizeIsOwed.get();
}

void owePrize() {
  kPrizeIsOwed.set(true);
  countSpin();
  SavedGame::askForSave();
}

void pay(const StoreItem& prize) {
  if (!isPrizeOwed()) return;
  // The debt is cleared before the prize is handed over, so a second call pays nothing.
  kPrizeIsOwed.remove();
  SavedGame::askForSave();
  // Everything but gold goes by mail; gold is added to the balance at once.
  if (prize.item != ItemName::Resources_Gold) return Store::Instance->mailBoxData->NewMailItem(prize);
  GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(prize.number));
  GameAnaliticsManager::count(GameAnaliticsManager::gold_earned, prize.number);
}

std::vector<StoreItem> fill(std::span<const StoreItem> basePack) {
  if (basePack.empty()) return {};
  // The first line gets a sector whatever its colour. With enough different items in each colour,
  // the wheel has 1 + 1 + 1 + 2 + 3 = 8 sectors.
  std::vector<StoreItem> sectors{basePack.front()};
  for (const auto& [colour, count] : kSectorsOfColour)
    std::ranges::copy(LootBoxes::draw(ofColour(basePack, colour), count), std::back_inserter(sectors));
  return sectors;
}

int ChooseWinItem(std::span<const StoreItem> wheelPack) {
  if (wheelPack.empty()) return -1;
  // A draw that finds nothing falls back to the first sector, so a filled wheel can always stop.
  return std::max(0, drawByWeight(wheelPack, [](const StoreItem& line) { return line.chanceWin; }));
}

std::vector<StoreItem> rareItems(std::span<const StoreItem> basePack, std::size_t count) {
  std::vector<StoreItem> rare = ofColour(basePack, SecretItemGroup::red);
  std::ranges::copy(ofColour(basePack, SecretItemGroup::yellow), std::back_inserter(rare));
  // Shuffling before the cut gives the yellow things a chance, which would otherwise stand behind
  // all the red ones.
  dice().shuffle(rare);
  rare.resize(std::min(count, rare.size()));
  return rare;
}

}  // namespace PrizeWheel
