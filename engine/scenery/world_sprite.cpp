/*
 * Registers the flat world sprite, which takes its behaviour from Visual.
 */
#include "engine/scenery/world_sprite.h"

REGISTER(WorldSprite)
