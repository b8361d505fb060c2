/*
 * Gathers triangles in memory and uploads them once a frame. A derived class calls begin(), adds
 * corners and indices, then finish(), which also hides the batch when it has no indices.
 */
#include "player/live_batch.h"

#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include "player/graphics.h"
#include "player/surface.h"

LiveBatch::LiveBatch(Graphics& graphics, Materials::Effect effect) {
  setMaterial(graphics.materials().effects(effect));
  setRenderQueueGroup(Ogre::RENDER_QUEUE_7);
  setVisibilityFlags(kSeen);
  // Never culled, as nobody works out bounds for corners that keep changing.
  mBox.setInfinite();
  graphics.scene().getRootSceneNode()->createChildSceneNode()->attachObject(this);
}

void LiveBatch::begin() {
  corners_.clear();
  indices_.clear();
}

void LiveBatch::addCorner(Vector3 place, Vector2 spot, Colour colour) {
  Corner& corner = corners_.emplace_back(Corner{place, spot.x, spot.y, {}});
  const float channels[] = {colour.r, colour.g, colour.b, colour.a};
  // Clamped first, since 1.5 would not fit into a byte; 0.5 becomes 127.
  for (int channel = 0; channel < 4; ++channel)
    corner.colour[channel] = static_cast<std::uint8_t>(clamp01(channels[channel]) * 255);
}

void LiveBatch::finish() {
  triangles_.write(corners_.data(), corners_.size(), indices_.data(), indices_.size());
  setRenderOperation(triangles_.operation());
  setVisible(!indices_.empty());
}
