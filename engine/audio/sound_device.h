#pragma once

// Makes the game heard through the computer's loudspeakers. False where there are none: the game is silent then, and
// nothing else changes.
bool openSoundDevice();
void closeSoundDevice();
