/*
 * Turns an angle of the dial into a wave and keeps the marks of unheard broadcasts in line with
 * what is on the air. The marks are a string held by the game manager, with one character for each
 * wave. update has to be called again and again, as nothing here notices by itself that a wave has
 * fallen silent.
 */
#include "game/events/radio/radio_bands.h"

#include <algorithm>

#include "game/core/game_manager.h"
#include "game/events/radio/raider_status.h"
#include "game/global_map/classic/passing_place.h"

namespace RadioBands {
namespace {

constexpr float kDegreesBetweenBands = 40;
constexpr float kWidthOfBand = 15;

// The waves that announce a passing place of the older map, in the order of those places.
constexpr RadioWave kAnnouncing[] = {RadioWave::Humanitarian, RadioWave::PlaneCrash, RadioWave::CarAccident,
                                     RadioWave::Trader};

}  // namespace

std::optional<RadioWave> waveAt(float degrees) {
  for (const RadioWave wave : membersOf<RadioWave>()) {
    // A wave with the value 2 lies from 80 to 95 degrees, both ends included; 100 belongs to no
    // band.
    const float begin = kDegreesBetweenBands * static_cast<float>(wave);
    if (degrees >= begin && degrees <= begin + kWidthOfBand) return wave;
  }
  return std::nullopt;
}

bool isOnAir(RadioWave wave) {
  if (wave == RadioWave::Raider) return RadioRaiders::kStatus.get() == RadioRaiders::Standing::None;
  const auto* announcing = std::ranges::find(kAnnouncing, wave);
  // Waves outside the list are on the air at any time. A listed one needs its index to be the
  // stored place: 1 lets only PlaneCrash through, and with nothing stored, -1 matches none.
  return announcing == std::end(kAnnouncing) || Classic::kPlaceAskedFor.getOr(-1) == announcing - kAnnouncing;
}

bool isUnheard(RadioWave wave) {
  const std::string flags = GameManager::Instance->GetRadioMsg();
  // The wave with the value 1 has the first character. A string too short for a wave means that it
  // is not unheard.
  const auto place = static_cast<std::size_t>(wave) - 1;
  return place < flags.size() && flags[place] == '1';
}

bool isAnyUnheard() {
  return std::ranges::any_of(membersOf<RadioWave>(), isUnheard);
}

void setUnheard(RadioWave wave, bool unheard) {
  if (isUnheard(wave) != unheard) GameManager::Instance->RadioMsg(static_cast<int>(wave), unheard);
}

void update() {
  if (RadioRaiders::forgetIfDue()) setUnheard(RadioWave::Raider, true);
  for (const RadioWave wave : membersOf<RadioWave>()) {
    if (!isOnAir(wave)) setUnheard(wave, false);
  }
}

}  // namespace RadioBands
