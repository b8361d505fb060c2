#pragma once

#include "engine/core/component.h"

// They only tell which control an arrow on the screen points at.
class ArrowAttack : public Component {};
class ArrowBag : public Component {};
class ArrowInteraction : public Component {};
class ArrowJoystick : public Component {};
class ArrowSneak : public Component {};
