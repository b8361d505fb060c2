#include "game/global_map/classic/threats.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/game_clock.h"
#include "game/global_map/classic/passing_place.h"

namespace Classic {
namespace {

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
  if (Raiders::secondsLeft().value_or(1) <= 0) {
    logInfo("рейдеры атакуют");
    Raiders::kStatus.set(Raiders::kDone);
    kTheftIsOwed.set(true);
  }
  if (Raiders::kStatus.get() != Raiders::kComing) kRaidersSetOff.remove();
}

void forgetThreat() {
  kWarning.remove();
  kHourOfTheft.remove();
}

void settleThief() {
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
  if (kStatus.get() != kCheated) return;
  logInfo("Запускаем рейдеров на карте");
  kStatus.set(kComing);
  kRaidersSetOff.set(secondsAgo);
}

std::optional<int> Raiders::secondsLeft() {
  if (kStatus.get() != kComing) return std::nullopt;
  return kSecondsOfWay - kRaidersSetOff.secondsSinceOrBegin();
}

bool Raiders::callOff(int price) {
  settleRaiders();
  if (!secondsLeft() || !payGold(price)) return false;
  logInfo("Отменили рейдеров");
  kStatus.set(kDone);
  kRaidersSetOff.remove();
  return true;
}

void Horde::takeUp() {
  if (kHordeSetOff.secondsSinceOrBegin() >= kSecondsOfWay) {
    logInfo("Зомби напали пока вас не было");
    kHordeHasPassed.set(true);
    kHordeSetOff.set();
  }
  kHordeArrival.set(-*secondsLeft());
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

void Horde::leave(bool hasKilled) {
  kHordeHasArrived.set(false);
  if (hasKilled) kHordeHasPassed.set(true);
  kHordeSetOff.set();
  takeUp();
}

void Theft::threaten() {
  settleThief();
  kWarning.set();
  kHourOfTheft.set(dice().whole(1, kSecondsInDay / kSecondsInHour));
  logInfo(" randomeAttackHouse {}", kHourOfTheft.get());
}

std::optional<int> Theft::secondsLeft() {
  if (!kHourOfTheft.exists()) return std::nullopt;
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
