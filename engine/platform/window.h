#pragma once

#include "engine/maths/vector2.h"

// The game's window in pixels. A minimised window keeps its last real size; without a window it is 1280 × 720.
// Points on the screen count from its lower left corner, upwards.
Vector2 windowSize();
void setWindowSize(Vector2 pixels);

// How rich the picture is: 0 is plain, 2 is everything.
int qualityLevel();
void setQualityLevel(int level);

// Frames a second that the player program aims at; 0 leaves it to the display.
int targetFrameRate();
void setTargetFrameRate(int frames);
