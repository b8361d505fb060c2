/*
 * Feeds the weather of a scene to the renderer and moves its rain and birds. Clouds and fog write
 * to one shared set of shader values, which outlives the components, so their onDisable methods
 * put zeros there to take the effect away. Fog blocks are read once at the start, while the other
 * fog values are renewed each frame. Lightning splits its work: a routine decides when to flash,
 * and onLateFrame adds the light and fades it.
 */
#include "game/environment/sky_effects.h"

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/scenery/air.h"
#include "engine/scenery/material.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"

REGISTER(CloudShadow)
REGISTER(CloudsEffect)
REGISTER(FogEffect)
REGISTER(RainMover)
REGISTER(Lightning)
REGISTER(SeagullFlock)

namespace {

constexpr Vector2 kFogScreen{960, 540};
constexpr float kSecondsOfFogChange = 4;
constexpr Colour kFlash{0.55f, 0.58f, 0.7f, 0};
constexpr float kSecondsOfFlash = 0.18f;
constexpr float kGoldenPart = 0.618f;  // spreads any number of things evenly
constexpr float kWingBeat = 7, kWingSwing = 28;

}  // namespace

void CloudShadow::SetCloudShadowTex(Texture* tex) {
  sharedShaderValues().set("_MainTex", tex);
}

void CloudShadow::onLateFrame() {
  Material& values = sharedShaderValues();
  // One vector carries both settings: speed in its first two places, tiling in the last two.
  values.set("_CloudFactor", Vector4(speedMultiplier * speed.x, speedMultiplier * speed.y, tiling.x, tiling.y));
  values.set("_Intencity", intensityMultiplier * intensity);
}

void CloudShadow::onDisable() {
  sharedShaderValues().set("_Intencity", 0.0f);
}

void CloudsEffect::onFrame() {
  Material& values = sharedShaderValues();
  values.set("_Color", Vector4(color));
  values.set("_CloudsMapTex", cloudsMapTex);
  values.set("_CloudsTex", cloudsTex);
  values.set("_CloudMapRotation", static_cast<float>(cloudMapRotation));
  values.set("_NoiseTex", noiseTex);
}

void CloudsEffect::onDisable() {
  sharedShaderValues().set("_Color", Vector4());
}

float FogEffect::GetFogScaleCoef() {
  // The mean of both ratios to the reference screen: 1920 by 1080 gives 2, and 960 by 1080 gives
  // 1.5.
  return (windowSize().x / kFogScreen.x + windowSize().y / kFogScreen.y) / 2;
}

void FogEffect::onStart() {
  std::vector<Vector4> fogPositionList, fogSizeList;
  std::vector<float> fogRotationList;
  for (const Object* block : fogBlockList) {
    // An empty entry is left out of all three lists, so the same index means the same block in
    // each.
    if (!block) continue;
    fogPositionList.emplace_back(block->position().x, block->position().z, 0, 0);
    fogSizeList.emplace_back(block->worldScale().x, block->worldScale().z, 0, 0);
    fogRotationList.push_back(wrap(block->rotation().euler().y, 360));
  }
  Material& values = sharedShaderValues();
  // The count has to be taken before the next line moves the list away.
  values.set("fCount", static_cast<float>(fogPositionList.size()));
  values.setList("fPos", std::move(fogPositionList));
  values.setList("fSize", std::move(fogSizeList));
  values.setList("fRotation", fogRotationList);
}

void FogEffect::onFrame() {
  // A full change takes four seconds either way, so a frame of 0.02 seconds moves it by 0.005.
  // Lifting halfway through the rise starts from the strength reached so far.
  risen_ = moveTowards(risen_, isLifting_ ? 0 : 1, time().delta() / kSecondsOfFogChange);
  Material& values = sharedShaderValues();
  if (const Object* hero = heroObject()) values.set("_CurPos", Vector4(hero->position().x, hero->position().z, 0, 0));
  values.set("_CameraRotation", wrap(object().rotation().euler().y, 360));
  values.set("_FScaleCoef", GetFogScaleCoef());
  values.set("_FogColor", Vector4(fogColor.withAlpha(fogColor.a * risen_)));
  values.set("_FogTransparency", fogTransparency);
  const auto offer = [&](const std::string& name, Texture* picture, Vector2 tiling) {
    values.set(name, picture);
    values.set(name + "Tiling", Vector4(tiling.x, tiling.y, 0, 0));
  };
  offer("_FogTex", fogTex, fogTexTiling);
  offer("_FogNoiseTex", fogNoiseTex, fogNoiseTexTiling);
  offer("_FogWiggleTex", fogWiggleTex, fogWiggleTexTiling);
}

void FogEffect::onDisable() {
  sharedShaderValues().set("_FogColor", Vector4());
  sharedShaderValues().set("fCount", 0.0f);
}

void RainMover::CheckQualityGrafics(int level) {
  setShown(effect, level != 0);
}

void RainMover::onLateFrame() {
  CheckQualityGrafics(qualityLevel());
  // Looked for again each frame until there is a hero; after that the target is kept.
  if (!target) target = heroObject();
  if (target) object().setPosition(target->position() + offset);
}

// Its own chance, so that no draw of the game depends on the weather.
Routine Lightning::strike() {
  Random chance(static_cast<std::uint64_t>(time().frame()) + 1);
  for (;;) {
    co_await seconds(chance.between(pause.x, pause.y));
    for (int flashes = chance.whole(1, 3); flashes > 0; --flashes) {
      flash_ = chance.between(0.5f, 1);
      // As long as a full flash needs to fade, so the flashes of one strike stay apart.
      co_await seconds(kSecondsOfFlash);
    }
    co_await seconds(chance.between(0.3f, 1.8f));
    if (thunder) thunder->play();
  }
}

// On top of the light that the hour has just set.
void Lightning::onLateFrame() {
  // This relies on the ambient light being set afresh before each call; otherwise the flashes
  // would add up.
  air().ambient = air().ambient + kFlash * flash_;
  flash_ = moveTowards(flash_, 0, time().realDelta() / kSecondsOfFlash);
}

void SeagullFlock::onFrame() {
  const auto& birds = object().children();
  // At most one bird comes or goes in a frame, so a large change of amount is spread out. The
  // children themselves are the count, so anything else placed under this object would be taken
  // for a bird.
  if (std::ssize(birds) < amount) instantiate(*bird, &object());
  if (std::ssize(birds) > amount) destroyNow(birds.back());

  const auto now = static_cast<float>(time().now());
  float own = 0;
  for (Object* one : birds) {
    // Runs 0.618, 0.236, 0.854 and so on. The value depends on the bird's place in the list alone,
    // so a newcomer at the end doesn't disturb the others.
    own = wrap(own + kGoldenPart, 1);
    const float circle = mix(radius.x, radius.y, own);
    // Dividing by the radius gives birds on all circles the same speed along their path: at 3.5
    // units a second, a circle of 7 turns half a radian a second. The last term spreads the
    // starting angles.
    const Rotation round = Rotation::about(kUp, toDegrees(now * speed / circle) + own * 3600);
    // The heights are mixed in reverse, so the wider a bird's circle, the lower it flies.
    one->setPosition(object().position() + round * Vector3(-circle, mix(height.y, height.x, own), 0));
    one->setRotation(round);
    // A few beats, then a long glide.
    const float beat = std::sin(now * kWingBeat + own * 20) * clamp01(std::sin(now * 0.6f + own * 9) * 3) * kWingSwing;
    // The sign changes after each wing, so the two beat as mirror images.
    float side = 1;
    for (Object* wing : one->children())
      wing->setLocalRotation(Rotation::about(kForward, beat * std::exchange(side, -side)));
  }
}
