/*
 * Draws spins by weight, pays them into the purse, and keeps the waiting times and spin points in
 * stored values. The three ways to spin differ in what they ask for first and meet in spin(),
 * which pays the prize, checks for a jackpot, earns a point and asks for a save. The symbols on
 * the reels live in the SlotMachine object, while times and points are stored by reel or reward
 * number.
 */
#include "game/npcs/slot_machine/slot_machine.h"

#include "game/core/draw_by_weight.h"
#include "game/core/game_clock.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"

namespace Corvane::Inventory {

namespace {

constexpr ItemName kGold = ItemName::Resources_Gold, kCredit = ItemName::Resources_Credit,
                   kCap = ItemName::Resources_Cap;
constexpr ItemName kBadge = ItemName::Trash_PoliceBadge, kCup = ItemName::Resources_GoldCup;

// Each row is a reel, each entry an item, its number and its weight. The weights of every reel add
// up to 86, so a weight of 0.5 comes in about 0.6 % of the draws. Symbol 1 is kAtRest and must
// remain money: a badge or cup there would count towards a jackpot without a spin.
constexpr RewardSlot rewards[SlotMachine::kReels][SlotMachine::kSymbols] = {{{kGold, 1, 15},
                                                                             {kCredit, 15, 14},
                                                                             {kCap, 5, 14},
                                                                             {kBadge, 1, 0.5f},
                                                                             {kGold, 2, 14},
                                                                             {kCap, 5, 14},
                                                                             {kGold, 3, 14},
                                                                             {kCup, 1, 0.5f}},
                                                                            {{kGold, 1, 14},
                                                                             {kCredit, 5, 14},
                                                                             {kCap, 10, 14},
                                                                             {kCup, 1, 0.5f},
                                                                             {kGold, 2, 15},
                                                                             {kCap, 2, 14},
                                                                             {kGold, 3, 14},
                                                                             {kBadge, 1, 0.5f}},
                                                                            {{kGold, 1, 14},
                                                                             {kCredit, 10, 14},
                                                                             {kCap, 5, 14},
                                                                             {kBadge, 1, 0.5f},
                                                                             {kGold, 2, 14},
                                                                             {kCap, 3, 15},
                                                                             {kGold, 3, 14},
                                                                             {kCup, 1, 0.5f}}};

constexpr int FREE_SPIN_DELAY = 30 * kSecondsInMinute, ADS_DELAY = 20 * kSecondsInMinute;
// What is stored is the moment when the wait ends, not when it began, separately for each reel.
constexpr StoredValues<int> kFreeSpinTime{"FreeSpinTime_"};
constexpr StoredValues<int> kAdvertTime{"AdsDelayTime_"};

constexpr StoredValue<int> kSpinCounter{"SpinCounter"};
constexpr StoredValues<int> PointRewarded{"PointRewarded_"};
constexpr int kNotReached = 0, kWaiting = 1, kTaken = 2;

// A clock that was set back makes nobody wait longer than the whole delay.
int secondsUntil(const StoredValues<int>& times, int reel, int delay) {
  const std::string name = std::to_string(reel);
  // With a delay of 1800 seconds, an end that lies 5000 seconds ahead is rewritten to 1800 from
  // now. So a mere question about the time can change the stored value.
  if (secondsBetween(currentDate(), times.get(name)) > delay) times.set(name, currentDate() + delay);
  // An end in the past gives 0, which callers read as due.
  return std::max(secondsBetween(currentDate(), times.get(name)), 0);
}

}  // namespace

std::optional<TypeShopCurrency> RewardSlot::money() const {
  return Purse::moneyIn(item);
}

const RewardSlot& SlotMachine::CurrentSlot(int symbol, int reel) {
  // The table is indexed by reel first, the other way round than the parameters, and neither index
  // is checked.
  return rewards[reel][symbol];
}

std::optional<SlotMachine::Spin> SlotMachine::spinForGold(int reel) {
  // The check comes before the payment, so an empty result means that no gold was taken.
  if (Purse::amountOf(TypeShopCurrency::Gold) < SPIN_PRICE) return std::nullopt;
  Purse::pay(TypeShopCurrency::Gold, SPIN_PRICE);
  return spin(reel);
}

std::optional<SlotMachine::Spin> SlotMachine::spinForFree(int reel) {
  if (secondsUntilFreeSpin(reel) > 0) return std::nullopt;
  // The next wait is counted from this spin, not from when the free spin fell due, so unused ones
  // don't pile up.
  kFreeSpinTime.set(std::to_string(reel), currentDate() + FREE_SPIN_DELAY);
  return spin(reel);
}

SlotMachine::Spin SlotMachine::spin(int reel) {
  const int symbol = drawByWeight(rewards[reel], [](const RewardSlot& slot) { return slot.chance; });
  // Must be stored before CheckJackpot, which reads all three reels from symbols_.
  symbols_.at(static_cast<std::size_t>(reel)) = symbol;

  const RewardSlot& prize = CurrentSlot(symbol, reel);
  if (const auto money = prize.money()) Purse::receive(*money, prize.number);
  const int jackpot = CheckJackpot();
  // The prize and the returned symbol are already fixed, so the window can still show the winning
  // picture while the machine is back at rest.
  if (jackpot) symbols_.fill(kAtRest);  // three of a kind pay once
  Purse::receive(TypeShopCurrency::Gold, jackpot);
  SpinPoints::earn();
  SavedGame::askForSave();
  return {symbol, jackpot};
}

// Compares items and not symbol numbers, because their places differ: the cup is symbol 7 on reels
// 0 and 2, but 3 on reel 1.
int SlotMachine::CheckJackpot() const {
  const auto allShow = [this](ItemName item) {
    return CurrentSlot(symbolOn(0), 0).item == item && CurrentSlot(symbolOn(1), 1).item == item &&
           CurrentSlot(symbolOn(2), 2).item == item;
  };
  return allShow(kCup) ? JACKPOT_2 : allShow(kBadge) ? JACKPOT_1 : 0;
}

int SlotMachine::secondsUntilFreeSpin(int reel) {
  return secondsUntil(kFreeSpinTime, reel, FREE_SPIN_DELAY);
}

int SlotMachine::secondsUntilAdvert(int reel) {
  return secondsUntil(kAdvertTime, reel, ADS_DELAY);
}

void SlotMachine::lockAdvert(int reel) {
  kAdvertTime.set(std::to_string(reel), currentDate() + ADS_DELAY);
  SavedGame::askForSave();
}

int SpinPoints::count() {
  // Keeps a stored value outside the range within 0 to 50.
  return std::clamp(kSpinCounter.get(), 0, points.back());
}

void SpinPoints::earn() {
  // At 50 the count stands still, and further spins add nothing until all three rewards are taken.
  kSpinCounter.set(std::min(count() + 1, points.back()));
  for (int reward = 0; reward < std::ssize(points); ++reward) {
    if (canTake(reward)) PointRewarded.set(std::to_string(reward), kWaiting);
  }
}

bool SpinPoints::isTaken(int reward) {
  return PointRewarded.get(std::to_string(reward)) == kTaken;
}

bool SpinPoints::canTake(int reward) {
  // Asks for the points and kTaken alone; whether kWaiting was stored makes no difference.
  return count() >= points.at(static_cast<std::size_t>(reward)) && !isTaken(reward);
}

bool SpinPoints::take(int reward) {
  if (!canTake(reward)) return false;
  // Marked before the gold is paid, so a second call for the same reward is refused by canTake.
  PointRewarded.set(std::to_string(reward), kTaken);
  Purse::receive(TypeShopCurrency::Gold, gold_rewards.at(static_cast<std::size_t>(reward)));

  // The marks must be cleared together with the count, or the next round could never pay. The
  // third reward needs 50 points, so a round ends at the full count.
  if (isTaken(0) && isTaken(1) && isTaken(2)) {
    kSpinCounter.set(0);
    for (int each = 0; each < std::ssize(points); ++each) PointRewarded.set(std::to_string(each), kNotReached);
  }
  return true;
}

}  // namespace Corvane::Inventory
