#pragma once

#include <OgreMatrix4.h>

#include "engine/maths/matrix.h"

// The view from a place in the world, as the renderer wants it. The world is left-handed and the renderer isn't, so
// the view mirrors it; nothing else has to know.
inline Ogre::Affine3 viewFrom(Vector3 eye, Vector3 right, Vector3 up, Vector3 forward) {
  return {right.x, right.y,       right.z,    -dot(right, eye), up.x,       up.y,
          up.z,    -dot(up, eye), -forward.x, -forward.y,       -forward.z, dot(forward, eye)};
}
