#pragma once

#include <string>

#include "engine/widgets/drawing/atlas.h"
#include "engine/widgets/drawing/draw_list.h"

// Draws widgets without a window or a graphics card, pixel for pixel as the player program shows them.
Pixels drawInSoftware(const DrawList& list, int width, int height, const Colour& ground);

// Answers whether the file could be written.
bool writePng(const Pixels& pixels, const std::string& file);
