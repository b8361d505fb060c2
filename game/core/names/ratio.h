#pragma once

#include "engine/core/enumeration.h"

// The shape of the screen, by which windows pick their layout; `_2n` is a very wide one.
ENUM(Ratio, _16x9, _4x3, _2n)
