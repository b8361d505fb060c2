#pragma once

#include <OgreRenderObjectListener.h>

#include <cstddef>

// A software renderer places all corners on one core, and only then lets the others fill in the pixels. Handed the
// picture in a few portions, they work on the first while the next is being placed.
class EarlyStart : public Ogre::RenderObjectListener {
 public:
  EarlyStart();

  void notifyRenderSingleObject(Ogre::Renderable* drawn, const Ogre::Pass*, const Ogre::AutoParamDataSource*,
                                const Ogre::LightList*, bool) override;
  // Hands over the last portion.
  void finish();

 private:
  void (*flush_)() = nullptr;
  std::size_t waitingCorners_ = 0;
};
