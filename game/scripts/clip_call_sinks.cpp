/*
 * Registers components that take the calls of animation clips and do nothing.
 */
#include "game/scripts/clip_call_sinks.h"

REGISTER(GagEventsAnimation)
REGISTER(CallbackStub)
REGISTER(TempoAnimationEventResiver)
