#include "engine/scenery/light.h"

REGISTER(Light)
REGISTER(ShadowProjector)
