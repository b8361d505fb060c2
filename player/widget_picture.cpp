#include "player/widget_picture.h"

#include <Ogre.h>

#include "player/graphics.h"
#include "player/shaders.h"

WidgetPicture::WidgetPicture(Graphics& graphics) : graphics_(graphics), white_(std::make_shared<DrawTexture>()) {
  white_->width = white_->height = 1;
  white_->pixels.assign(4, 255);
  graphics_.target().addListener(this);
}

WidgetPicture::~WidgetPicture() {
  graphics_.target().removeListener(this);
  for (auto& [source, picture] : pictures_) Ogre::TextureManager::getSingleton().remove(picture.texture);
}

void WidgetPicture::show(const DrawList& list, unsigned version) {
  list_ = &list;
  if (version == version_) return;
  version_ = version;
  triangles_.write(list.vertices.data(), list.vertices.size(), list.indices.data(), list.indices.size());
}

const Ogre::TexturePtr& WidgetPicture::texture(const std::shared_ptr<const DrawTexture>& source) {
  Picture& picture = pictures_[source.get()];
  picture.source = source;
  if (picture.version == source->version) return picture.texture;
  const auto width = static_cast<unsigned>(source->width), height = static_cast<unsigned>(source->height);
  if (!picture.texture || picture.texture->getWidth() != width || picture.texture->getHeight() != height) {
    auto& manager = Ogre::TextureManager::getSingleton();
    if (picture.texture) manager.remove(picture.texture);
    picture.texture = manager.createManual("widgets " + std::to_string(++made_), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                           width, height, 0, Ogre::PF_BYTE_RGBA);
  }
  const Ogre::PixelBox pixels(width, height, 1, Ogre::PF_BYTE_RGBA, const_cast<std::uint8_t*>(source->pixels.data()));
  picture.texture->getBuffer()->blitFromMemory(pixels);
  picture.version = source->version;
  return picture.texture;
}

// Pictures that the widgets have let go of.
void WidgetPicture::forgetUnused() {
  std::erase_if(pictures_, [](auto& entry) {
    if (entry.second.source.use_count() > 1) return false;
    Ogre::TextureManager::getSingleton().remove(entry.second.texture);
    return true;
  });
}

void WidgetPicture::postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) {
  if (!list_ || list_->indices.empty()) return;
  Ogre::RenderSystem& renderer = *Ogre::Root::getSingleton().getRenderSystem();
  Ogre::Pass& pass = *graphics_.shaders().widgets()->getTechnique(0)->getPass(0);
  Ogre::TextureUnitState& unit = *pass.getTextureUnitState(0);
  for (const DrawBatch& batch : list_->batches) {
    const auto& source = batch.texture < 0 ? white_ : list_->textures[static_cast<std::size_t>(batch.texture)];
    unit.setTexture(texture(source));
    const auto filter = source->smooth ? Ogre::FO_LINEAR : Ogre::FO_POINT;
    unit.setTextureFiltering(filter, filter, Ogre::FO_NONE);
    triangles_.choose(batch.firstIndex, batch.indexCount);
    renderer.setScissorTest(true, Ogre::Rect(batch.clip.left, batch.clip.top, batch.clip.right, batch.clip.bottom));
    Ogre::RenderOperation operation = triangles_.operation();
    graphics_.scene().manualRender(&operation, &pass, event.source, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY,
                                   Ogre::Matrix4::IDENTITY);
  }
  renderer.setScissorTest(false);
  forgetUnused();
}
