/*
 * Runs two things that depend on a season: a statue that calls enemy waves and a cauldron that
 * refills itself with loot. Both decide at creation whether they are in season, and both keep
 * their progress as dates and counters in PlayerPrefsExtend, so waiting times go on while the game
 * is closed. The statue restores its counters at the end of its first frame, then counts strokes
 * until its rest begins, and the rest clears the count. The cauldron checks at intervals, and
 * again at each use, whether its next brew is due.
 */
#include "game/world/interaction/seasonal_objects.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/calendar.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/strings.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_item.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/locations/loot_generator_settings.h"
#include "game/locations/spawners/simple_wave_spawn.h"
#include "game/ui/world/bubbles.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/scene_effects.h"

REGISTER(GuardianOfTheWayObject)
REGISTER(WitchsCauldronObject)

namespace {

constexpr const char* kTimerBubble = "ChatBubble/TimeBubble";
constexpr float kSecondsUntilFirstBrew = 1;

// The old bubble is hidden before its reference is replaced, so repeated use does not leave
// several timers over one thing.
void showTimer(Ref<Object>& bubble, Object& over, float secondsLeft) {
  setShown(bubble, false);
  bubble = TimeBubble::Create(kTimerBubble, over, towardZero(secondsLeft));
}

}  // namespace

void GuardianOfTheWayObject::onCreate() {
  ResourceInteractionObject::onCreate();
  for (SimpleWaveSpawn* wave : object().findAllBelow<SimpleWaveSpawn>()) questEnemyWaveList.emplace_back(wave);

  const std::string pass = textOf(passType);
  const std::string keys[] = {pass + "_dayFromStart", pass + "_monthFromStart", pass + "_DurationInDays"};
  // The stored dates are taken only when all three exist, so a season is never mixed from stored
  // values and the fields' own.
  if (passType != BattlePassType::None && std::ranges::all_of(keys, PlayerPrefsExtend::HasKey)) {
    dayFromStart = PlayerPrefsExtend::GetInt(keys[0]);
    monthFromStart = PlayerPrefsExtend::GetInt(keys[1]);
    DurationInDays = PlayerPrefsExtend::GetInt(keys[2]);
  }
  // Set only here, so a season that begins or ends while the object lives does not change it.
  inPeriod = isSeason();
  if (destroyAnimator) destroyAnimator->setFlag("Destroyed", false);
}

// Last year's season may reach into this one.
bool GuardianOfTheWayObject::isSeason() const {
  const DateTime now = localNow();
  try {
    // A start on 20 December with 30 days lasts until 19 January. On 5 January this year's start
    // is still to come, but last year's matches. A start that makes no valid date is logged and
    // counts as out of season.
    return std::ranges::any_of(std::array{now.year() - 1, now.year()}, [&](int year) {
      const DateTime first(year, monthFromStart, dayFromStart);
      return first <= now && now <= first + TimeSpan::ofDays(DurationInDays);
    });
  } catch (const TextError& error) {
    logError("{} has no season: {}", object().name(), error.what());
    return false;
  }
}

void GuardianOfTheWayObject::onStart() {
  ResourceInteractionObject::onStart();
  start(joinHome());
}

// By the end of its first frame it has got its name among the buildings.
Routine GuardianOfTheWayObject::joinHome() {
  co_await endOfFrame();
  for (const auto& wave : questEnemyWaveList) {
    if (!wave->QuestName.empty()) listen(this, wave->QuestName, WAVE_END_PARAMETER);
  }

  const std::string name = storedName();
  if (name.empty()) co_return;
  numberOfSpawns = PlayerPrefsExtend::GetInt(name + " spawn");
  // Only the lower bound is secured here; strike() wraps an index that is too high for the list.
  indexWaveSpawn = std::max(PlayerPrefsExtend::GetInt(name + " index"), 0);
  // The stored time is the end of the rest. Saved at 10000 with 3600 seconds to go it is 13600, so
  // at 12400 there are 1200 left. If the clock then reads 9000, the 4600 are cut to 3600 and 12600
  // is stored instead.
  const auto rest = static_cast<float>(secondsBetween(currentDate(), PlayerPrefsExtend::GetInt(name + " time")));
  countdown = clamp(rest, 0.0f, timeCooldown);
  if (rest > timeCooldown) saveCounters();  // the clock was set back
  // A rest that ran out while the game was closed ends here, because onFrame() clears the count
  // only when it sees the countdown reach zero itself.
  if (countdown <= 0 && numberOfSpawns >= maxNumberOfSpawns) numberOfSpawns = 0;
  showRest();
}

// One that nobody has built is called after its place.
std::string GuardianOfTheWayObject::storedName() const {
  const auto* built = object().findBelow<BuildingItemController>();
  if (built && built->buildingItem) return built->buildingItem->uniqueName;
  return scenes().active().name() + " " + object().name();
}

void GuardianOfTheWayObject::saveCounters() const {
  const std::string name = storedName();
  if (name.empty()) return;
  // Outside a rest the countdown is 0, so the stored time is the present and reads as already over
  // at the next start.
  PlayerPrefsExtend::SetInt(name + " time", currentDate() + towardZero(countdown));
  PlayerPrefsExtend::SetInt(name + " spawn", numberOfSpawns);
  PlayerPrefsExtend::SetInt(name + " index", indexWaveSpawn);
}

void GuardianOfTheWayObject::onFrame() {
  if (countdown <= 0) return;
  countdown = std::max(countdown - time().delta(), 0.0f);
  if (countdown <= 0) numberOfSpawns = 0;
}

void GuardianOfTheWayObject::onDestroy() {
  setShown(_timerBubble, false);
}

void GuardianOfTheWayObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = strokeOf(instrument).InstrumentDurabilityLoss;
  if (canInteract && CheckInventory()) strike();
  showRest();
}

void GuardianOfTheWayObject::strike() {
  addExperience(Exp);
  DoActionsOnApplyInteraction();
  setShown(ParticleObject, true);
  callLater([this] { setShown(ParticleObject, false); }, ParticleDuration);
  playEffectAt(SoundHit, GetPosition());
  wasDestroyed = true;
  setToppled(true);
  if (questEnemyWaveList.empty()) return;

  // With three waves the index goes 0, 1, 2 and then back to 0. This also catches a stored index
  // from a longer list.
  if (indexWaveSpawn >= static_cast<int>(questEnemyWaveList.size())) indexWaveSpawn = 0;
  questEnemyWaveList[indexWaveSpawn++]->StartWave();
  // With a maximum of 3, the third stroke starts the rest. The countdown has to be set before
  // saveCounters(), which derives the stored end from it.
  if (++numberOfSpawns >= maxNumberOfSpawns) countdown = timeCooldown;
  saveCounters();
}

void GuardianOfTheWayObject::setToppled(bool toppled) {
  canInteract = !toppled;
  if (!destroyAnimator) return;
  destroyAnimator->setFlag("Destroyed", toppled);
  destroyAnimator->setTrigger("PlayTrigger");
}

void GuardianOfTheWayObject::showRest() {
  if (numberOfSpawns >= maxNumberOfSpawns && countdown > 0) showTimer(_timerBubble, object(), countdown);
}

void GuardianOfTheWayObject::OnMessage(const QuestRuntime::Message&) {
  // Until the first stroke there is nothing to raise, so the end of a wave that was started
  // otherwise is ignored.
  if (wasDestroyed) setToppled(false);
}

void GuardianOfTheWayObject::DestroySound() {
  playEffectAt(SoundDestroy, GetPosition());
}

bool WitchsCauldronObject::IsBattlePassActive() {
  const DateTime now = localNow();
  return Stored::kSeasonStart.get().value_or(DateTime()) <= now && now <= Stored::kSeasonEnd.get().value_or(DateTime());
}

bool WitchsCauldronObject::IsBattlePassTypeMatch() const {
  if (_passType == BattlePassType::None) return true;
  auto* pass = BattlePassController::Instance.get();
  return pass && pass->GetBattlePassState() == BattlePassState::Active && pass->battlePassType == _passType;
}

void WitchsCauldronObject::onCreate() {
  CraftObject::onCreate();
  _box = object().find<BoxTrigger>();
  if (_box) _box->onlyGives = true;
  if (IsBattlePassActive() && IsBattlePassTypeMatch()) {
    // Returning here keeps a cauldron in season clear of the lines below, which make it unusable.
    // The first check comes after one second, the later ones every _checkIntervalSeconds.
    return callRepeatedly(this, &WitchsCauldronObject::TryRegenerateLoot, kSecondsUntilFirstBrew,
                          _checkIntervalSeconds);
  }
  interactionType = InteractionType::None;
  canInteract = false;
}

void WitchsCauldronObject::onDestroy() {
  setShown(_timerBubble, false);
}

std::string WitchsCauldronObject::LootGenerationDateKey() const {
  // Needs _box; TryRegenerateLoot() makes sure of it before asking for the key.
  return replaced(_box->uniqueName(), " ", "_") + "_LootGenerationDate";
}

float WitchsCauldronObject::Countdown() const {
  return static_cast<float>(std::max(_nextGenerationDate - currentDate(), 0));
}

void WitchsCauldronObject::TryRegenerateLoot() {
  // Brewing destroys what is in the box, so it waits while the box is open.
  if (!_box || !LootGeneratorSettings || _box->isOpen()) return;
  const int interval = halfToEven(_regenerateIntervalHours * kSecondsInHour);
  int lastBrew = PlayerPrefsExtend::GetInt(LootGenerationDateKey());
  // A stored date of 0 or less means that nothing was brewed yet, and the first brew is due at
  // once.
  const bool isDue = lastBrew <= 0 || currentDate() - lastBrew >= interval;
  if (isDue) RegenerateLoot();
  // Where the clock was set back its hours begin again.
  if (isDue || lastBrew > currentDate()) {
    // With a last brew at 100000 and 28800 seconds between brews, the next is due at 128800. If
    // the clock is set back to 90000, nothing is brewed, but the count restarts there and the next
    // is due at 118800.
    lastBrew = currentDate();
    PlayerPrefsExtend::SetInt(LootGenerationDateKey(), lastBrew);
  }
  _nextGenerationDate = towardZero(static_cast<double>(lastBrew) + interval);
}

void WitchsCauldronObject::RegenerateLoot() {
  // Leftovers go first, so brews do not pile up. Saving follows the filling, so what is stored is
  // the new loot.
  _box->DestroyItems();
  ExternalLootGenerator::GenerateLoot(LootGeneratorSettings, *_box);
  _box->ChangedBoxCollection();
  if (auto* saver = object().find<ObjectSaverLoader>()) saver->Save(true);
  _box->SearchingForQuestItem();
}

void WitchsCauldronObject::ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) {
  // Has to come before the base class opens the box, because an open box is not refilled.
  TryRegenerateLoot();
  CraftObject::ApplyInteraction(instrument, instrumentDurabilityLoss);
  if (Countdown() > 0) showTimer(_timerBubble, object(), Countdown());
}
