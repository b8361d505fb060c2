#include "player/early_start.h"

#include <OgreRenderOperation.h>
#include <OgreRenderable.h>
#include <dlfcn.h>

namespace {

// Each portion has a price of its own: with a tenth of this the picture is slower than in one piece.
constexpr std::size_t kCornersInPortion = 50000;

}  // namespace

// The renderer has loaded the library, and has no call of its own for this.
EarlyStart::EarlyStart() {
  if (void* library = dlopen("libGL.so.1", RTLD_NOW | RTLD_NOLOAD))
    flush_ = reinterpret_cast<void (*)()>(dlsym(library, "glFlush"));
}

void EarlyStart::finish() {
  if (flush_) flush_();
  waitingCorners_ = 0;
}

void EarlyStart::notifyRenderSingleObject(Ogre::Renderable* drawn, const Ogre::Pass*, const Ogre::AutoParamDataSource*,
                                          const Ogre::LightList*, bool) {
  if (waitingCorners_ >= kCornersInPortion) finish();
  Ogre::RenderOperation operation;
  drawn->getRenderOperation(operation);
  waitingCorners_ += operation.useIndexes ? operation.indexData->indexCount : 0;
}
