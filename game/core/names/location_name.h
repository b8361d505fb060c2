#pragma once

#include "engine/core/enumeration.h"

// The older list of places, by which the saved game remembers where the survivor is.
ENUM(LocationName, Unknown = -1, GlobalMap, Home, Pinery, Far_forest, Charred_forest AS("Сharred_forest"), Far_cliffs,
     High_ridge, Valley_of_stones, Large_military_bunker, The_village_of_oil_workers, Radar_stations_Center, Graveyard,
     Suburbs, Adventurer, Vendor, Plane_crash, Car_accident, Humanitarian_aid, Raider, Event, The_Last_Shelter,
     Ghost_Forest, Lucky_Joe, Grumpy_Ed, LevelRocksEasy)
