/*
 * Registers InteractionObject, with WorldSprite included for its marker reference.
 */
#include "game/world/interaction_object.h"

#include "engine/scenery/world_sprite.h"

REGISTER(InteractionObject)
