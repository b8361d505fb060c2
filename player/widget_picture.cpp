/*
 * Listens to the render target and draws the widgets right after its first viewport. show writes
 * the triangles when the version changes; postViewportUpdate then goes through the batches in
 * their order with one shared pass, setting texture, filter, index range and clip for each.
 */
#include "player/widget_picture.h"

#include <Ogre.h>

#include "player/graphics.h"
#include "player/materials.h"
#include "player/textures.h"

WidgetPicture::WidgetPicture(Graphics& graphics) : graphics_(graphics), white_(std::make_shared<DrawTexture>()) {
  white_->width = white_->height = 1;
  // One opaque white pixel, for batches that have no texture.
  white_->pixels.assign(4, 255);
  graphics_.target().addListener(this);
}

WidgetPicture::~WidgetPicture() {
  // The target holds a bare pointer, which must not outlive this object.
  graphics_.target().removeListener(this);
}

void WidgetPicture::show(const DrawList& list, unsigned version) {
  // Taken even at the same version, since batches and textures are read from the list itself while
  // drawing.
  list_ = &list;
  if (version == version_) return;
  version_ = version;
  triangles_.write(list.vertices.data(), list.vertices.size(), list.indices.data(), list.indices.size());
}

void WidgetPicture::postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) {
  // The target reports its other viewports here too, and the widgets would be drawn again for each
  // of them.
  const bool isWorld = event.source == graphics_.target().getViewport(0);
  if (!isWorld || !list_ || list_->indices.empty()) return;
  Ogre::RenderSystem& renderer = *Ogre::Root::getSingleton().getRenderSystem();
  Ogre::Pass& pass = *graphics_.materials().widgets()->getTechnique(0)->getPass(0);
  Ogre::TextureUnitState& unit = *pass.getTextureUnitState(0);
  for (const DrawBatch& batch : list_->batches) {
    const auto& source = batch.texture < 0 ? white_ : list_->textures[static_cast<std::size_t>(batch.texture)];
    unit.setTexture(graphics_.textures().get(source));
    const auto filter = source->smooth ? Ogre::FO_LINEAR : Ogre::FO_POINT;
    unit.setTextureFiltering(filter, filter, Ogre::FO_NONE);
    triangles_.choose(batch.firstIndex, batch.indexCount);
    renderer.setScissorTest(true, Ogre::Rect(batch.clip.left, batch.clip.top, batch.clip.right, batch.clip.bottom));
    Ogre::RenderOperation operation = triangles_.operation();
    graphics_.scene().manualRender(&operation, &pass, event.source, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY,
                                   Ogre::Matrix4::IDENTITY);
  }
  // The scissor outlasts this call and would cut what is drawn next to the clip of the last batch.
  renderer.setScissorTest(false);
  graphics_.textures().forgetUnused();
}
