#pragma once

#include "engine/core/component.h"
#include "game/locations/i_saveable.h"

// Saves a place that was found with its location: a camp, a wreck, a stranger.
class SaverLoaderInterestPlace : public Component, public ISaveable {};
