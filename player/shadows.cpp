#include "player/shadows.h"

#include <Ogre.h>

#include <utility>

#include "engine/core/clock.h"
#include "player/graphics.h"
#include "player/surface.h"
#include "player/view.h"

namespace {

constexpr float kHighestCaster = 60;  // metres from the middle of the view towards the sun
// The maps reach further than the view, so that it can move on for a while. The next one is begun while there is still
// time to draw it.
constexpr float kSpare = 1.25f, kSpareAtBeginning = 1.15f;
constexpr float kSunStep = 0.4f;  // degrees
constexpr double kPause = 0.1;    // between two pictures, in seconds

}  // namespace

Shadows::Shadows(Graphics& graphics, int pixels) : graphics_(graphics), pixels_(pixels) {
  standing_ = makeMap(graphics, "standing shadows", pixels, 2);
  next_ = makeMap(graphics, "next standing shadows", pixels, 3);
  // Drawn for every second picture, so it is coarser.
  moving_ = makeMap(graphics, "moving shadows", pixels / 2, 1);
  graphics.materials().setShadowMaps(standing_.texture, moving_.texture);
}

Shadows::~Shadows() {
  for (Map* map : {&standing_, &next_, &moving_}) {
    Ogre::SceneManager& scene = *map->camera->getSceneManager();
    scene.destroySceneNode(map->camera->getParentSceneNode());
    scene.destroyCamera(map->camera);
    Ogre::TextureManager::getSingleton().remove(map->texture);
  }
}

Shadows::Map Shadows::makeMap(Graphics& graphics, const char* name, int pixels, std::uint16_t depths) {
  Map map;
  const bool embedded = graphics.kind() == Graphics::Kind::Embedded;
  const auto size = static_cast<unsigned>(pixels);
  map.texture = Ogre::TextureManager::getSingleton().createManual(
      name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, size, size, 0, embedded ? Ogre::PF_BYTE_RGBA : Ogre::PF_DEPTH16,
      Ogre::TU_RENDERTARGET);
  map.target = map.texture->getBuffer()->getRenderTarget();
  map.target->setAutoUpdated(false);
  // Phones keep depths apart from the texture, and share them among maps of one size; what is added later needs its
  // own.
  if (embedded) map.target->setDepthBufferPool(depths);
  map.camera = graphics.scene().createCamera(name);
  graphics.scene().getRootSceneNode()->createChildSceneNode()->attachObject(map.camera);
  map.camera->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
  map.camera->setNearClipDistance(1);
  map.camera->setFarClipDistance(2 * kHighestCaster);
  Ogre::Viewport* viewport = map.target->addViewport(map.camera);
  viewport->setMaterialScheme(Materials::kShadowScheme);
  viewport->setBackgroundColour(Ogre::ColourValue::White);
  viewport->setOverlaysEnabled(false);
  return map;
}

void Shadows::Map::draw(std::uint32_t shown, bool afresh) const {
  Ogre::Viewport& viewport = *target->getViewport(0);
  viewport.setVisibilityMask(shown);
  viewport.setClearEveryFrame(afresh);
  target->update();
}

const Matrix& Shadows::draw(Vector3 centre, float radius, Vector3 toSun, const Casters& casters) {
  const auto covers = [&](const View& view, float spare) {
    return distance(centre, view.centre) + radius <= view.radius * spare;
  };
  // After a leap or a pause the whole map is due at once.
  const double now = time().realNow();
  const bool isLost = !covers(view_, kSpare) || now - std::exchange(lastPicture_, now) > kPause;
  const View& latest = isNextBegun_ ? nextView_ : view_;
  isStale_ |= casters.anyWent || (casters.anyCame && isLost) || !covers(latest, kSpareAtBeginning) ||
              radius < latest.radius / kSpare || angleBetween(toSun, latest.toSun) > kSunStep;
  if (isStale_ && (!isNextBegun_ || isLost)) begin(centre, radius, toSun);

  if (casters.anyCame && !isLost) {
    standing_.draw(kNewStandingShadow, false);
    if (isNextBegun_) next_.draw(kNewStandingShadow, false);
  }

  // A moving shadow that is one picture late goes unseen, unless the whole map has moved under it.
  movingIsFresh_ = !movingIsFresh_ || isLost;
  if (isNextBegun_ && (isLost || !movingIsFresh_)) drawParts(isLost ? kPartsOfShadows : 1);
  if (isNextBegun_ && movingIsFresh_ && partsDrawn_ == kPartsOfShadows) showNext();
  if (movingIsFresh_ && (casters.anyMoves || !movingIsEmpty_)) {
    moving_.draw(kMovingShadow, true);
    movingIsEmpty_ = !casters.anyMoves;
  }
  return view_.toMap;
}

void Shadows::begin(Vector3 centre, float radius, Vector3 toSun) {
  isNextBegun_ = true;
  isStale_ = false;
  partsDrawn_ = 0;

  const Rotation looking = Rotation::looking(-toSun, std::abs(toSun.y) > 0.99f ? kForward : kUp);
  const float width = 2 * radius * kSpare;
  // In whole pixels of the map, or the edges of all shadows would crawl.
  const float pixel = width / static_cast<float>(pixels_);
  const auto snapped = [&](Vector3 axis) { return std::round(dot(centre, axis) / pixel) * pixel; };
  const Vector3 right = looking.right(), up = looking.up(), forward = looking.forward();
  const Vector3 eye = right * snapped(right) + up * snapped(up) + forward * (dot(centre, forward) - kHighestCaster);
  nextView_ = {centre, toSun, radius, {}};
  next_.camera->setOrthoWindow(width, width);
  next_.camera->setCustomViewMatrix(true, viewFrom(eye, right, up, forward));
  next_.camera->getParentSceneNode()->setPosition(eye.x, eye.y, eye.z);

  // The renderer draws textures upside down, so up in the world is down in the map.
  const Ogre::Matrix4 bias(0.5f, 0, 0, 0.5f, 0, -0.5f, 0, 0.5f, 0, 0, 0.5f, 0.5f, 0, 0, 0, 1);
  const Ogre::Matrix4 toMap =
      bias * next_.camera->getProjectionMatrixWithRSDepth() * Ogre::Matrix4(next_.camera->getViewMatrix());
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) nextView_.toMap.cells[row][column] = toMap[row][column];
  }
}

void Shadows::drawParts(int count) {
  for (; count > 0 && partsDrawn_ < kPartsOfShadows; --count, ++partsDrawn_)
    next_.draw(standingShadow(partsDrawn_), partsDrawn_ == 0);
}

void Shadows::showNext() {
  isNextBegun_ = false;
  view_ = nextView_;
  std::swap(standing_, next_);
  graphics_.materials().setStandingShadows(standing_.texture);

  const Ogre::Camera& sun = *standing_.camera;
  moving_.camera->setOrthoWindow(sun.getOrthoWindowWidth(), sun.getOrthoWindowHeight());
  moving_.camera->setCustomViewMatrix(true, Ogre::Affine3(sun.getViewMatrix()));
  moving_.camera->getParentSceneNode()->setPosition(sun.getParentSceneNode()->getPosition());
}
