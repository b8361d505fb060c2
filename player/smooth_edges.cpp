/*
 * Draws the world into a texture as large as the window and brings it back through one triangle
 * whose material smooths it. The first setOn(true) makes the texture and its viewport. While it is
 * on, the window calls postViewportUpdate after its first viewport, and the triangle is laid over
 * that.
 */
#include "player/smooth_edges.h"

#include <Ogre.h>

#include "player/graphics.h"
#include "player/materials.h"

SmoothEdges::SmoothEdges(Graphics& graphics) : graphics_(graphics) {
  struct Corner {
    float place[2], spot[2];
    std::uint32_t colour;
  };
  // One triangle that reaches beyond the window on two sides.
  constexpr Corner kCorners[] = {{{-1, -1}, {0, 0}, 0}, {{3, -1}, {2, 0}, 0}, {{-1, 3}, {0, 2}, 0}};
  constexpr std::uint32_t kIndices[] = {0, 1, 2};
  // The window's corner (1, 1) lies halfway along the long side, between spots (2, 0) and (0, 2),
  // so it gets spot (1, 1) and the texture fits exactly.
  wholeWindow_.write(kCorners, std::size(kCorners), kIndices, std::size(kIndices));
  graphics_.target().addListener(this);
}

SmoothEdges::~SmoothEdges() {
  graphics_.target().removeListener(this);
}

// Until this is first switched on, world() has nothing to point to. The window needs no clearing
// meanwhile, as the triangle covers it.
void SmoothEdges::setOn(bool on) {
  if (std::exchange(isOn_, on) == on) return;
  if (!texture_) makeTexture();
  world_->setAutoUpdated(on);
  graphics_.target().getViewport(0)->setClearEveryFrame(!on);
}

void SmoothEdges::makeTexture() {
  const Ogre::RenderWindow& window = graphics_.target();
  if (texture_) Ogre::TextureManager::getSingleton().remove(texture_);
  texture_ = Ogre::TextureManager::getSingleton().createManual("world", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                               window.getWidth(), window.getHeight(), 0,
                                                               Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
  Ogre::RenderTarget& target = *texture_->getBuffer()->getRenderTarget();
  // After what the water mirrors, and before the window.
  target.setPriority(OGRE_DEFAULT_RT_GROUP - 1);
  // The viewport belongs to its texture, so world() answers a new one after a resize, which may
  // also come while this is off.
  world_ = target.addViewport(&graphics_.camera());
  world_->setAutoUpdated(isOn_);
  graphics_.materials().setPictureOfWorld(texture_);
}

void SmoothEdges::resize() {
  if (texture_) makeTexture();
}

void SmoothEdges::postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) {
  if (!isOn_ || event.source != graphics_.target().getViewport(0)) return;
  Ogre::RenderOperation operation = wholeWindow_.operation();
  graphics_.scene().manualRender(&operation, graphics_.materials().smoothEdges()->getTechnique(0)->getPass(0),
                                 event.source, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY,
                                 Ogre::Matrix4::IDENTITY);
}
