#include "player/shaders.h"

#include <OgreGpuProgramManager.h>
#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgreMaterialManager.h>
#include <OgreTechnique.h>

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <utility>

using Ogre::GpuProgramParameters;

namespace {

const std::string kGroup = "General";

// One source serves both languages. Phones can't compare in the sampler, so depth travels as a colour there.
constexpr const char* kDesktopVertex = "#version 150\n#define attribute in\n#define varying out\n";
constexpr const char* kDesktopPixel = R"(#version 150
#define varying in
#define texture2D texture
#define ShadowMap sampler2DShadow
out vec4 pixel;
float unshaded(sampler2DShadow map, vec3 place) { return texture(map, place); }
vec4 depthPixel() { return vec4(1.0); }
)";
constexpr const char* kEmbeddedVertex = "#version 100\nprecision highp float;\n";
constexpr const char* kEmbeddedPixel = R"(#version 100
precision highp float;
#define pixel gl_FragColor
#define ShadowMap sampler2D
float unshaded(sampler2D map, vec3 place) {
  return dot(texture2D(map, place.xy), vec4(1.0, 1.0 / 255.0, 1.0 / 65025.0, 0.0)) < place.z - 0.0012 ? 0.0 : 1.0;
}
vec4 depthPixel() {
  vec3 parts = fract(gl_FragCoord.z * vec3(1.0, 255.0, 65025.0));
  return vec4(parts - vec3(parts.yz, 0.0) / 255.0, 1.0);
}
)";

// Puts a corner into the world, whichever way its surface moves.
constexpr const char* kPlacement = R"(
attribute vec3 vertex;
attribute vec4 normal;
#if PLACEMENT == 2
uniform vec4 joints[72];
vec3 placed(vec3 point, float length) {
  int first = int(normal.w * 255.0 + 0.5) * 3;
  vec4 at = vec4(point, length);
  return vec3(dot(joints[first], at), dot(joints[first + 1], at), dot(joints[first + 2], at));
}
#elif PLACEMENT == 1
uniform mat4 placement;
vec3 placed(vec3 point, float length) { return (placement * vec4(point, length)).xyz; }
#else
vec3 placed(vec3 point, float length) { return point; }
#endif
)";

constexpr const char* kLampLight = R"(
uniform vec4 lampPlaces[LAMPS];
uniform vec4 lampColours[LAMPS];
uniform vec4 lampRooms[LAMPS];
vec3 lampLight(vec3 at, vec3 outside, vec4 lamp, vec4 shine, vec4 room) {
  vec2 within = room.zw - abs(at.xz - room.xy);
  vec3 away = lamp.xyz - at;
  float far = dot(away, away) * lamp.w;
  float near = max(1.0 - far, 0.0);
  return shine.rgb * (near * near * clamp(min(within.x, within.y) * 7.0, 0.0, 1.0) *
                      (dot(outside, away) * inversesqrt(dot(away, away) + 0.01) * 0.6 + 0.4));
}
vec3 lightOfLamps(vec3 at, vec3 outside) {
  vec3 light = vec3(0.0);
  for (int lamp = 0; lamp < LAMPS; ++lamp)
    light += lampLight(at, outside, lampPlaces[lamp], lampColours[lamp], lampRooms[lamp]);
  return max(light, 0.0);
}
)";

// What the corners of a surface hand on to its pixels.
constexpr const char* kHandedOn = R"(
varying vec3 softLight;
varying vec3 sunLight;
varying vec3 shadowPlace;
#if LAMPS && SHADOWS
varying vec3 place;
varying vec3 facing;
varying vec3 paint;
#endif
#if WATER
uniform vec4 waves;
varying vec3 ripple;
varying vec3 onScreen;
#endif
)";

// Flat faces have one light each, so nearly everything is counted at the corners. Pixels add shadows and lamps; the
// plainest picture has no shadows, and counts its lamps at the corners too.
constexpr const char* kSurfaceVertex = R"(
uniform mat4 viewProjection;
uniform mat4 shadowView;
uniform vec3 eye;
uniform vec3 toSun;
uniform vec3 sun;
uniform vec3 sky;
uniform vec3 ground;
uniform vec3 fog;
uniform vec2 fogReach;
uniform vec4 drift;
uniform vec4 cloudsAndClearing;
uniform vec4 groundFog;
attribute vec4 colour;
#if PLACEMENT > 0
uniform vec4 tint;
#endif
vec4 swell(vec4 phase) {
  vec4 part = abs(fract(phase) * 2.0 - 1.0);
  return part * part * (3.0 - 2.0 * part);
}
// Two patterns of soft patches at once: of the clouds, and of the fog.
vec2 patches(vec2 at) {
  vec4 place = at.xyxy * vec4(cloudsAndClearing.xx, 0.07, 0.09) - drift;
  vec4 both = swell(place + swell(place.yxwz * 0.63) * 0.45);
  return (both.xz + both.yw) * 0.5;
}
void main() {
  vec3 at = placed(vertex, 1.0);
  vec3 outside = placed(normal.xyz * 2.0 - 1.0, 0.0);
#if PLACEMENT > 0
  outside = normalize(outside);
  vec3 albedo = colour.rgb * tint.rgb;
  albedo *= albedo;
#else
  vec3 albedo = colour.rgb * colour.rgb;
#endif
  gl_Position = viewProjection * vec4(at, 1.0);
  float mist = clamp((distance(at, eye) - fogReach.x) * fogReach.y, 0.0, 1.0);
  vec3 soft = albedo * (mix(ground, sky, outside.y * 0.5 + 0.5) + colour.a * 3.0);
  vec2 pattern = patches(at.xz);
  vec2 fromClearing = at.xz - cloudsAndClearing.zw;
  float lying = groundFog.a * (0.35 + 0.65 * pattern.y) * min(0.3 + dot(fromClearing, fromClearing) * 0.015, 1.0);
  lying *= step(-100.0, at.y);  // the stages of figures in windows lie far below all weather
  softLight = mix(mix(soft, groundFog.rgb, lying), fog, mist);
  mist = 1.0 - (1.0 - mist) * (1.0 - lying);
  float cloud = cloudsAndClearing.y * clamp(pattern.x * 3.0 - 1.2, 0.0, 1.0);
  sunLight = albedo * sun * (max(dot(outside, toSun), 0.0) * (1.0 - mist) * (1.0 - cloud));
#if WATER
  ripple = vec3(dot(at.xz, waves.xy) - waves.z, dot(at.zx, waves.xy * vec2(1.0, -1.0)), waves.z);
  onScreen = gl_Position.xyw;
#endif
  shadowPlace = (shadowView * vec4(at + outside * 0.04, 1.0)).xyz;
#if LAMPS && SHADOWS
  place = at;
  facing = outside;
  paint = albedo * (1.0 - mist);
#elif LAMPS
  softLight += albedo * (1.0 - mist) * lightOfLamps(at, outside);
#endif
}
)";

constexpr const char* kSurfacePixel = R"(
uniform ShadowMap standing;
uniform ShadowMap moving;
uniform float shade;
#if CLEAR
uniform vec4 tint;
#endif
#if WATER && SHADOWS
uniform sampler2D mirror;
uniform float mirrors;
#endif
void main() {
#if SHADOWS
  float open = unshaded(standing, shadowPlace) * unshaded(moving, shadowPlace);
  vec3 light = softLight + sunLight * (1.0 - shade + shade * open);
#else
  vec3 light = softLight + sunLight;
#endif
#if LAMPS && SHADOWS
  light += paint * lightOfLamps(place, facing);
#endif
#if WATER
  float crest = sin(ripple.x * 7.0 + 1.8 * sin(ripple.y * 2.3 + ripple.z)) * sin(ripple.y * 1.9 + ripple.x * 1.1 + ripple.z * 1.4);
  light = light * (1.0 + 0.14 * crest) + vec3(dot(light, vec3(0.2)) * waves.w * smoothstep(0.8, 0.98, crest));
#endif
  light = mix(vec3(dot(light, vec3(0.3, 0.59, 0.11))), light, 0.87);
  light = light * (light * 2.4 + 0.04) / (light * (light * 2.3 + 0.62) + 0.12);
#if WATER && SHADOWS && CLEAR
  // Where nothing is mirrored, one sees into the water.
  vec4 seen = texture2D(mirror, onScreen.xy / onScreen.z * 0.5 + 0.5 + crest * vec2(0.003, 0.006)) * mirrors;
  pixel = vec4(mix(sqrt(light), seen.rgb / max(seen.a, 0.01), seen.a), mix(tint.a, 0.55, seen.a));
#elif CLEAR
  pixel = vec4(sqrt(light), tint.a);
#else
  pixel = vec4(sqrt(light), 1.0);
#endif
}
)";

constexpr const char* kShadowVertex = R"(
uniform mat4 viewProjection;
void main() { gl_Position = viewProjection * vec4(placed(vertex, 1.0), 1.0); }
)";
constexpr const char* kShadowPixel = "void main() { pixel = depthPixel(); }\n";

// Moved towards the eye, so that grass and what he holds don't count as hiding him.
constexpr const char* kSilhouetteVertex = R"(
uniform mat4 viewProjection;
uniform vec3 eye;
void main() {
  vec3 at = placed(vertex, 1.0);
  gl_Position = viewProjection * vec4(at + normalize(eye - at) * 0.55, 1.0);
}
)";
constexpr const char* kSilhouettePixel = "uniform vec4 tint;\nvoid main() { pixel = tint; }\n";

// Particles, lines and sprites in the world. A place below 0 in the texture stands for a soft round spot.
constexpr const char* kEffectVertex = R"(
uniform mat4 viewProjection;
uniform vec3 eye;
uniform vec3 fog;
uniform vec2 fogReach;
uniform vec3 daylight;
attribute vec3 vertex;
attribute vec2 uv0;
attribute vec4 colour;
varying vec4 shade;
varying vec2 spot;
void main() {
  gl_Position = viewProjection * vec4(vertex, 1.0);
  float mist = clamp((distance(vertex, eye) - fogReach.x) * fogReach.y, 0.0, 1.0);
  // Rings and marks are there to be seen, also in the dark.
  vec3 light = max(daylight, vec3(0.8 * float(PICTURE)));
  shade = vec4(mix(mix(colour.rgb * light, sqrt(fog), mist), colour.rgb, GLOWING), colour.a * (1.0 - mist * GLOWING));
  spot = uv0;
}
)";
constexpr const char* kEffectPixel = R"(
varying vec4 shade;
varying vec2 spot;
#if PICTURE
uniform sampler2D picture;
void main() { pixel = texture2D(picture, spot) * shade; }
#else
void main() {
  float edge = clamp((1.0 - dot(spot, spot)) * 1.6, 0.0, 1.0);
  pixel = vec4(shade.rgb, shade.a * edge);
}
#endif
)";

constexpr const char* kWidgetVertex = R"(
uniform vec4 windowSize;
attribute vec3 vertex;
attribute vec2 uv0;
attribute vec4 colour;
varying vec4 shade;
varying vec2 place;
void main() {
  gl_Position = vec4(vertex.x * windowSize.z * 2.0 - 1.0, 1.0 - vertex.y * windowSize.w * 2.0, 0.0, 1.0);
  shade = colour;
  place = uv0;
}
)";
constexpr const char* kWidgetPixel = R"(
uniform sampler2D picture;
varying vec4 shade;
varying vec2 place;
void main() { pixel = texture2D(picture, place) * shade; }
)";

Ogre::Vector3 plain(Vector3 vector) {
  return {vector.x, vector.y, vector.z};
}

Ogre::Vector3 plain(Colour colour) {
  return {colour.r, colour.g, colour.b};
}

Ogre::Pass& colourPass(Ogre::Material& material) {
  return *material.getTechnique(0)->getPasses().back();
}

// The view, and what `kPlacement` asks for.
void bindPlacement(const Ogre::Pass& pass, Shaders::Placement placement) {
  const auto corners = pass.getVertexProgramParameters();
  corners->setNamedAutoConstant("viewProjection", GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
  if (placement == Shaders::Placement::Moving)
    corners->setNamedAutoConstant("placement", GpuProgramParameters::ACT_WORLD_MATRIX);
  if (placement == Shaders::Placement::Jointed)
    corners->setNamedAutoConstant("joints", GpuProgramParameters::ACT_WORLD_MATRIX_ARRAY_3x4);
}

// One more texture for the pixels, under the name that their program has for it.
Ogre::TextureUnitState& addTexture(Ogre::Pass& pass, const char* name) {
  pass.getFragmentProgramParameters()->setNamedConstant(name, static_cast<int>(pass.getNumTextureUnitStates()));
  Ogre::TextureUnitState& unit = *pass.createTextureUnitState();
  unit.setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
  return unit;
}

}  // namespace

Shaders::Shaders(bool embedded) : embedded_(embedded) {
  makeSurfaces();
  for (const Effect effect : {Effect::Covering, Effect::Glowing, Effect::Picture})
    effects_[static_cast<int>(effect)] = makeEffects(effect);
  silhouette_ = makeSilhouette();
  widgets_ = makeWidgets();
}

void Shaders::setShadows(bool shadows) {
  if (std::exchange(shadows_, shadows) != shadows) makeSurfaces();
}

// Surfaces keep their materials; these get other programs.
void Shaders::makeSurfaces() {
  for (const Placement placement : {Placement::World, Placement::Moving, Placement::Jointed, Placement::Water}) {
    for (const int lamps : {0, kFewLamps, kLamps}) {
      for (const bool clear : {false, true}) {
        if (placement == Placement::World && clear) continue;
        surfaces_[static_cast<int>(placement)][variantFor(lamps)][clear] = makeSurface(placement, lamps, clear);
      }
    }
  }
}

int Shaders::variantFor(int lamps) {
  return lamps > kFewLamps ? 2 : lamps > 0 ? 1 : 0;
}

Ogre::MaterialPtr Shaders::surface(Placement placement, int lamps, bool clear) const {
  return surfaces_[static_cast<int>(placement)][variantFor(lamps)][clear];
}

std::string Shaders::program(const std::string& name, const std::string& source, const std::string& settings,
                             bool vertex) {
  const char* beginning =
      embedded_ ? (vertex ? kEmbeddedVertex : kEmbeddedPixel) : (vertex ? kDesktopVertex : kDesktopPixel);
  const std::string full = name + (vertex ? " corners" : " pixels");
  if (Ogre::GpuProgramManager::getSingleton().getByName(full, kGroup)) return full;
  auto program = Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(
      full, kGroup, embedded_ ? "glsles" : "glsl", vertex ? Ogre::GPT_VERTEX_PROGRAM : Ogre::GPT_FRAGMENT_PROGRAM);
  program->setSource(beginning + settings + source);
  program->load();
  if (program->hasCompileError()) throw std::runtime_error("the shader \"" + full + "\" has a mistake; see the log");
  return full;
}

Ogre::MaterialPtr Shaders::makeSurface(Placement placement, int lamps, bool clear) {
  const std::string name = "surface " + std::to_string(static_cast<int>(placement)) +
                           (lamps ? " lamps " + std::to_string(lamps) : "") + (clear ? " clear" : "");
  // Water is placed like any other thing that moves.
  const bool water = placement == Placement::Water;
  const Placement way = water ? Placement::Moving : placement;
  const std::string settings = "#define PLACEMENT " + std::to_string(static_cast<int>(way)) + "\n#define WATER " +
                               std::to_string(water) + "\n#define LAMPS " + std::to_string(lamps) + "\n#define CLEAR " +
                               std::to_string(clear) + "\n#define SHADOWS " + std::to_string(shadows_) + "\n";
  auto material = Ogre::MaterialManager::getSingleton().getByName(name, kGroup);
  const bool isNew = !material;
  if (isNew) material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  // Of a clear thing only the nearest faces are seen: a first pass finds them.
  if (isNew && clear && !water) {
    Ogre::Pass& first = *material->getTechnique(0)->getPass(0);
    drawDepthOnly(first, way);
    first.setColourWriteEnabled(false);
    first.setTransparentSortingForced(true);
    material->getTechnique(0)->createPass();
  }

  Ogre::Pass& pass = colourPass(*material);
  pass.removeAllTextureUnitStates();
  pass.setCullingMode(Ogre::CULL_ANTICLOCKWISE);
  const std::string variant = name + (shadows_ ? "" : " plain");
  const std::string lampsAtCorners = lamps && !shadows_ ? kLampLight : "";
  const std::string lampsAtPixels = lamps && shadows_ ? kLampLight : "";
  pass.setVertexProgram(program(variant, kPlacement + lampsAtCorners + kHandedOn + kSurfaceVertex, settings, true));
  pass.setFragmentProgram(program(variant, lampsAtPixels + kHandedOn + kSurfacePixel, settings, false));
  if (clear) {
    pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    pass.setDepthWriteEnabled(false);
  }
  bindPlacement(pass, way);
  bindOwnValues(pass, placement, lamps, clear);
  if (isNew) addShadowTechnique(*material, way);
  return material;
}

// What each surface says of itself.
void Shaders::bindOwnValues(const Ogre::Pass& pass, Placement placement, int lamps, bool clear) const {
  const auto corners = pass.getVertexProgramParameters(), pixels = pass.getFragmentProgramParameters();
  const auto bind = [](const auto& stage, const std::string& name, int number) {
    stage->setNamedAutoConstant(name, GpuProgramParameters::ACT_CUSTOM, number);
  };
  corners->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  if (placement != Placement::World) bind(corners, "tint", kTint);
  if (clear) bind(pixels, "tint", kTint);
  for (const auto& stage : {corners, pixels}) {
    if (placement == Placement::Water) bind(stage, "waves", kWaves);
  }
  for (int lamp = 0; lamp < lamps; ++lamp) {
    const std::string place = "[" + std::to_string(lamp) + "]";
    const auto& lighting = shadows_ ? pixels : corners;
    bind(lighting, "lampPlaces" + place, kLampPlaces + lamp);
    bind(lighting, "lampColours" + place, kLampColours + lamp);
    bind(lighting, "lampRooms" + place, kLampRooms + lamp);
  }
}

void Shaders::addShadowTechnique(Ogre::Material& material, Placement placement) {
  Ogre::Technique* technique = material.createTechnique();
  technique->setSchemeName(kShadowScheme);
  Ogre::Pass& pass = *technique->createPass();
  drawDepthOnly(pass, placement);
  pass.setColourWriteEnabled(embedded_);
}

void Shaders::drawDepthOnly(Ogre::Pass& pass, Placement placement) {
  const std::string name = "shadow " + std::to_string(static_cast<int>(placement));
  const std::string settings = "#define PLACEMENT " + std::to_string(static_cast<int>(placement)) + "\n";
  program(name, std::string(kPlacement) + kShadowVertex, settings, true);
  program(name, kShadowPixel, settings, false);
  pass.setVertexProgram(name + " corners");
  pass.setFragmentProgram(name + " pixels");
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthBias(-1, -2);
  bindPlacement(pass, placement);
}

Ogre::MaterialPtr Shaders::makeSilhouette() {
  const std::string name = "silhouette";
  const std::string settings = "#define PLACEMENT " + std::to_string(static_cast<int>(Placement::Jointed)) + "\n";
  auto material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_ANTICLOCKWISE);
  pass.setDepthFunction(Ogre::CMPF_GREATER);
  pass.setDepthWriteEnabled(false);
  pass.setVertexProgram(program(name, std::string(kPlacement) + kSilhouetteVertex, settings, true));
  pass.setFragmentProgram(program(name, kSilhouettePixel, settings, false));
  bindPlacement(pass, Placement::Jointed);
  pass.getVertexProgramParameters()->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  pass.getFragmentProgramParameters()->setNamedAutoConstant("tint", GpuProgramParameters::ACT_CUSTOM, kTint);
  material->load();
  return material;
}

Ogre::MaterialPtr Shaders::makeEffects(Effect effect) {
  const bool glowing = effect == Effect::Glowing, pictures = effect == Effect::Picture;
  const std::string name = "effects " + std::to_string(static_cast<int>(effect));
  const std::string settings = std::string("#define GLOWING ") + (glowing ? "1.0" : "0.0") + "\n#define PICTURE " +
                               std::to_string(pictures) + "\n";
  auto material = Ogre::MaterialManager::getSingleton().create(name, kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthWriteEnabled(false);
  pass.setSceneBlending(Ogre::SBF_SOURCE_ALPHA, glowing ? Ogre::SBF_ONE : Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
  pass.setVertexProgram(program(name, kEffectVertex, settings, true));
  pass.setFragmentProgram(program(name, kEffectPixel, settings, false));
  const auto corners = pass.getVertexProgramParameters();
  corners->setNamedAutoConstant("viewProjection", GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
  corners->setNamedAutoConstant("eye", GpuProgramParameters::ACT_CAMERA_POSITION);
  if (pictures) addTexture(pass, "picture");
  return material;
}

Ogre::MaterialPtr Shaders::makeWidgets() {
  auto material = Ogre::MaterialManager::getSingleton().create("widgets", kGroup);
  Ogre::Pass& pass = colourPass(*material);
  pass.setCullingMode(Ogre::CULL_NONE);
  pass.setDepthCheckEnabled(false);
  pass.setDepthWriteEnabled(false);
  pass.setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
  pass.setVertexProgram(program("widgets", kWidgetVertex, "", true));
  pass.setFragmentProgram(program("widgets", kWidgetPixel, "", false));
  pass.getVertexProgramParameters()->setNamedAutoConstant("windowSize", GpuProgramParameters::ACT_VIEWPORT_SIZE);
  addTexture(pass, "picture");
  return material;
}

std::vector<Ogre::MaterialPtr> Shaders::allSurfaces() const {
  std::vector<Ogre::MaterialPtr> all;
  for (const auto& placement : surfaces_) {
    for (const auto& lamps : placement) std::ranges::copy_if(lamps, std::back_inserter(all), &Ogre::MaterialPtr::get);
  }
  return all;
}

void Shaders::setShadowMaps(const Ogre::TexturePtr& standing, const Ogre::TexturePtr& moving) {
  const auto filter = embedded_ ? Ogre::FO_POINT : Ogre::FO_LINEAR;
  for (const Ogre::MaterialPtr& material : allSurfaces()) {
    Ogre::Pass& pass = colourPass(*material);
    pass.removeAllTextureUnitStates();
    for (const auto& [name, map] : {std::pair("standing", standing), std::pair("moving", moving)}) {
      Ogre::TextureUnitState& unit = addTexture(pass, name);
      unit.setTexture(map);
      unit.setTextureFiltering(filter, filter, Ogre::FO_NONE);
      unit.setTextureCompareEnabled(!embedded_);
      unit.setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
  }
  for (const int lamps : {0, kFewLamps, kLamps})
    addTexture(colourPass(*surface(Placement::Water, lamps, true)), "mirror").setTexture(waterMirror_);
}

void Shaders::setMirrors(bool mirrors) {
  if (!shadows_) return;
  for (const int lamps : {0, kFewLamps, kLamps}) {
    const auto pixels = colourPass(*surface(Placement::Water, lamps, true)).getFragmentProgramParameters();
    pixels->setNamedConstant("mirrors", mirrors ? 1.0f : 0.0f);
  }
}

void Shaders::setEffectPicture(const Ogre::TexturePtr& texture) {
  colourPass(*effects(Effect::Picture)).getTextureUnitState(0)->setTexture(texture);
}

void Shaders::setFrameLight(const FrameLight& light) {
  const Ogre::Vector2 fogReach(light.fogStart, 1 / std::max(light.fogEnd - light.fogStart, 0.01f));
  const auto setAir = [&](const Ogre::MaterialPtr& material) {
    const auto corners = colourPass(*material).getVertexProgramParameters();
    corners->setNamedConstant("fog", plain(light.fog));
    corners->setNamedConstant("fogReach", fogReach);
    return corners;
  };
  for (const Ogre::MaterialPtr& material : allSurfaces()) {
    const auto corners = setAir(material);
    corners->setNamedConstant(
        "drift", Ogre::Vector4(light.cloudDrift.x, light.cloudDrift.y, light.fogDrift.x, light.fogDrift.y));
    corners->setNamedConstant("cloudsAndClearing",
                              Ogre::Vector4(light.cloudsInMetre, light.cloudShade, light.clearing.x, light.clearing.y));
    corners->setNamedConstant(
        "groundFog", Ogre::Vector4(light.groundFog.r, light.groundFog.g, light.groundFog.b, light.groundFog.a));
    corners->setNamedConstant("toSun", plain(light.toSun));
    corners->setNamedConstant("sun", plain(light.sun));
    corners->setNamedConstant("sky", plain(light.sky));
    corners->setNamedConstant("ground", plain(light.ground));
    if (!shadows_) continue;
    colourPass(*material).getFragmentProgramParameters()->setNamedConstant("shade", light.shadowStrength);
    corners->setNamedConstant("shadowView", Ogre::Matrix4(Ogre::Affine3(&light.shadowView.cells[0][0])));
  }
  // Smoke and dust are not worth a count of their own: they are as bright as the sky over them.
  const Colour over = light.sky + light.sun * 0.6f;
  const auto seen = [](float channel) { return std::min(1.0f, std::sqrt(channel)); };
  for (const auto& material : effects_)
    setAir(material)->setNamedConstant("daylight", Ogre::Vector3(seen(over.r), seen(over.g), seen(over.b)));
}
