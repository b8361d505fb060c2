#include "game/core/saving/saved_dates.h"

#include <algorithm>
#include <cctype>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/numbers.h"
#include "game/core/game_clock.h"
#include "game/core/saving/utility_date_time.h"

namespace {

// Where a date lies. In a key, '*' stands for the name of whatever has one of its own; in a record, the date follows
// its name there.
struct SavedDate {
  std::string_view key;
  int farthest = 0;  // seconds that it can lie ahead; none for a moment that has passed
  std::string_view name = "";
  bool goesWithItsEnd = false;  // what is still there has not ended
  bool isUtc = false;           // its text doesn't say so
};

constexpr bool kUtc = true;

constexpr int kHour = kSecondsInHour, kDay = kSecondsInDay;
constexpr int kLongestFuel = 30 * kDay;    // of a generator
constexpr int kLongestCalm = 30 * kDay;    // between two tornadoes
constexpr int kLongestMooring = 7 * kDay;  // of any ship
constexpr int kLongestVisit = 4 * kHour;   // of any other place that comes and goes
constexpr int kLongestTask = 7 * kDay;     // of the radio
constexpr int kLongestPause = 7 * kDay;    // of Jill's offers

// Seasons and whatever counts days of the calendar are not here, and neither is double experience that he has paid for.
// Subscriptions, offers of the store, journeys and locked terminals compare their own dates.
constexpr SavedDate kDates[] = {
    // The game and its hours.
    {"TimeLastSaveDevice"},
    {"StartSessionInSeconds"},
    {"EndSessionInSeconds"},
    {"dateLiveInGame"},
    {"TimeAtHome"},
    {"TimeChangedEnergy"},
    {"FreeEnergyTimeLife", kDay},
    {"FreeEnergyLastSunday"},
    {"LastDateChangeWeather"},
    {"TornadoAppearTime", kLongestCalm},

    // The survivor.
    {"ResistanceDamageDate", kHour},
    {"DamageColdWeaponsDate", kHour},
    {"InvisibleGenomDate", kHour},
    {"HealthRegeneratorDate", kHour},
    {"SpeedAcceleratorDate", kHour},
    {"UnarmedDamageDate", kHour},
    {"EnergyRecoveryDate", kHour},
    {"EnergyRegenerators", 0, "dat"},
    {"PlayerKilledBot"},
    {"BotTimeDie"},
    {"HeroLoot_TimeExpiredLoot", kHour, "", true, kUtc},
    {"LocationSave*", kHour, "timeExpired", true},

    // His home, its benches and what stands around.
    {"lastDateVisit"},
    {"*_Dat"},
    {"CraftingEffect_*", 0, "timeStart"},
    {"*_AssemblyLine_*", 0, "dat"},
    {"*_RepairLine", 0, "dat"},
    {"ReclamaCraftTime"},
    {"GeneratorTime", kLongestFuel},
    {"CrocodileFootbridgetime"},
    {"* time", kHour},  // of those who guard a way
    {"*_LootGenerationDate"},

    // The map.
    {"LocationUpdateTime_*", 2 * kDay},
    {"DynamicLocationsSave", kLongestVisit, "deathTime"},
    {"GlobalMap_SpawnLocationsList", 0, "spawnTime"},
    {"CargoShipDeathTime", kLongestMooring},
    {"SaltyWitchDeathTime", kLongestMooring},
    {"LarsonShopDeathTime", kDay},
    {"RaiderCampDeathTime", kLongestVisit},
    {"TipOffFromRaidersDeathTime", kLongestVisit},
    {"AbandonedBuildingTime", kDay / 2},

    // The older map.
    {"sysString"},
    {"TwentyHoursLocation*"},
    {"DateOfInstallLastLock"},
    {"*LocationReloadTime"},
    {"Neighbor*LastOpenTime"},
    {"LastViewingAdsTime"},
    {"RaideriesIsComming"},
    {"ZombiesIsComming"},
    {"ZombiesIsCommingPlusTwentyFourHours", kDay},
    {"ShowPopupAttackTime"},

    // Quests and events.
    {"Save*", kDay, "TimeExpired", false, kUtc},
    {"Save*", kHour, "TimeExpiredDelete", true, kUtc},
    {"Save*", kDay, "TimeExpiredWithoutDelete", false, kUtc},
    {"Save*", kHour, "StorageTimeAfterDie", false, kUtc},
    {"Save*", kHour, "TimeExitsAbandonQuest", false, kUtc},
    {"Save*", kDay, "QuestTime"},
    {"MiniQuests*Spawn"},
    {"MiniQuestsLastSpawnCompletionTime", kLongestVisit},
    {"Callboard_TimeLastUpdate"},
    {"JohnnyBoat2WayNextVisit", 2 * kDay},
    {"*_LaunchDate", kDay},
    {"*QuestNext", kDay},
    {"QuestTime_*", kLongestTask},
    {"KEY_KEYWORD_IN_BUNKER_DAT"},
    {"AlchimistSaveData", 0, "start"},
    {"AlchimistSaveData", 0, "complite"},
    {"AlchimistSaveData", 0, "alchemistQuestTimeStarted"},
    {"AlchimistSaveData", 0, "passedWeekReminder"},
    {"AlchimistSaveData", 0, "timeLastVizitAlchemist"},
    {"keySavingPP", 0, "orderTime"},
    {"DailyTaskTimeNext", kDay},

    // Raiders and thieves.
    {"RaiderLocationClose"},
    {"Raiders_timeLastDenialOffer"},
    {"RaiderEventSaveKey", 0, "timeLastStart"},
    {"RaiderEventSaveKey", 0, "timeLastEnd"},
    {"RaiderEventSaveKey", 0, "timeCreatedRaidCamp"},
    {"RaiderEventSaveKey", 0, "timeFirstEnteredAtRaidCamp"},
    {"RaiderEventSaveKey", 0, "timeStartRaidersRevenge"},
    {"RaiderEventSaveKey", 0, "timeCreatedRobberyLocation"},
    {"RaiderEventSaveKey", 0, "timeStartSurvivorRevenge"},
    {"ReturnStolenTimeStartModule"},
    {"ReturnStolenEventTimeStart", 3 * kDay},
    {"ReturnStolenSecondEventTimeStart", 4 * kDay},

    // Traders, adverts and the store.
    {"CurrentShareDat"},
    {"PreviousShareDat"},
    {"LastShareDat"},
    {"ShareList", 0, "dat"},
    {"Notification_SaltWitch_Time", kLongestPause},
    {"TraderDat"},
    {"ScavengerCapTime"},
    {"ScavengerCreditTime"},
    {"CreditTradeData"},
    {"RewardCapTime"},
    {"TimeWhenTenCoinsGot"},
    {"FreeSpinTime_*", kHour / 2},
    {"AdsDelayTime_*", kHour / 3},
    {"SecretBoxTimer", kHour / 6},
    {"SecretBoxRestart", kDay},
    {"LuckyBoxTimer", kDay},
    {"StoreSaveKey", 5 * kDay, "timeEnd"},
    {"StoreSaveKey", 0, "timeReceived"},
    {"StoreSaveKey", 0, "timeTaken"},
    {"GiftForSocialPopupTimeLastShow", 2 * kDay},
    {"DateTimeLastOfferAfterPurchase"},
    {"DateLastPurchaser"},
};

// Before this day there was no game. A device that shows one has forgotten the date, and is no judge of others.
constexpr int kFirstDay = 1'767'225'600;  // 1 January 2026

// By how much the server's clock was ahead of this one.
constexpr const char* kOffsetKey = "IncrementTime";

bool isKeyOf(const SavedDate& date, std::string_view key) {
  const std::size_t star = date.key.find('*');
  if (star == std::string_view::npos) return key == date.key;
  const std::string_view beginning = date.key.substr(0, star), ending = date.key.substr(star + 1);
  if (ending.ends_with('*')) return key.find(ending.substr(0, ending.size() - 1)) != std::string_view::npos;
  return key.size() >= beginning.size() + ending.size() && key.starts_with(beginning) && key.ends_with(ending);
}

// Is told by how many seconds a date lies ahead, and answers by how many it goes back.
using Judge = std::function<int64_t(int64_t ahead)>;

int64_t now() {
  return currentDate() + std::max(storedSettings().getInt(kOffsetKey), 0);
}

// Where nobody knows whose clock it was read from, the later one counts.
int64_t secondsAhead(const DateTime& date, bool isUtc) {
  const DateTime utc = DateTime::ofUnixSeconds(now()), local = utc.toLocal();
  const DateTime own = isUtc || date.kind() == DateKind::Utc ? utc
                       : date.kind() == DateKind::Local      ? local
                                                             : std::max(utc, local);
  return (date - own).ticks() / TimeSpan::ofSeconds(1).ticks();
}

// The date keeps its form.
std::string judged(const std::string& text, const SavedDate& kind, const Judge& judge) {
  const auto number = fromText<int64_t>(text);
  if (number && isStamp(*number)) return toText(*number - judge(*number - now()));
  const auto date = dateFromRecord(text);
  const int64_t back = date ? judge(secondsAhead(*date, kind.isUtc)) : 0;
  if (!back) return text;
  const DateTime right = *date - TimeSpan::ofSeconds(static_cast<double>(back));
  return number ? toText(right.toBinary()) : toText(right);
}

// Records lie in records, and their quotes are masked: between a name and its date there is no letter.
std::string judgedInRecord(std::string text, const SavedDate& kind, const Judge& judge) {
  const std::string_view name = kind.name;
  const auto isOfWord = [&](std::size_t place) {
    return place < text.size() && (std::isalnum(static_cast<unsigned char>(text[place])) || text[place] == '_');
  };
  for (std::size_t at = 0; (at = text.find(name, at)) != std::string::npos;) {
    const bool isWhole = !(at > 0 && isOfWord(at - 1)) && !isOfWord(at + name.size());
    at += name.size();
    if (!isWhole) continue;
    const std::size_t begin = text.find_first_not_of("\\\":=>{[ ", at);
    std::size_t end = text.find_first_not_of("0123456789", begin);
    if (begin == std::string::npos || end == begin) continue;
    if (end != std::string::npos && text[end] == '/') end = text.find_first_of("\\\"<&", end);
    const std::string date = judged(text.substr(begin, end - begin), kind, judge);
    text.replace(begin, end == std::string::npos ? end : end - begin, date);
    at = begin;
  }
  return text;
}

StoredSettings::Value judged(const StoredSettings::Value& value, const SavedDate& date, const Judge& judge) {
  if (const auto* stamp = std::get_if<int32_t>(&value)) {
    return isStamp(*stamp) ? static_cast<int32_t>(*stamp - judge(*stamp - now())) : *stamp;
  }
  const auto* text = std::get_if<std::string>(&value);
  if (!text) return value;
  return date.name.empty() ? judged(*text, date, judge) : judgedInRecord(*text, date, judge);
}

using Found = std::vector<std::pair<std::string, const SavedDate*>>;

Found findDates() {
  std::vector<std::string> keys = storedSettings().keysOf<int32_t>();
  std::ranges::copy(storedSettings().keysOf<std::string>(), std::back_inserter(keys));
  Found found;
  for (const std::string& key : keys) {
    if (StoredSettings::isKeptAside(key)) continue;
    for (const SavedDate& date : kDates) {
      if (isKeyOf(date, key)) found.emplace_back(key, &date);
    }
  }
  return found;
}

// The latest moment that has passed by the wrong clock tells how far that one ran ahead.
int64_t secondsTooFar(const Found& dates) {
  int64_t farthest = 0;
  for (const auto& [key, date] : dates) {
    if (date->farthest > 0) continue;
    judged(*storedSettings().value(key), *date, [&](int64_t ahead) {
      farthest = std::max(farthest, ahead);
      return 0;
    });
  }
  return farthest;
}

}  // namespace

void putSavedDatesRight() {
  if (currentDate() < kFirstDay) return;
  const Found dates = findDates();
  const int64_t tooFar = secondsTooFar(dates);
  for (const auto& [key, date] : dates) {
    const StoredSettings::Value stored = *storedSettings().value(key);
    const StoredSettings::Value right = judged(stored, *date, [&](int64_t ahead) -> int64_t {
      const int64_t beyond = ahead - date->farthest;
      if (beyond <= 0) return 0;
      // His bag was dropped by another wrong clock, which ran less far ahead.
      if (date->goesWithItsEnd && ahead < tooFar) return beyond;
      // One damaged date may name any year, and the others only go back to where there was a game.
      return std::min(std::max(tooFar, beyond), ahead + now() - kFirstDay);
    });
    if (right != stored) storedSettings().set(key, right);
  }
  if (tooFar == 0) return;
  logInfo("The clock was {} seconds ahead when the game was saved", tooFar);
  // A server had told the wrong clock to go back by as much.
  if (const int offset = storedSettings().getInt(kOffsetKey); offset < 0)
    storedSettings().setInt(kOffsetKey, static_cast<int>(std::min<int64_t>(offset + tooFar, 0)));
}
