#include "game/global_map/classic/classic_threats.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/utility_date_time.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/hud/map_widgets.h"

REGISTER(Approach)
REGISTER(RaidersComming)
REGISTER(ZombiesHordeComming)
REGISTER(ThreatOfAttack)

namespace {

constexpr float kThreatsRoomOfHome = 150;
constexpr int kRaidersSeconds = 3 * kSecondsInHour;
constexpr const char* kRaidersKey = "RaideriesIsComming";
constexpr const char* kHordeKey = "ZombiesIsComming";
constexpr const char* kHordeArrivalKey = "ZombiesIsCommingPlusTwentyFourHours";
constexpr const char* kWarningKey = "ShowPopupAttackTime";
constexpr StoredValue<int> kHourOfTheft{"randomeAttackHouse"};

void forgetTheft() {
  PlayerPrefsExtend::DeleteKey(kWarningKey);
  kHourOfTheft.remove();
}

}  // namespace

int Approach::follow(const char* key, int seconds, Vector3 from) {
  const int gone = Classic::secondsSince(key).value_or(-1);
  if (gone < 0) Classic::stampNow(key);
  from_ = from;
  seconds_ = seconds;
  due_ = currentDate() + seconds - std::max(gone, 0);
  image->setActive(true);
  return due_ - currentDate();
}

void Approach::stop() {
  image->setActive(false);
}

void Approach::onFrame() {
  if (!image->active()) return;
  const int left = due_ - currentDate();
  if (left <= 0) return arrive();
  const float partLeft = static_cast<float>(left) / static_cast<float>(seconds_);
  image->setLocalPosition(lerp(from_.normalised() * kThreatsRoomOfHome, from_, partLeft));
  CountTimerObject->setText(hoursText(left));
}

void RaidersComming::onStart() {
  if (Classic::kRaiderStatus.get() == Classic::kRaidersAreComing)
    follow(kRaidersKey, kRaidersSeconds, SettingsExtension::GetVector3(Classic::kRaidersPositionKey));
}

void RaidersComming::arrive() {
  Classic::kRaiderStatus.set(Classic::kRaidersAreDone);
  PlayerPrefsExtend::DeleteKey(kRaidersKey);
  stop();
}

void RaidersComming::CancelRaidersAttack() {
  if (image->active() && Classic::payGold(CoinPrice)) arrive();
}

void ZombiesHordeComming::onStart() {
  int left = follow(kHordeKey, kSecondsInDay, positionZombiesLocation);
  if (left < 1) {
    logInfo("Зомби напали пока вас не было");
    SettingsExtension::SetBool("isZombieWavePassed", true);
    PlayerPrefsExtend::DeleteKey(kHordeKey);
    left = follow(kHordeKey, kSecondsInDay, positionZombiesLocation);
  }
  UtilityDateTime::SetDateTimeToPrefs(kHordeArrivalKey, trustedLocalNow() + TimeSpan::ofSeconds(left));
}

void ZombiesHordeComming::arrive() {
  logInfo("Зомби атакуют");
  SettingsExtension::SetBool("isZombieWaveComeIn", true);
  PlayerPrefsExtend::DeleteKey(kHordeKey);
  PlayerPrefsExtend::DeleteKey(kHordeArrivalKey);
  stop();
}

void ThreatOfAttack::onEnable() {
  TextPriceInBtn->setText(toText(CoinPrice));
  Classic::stampNow(kWarningKey);
  kHourOfTheft.set(dice().whole(1, 24));
}

void ThreatOfAttack::onFrame() {
  timer->setText(hoursText(kSecondsInDay - Classic::secondsSince(kWarningKey).value_or(0)));
}

void ThreatOfAttack::ResetRaidToCoin() {
  if (!object().active() || !Classic::payGold(CoinPrice)) return;
  forgetTheft();
  Close();
}

void ThreatOfAttack::stealIfDue() {
  if (!kHourOfTheft.exists()) return;
  // Whole days don't count.
  const int hours = Classic::secondsSince(kWarningKey).value_or(0) % kSecondsInDay / kSecondsInHour;
  if (hours < kHourOfTheft.get()) return logInfo("Ещё рано обворовывать игрока");
  logInfo("Обокрали игрока");
  forgetTheft();
}
