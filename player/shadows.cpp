#include "player/shadows.h"

#include <Ogre.h>

#include "player/graphics.h"
#include "player/surface.h"
#include "player/view.h"

namespace {

constexpr float kHighestCaster = 60;  // metres from the middle of the view towards the sun
// The maps reach further than the view, so that it can move on for a while before they are drawn again.
constexpr float kSpare = 1.25f;
constexpr float kSunStep = 0.4f;  // degrees

}  // namespace

Shadows::Shadows(Graphics& graphics, int pixels) : pixels_(pixels) {
  standing_ = makeMap(graphics, "standing shadows", pixels, kStandingShadow);
  // Drawn in every frame, so it is coarser.
  moving_ = makeMap(graphics, "moving shadows", pixels / 2, kMovingShadow);
  graphics.materials().setShadowMaps(standing_.texture, moving_.texture);
}

Shadows::~Shadows() {
  for (Map* map : {&standing_, &moving_}) {
    Ogre::SceneManager& scene = *map->camera->getSceneManager();
    scene.destroySceneNode(map->camera->getParentSceneNode());
    scene.destroyCamera(map->camera);
    Ogre::TextureManager::getSingleton().remove(map->texture);
  }
}

Shadows::Map Shadows::makeMap(Graphics& graphics, const char* name, int pixels, std::uint32_t shown) {
  Map map;
  const bool embedded = graphics.kind() == Graphics::Kind::Embedded;
  const auto size = static_cast<unsigned>(pixels);
  map.texture = Ogre::TextureManager::getSingleton().createManual(
      name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, size, size, 0, embedded ? Ogre::PF_BYTE_RGBA : Ogre::PF_DEPTH16,
      Ogre::TU_RENDERTARGET);
  map.target = map.texture->getBuffer()->getRenderTarget();
  map.target->setAutoUpdated(false);
  map.camera = graphics.scene().createCamera(name);
  graphics.scene().getRootSceneNode()->createChildSceneNode()->attachObject(map.camera);
  map.camera->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
  map.camera->setNearClipDistance(1);
  map.camera->setFarClipDistance(2 * kHighestCaster);
  Ogre::Viewport* viewport = map.target->addViewport(map.camera);
  viewport->setMaterialScheme(Materials::kShadowScheme);
  viewport->setVisibilityMask(shown);
  viewport->setBackgroundColour(Ogre::ColourValue::White);
  viewport->setOverlaysEnabled(false);
  return map;
}

const Matrix& Shadows::draw(Vector3 centre, float radius, Vector3 toSun, bool standingChanged, bool anythingMoves) {
  const bool moved = distance(centre, centre_) + radius > radius_ * kSpare || radius < radius_ / kSpare;
  bool aimed = false;
  if (standingChanged || moved || angleBetween(toSun, toSun_) > kSunStep) {
    aimed = moved || toSun != toSun_;
    if (aimed) aim(centre, radius, toSun);
    standing_.target->update();
  }
  // A shadow that is one picture late goes unseen, unless the whole map has moved under it.
  movingIsFresh_ = !movingIsFresh_ || aimed;
  if (movingIsFresh_ && (anythingMoves || !movingIsEmpty_)) {
    moving_.target->update();
    movingIsEmpty_ = !anythingMoves;
  }
  return toMap_;
}

void Shadows::aim(Vector3 centre, float radius, Vector3 toSun) {
  toSun_ = toSun;
  radius_ = radius;
  const Rotation looking = Rotation::looking(-toSun, std::abs(toSun.y) > 0.99f ? kForward : kUp);
  const float width = 2 * radius * kSpare;

  // In whole pixels of the map, or the edges of all shadows would crawl.
  const float pixel = width / static_cast<float>(pixels_);
  const auto snapped = [&](Vector3 axis) { return std::round(dot(centre, axis) / pixel) * pixel; };
  const Vector3 right = looking.right(), up = looking.up(), forward = looking.forward();
  const Vector3 eye = right * snapped(right) + up * snapped(up) + forward * (dot(centre, forward) - kHighestCaster);
  centre_ = centre;

  for (const Map* map : {&standing_, &moving_}) {
    map->camera->setOrthoWindow(width, width);
    map->camera->setCustomViewMatrix(true, viewFrom(eye, right, up, forward));
    map->camera->getParentSceneNode()->setPosition(eye.x, eye.y, eye.z);
  }
  // The renderer draws textures upside down, so up in the world is down in the map.
  const Ogre::Matrix4 bias(0.5f, 0, 0, 0.5f, 0, -0.5f, 0, 0.5f, 0, 0, 0.5f, 0.5f, 0, 0, 0, 1);
  const Ogre::Matrix4 toMap =
      bias * standing_.camera->getProjectionMatrixWithRSDepth() * Ogre::Matrix4(standing_.camera->getViewMatrix());
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) toMap_.cells[row][column] = toMap[row][column];
  }
}
