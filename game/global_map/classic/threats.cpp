/*
 * Keeps three dangers for the home as stored time stamps that are compared with the clock, so
 * nothing has to tick while the map is shut. Raiders and the thief are settled late: settleThreats
 * or an attempt to pay notices that their time is up and raises one shared flag, which
 * Theft::takeOwed collects. The horde has flags of its own, and takeUp derives its arrival from
 * the moment it set off, so holdOff and leave both end with that call.
 */
#include "game/global_map/classic/threats.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/game_clock.h"
#include "game/events/radio/raider_status.h"
#include "game/global_map/classic/passing_place.h"

namespace Classic {
namespace {

using RadioRaiders::Standing;

const Stamp kRaidersSetOff{"RaideriesIsComming"};
const Stamp kHordeSetOff{"ZombiesIsComming"};
const Stamp kHordeArrival{"ZombiesIsCommingPlusTwentyFourHours"};
const Stamp kWarning{"ShowPopupAttackTime"};

constexpr StoredValue<bool> kHordeHasArrived{"isZombieWaveComeIn"};
constexpr StoredValue<bool> kHordeHasPassed{"isZombieWavePassed"};
constexpr StoredValue<int> kHourOfTheft{"randomeAttackHouse"};
constexpr StoredValue<bool> kTheftIsOwed{"TheftOwedAtHome"};

void settleRaiders() {
  const PassingPlace& camp = PassingPlace::named(kRaiderCamp);
  camp.endIfDue();
  if (!camp.isOnTheMap()) Raiders::breakCamp(0);
  // Without raiders on their way the answer counts as 1, so only a way that has run out means a
  // raid. The status then leaves Cheated, and the same raiders can't rob twice.
  if (Raiders::secondsLeft().value_or(1) <= 0) {
    logInfo("рейдеры атакуют");
    RadioRaiders::kStatus.set(Standing::Settled);
    kTheftIsOwed.set(true);
  }
  if (RadioRaiders::kStatus.get() != Standing::Cheated) kRaidersSetOff.remove();
}

void forgetThreat() {
  kWarning.remove();
  kHourOfTheft.remove();
}

void settleThief() {
  // An hour of 3 falls due once 10800 seconds have gone by since the warning.
  if (!kHourOfTheft.exists() || kWarning.secondsSinceOrBegin() / kSecondsInHour < kHourOfTheft.get()) return;
  logInfo("Обокрали игрока");
  forgetThreat();
  kTheftIsOwed.set(true);
}

}  // namespace

void settleThreats() {
  settleRaiders();
  settleThief();
}

void Raiders::breakCamp(int secondsAgo) {
  // Only an agreed raid passes, so the repeated calls from settleRaiders don't start the way anew.
  if (RadioRaiders::kStatus.get() != Standing::RaidAgreed) return;
  logInfo("Запускаем рейдеров на карте");
  RadioRaiders::kStatus.set(Standing::Cheated);
  kRaidersSetOff.set(secondsAgo);
}

std::optional<int> Raiders::secondsLeft() {
  if (RadioRaiders::kStatus.get() != Standing::Cheated) return std::nullopt;
  return kSecondsOfWay - kRaidersSetOff.secondsSinceOrBegin();
}

bool Raiders::callOff(int price) {
  // Raiders who are already due rob first and can't be paid off any more.
  settleRaiders();
  if (!secondsLeft() || !payGold(price)) return false;
  logInfo("Отменили рейдеров");
  RadioRaiders::kStatus.set(Standing::Settled);
  kRaidersSetOff.remove();
  return true;
}

void Horde::takeUp() {
  if (kHordeSetOff.secondsSinceOrBegin() >= kSecondsOfWay) {
    logInfo("Зомби напали пока вас не было");
    kHordeHasPassed.set(true);
    kHordeSetOff.set();
  }
  // The arrival lies ahead, so its age is negative: after 20 hours it is -14400, and it reaches 0
  // when the way ends.
  if (const auto left = secondsLeft()) kHordeArrival.set(-*left);
}

std::optional<int> Horde::secondsLeft() {
  const auto gone = kHordeSetOff.secondsSince();
  return gone ? std::optional(kSecondsOfWay - *gone) : std::nullopt;
}

void Horde::arrive() {
  logInfo("Зомби атакуют");
  kHordeHasArrived.set(true);
  kHordeSetOff.remove();
  kHordeArrival.remove();
}

bool Horde::isAtHome() {
  return kHordeHasArrived.get() || kHordeArrival.secondsSince().value_or(-1) >= 0;
}

void Horde::holdOff() {
  if (!isAtHome() && secondsLeft().value_or(kSecondsOfWay) >= kSecondsInHour) return;
  kHordeHasArrived.set(false);
  // Stamped as 23 hours gone, which leaves 3600 seconds.
  kHordeSetOff.set(kSecondsOfWay - kSecondsInHour);
  takeUp();
}

void Horde::leave(bool hasKilled) {
  kHordeHasArrived.set(false);
  if (hasKilled) kHordeHasPassed.set(true);
  kHordeSetOff.set();
  takeUp();
}

void Theft::threaten() {
  // A theft that is due must be settled before the new warning overwrites its stamp.
  settleThief();
  kWarning.set();
  kHourOfTheft.set(dice().whole(1, kSecondsInDay / kSecondsInHour));
  logInfo(" randomeAttackHouse {}", kHourOfTheft.get());
}

std::optional<int> Theft::secondsLeft() {
  if (!kHourOfTheft.exists()) return std::nullopt;
  // Counts to the end of the day and not to the drawn hour: 5 hours after the warning it answers
  // 68400.
  return kSecondsInDay - kWarning.secondsSinceOrBegin();
}

bool Theft::payOff(int price) {
  settleThief();
  if (!secondsLeft() || !payGold(price)) return false;
  logInfo("Сбросили рейд");
  forgetThreat();
  return true;
}

bool Theft::takeOwed() {
  settleThreats();
  const bool isOwed = kTheftIsOwed.get();
  kTheftIsOwed.remove();
  return isOwed;
}

}  // namespace Classic
