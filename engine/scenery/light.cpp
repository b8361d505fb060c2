/*
 * Registers the light components, whose behaviour stands in the header.
 */
#include "engine/scenery/light.h"

REGISTER(Light)
REGISTER(LightRoom)
REGISTER(ShadowProjector)
