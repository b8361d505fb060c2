#pragma once

#include <string_view>

#include "engine/widgets/drawing/atlas.h"

struct Plate;

// How much room the edge of a plate takes on each side, in units, its shadow included.
float edgeOf(const Plate& plate);

// A plate without a middle: four corners with two pixels between them, to be stretched.
Pixels drawPlate(const Plate& plate, float scale);

// Squares that go on at their edges where the next one begins: fine lines and scratches, and the stains that are laid
// over them much larger, so that no eye finds where they repeat. For "metal" or "paper".
constexpr int kGrainSize = 256;
Pixels drawGrain(std::string_view kind);
Pixels drawStains(std::string_view kind);
