#include "game/tutorials/bunker_glass_container_controller.h"

REGISTER(BunkerGlassContainerController)
