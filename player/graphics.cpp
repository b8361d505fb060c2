/*
 * Starts Ogre inside a given window and runs its pictures. Setting up has an order: the log before
 * the root, the plugin before the window, and the materials, textures and edge smoothing last,
 * since they need a running renderer. A picture is made in two steps, drawing and showing, which
 * share one flag. Mostly the second follows at once; with a software renderer it waits until the
 * next picture or another caller asks for it.
 */
#include "player/graphics.h"

#include <Ogre.h>
#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>
#include <utility>

#include "engine/core/log.h"
#include "engine/widgets/drawing/software_picture.h"
#include "player/early_start.h"
#include "player/materials.h"
#include "player/smooth_edges.h"
#include "player/textures.h"
#include "player/window.h"

namespace {

// The renderer's own log is long; only what goes wrong is worth a line in ours.
class RendererLog : public Ogre::LogListener {
 public:
  void messageLogged(const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&,
                     bool& skip) override {
    if (level >= Ogre::LML_CRITICAL) logWarning("renderer: {}", message);
    // Stops the renderer from writing the message itself; by now the critical ones are in our log.
    skip = true;
  }
};

// Has to run before the root is made, which would otherwise set up a log manager of its own. Both
// objects are static because the renderer keeps using them after this returns.
void silenceRenderer() {
  static RendererLog listener;
  static Ogre::LogManager manager;
  manager.createLog("renderer", true, false, true)->addListener(&listener);
}

// The plugins lie in a folder beside the library itself.
std::string pluginFolder() {
  // dladdr tells which library an address belongs to, and this function is one of the renderer's.
  Dl_info library{};
  dladdr(reinterpret_cast<void*>(&Ogre::Root::getSingletonPtr), &library);
  return std::filesystem::canonical(library.dli_fname).parent_path() / "OGRE";
}

}  // namespace

Graphics::Graphics(Window& window, Kind kind, int samples) : kind_(kind), samples_(samples) {
  silenceRenderer();
  root_ = std::make_unique<Ogre::Root>("", "", "");
  loadRenderer();

  Ogre::NameValuePairList options;
  options["parentWindowHandle"] = std::to_string(window.nativeHandle());
  options["vsync"] = "true";
  options["FSAA"] = std::to_string(samples);
  const auto size = window.size();
  target_ = root_->createRenderWindow("Ashmoor", static_cast<unsigned>(size.x), static_cast<unsigned>(size.y), false,
                                      &options);
  scene_ = root_->createSceneManager();
  // llvmpipe is Mesa's renderer that works on the processor. Whether earlyStart_ is set decides
  // from here on how draw() ends.
  if (root_->getRenderSystem()->getCapabilities()->getDeviceName().starts_with("llvmpipe")) {
    earlyStart_ = std::make_unique<EarlyStart>();
    scene_->addRenderObjectListener(earlyStart_.get());
  }
  // What is nearer hides what is behind it, and spares the pixels their light.
  for (const auto queue : {Ogre::RENDER_QUEUE_4, Ogre::RENDER_QUEUE_MAIN}) {
    Ogre::RenderQueueGroup& group = *scene_->getRenderQueue()->getQueueGroup(queue);
    // Drops the usual grouping by pass, which would otherwise decide the order instead of the
    // distance.
    group.resetOrganisationModes();
    group.addOrganisationMode(Ogre::QueuedRenderableCollection::OM_SORT_ASCENDING);
  }
  camera_ = scene_->createCamera("main");
  scene_->getRootSceneNode()->createChildSceneNode()->attachObject(camera_);
  target_->addViewport(camera_);
  materials_ = std::make_unique<Materials>(kind_ == Kind::Embedded);
  textures_ = std::make_unique<Textures>();
  // Comes last because it is handed this object, with the window, scene and materials already in
  // it.
  smoothEdges_ = std::make_unique<SmoothEdges>(*this);
}

// Members go in reverse order: what uses the renderer goes before root_, and earlyStart_, to which
// the scene listens, goes after it.
Graphics::~Graphics() = default;

void Graphics::loadRenderer() {
  root_->loadPlugin(pluginFolder() + (kind_ == Kind::Embedded ? "/RenderSystem_GLES2" : "/RenderSystem_GL3Plus"));
  // Only one plugin is loaded, so the first renderer is the one wanted. No window is made along
  // with it; the constructor does that with its own options.
  root_->setRenderSystem(root_->getAvailableRenderers().front());
  root_->initialise(false);
}

void Graphics::resize(int width, int height) {
  // A picture held back has the old size, so it goes out before the buffers change.
  show();
  target_->resize(static_cast<unsigned>(width), static_cast<unsigned>(height));
  target_->windowMovedOrResized();
  smoothEdges_->resize();
}

void Graphics::draw() {
  show();
  root_->_fireFrameStarted();
  // False leaves the buffers unswapped; show() does that.
  root_->getRenderSystem()->_updateAllRenderTargets(false);
  isShown_ = false;
  if (!earlyStart_) return show();
  earlyStart_->finish();
}

void Graphics::show() {
  // Swaps once for each picture, however often it is called. Before the first picture the flag is
  // already set, so nothing happens.
  if (std::exchange(isShown_, true)) return;
  root_->getRenderSystem()->_swapAllRenderTargetBuffers();
  root_->_fireFrameEnded();
}

void Graphics::setSmoothEdges(bool smooth) {
  // One pass is enough on top of no samples, and Materials makes the material for it only on
  // desktops.
  smoothEdges_->setOn(smooth && samples_ == 0 && kind_ == Kind::Desktop);
}

Ogre::Viewport& Graphics::worldView() {
  return smoothEdges_->isOn() ? smoothEdges_->world() : *target_->getViewport(0);
}

std::size_t Graphics::trianglesDrawn() {
  return worldView()._getNumRenderedFaces();
}

void Graphics::savePicture(const std::string& file) {
  show();
  const unsigned width = target_->getWidth(), height = target_->getHeight();
  Pixels picture(static_cast<int>(width), static_cast<int>(height));
  target_->copyContentsToMemory(Ogre::Box(0, 0, width, height),
                                Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, picture.bytes.data()));
  // Alpha is every fourth byte: 3, 7, 11. Whatever drawing left there would make parts of the PNG
  // see-through.
  for (std::size_t alpha = 3; alpha < picture.bytes.size(); alpha += 4) picture.bytes[alpha] = 255;
  if (!writePng(picture, file)) throw std::runtime_error("the picture can't be written: " + file);
}
