#pragma once

#include "engine/maths/bounds.h"
#include "engine/maths/colour.h"
#include "engine/maths/matrix.h"
#include "engine/maths/random.h"
#include "engine/maths/ray.h"
#include "engine/maths/rotation.h"
#include "engine/maths/scalar.h"
#include "engine/maths/vector2.h"
#include "engine/maths/vector3.h"
