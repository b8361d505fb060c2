/*
 * Holds the GLSL sources for what is drawn and compiles them through Ogre, one variant for each
 * set of settings. putOn takes the two sources of a kind, puts the settings before them as #define
 * lines, and gives the pass the names of the finished programs. program() adds the beginning for
 * desktops or phones, which evens out the two languages, and compiles only what Ogre doesn't yet
 * know by name. So the name must tell apart whatever differs in the source.
 */
#include "player/shaders.h"

#include <OgreGpuProgramManager.h>
#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgrePass.h>

#include <stdexcept>

namespace {

// One source serves both languages. What is drawn twice has to get the same depth from both programs. Phones can't
// compare in the sampler, so depth travels as a colour there.
constexpr const char* kDesktopVertex =
    "#version 150\n#define attribute in\n#define varying out\ninvariant gl_Position;\n";
// A shadow sampler compares place.z with the depth in the map by itself and returns how much is
// lit. The map's own depth is enough for that, so depthPixel has nothing to say and writes plain
// white.
constexpr const char* kDesktopPixel = R"(#version 150
#define varying in
#define texture2D texture
#define ShadowMap sampler2DShadow
out vec4 pixel;
float unshaded(sampler2DShadow map, vec3 place) { return texture(map, place); }
vec4 depthPixel() { return vec4(1.0); }
)";
constexpr const char* kEmbeddedVertex = "#version 100\nprecision highp float;\ninvariant gl_Position;\n";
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

// A lamp's w is one over its squared reach: with 0.04 the light ends at a distance of 5, and at
// 2.5 it has (1 − 0.25)² = 0.56 of its strength. A room holds centre and half sizes, and light
// fades over the last seventh of a unit before its edge. Faces turned away can count below 0,
// hence the max at the end. In the lamp map a texel lists up to four lamps: 3, 7, 0, 0 reads lamps
// 3 and 7 and stops, as 0 ends the list. The first entry is read in any case, so an empty texel
// reads lamp 0.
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
#if LAMP_MAP
// Reading what a lamp is like costs more than counting its light, so each place reads only its own few.
uniform sampler2D lampMap;
vec3 lightOfLamps(vec3 at, vec3 outside) {
  vec3 light = vec3(0.0);
  vec4 lamps = texture2D(lampMap, at.xz / float(LAMP_MAP)) * 255.0 + 0.5;
  do {
    int lamp = int(lamps.x);
    light += lampLight(at, outside, lampPlaces[lamp], lampColours[lamp], lampRooms[lamp]);
    lamps = vec4(lamps.yzw, 0.0);
  } while (lamps.x >= 1.0);
  return max(light, 0.0);
}
#else
vec3 lightOfLamps(vec3 at, vec3 outside) {
  vec3 light = vec3(0.0);
  for (int lamp = 0; lamp < LAMPS; ++lamp)
    light += lampLight(at, outside, lampPlaces[lamp], lampColours[lamp], lampRooms[lamp]);
  return max(light, 0.0);
}
#endif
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
varying vec4 moving1;  // where in the pictures of waves and of glints it is
varying vec4 moving2;  // and in those of foam and of wiggles
varying vec4 film;     // how much it hides, how much foam there can be, how far it wiggles, how much it glitters
varying vec4 foamLight;  // how much brighter than water foam is, and how clearly it mirrors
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
#if SHADOWS
uniform float shade;
#endif
attribute vec4 colour;
#if PLACEMENT > 0
uniform vec4 tint;
#endif
#if PLACEMENT == 2
uniform vec3 moonlight;
#endif
#if WATER
uniform vec4 water[6];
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
#if WATER
  // Its red says how far the shore is: the deeper, the more one sees of the water and the less of the ground.
  float fromShore = colour.r * 8.0;
  float deep = min((1.0 - exp(-fromShore * water[5].x)) * water[4].w, 1.0);
  vec3 albedo = mix(tint.rgb, water[4].rgb, deep) * colour.g;
  albedo *= albedo;
#elif PLACEMENT > 0
  outside = normalize(outside);
  vec3 albedo = colour.rgb * tint.rgb;
  albedo *= albedo;
#else
  vec3 albedo = colour.rgb * colour.rgb;
#endif
  gl_Position = viewProjection * vec4(at, 1.0);
  float mist = clamp((distance(at, eye) - fogReach.x) * fogReach.y, 0.0, 1.0);
  vec3 soft = albedo * (mix(ground, sky, outside.y * 0.5 + 0.5) + colour.a * 3.0);
#if PLACEMENT == 2
  // From behind, as the camera looks, so that a figure has a pale rim in the dark.
  soft += (albedo * 0.7 + 0.12) * moonlight * (max(dot(outside, vec3(-0.54, 0.64, 0.54)), 0.0) * step(-100.0, at.y));
#endif
  vec2 pattern = patches(at.xz);
  vec2 fromClearing = at.xz - cloudsAndClearing.zw;
  float lying = groundFog.a * (0.35 + 0.65 * pattern.y) * min(0.3 + dot(fromClearing, fromClearing) * 0.015, 1.0);
  lying *= step(-100.0, at.y);  // the stages of figures in windows lie far below all weather
  softLight = mix(mix(soft, groundFog.rgb, lying), fog, mist);
  mist = 1.0 - (1.0 - mist) * (1.0 - lying);
  float cloud = cloudsAndClearing.y * clamp(pattern.x * 3.0 - 1.2, 0.0, 1.0);
  sunLight = albedo * sun * (max(dot(outside, toSun), 0.0) * (1.0 - mist) * (1.0 - cloud));
#if SHADOWS
  softLight += sunLight * (1.0 - shade);  // this much is left in a shadow
  sunLight *= shade;
#endif
#if WATER
  vec2 along = vec2(dot(at.xz, water[0].xy), dot(at.xz, water[0].zw));
  vec2 across = vec2(dot(at.zx, water[0].xy * vec2(1.0, -1.0)), dot(at.zx, water[0].zw * vec2(1.0, -1.0)));
  moving1 = vec4(along.x * water[1].x - water[2].x, across.x * water[1].y, along.y * water[1].z - water[2].y, across.y * water[1].z);
  moving2 = at.xzxz * vec4(water[3].ww * 0.4, water[1].ww);
  // It washes up and down the shore, here sooner and there later.
  float foam = 1.0 - fromShore * water[3].w + 0.3 * sin(water[2].w + at.x * 0.5 + at.z * 0.3);
  film = vec4(mix(tint.a, 1.0, deep), max(foam, -3.0), water[2].z, water[5].y);
  foamLight = vec4(min(water[3].rgb * water[3].rgb / max(albedo, 0.02) - 1.0, 20.0) * (1.0 - mist), water[5].z);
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

// Only sunLight is multiplied by what the shadow maps leave open; softLight stays as it is. A
// place is lit by the sun only if both maps leave it open, and CALM saves the look into the moving
// one. Lamps are added before the colours are paled a little and bent by a curve that keeps bright
// light from burning out: a light of 1 becomes 0.80. The square root, last of all, undoes the
// squaring of the colours at the corners. On water, foam takes away from the mirror, and with
// mirrors at 0 only the water's own colour remains.
constexpr const char* kSurfacePixel = R"(
uniform ShadowMap standing;
uniform ShadowMap moving;
#if WATER
uniform sampler2D mirror;
uniform sampler2D waves;
uniform sampler2D glints;
uniform sampler2D foams;
uniform sampler2D wiggles;
uniform float mirrors;
#elif CLEAR
uniform vec4 tint;
#endif
void main() {
#if SHADOWS && (WATER || CLEAR == 0)
  float open = unshaded(standing, shadowPlace);
#if CALM == 0
  open *= unshaded(moving, shadowPlace);
#endif
  vec3 light = softLight + sunLight * open;
#else
  // A veil has no shadows on it: one would look into them as into holes.
  vec3 light = softLight + sunLight;
#endif
#if LAMPS && SHADOWS
  light += paint * lightOfLamps(place, facing);
#endif
#if WATER
  vec2 bend = vec2((texture2D(wiggles, moving2.zw).r - 0.5) * film.z);
  float wave = texture2D(waves, moving1.xy + bend).r;
  // It glitters only where a wave lifts it.
  float glint = texture2D(glints, moving1.zw + bend).r * clamp(wave * 3.0 - 1.4, 0.0, 1.0) * film.w;
  float foam = clamp((texture2D(foams, moving2.xy + bend).r + film.y - 1.0) * 4.0, 0.0, 1.0);
  light = light * (0.8 + 0.4 * wave) * (1.0 + foamLight.rgb * foam) + vec3(dot(light, vec3(0.4)) * glint);
#endif
  light = mix(vec3(dot(light, vec3(0.3, 0.59, 0.11))), light, 0.87);
  light = light * (light * 2.4 + 0.04) / (light * (light * 2.3 + 0.62) + 0.12);
#if WATER
  // Where nothing is mirrored, one sees into the water.
  vec4 seen = texture2D(mirror, onScreen.xy / onScreen.z * 0.5 + 0.5 + (wave - 0.5) * vec2(0.012, 0.024)) * mirrors;
  seen.a *= foamLight.w * (1.0 - foam);
  float hides = max(film.x, min(foam + glint, 1.0));
  pixel = vec4(mix(sqrt(light), seen.rgb / max(seen.a, 0.01), seen.a), mix(hides, max(hides, 0.55), seen.a));
#elif CLEAR
  pixel = vec4(sqrt(light), tint.a);
#else
  pixel = vec4(sqrt(light), 1.0);
#endif
}
)";

// Uses the same placed() as the surface, so that both programs reach the same depth. Its second
// argument is 1.0 for points and 0.0 for directions, which leaves out the shift. With PLACEMENT 2,
// a normal.w of 2/255 picks joints[6] to joints[8], the three rows of one joint, so 72 vectors
// serve 24 joints.
constexpr const char* kDepthVertex = R"(
uniform mat4 viewProjection;
void main() { gl_Position = viewProjection * vec4(placed(vertex, 1.0), 1.0); }
)";
// depthPixel comes from the beginning that program() puts in front, so this one line serves both
// ways of keeping depth.
constexpr const char* kDepthPixel = "void main() { pixel = depthPixel(); }\n";

// Moved towards the eye, so that grass and what he holds don't count as hiding him.
constexpr const char* kSilhouetteVertex = R"(
uniform mat4 viewProjection;
uniform vec3 eye;
void main() {
  vec3 at = placed(vertex, 1.0);
  gl_Position = viewProjection * vec4(at + normalize(eye - at) * 0.55, 1.0);
}
)";
// A hatch, since a plain surface would look like a stain on what hides him.
constexpr const char* kSilhouettePixel = R"(
uniform vec4 tint;
void main() {
  if (mod(gl_FragCoord.x + gl_FragCoord.y, 6.0) >= 2.5) discard;
  pixel = tint;
}
)";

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
  shade = vec4(mix(mix(colour.rgb * light, sqrt(fog), mist), colour.rgb, float(GLOWING)),
               colour.a * (1.0 - mist * float(GLOWING)));
  spot = uv0;
}
)";
// Without PICTURE, spot runs from the middle at 0 to the rim at length 1. The spot is full up to a
// length of about 0.61, where (1 − 0.375) * 1.6 is 1, and then fades to nothing.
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

// Corners count in pixels from the top left, so windowSize.zw has to hold one over width and
// height. With 1/1280, an x of 640 lands at 0, the middle; y is turned round, since it grows
// upwards on the screen of OpenGL.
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

constexpr const char* kSmoothEdgesVertex = R"(
attribute vec3 vertex;
void main() { gl_Position = vec4(vertex.xy, 0.0, 1.0); }
)";
// The picture stands on its head. Green is most of what the eye takes for brightness.
constexpr const char* kSmoothEdgesPixel = R"(
uniform sampler2D picture;
float brightness(ivec2 at) { return texelFetch(picture, at, 0).g; }
void main() {
  ivec2 size = textureSize(picture, 0);
  ivec2 at = ivec2(int(gl_FragCoord.x), size.y - 1 - int(gl_FragCoord.y));
  vec3 own = texelFetch(picture, at, 0).rgb;
  vec4 around = vec4(brightness(at + ivec2(-1, -1)), brightness(at + ivec2(1, -1)),
                     brightness(at + ivec2(-1, 1)), brightness(at + ivec2(1, 1)));
  vec4 difference = abs(around - own.gggg);
  if (max(max(difference.x, difference.y), max(difference.z, difference.w)) > 0.05) {
    // Some of what lies along the edge to both sides, the farther the flatter it runs.
    vec2 along = vec2(around.z + around.w - around.x - around.y, around.x + around.z - around.y - around.w);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.02), -8.0, 8.0) * 0.3;
    vec2 place = vec2(at) + 0.5;
    own = own * 0.2 + 0.4 * (texture(picture, (place - along) / vec2(size)).rgb +
                             texture(picture, (place + along) / vec2(size)).rgb);
  }
  pixel = vec4(own, 1.0);
}
)";

struct Source {
  std::string name, corners, pixels;
};

// The plainest picture has no shadows, and counts its lamps at the corners instead of the pixels.
Source sourceOf(Shaders::Kind kind) {
  // An array of LAMPS uniforms can't have the size 0, so the lamps are left out altogether without
  // any. The two conditions exclude each other: only one of the two programs counts lamps.
  const std::string lampsAtCorners = std::string("#if LAMPS && SHADOWS == 0\n") + kLampLight + "#endif\n";
  const std::string lampsAtPixels = std::string("#if LAMPS && SHADOWS\n") + kLampLight + "#endif\n";
  switch (kind) {
    case Shaders::Kind::Surface:
      // kHandedOn stands in both sources, since what corners hand on must be declared alike on
      // both sides. The corners move a share of the sun into softLight: with a shade of 0.7, 30%
      // of it stays in a shadow, while an open place still gets the whole sum.
      return {"surface", kPlacement + lampsAtCorners + kHandedOn + kSurfaceVertex,
              lampsAtPixels + kHandedOn + kSurfacePixel};
    case Shaders::Kind::Depth:
      return {"depth", std::string(kPlacement) + kDepthVertex, kDepthPixel};
    case Shaders::Kind::Silhouette:
      // Both coordinates of a pixel's middle end in .5, so their sum is whole and mod 6 gives 0 to
      // 5. Below 2.5 are 0, 1 and 2: three diagonals stay and three are discarded.
      return {"silhouette", std::string(kPlacement) + kSilhouetteVertex, kSilhouettePixel};
    case Shaders::Kind::Effect:
      // PICTURE and GLOWING also stand in float(), so the settings must give both a number. In
      // mist, a glowing effect keeps its colour and loses opacity; another takes on the colour of
      // the fog.
      return {"effect", kEffectVertex, kEffectPixel};
    case Shaders::Kind::Widget:
      return {"widget", kWidgetVertex, kWidgetPixel};
    case Shaders::Kind::SmoothEdges:
      // Where a diagonal neighbour differs by more than 0.05, the pixel keeps 0.2 of itself and
      // takes 0.4 from each side along the edge. With 1 in both upper neighbours and 0 in both
      // lower ones, along is (−2, 0), divided by 0.02 and cut to −8, so it looks 2.4 texels to the
      // left and right. texelFetch and textureSize aren't part of GLSL 1.00, so this kind needs
      // the desktop beginning.
      return {"smooth edges", kSmoothEdgesVertex, kSmoothEdgesPixel};
  }
  throw std::logic_error("there is no such shader");
}

}  // namespace

void Shaders::putOn(Ogre::Pass& pass, Kind kind, const Settings& settings) const {
  Source source = sourceOf(kind);
  std::string defines;
  for (const auto& [setting, value] : settings) {
    const std::string one = std::string(setting) + " " + std::to_string(value);
    // The name and the #define come from the same text, so two variants can't share a name.
    // SHADOWS at 1 gives "surface SHADOWS 1 corners". The order of the settings counts too:
    // another order is another name, and is compiled again.
    source.name += " " + one;
    defines += "#define " + one + "\n";
  }
  pass.setVertexProgram(program(source.name + " corners", defines + source.corners, true));
  pass.setFragmentProgram(program(source.name + " pixels", defines + source.pixels, false));
}

// Compiles it when it is first asked for.
std::string Shaders::program(std::string name, const std::string& source, bool isForCorners) const {
  const char* const group = "General";
  // Only the name is compared, not the source, so a changed source under a known name would have
  // no effect.
  if (Ogre::GpuProgramManager::getSingleton().getByName(name, group)) return name;
  const char* beginning =
      isForCorners ? (embedded_ ? kEmbeddedVertex : kDesktopVertex) : (embedded_ ? kEmbeddedPixel : kDesktopPixel);
  const auto program = Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(
      name, group, embedded_ ? "glsles" : "glsl", isForCorners ? Ogre::GPT_VERTEX_PROGRAM : Ogre::GPT_FRAGMENT_PROGRAM);
  // GLSL wants #version before all else, so the beginning goes before the defines too.
  program->setSource(beginning + source);
  // Loading compiles at once, so that a mistake is known to the check below and not only when
  // something is drawn.
  program->load();
  if (program->hasCompileError()) throw std::runtime_error("the shader \"" + name + "\" has a mistake; see the log");
  return name;
}
