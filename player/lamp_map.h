#pragma once

#include <OgreTexture.h>

#include <cstdint>
#include <vector>

#include "engine/maths/vector3.h"
#include "player/surface.h"

// Which lamps reach which square metre of the ground in sight. With it a pixel counts only those of its own square, and
// it does not matter how many others burn in the same house.
class LampMap {
 public:
  explicit LampMap(Materials& materials);
  ~LampMap();

  // Takes the middle of the ground in sight.
  void update(const std::vector<LampLight>& lamps, Vector3 middle);

 private:
  void enterLast();
  void enterLast(int x, int z);

  Materials& materials_;
  Ogre::TexturePtr texture_;
  std::vector<LampLight> lamps_;
  std::vector<std::uint8_t> numbers_;  // of the lamps of each square
};
