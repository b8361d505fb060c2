/*
 * Draws the scene a second time, from a camera mirrored at the level of the water, into a texture
 * that the materials get once at the start. Each update looks for the first water in sight and
 * takes layers, scheme and mask from it. While there is one, the viewport draws after every second
 * update, and aim places the camera for it.
 */
#include "player/water_mirror.h"

#include <Ogre.h>

#include "engine/scenery/camera.h"
#include "game/environment/water.h"
#include "player/graphics.h"
#include "player/surface.h"
#include "player/view.h"

namespace {

constexpr unsigned kWidth = 512, kHeight = 256;  // as wide as the window is, its pixels are nearly square

}  // namespace

WaterMirror::WaterMirror(Graphics& graphics) : graphics_(graphics) {
  texture_ =
      Ogre::TextureManager::getSingleton().createManual("water mirror", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, kWidth,
                                                        kHeight, 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
  camera_ = graphics.scene().createCamera("water mirror");
  graphics.scene().getRootSceneNode()->createChildSceneNode()->attachObject(camera_);
  viewport_ = texture_->getBuffer()->getRenderTarget()->addViewport(camera_);
  viewport_->setBackgroundColour(Ogre::ColourValue::ZERO);
  viewport_->setOverlaysEnabled(false);
  // Otherwise Ogre would draw it with each frame; update switches it on when a picture is due.
  viewport_->setAutoUpdated(false);
  graphics.materials().setWaterMirror(texture_);
}

WaterMirror::~WaterMirror() {
  // The node is found through the camera, so it has to go first.
  graphics_.scene().destroySceneNode(camera_->getParentSceneNode());
  graphics_.scene().destroyCamera(camera_);
  Ogre::TextureManager::getSingleton().remove(texture_);
}

void WaterMirror::update(const Camera& camera) {
  const auto& waters = Shown<WaterReflection>::all();
  const auto water = std::ranges::find_if(waters, &WaterReflection::isInSight);
  const bool isSeen = water != waters.end();
  graphics_.materials().setMirrors(isSeen);
  // On moving water a mirror that is one picture late goes unseen.
  isDue_ = isSeen && !isDue_;
  viewport_->setAutoUpdated(isDue_);
  // Until the next picture is due, layers_ and the camera stay as the last one had them. Past this
  // line there is a water to read from, as isDue_ implies isSeen.
  if (!isDue_) return;
  layers_ = (*water)->m_ReflectLayers;
  viewport_->setMaterialScheme((*water)->m_DisablePixelLights ? Materials::kMirrorScheme : Materials::kLitMirrorScheme);
  viewport_->setVisibilityMask((*water)->changeLayers ? kMirroredMoving : kMirroredMoving | kMirroredStanding);
  aim(camera, (*water)->object().position().y, (*water)->m_ClipPlaneOffset);
}

void WaterMirror::aim(const Camera& camera, float height, float offset) {
  const auto mirrored = [](Vector3 way) { return Vector3{way.x, -way.y, way.z}; };
  const Rotation rotation = camera.object().rotation();
  Vector3 eye = camera.object().position();
  // With water at 2 and the eye at 5 this gives -1, as far below as it was above.
  eye.y = 2 * height - eye.y;

  const Ogre::Camera& main = graphics_.camera();
  camera_->setAspectRatio(main.getAspectRatio());
  camera_->setFOVy(main.getFOVy());
  camera_->setNearClipDistance(main.getNearClipDistance());
  camera_->setFarClipDistance(main.getFarClipDistance());
  // Turned on its head, the view is no mirror image any more, and faces keep their fronts.
  camera_->setCustomViewMatrix(
      true, viewFrom(eye, mirrored(rotation.right()), -mirrored(rotation.up()), mirrored(rotation.forward())));
  camera_->getParentSceneNode()->setPosition(eye.x, eye.y, eye.z);
  // Cuts off what lies under the water, which would otherwise stand between this low camera and
  // the things above. A positive offset raises the cut.
  camera_->enableCustomNearClipPlane(Ogre::Plane(Ogre::Vector3::UNIT_Y, height + offset));
}
