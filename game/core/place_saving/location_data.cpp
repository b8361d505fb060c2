#include "game/core/place_saving/location_data.h"

// A record has the fields of those of its bases that are known by name.
REGISTER(BaseLocationDataSO)
REGISTER(PlacedLocationDataSO)
REGISTER(Resource_LocationDataSO)
REGISTER(Enemy_LocationDataSO)
