#pragma once

#include "game/world/interaction_object.h"

// Somebody whom the survivor can talk to.
class NPC_InteractionObject : public InteractionObject {};
