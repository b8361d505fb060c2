/*
 * Registers the data of a ground's grass and the component that refers to it.
 */
#include "engine/scenery/terrain.h"

REGISTER(TerrainData)
REGISTER(Terrain)
