/*
 * Creating the component overwrites the shared registry, even when settings is null.
 */
#include "game/locations/set_global_locations_settings.h"

REGISTER(SetGlobalLocationsSettings)
