/*
 * Registers the asset type that holds the table of raid tools.
 */
#include "game/locations/raid_destroy_instruments.h"

REGISTER(RaidDestroyInstruments)
