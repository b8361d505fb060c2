#pragma once

#include "player/graphics.h"

// The wanted renderer, or the other one where this computer's graphics can do only that. Throws when they can do
// neither: a renderer that starts in vain goes down with the whole program. The window has to be open.
Graphics::Kind rendererThatWorks(Graphics::Kind wanted);
