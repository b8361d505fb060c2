#include "player/world_picture.h"

#include <Ogre.h>

#include "engine/core/clock.h"
#include "engine/platform/window.h"
#include "engine/scenery/air.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"
#include "engine/scenery/material.h"
#include "player/graphics.h"
#include "player/textures.h"
#include "player/view.h"

namespace {

// Content gives light as colours and everyday numbers; these are their strengths on the surfaces.
constexpr float kSunStrength = 1.35f;
constexpr float kSkyStrength = 1.5f;
constexpr float kLampStrength = 1.5f;
constexpr float kDazzle = 3;
constexpr float kMoonOnRims = 5;
constexpr float kLastMoonlight = 0.5f, kFullMoonlight = 0.2f;  // how bright the light from the sky is then
constexpr Colour kGroundTone{1.2f, 0.95f, 0.75f, 1};
// Shadows further away are not worth their pixels.
constexpr float kShadowReach = 70;
constexpr float kShadowsInFog = 0.6f;  // the part of its way from start to end in which they are still seen
// Nearer than this nothing can be told apart anyway, and distant surfaces need the precision.
constexpr float kNearest = 0.3f;
constexpr float kCloudsInMetre = 0.02f, kCloudPace = 0.012f, kFogPace = 0.03f;
constexpr Vector2 kNowhere{10000, 10000};
constexpr int kShadowPixels[] = {0, 1024, 2048};  // by quality; the plainest has no shadows

Colour linear(Colour colour) {
  return colour * colour;
}

// The last step of the shaders, for the one colour that no shader draws.
Colour onScreen(Colour light) {
  const auto channel = [](float c) { return std::sqrt(c * (c * 2.4f + 0.04f) / (c * (c * 2.3f + 0.62f) + 0.12f)); };
  const float grey = 0.3f * light.r + 0.59f * light.g + 0.11f * light.b;
  const Colour dusty = lerp({grey, grey, grey, 1}, light, 0.87f);
  return {channel(dusty.r), channel(dusty.g), channel(dusty.b), 1};
}

// A spot is drawn as a lamp that shines from the middle of its cone.
LampLight lampLight(const Light& light) {
  const Vector3 place = light.object().position();
  const Colour colour = linear(light.colour) * (light.intensity * kLampStrength);
  LampLight lamp{place, light.range, colour};
  if (light.kind == LightKind::Spot) {
    lamp = {place + light.object().forward() * (light.range * 0.4f), light.range * 0.6f, colour};
  }
  lamp.room = roomOf(place).value_or(lamp.room);
  return lamp;
}

// What the game has put into the air: shadows of clouds, and fog on the ground or clouds high above it.
void addWeather(FrameLight& frame) {
  const Material& values = sharedShaderValues();
  const auto now = static_cast<float>(time().now());
  const Vector4 clouds = values.vector("_CloudFactor");
  frame.cloudShade = clamp01(values.number("_Intencity"));
  frame.cloudsInMetre = clouds.z * kCloudsInMetre;
  frame.cloudDrift = Vector2(clouds.x, clouds.y) * (now * kCloudPace);

  const bool isFog = values.colour("_FogColor").a > 0;
  const Colour veil = values.colour(isFog ? "_FogColor" : "_Color");
  const float thickness = veil.a * (isFog ? 1 - values.number("_FogTransparency") : 1);
  frame.groundFog = (linear(veil) * (frame.sky + frame.sun * 0.3f)).withAlpha(thickness);
  const Vector3 way = Rotation::about(kUp, values.number("_CloudMapRotation")).forward();
  frame.fogDrift = Vector2(way.x, way.z) * (now * kFogPace);
  frame.clearing = isFog ? Vector2(values.vector("_CurPos").x, values.vector("_CurPos").y) : kNowhere;
}

// The middle and the size of the ground in sight.
std::pair<Vector3, float> groundInSight(const Camera& camera) {
  const float reach =
      air().fog ? std::min(kShadowReach, mix(air().fogStart, air().fogEnd, kShadowsInFog)) : kShadowReach;
  std::vector<Vector3> corners;
  for (const Vector2 corner : {Vector2{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
    const Ray ray = camera.rayThroughView(corner);
    const float down = -ray.direction.y;
    const float way = down > 0.01f ? ray.origin.y / down : reach;
    corners.push_back(ray.origin + ray.direction * clamp(way, 0.0f, reach));
  }
  const Vector3 centre = (corners[0] + corners[1] + corners[2] + corners[3]) / 4;
  float radius = 0;
  for (const Vector3 corner : corners) radius = std::max(radius, distance(corner, centre));
  return {centre, radius};
}

}  // namespace

WorldPicture::WorldPicture(Graphics& graphics)
    : graphics_(graphics),
      models_(graphics),
      effects_(graphics),
      waterMirror_(graphics),
      veil_(graphics),
      lampMap_(graphics.materials()) {}

WorldPicture::~WorldPicture() {
  for (FurtherView& view : furtherViews_) close(view);
}

void WorldPicture::update() {
  const Camera* camera = mainCamera();
  graphics_.target().getViewport(0)->setVisibilityMask(0);
  Ogre::Viewport& viewport = graphics_.worldView();
  viewport.setVisibilityMask(camera ? std::uint32_t{kSeen} : 0);
  if (!camera) {
    // What was drawn into a texture stays there.
    for (FurtherView& view : furtherViews_) view.viewport->setAutoUpdated(false);
    return viewport.setBackgroundColour(Ogre::ColourValue::Black);
  }

  if (quality_ != qualityLevel()) {
    quality_ = qualityLevel();
    shadows_.reset();
    graphics_.materials().setShadows(quality_ > 0);
    models_.setPlain(quality_ == 0);
    if (quality_ > 0) shadows_ = std::make_unique<Shadows>(graphics_, kShadowPixels[quality_]);
  }
  followCamera(*camera, graphics_.camera());
  followLight(*camera);
  waterMirror_.update(*camera);
}

// Answers the layers that all cameras show, the main one first.
std::vector<int> WorldPicture::followFurtherCameras(const Camera& mainOne) {
  std::vector<int> layers{mainOne.layers};
  for (const Camera* camera : Shown<Camera>::all()) {
    const bool drawsNowhere = camera->target && !camera->target->pixels;
    if (camera == &mainOne || camera->isMain || drawsNowhere || !(camera->layers & ~mainOne.layers)) continue;
    const std::size_t number = layers.size();
    layers.push_back(camera->layers);
    if (number > furtherViews_.size()) furtherViews_.emplace_back();
    FurtherView& view = furtherViews_[number - 1];
    if (!view.camera || view.shown != (camera->target ? camera->target->pixels : nullptr)) {
      close(view);
      open(view, *camera, static_cast<int>(number));
    }
    // One that sees all that the main one sees draws that as well.
    if (!(mainOne.layers & ~camera->layers)) view.viewport->setVisibilityMask(kSeen | seenBy(static_cast<int>(number)));
    followCamera(*camera, *furtherViews_[number - 1].camera);
  }
  for (std::size_t place = 0; place < furtherViews_.size(); ++place) {
    FurtherView& view = furtherViews_[place];
    // What is seen in a window does well with every second picture.
    view.isDue = !view.texture || !view.isDue;
    view.viewport->setAutoUpdated(place + 1 < layers.size() && view.isDue);
  }
  return layers;
}

void WorldPicture::open(FurtherView& view, const Camera& camera, int number) {
  const std::string name = "further " + std::to_string(number);
  view.camera = graphics_.scene().createCamera(name);
  graphics_.scene().getRootSceneNode()->createChildSceneNode()->attachObject(view.camera);
  if (const Texture* target = camera.target) {
    view.shown = target->pixels;
    view.texture = graphics_.textures().drawInto(view.shown, target->width, target->height);
    view.viewport = view.texture->getBuffer()->getRenderTarget()->addViewport(view.camera);
    view.viewport->setBackgroundColour(Ogre::ColourValue::ZERO);
  } else {
    view.viewport = graphics_.target().addViewport(view.camera, number);
    view.viewport->setClearEveryFrame(true, Ogre::FBT_DEPTH);
  }
  view.viewport->setVisibilityMask(seenBy(number));
}

void WorldPicture::close(FurtherView& view) {
  if (!view.camera) return;
  view.viewport->getTarget()->removeViewport(view.viewport->getZOrder());
  graphics_.scene().destroySceneNode(view.camera->getParentSceneNode());
  graphics_.scene().destroyCamera(view.camera);
  view = {};
}

void WorldPicture::followCamera(const Camera& camera, Ogre::Camera& drawing) {
  const Object& object = camera.object();
  const Vector3 eye = object.position();
  const Rotation rotation = object.rotation();
  const Vector2 size = camera.targetSize();
  drawing.setAspectRatio(size.x / size.y);
  drawing.setProjectionType(camera.orthographic ? Ogre::PT_ORTHOGRAPHIC : Ogre::PT_PERSPECTIVE);
  if (camera.orthographic) drawing.setOrthoWindowHeight(2 * camera.orthographicSize);
  drawing.setFOVy(Ogre::Degree(camera.fieldOfView));
  drawing.setNearClipDistance(std::max(camera.nearest, kNearest));
  drawing.setFarClipDistance(camera.farthest);
  drawing.setCustomViewMatrix(true, viewFrom(eye, rotation.right(), rotation.up(), rotation.forward()));
  drawing.getParentSceneNode()->setPosition(eye.x, eye.y, eye.z);
}

void WorldPicture::followLight(const Camera& camera) {
  FrameLight frame;
  frame.sun = {0, 0, 0, 0};
  frame.shadowStrength = 0;
  std::vector<LampLight> lamps;
  for (const Light* light : Shown<Light>::all()) {
    if (light->kind != LightKind::Sun) {
      lamps.push_back(lampLight(*light));
      continue;
    }
    frame.toSun = -light->object().forward();
    frame.sun = linear(light->colour) * (light->intensity * kSunStrength);
    frame.shadowStrength = light->shadowStrength;
  }

  frame.moonlight =
      frame.sun * (kMoonOnRims * smoothStep(0, 1, partOfWay(kLastMoonlight, kFullMoonlight, frame.sun.g)));

  // Eyes that are used to the sun see little of a lamp.
  const float dazzle = 1 + kDazzle * std::max(dot(frame.toSun, kUp), 0.0f) * frame.sun.g;
  for (LampLight& lamp : lamps) lamp.colour = lamp.colour * (1 / dazzle);

  const Air& around = air();
  frame.sky = linear(around.ambient) * kSkyStrength;
  frame.ground = linear(around.ambient) * kGroundTone;
  frame.fog = linear(around.fogColour);
  frame.fogStart = around.fog ? around.fogStart : camera.farthest;
  frame.fogEnd = around.fog ? around.fogEnd : camera.farthest * 2;
  addWeather(frame);
  const Colour sky = onScreen(linear(around.fog ? around.fogColour : around.sky));
  graphics_.worldView().setBackgroundColour(Ogre::ColourValue(sky.r, sky.g, sky.b));

  models_.setMirroredLayers(waterMirror_.layers());
  models_.update(followFurtherCameras(camera), lamps);
  effects_.update(camera, frame.groundFog.a);
  const auto [centre, radius] = groundInSight(camera);
  if (shadows_) veil_.update(frame, centre);
  if (!shadows_) veil_.hide();
  // The last picture is waited for only now, when the next one begins.
  graphics_.show();
  lampMap_.update(lamps, centre);
  if (shadows_) {
    frame.shadowView = shadows_->draw(centre, radius, frame.toSun, models_.casters());
    models_.expectShadows(frame.shadowView);
  }
  graphics_.materials().setFrameLight(frame);
}
