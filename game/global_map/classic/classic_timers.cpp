#include "game/global_map/classic/classic_timers.h"

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_values.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/map_values.h"
#include "game/quests/givers/quest_old.h"

REGISTER(TimerDestroyLocations)
REGISTER(LocationReloader)

namespace {

constexpr int kCampLifetime = 7 * kSecondsInDay;
constexpr int kRobberyLifetime = 8 * kSecondsInHour;
constexpr int kShortestLifetime = 1000;
constexpr int kLongestLifetime = 2999;
constexpr float kLongestStoredLifetime = 624800;
constexpr int kLongestReload = 2 * kSecondsInDay;
constexpr StoredValue<bool> kBunkerWasReset{"OnseReload"};

void deleteKeys(std::initializer_list<std::string_view> keys) {
  for (const std::string_view key : keys) PlayerPrefsExtend::DeleteKey(key);
}

}  // namespace

void TimerDestroyLocations::forget(const std::string& name) {
  PlayerPrefsExtend::DeleteKey("SecondsTimer" + name);
  if (name == Classic::kRobberyTarget) {
    deleteKeys({Classic::kNameOfRobberyTarget.key, Classic::kLookOfRobberyTarget.key, MapValues::kBuildingOfRobbery.key,
                "LocationSaveTipOffFromRaiders", Classic::kRaidHasBegun.prefix});
  }
  if (name == Classic::kRaiderCamp && Classic::kRaiderStatus.get() == Classic::kRaidersWereCheated)
    Classic::kRaiderStatus.set(Classic::kRaidersAreComing);
}

int TimerDestroyLocations::secondsLeft() const {
  return end_ - currentDate();
}

void TimerDestroyLocations::onEnable() {
  const std::string key = "SecondsTimer" + object().name();
  const float left =
      PlayerPrefsExtend::GetFloat(key) - static_cast<float>(Classic::secondsSince(Stored::kLeftMapAt.key).value_or(0));
  const bool isSound = PlayerPrefsExtend::HasKey(key) && left <= kLongestStoredLifetime;
  end_ = currentDate() + (isSound ? towardZero(std::max(left, 0.0f)) : drawLifetime());
  SavedGame::Writing.add(this, &TimerDestroyLocations::SaveLockTimerQuitPauseEnter);
}

void TimerDestroyLocations::onDisable() {
  SavedGame::Writing.remove(this);
}

int TimerDestroyLocations::drawLifetime() const {
  if (object().name() == Classic::kRaiderCamp) return kCampLifetime;
  if (object().name() == Classic::kRobberyTarget) return kRobberyLifetime;
  const int lifetime = dice().whole(kShortestLifetime, kLongestLifetime);
  Classic::kLifetime.set(Classic::kLastRandomLocation.get(), static_cast<float>(lifetime));
  return lifetime;
}

void TimerDestroyLocations::SaveLockTimerQuitPauseEnter() {
  PlayerPrefsExtend::SetFloat("SecondsTimer" + object().name(), static_cast<float>(secondsLeft()));
  SettingsExtension::SetVector3(Classic::kPosition.keyOf(object().name()), object().localPosition());
  Stored::kLeftMapAt.set(trustedLocalNow());
}

void TimerDestroyLocations::onFrame() {
  timer->setText(secondsLeft() > 0 ? hoursText(secondsLeft()) : "");
  // A journey names its destination as his place from its start.
  if (secondsLeft() <= 0 && Stored::kLocName.get() != object().name()) end();
}

void TimerDestroyLocations::end() {
  const std::string& name = object().name();
  object().setActive(false);
  forget(name);
  Classic::kIsOnTheMap.remove(name);
  Classic::kPosition.remove(name);
  Classic::kLifetime.remove(name);
  PlayerPrefsExtend::DeleteKey("LocationSave" + object().find<HardandSceneNameOnBtn>()->nameLocation);
  if (name == Classic::kRaiderCamp && QuestOld::Instance) QuestOld::Instance->ClearQuestsRaiders();
}

void LocationReloader::onStart() {
  if (!kBunkerWasReset.get()) {
    deleteKeys({"SecondsTimerMilitaryBunker", "sysStringS", "LocationSavebunker_01", "LocationSavebunker_01_floor1"});
    kBunkerWasReset.set(true);
  }
  const auto sinceEntry = Classic::secondsSince(key("LocationReloadTime"));
  if (!sinceEntry) return;
  if (ReloadSeconds - *sinceEntry > kLongestReload) Classic::stampNow(key("LocationReloadTime"));
  due_ = currentDate() + std::min(ReloadSeconds - *sinceEntry, kLongestReload);
}

void LocationReloader::TimeEnterWthrite() {
  if (due_ != 0) return;
  due_ = currentDate() + ReloadSeconds;
  Classic::stampNow(key("LocationReloadTime"));
  PlayerPrefsExtend::SetInt(key("TimeWhrite"), 1);
}

void LocationReloader::onFrame() {
  timer->setText(due_ > currentDate() ? hoursText(due_ - currentDate()) : "");
  if (due_ == 0 || due_ > currentDate()) return;
  due_ = 0;
  PlayerPrefsExtend::SetInt(key("TimeWhrite"), 0);
  PlayerPrefsExtend::DeleteKey(key("LocationReloadTime"));
  for (const std::string& stale : KeyDeletedName) PlayerPrefsExtend::DeleteKey(stale);
  if (Stored::kLocName.get() == Classic::kLaboratory) Classic::forgetLaboratoryFloor();
}
