#pragma once

#include <string_view>

#include "engine/widgets/atlas.h"

struct Plate;

// How much room the edge of a plate takes on each side, in units, its shadow included.
float edgeOf(const Plate& plate);

// A plate without a middle: four corners with two pixels between them, to be stretched.
Pixels drawPlate(const Plate& plate, float scale);

// A square of scratches and stains that goes on at its edges where the next one begins: "metal" or "paper".
constexpr int kGrainSize = 256;
Pixels drawGrain(std::string_view kind);
