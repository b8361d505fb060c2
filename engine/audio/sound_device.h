#pragma once

// Makes the game heard through the computer's loudspeakers. False where there are none: the game is silent then, and
// nothing else changes.
bool openSoundDevice();
void closeSoundDevice();
// While the game is in the background, nothing of it is heard.
void pauseSoundDevice(bool paused);
