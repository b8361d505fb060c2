/*
 * Chooses what is shown and how the camera draws, by the window's shape and the quality level.
 * Effects are hidden at the start if the level is low, and follow each change of it while the
 * component is enabled.
 */
#include "game/scripts/picture_choices.h"

#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/if_present.h"
#include "game/ui/helpers/aspect_ratio.h"

REGISTER(CanvasSelector)
REGISTER(DisableObjectOnLowSettings)
REGISTER(DepthTexture)
REGISTER(XRayReplacement)

namespace {

constexpr int kLowQuality = 1;  // and below

}  // namespace

void CanvasSelector::onEnable() {
  height = static_cast<int>(windowSize().y);
  width = static_cast<int>(windowSize().x);
  aspectRatio = AspectRatio::GetAspectRatio(height, width);
  // A window 1024 wide and 768 high gives 3 to 4. It is measured only on enabling, so a later
  // change of size does not swap the canvases.
  const bool isNarrow = aspectRatio == Vector2(3, 4);
  setShown(Canvas43, isNarrow);
  setShown(Canvas, !isNarrow);
}

void DisableObjectOnLowSettings::onEnable() {
  VisualPerformanceSetter::OnQualityChanged.add(this, &DisableObjectOnLowSettings::showFor);
}

void DisableObjectOnLowSettings::onDisable() {
  VisualPerformanceSetter::OnQualityChanged.remove(this, &DisableObjectOnLowSettings::showFor);
}

void DisableObjectOnLowSettings::onStart() {
  // Only hides: on better levels the effects stay as the scene has them. Level 1 hides them, level
  // 2 does not.
  if (qualityLevel() <= kLowQuality) setShown(effects, false);
}

void DisableObjectOnLowSettings::showFor(int quality) {
  setShown(effects, quality > kLowQuality);
}

void DepthTexture::onStart() {
  if (auto* camera = object().find<Camera>()) camera->makesDepthTexture = true;
}

void XRayReplacement::onEnable() {
  auto* camera = object().find<Camera>();
  if (!camera) return;
  camera->replacedTag = "XRay";
  camera->replacementShader = XRayShader;
}
