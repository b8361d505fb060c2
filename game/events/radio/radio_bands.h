#pragma once

#include <optional>

#include "game/events/radio/radio_wave.h"

// Where on the dial each wave lies, which of them are on the air, and which the survivor has not heard yet.
namespace RadioBands {

using Corvane::Inventory::RadioWave;

std::optional<RadioWave> waveAt(float degrees);  // from 0 to 360, against the clock
bool isOnAir(RadioWave wave);

bool isUnheard(RadioWave wave);
bool isAnyUnheard();
void setUnheard(RadioWave wave, bool unheard);

// What has gone off the air no longer counts as unheard, and raiders who have forgotten him call again.
void update();

}  // namespace RadioBands
