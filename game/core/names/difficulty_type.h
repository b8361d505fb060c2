/*
 * Lists three difficulties; `None` comes last, so zero means `Easy`.
 */
#pragma once

#include "engine/core/enumeration.h"

ENUM(DifficultyType, Easy, Medium, Hard, None)
