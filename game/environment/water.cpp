/*
 * Gives water its material, finds out whether it is in view, and changes how it is shown with the
 * quality and the distance. WaterController writes its fields into a material copy of its own, and
 * can read them back. WaterReflection looks for water from time to time and keeps the answer for
 * isInSight. ChangeWaterQuality switches surface, mirror and puddles whenever the quality changes,
 * and its showLOD decides whether LODwater may change models.
 */
#include "game/environment/water.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/scenery/air.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"
#include "engine/scenery/visual.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/if_present.h"
#include "game/locations/kit/land_shape.h"

REGISTER(WaterController)
REGISTER(LegacyWaterController)
REGISTER(WaterReflection)
REGISTER(ChangeWaterQuality)
REGISTER(LODwater)

namespace {

constexpr const char* kDefaultMaterial = "DefaultWaterStandartMaterial";
constexpr const char* kPuddleTag = "LowQualityWater";
constexpr int kLowQuality = 0, kMediumQuality = 1, kHighQuality = 2;
constexpr float kSecondsBetweenLooks = 0.2f;
// Forty points of the view are tried per look, and looks are at least 0.2 seconds apart.
constexpr int kLooksAcross = 8, kLooksUp = 5;

// Pairs the name of a material value with the field that holds it. ApplyMaterialSettings and
// SetSettingsFromMaterial run through the same tables in opposite directions, so a new field needs
// one entry here. WaveDirection is in no table, and both handle it by hand.
template <class Value>
using Values = std::pair<const char*, Value WaterController::*>;
using Water = WaterController;

constexpr Values<Ref<Texture>> kPictures[] = {{"_RippleTex", &Water::RippleTex},
                                              {"_BumpMap", &Water::BumpMap},
                                              {"_ShoreTex", &Water::ShoreTex},
                                              {"_WiggleTex", &Water::WiggleTex}};
constexpr Values<Colour> kColours[] = {
    {"_WaterTint", &Water::WaterTint}, {"_FoamColor", &Water::FoamColor}, {"_FogColor", &Water::FogColor}};
constexpr Values<float> kNumbers[] = {{"_WaveScale", &Water::WaveScale},
                                      {"_WaveSpeed", &Water::WaveSpeed},
                                      {"_WaveFrequency", &Water::WaveFrequency},
                                      {"_RippleScale", &Water::RippleScale},
                                      {"_RippleSpeed", &Water::RippleSpeed},
                                      {"_WiggleScale", &Water::WiggleScale},
                                      {"_WigglePower", &Water::WigglePower},
                                      {"_FoamScale", &Water::FoamScale},
                                      {"_DepthFactor", &Water::DepthFactor},
                                      {"_FogPower", &Water::FogPower},
                                      {"_Glossiness", &Water::Glossiness},
                                      {"_Metallic", &Water::Metallic},
                                      {"_Alpha", &Water::Alpha}};

// Whether the camera sees ground that dips below that height. A place without a plan may be all water.
bool isWaterInSight(float height) {
  const Camera* camera = mainCamera();
  // The pointer serves as the answer: false without a camera, true with one but no land.
  if (!camera || !Land::Instance) return camera;
  for (int look = 0; look < kLooksAcross * kLooksUp; ++look) {
    // The middle of a cell of the grid: look 0 gives (0.0625, 0.1), look 39 gives (0.9375, 0.9).
    const Vector2 point{(static_cast<float>(look % kLooksAcross) + 0.5f) / kLooksAcross,
                        (static_cast<float>(look / kLooksAcross) + 0.5f) / kLooksUp};
    const Ray ray = camera->rayThroughView(point);
    // How far along the ray the water level lies. From a height of 10 above it, with a direction
    // of -0.5 downwards, that is 20. A negative way means the level is behind the camera's view,
    // and the test below drops it.
    const float way = (height - ray.origin.y) / ray.direction.y;
    const Vector3 ground = ray.origin + ray.direction * way;
    // Compares the land at that one spot with the level. Hills between it and the camera are not
    // considered.
    if (way > 0 && Land::Instance->shape().at({ground.x, ground.z}).height < height) return true;
  }
  return false;
}

}  // namespace

void WaterController::onStart() {
  auto* surface = object().find<Visual>();
  const Material* standard = loadAsset<Material>(kDefaultMaterial);
  // Without a surface or the standard material _material stays empty, and the methods that write
  // or read it return at once.
  if (!surface || !standard) return;
  _material = &copyMaterial(*standard, object().name());
  surface->materials = {_material};
  ApplyMaterialSettings();
}

void WaterController::onDestroy() {
  discardMaterial(_material);
}

void WaterController::ApplyMaterialSettings() {
  if (!_material) return;
  const auto write = [&](const auto& values, auto form) {
    for (const auto& [name, value] : values) {
      // Values that the material does not have are passed over, so the tables may name more than
      // it knows.
      if (_material->has(name)) _material->set(name, form(this->*value));
    }
  };
  write(kNumbers, [](float number) { return number; });
  write(kColours, [](const Colour& colour) { return Vector4(colour); });
  for (const auto& [name, picture] : kPictures) {
    if (_material->has(name) && this->*picture) _material->set(name, (this->*picture).get());
  }
  if (_material->has("_WaveDirection")) _material->set("_WaveDirection", WaveDirection);
}

void WaterController::SetSettingsFromMaterial() {
  if (!_material) return;
  const auto read = [&](const auto& values, auto form) {
    for (const auto& [name, value] : values) {
      if (_material->has(name)) this->*value = form(name);
    }
  };
  read(kNumbers, [&](const char* name) { return _material->number(name); });
  read(kColours, [&](const char* name) { return _material->colour(name); });
  read(kPictures, [&](const char* name) { return Ref<Texture>(_material->texture(name)); });
  if (_material->has("_WaveDirection")) WaveDirection = _material->vector("_WaveDirection");
}

void LegacyWaterController::onFrame() {
  auto* surface = object().find<Visual>();
  Material* material = surface ? surface->ownMaterial() : nullptr;
  if (!material) return;
  material->set("_AmbientLight", Vector4(air().ambient));
  // With the default bounds an intensity of 0.1 is written as 0.4, and one of 1.5 as 1.
  if (directionalLight) material->set("_Intensity", clamp(directionalLight->intensity, minIntensity, maxIntensity));
}

Routine WaterReflection::watchForWater() {
  // The wait is the loop's step, so the first look comes before the first wait. The height is read
  // anew for each look, so the surface may move.
  for (;; co_await realSeconds(kSecondsBetweenLooks)) isInSight_ = isWaterInSight(object().position().y);
}

void ChangeWaterQuality::onStart() {
  for (Object* puddle : findAllByTag(kPuddleTag)) puddles.emplace_back(puddle);
  // The puddles have to be gathered before this, as it shows or hides them. It applies the level
  // already in force; the subscription below takes care of later changes.
  ChangeWaterQualityGraphics(qualityLevel());
  VisualPerformanceSetter::OnQualityChanged.add(this, [this](int quality) { ChangeWaterQualityGraphics(quality); });
}

// Low shows the puddles and turns off the surface and mirror of the first child. Medium and high
// do the reverse, and medium also sets changeLayers on the mirror. Any other number changes
// nothing. The number given is returned in each case.
int ChangeWaterQuality::ChangeWaterQualityGraphics(int stateWater) {
  if (stateWater < kLowQuality || stateWater > kHighQuality) return stateWater;
  showLOD = stateWater != kLowQuality;
  ActiveLowQualityPuddle(!showLOD);
  if (object().children().empty()) return stateWater;
  const Object& water = *object().children().front();
  if (auto* surface = water.find<Visual>()) surface->setEnabled(showLOD);
  if (auto* mirror = water.find<WaterReflection>()) {
    mirror->setEnabled(showLOD);
    mirror->changeLayers = stateWater == kMediumQuality;
  }
  return stateWater;
}

bool ChangeWaterQuality::ActiveLowQualityPuddle(bool activePuddle) {
  for (Object* puddle : puddles) setShown(puddle, activePuddle);
  return true;
}

void LODwater::onStart() {
  // Leaves the first model active, to agree with numModel, which starts at 0.
  for (Object* model : models) model->setActive(model == models.front());
}

void LODwater::onFrame() {
  if (!mainCamera() || dist.empty()) return;
  const float camDist = distance(mainCamera()->object().position(), object().position());
  // The last limit is left out of the search, so whatever is further away falls to it. With limits
  // 10, 30 and 60, a distance of 5 gives 0, 10 gives 1, and both 45 and 500 give 2. The limits
  // must rise, and the test for an empty list above keeps end() - 1 valid.
  const auto limit =
      std::find_if(dist.begin(), dist.end() - 1, [&](int far) { return camDist < static_cast<float>(far); });
  SetLOD(static_cast<int>(limit - dist.begin()));
}

void LODwater::SetLOD(int lvl) {
  const auto* quality = object().find<ChangeWaterQuality>();
  // There may be more distances than models, hence the check of the upper bound. While the quality
  // is low, or without a ChangeWaterQuality, the model stays as it is.
  if (lvl == numModel || lvl < 0 || lvl >= std::ssize(models) || !quality || !quality->showLOD) return;
  models[lvl]->setActive(true);
  // The new model is active before the old one goes, so one of them is active throughout. The
  // exchange hands out the old number while it stores the new.
  models[std::exchange(numModel, lvl)]->setActive(false);
}
