#pragma once

#include "engine/text/date_time.h"

// What day and time it is, by the clocks of the current run.

// As the device shows it: for seasons, and whatever else the player compares with his own clock.
DateTime utcNow();
DateTime localNow();

// Timers that a player must not shorten by setting the device's clock.
DateTime trustedUtcNow();
DateTime trustedLocalNow();
