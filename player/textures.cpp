/*
 * Keeps a texture on the graphics card for each painted source and brings it up to date on demand.
 * get compares versions and uploads only the changed rows, while drawInto gives the source a
 * texture to be rendered into. Calls to forgetUnused let go of the rest.
 */
#include "player/textures.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreTextureManager.h>

Textures::~Textures() {
  for (auto& [source, entry] : entries_) Ogre::TextureManager::getSingleton().remove(entry.texture);
}

const Ogre::TexturePtr& Textures::get(const std::shared_ptr<const DrawTexture>& source) {
  Entry& entry = entries_[source.get()];
  // The entry is found by the source's address. Holding the source keeps that address from passing
  // to another one.
  entry.source = source;
  if (entry.version == source->version) return entry.texture;
  const auto width = static_cast<unsigned>(source->width), height = static_cast<unsigned>(source->height);
  if (!entry.texture || entry.texture->getWidth() != width || entry.texture->getHeight() != height) {
    make(entry, width, height, Ogre::TU_DEFAULT);
    entry.version = 0;
  }
  const auto [first, end] = source->changedSince(entry.version);
  if (end > first) {
    // The end row is not included: rows 10 to 14 of a picture 256 wide are 4 rows, starting at
    // byte 10 * 256 * 4 = 10240.
    const Ogre::Box rows(0, static_cast<unsigned>(first), width, static_cast<unsigned>(end));
    auto* const pixels = const_cast<std::uint8_t*>(&source->pixels[static_cast<std::size_t>(first) * width * 4]);
    entry.texture->getBuffer()->blitFromMemory(Ogre::PixelBox(width, rows.getHeight(), 1, Ogre::PF_BYTE_RGBA, pixels),
                                               rows);
  }
  entry.version = source->version;
  return entry.texture;
}

const Ogre::TexturePtr& Textures::drawInto(const std::shared_ptr<const DrawTexture>& source, int width, int height) {
  Entry& entry = entries_[source.get()];
  make(entry, static_cast<unsigned>(width), static_cast<unsigned>(height), Ogre::TU_RENDERTARGET);
  entry.source = source;
  // With the versions equal, get answers what was rendered and doesn't upload pixels over it until
  // the source changes.
  entry.version = source->version;
  return entry.texture;
}

void Textures::make(Entry& entry, unsigned width, unsigned height, int usage) {
  auto& manager = Ogre::TextureManager::getSingleton();
  if (entry.texture) manager.remove(entry.texture);
  entry.texture = manager.createManual("painted " + std::to_string(++made_), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                       width, height, 0, Ogre::PF_BYTE_RGBA, usage);
}

void Textures::forgetUnused() {
  std::erase_if(entries_, [](auto& entry) {
    // A count of 1 is the entry's own hold, so nobody else has the source any more.
    if (entry.second.source.use_count() > 1) return false;
    Ogre::TextureManager::getSingleton().remove(entry.second.texture);
    return true;
  });
}
