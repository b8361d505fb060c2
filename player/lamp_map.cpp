#include "player/lamp_map.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreTextureManager.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/maths/rounding.h"

namespace {

// The map repeats after so many squares, which is further than anybody sees.
constexpr int kSquares = Materials::kSquaresOfLampMap;
constexpr int kLampsInSquare = 4;
constexpr float kFaintestInSquare = 0.003f;  // less than a shade of grey at the edge of a square

float brightness(const LampLight& lamp) {
  return std::max({lamp.colour.r, lamp.colour.g, lamp.colour.b});
}

// From the lamp to the nearest place of a square.
float squaredDistance(int x, int z, Vector3 place) {
  const float aside = std::max({x - place.x, place.x - (x + 1), 0.0f});
  const float ahead = std::max({z - place.z, place.z - (z + 1), 0.0f});
  return aside * aside + ahead * ahead;
}

// The most that it sheds on anything in a square.
float lightOn(int x, int z, const LampLight& lamp) {
  const float near = std::max(1 - squaredDistance(x, z, lamp.place) / (lamp.range * lamp.range), 0.0f);
  return near * near * brightness(lamp);
}

}  // namespace

LampMap::LampMap(Materials& materials) : materials_(materials), numbers_(kSquares * kSquares * kLampsInSquare) {
  texture_ = Ogre::TextureManager::getSingleton().createManual("lamp map", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                               kSquares, kSquares, 0, Ogre::PF_BYTE_RGBA);
  materials.setLampMap(texture_);
}

LampMap::~LampMap() {
  Ogre::TextureManager::getSingleton().remove(texture_);
}

void LampMap::update(const std::vector<LampLight>& lamps, Vector3 middle) {
  // Phones have no use for it, and neither have pictures without shadows.
  if (!materials_.mapsLamps(Materials::Placement::World)) return;
  std::vector<std::pair<float, const LampLight*>> near;
  for (const LampLight& lamp : lamps) {
    const float away = distance(lamp.place, middle) - lamp.range;
    if (away < kSquares / 2.0f && brightness(lamp) > kFaintestInSquare) near.push_back({away, &lamp});
  }
  std::sort(near.begin(), near.end());

  // Number 0 is dark, and stands wherever no other does.
  lamps_ = {LampLight{{}, 1, {0, 0, 0, 0}}};
  std::vector<std::uint8_t> before = std::exchange(numbers_, std::vector<std::uint8_t>(numbers_.size()));
  for (const auto& [away, lamp] : near) {
    if (lamps_.size() == Materials::kLampsInSight) break;
    lamps_.push_back(*lamp);
    enterLast();
  }
  materials_.setLampsInSight(lamps_);
  if (numbers_ == before) return;
  texture_->getBuffer()->blitFromMemory(Ogre::PixelBox(kSquares, kSquares, 1, Ogre::PF_BYTE_RGBA, numbers_.data()));
}

// Writes the last of the lamps into all squares that it reaches.
void LampMap::enterLast() {
  const LampLight& lamp = lamps_.back();
  const float furthest = lamp.range * lamp.range * (1 - std::sqrt(kFaintestInSquare / brightness(lamp)));
  const Vector3 reach = kOne * std::sqrt(furthest);
  const Vector3 low = highest(lamp.place - reach, lamp.room.lowest());
  const Vector3 high = lowest(lamp.place + reach, lamp.room.highest());
  for (int z = roundedDown(low.z); z <= roundedDown(high.z); ++z) {
    for (int x = roundedDown(low.x); x <= roundedDown(high.x); ++x) {
      if (squaredDistance(x, z, lamp.place) < furthest) enterLast(x, z);
    }
  }
}

// Of more than fit into a square, the faintest is missed least.
void LampMap::enterLast(int x, int z) {
  std::uint8_t* const square = &numbers_[((z & (kSquares - 1)) * kSquares + (x & (kSquares - 1))) * kLampsInSquare];
  std::uint8_t* const end = square + kLampsInSquare;
  std::uint8_t* place = std::find(square, end, 0);
  if (place == end) {
    const auto light = [&](std::uint8_t number) { return lightOn(x, z, lamps_[number]); };
    place = std::ranges::min_element(square, end, {}, light);
    if (light(*place) >= lightOn(x, z, lamps_.back())) return;
  }
  *place = static_cast<std::uint8_t>(lamps_.size() - 1);
}
