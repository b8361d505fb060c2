/*
 * Hides, removes or adjusts scene objects from the engine's callbacks, each component on its own
 * and without state shared between them. Some act once they are created, enabled or started, while
 * SetZeroPosition works over several frames and DisableObjectOnLowSettings follows quality changes
 * as long as it is enabled.
 */
#include "game/core/scene_scripts/scene_scripts.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/visuals/visual_performance_setter.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_settings.h"
#include "game/ui/helpers/aspect_ratio.h"
#include "game/world/interaction/letter_object.h"

REGISTER(CanvasSelector)
REGISTER(DeleteOnAwake)
REGISTER(HideReadLetters)
REGISTER(OnOffObjectsButton)
REGISTER(SetZeroPosition)
REGISTER(WarningWindowView)
REGISTER(XRayReplacement)
REGISTER(DisableObjectOnLowSettings)
REGISTER(CheckingEnemiesOnIntermediateScene)

namespace {

constexpr int kFramesToSettle = 3;
constexpr int kLowQuality = 1;  // and below

}  // namespace

void CanvasSelector::onEnable() {
  height = static_cast<int>(windowSize().y);
  width = static_cast<int>(windowSize().x);
  // Height goes first, so a window 1024 wide and 768 high gives (3, 4) and gets Canvas43.
  aspectRatio = AspectRatio::GetAspectRatio(height, width);
  const bool isNarrow = aspectRatio == Vector2(3, 4);
  setShown(Canvas43, isNarrow);
  setShown(Canvas, !isNarrow);
}

void DeleteOnAwake::onCreate() {
  destroy(&object());
}

void HideReadLetters::onEnable() {
  const auto* letter = object().find<LetterObject>();
  if (letter && Stored::kNoteIsRead.get(std::to_string(letter->noteID))) destroy(&object());
}

void OnOffObjectsButton::OnOff() {
  // `state` has to match how the objects stand in the scene: if it is true while they are hidden,
  // the first call changes nothing visible.
  state = !state;
  setShown(gameObjectsList, state);
}

void SetZeroPosition::onFrame() {
  // The position is reset in the first three frames; after that the object may move freely.
  if (frame == kFramesToSettle) return;
  ++frame;
  object().setLocalPosition({});
}

void XRayReplacement::onEnable() {
  auto* camera = object().find<Camera>();
  if (!camera) return;
  camera->replacedTag = "XRay";
  camera->replacementShader = XRayShader;
}

void DisableObjectOnLowSettings::onEnable() {
  VisualPerformanceSetter::OnQualityChanged.add(this, &DisableObjectOnLowSettings::showFor);
}

void DisableObjectOnLowSettings::onDisable() {
  // Has to mirror onEnable, or the event would go on calling a component that is disabled or gone.
  VisualPerformanceSetter::OnQualityChanged.remove(this, &DisableObjectOnLowSettings::showFor);
}

void DisableObjectOnLowSettings::onStart() {
  // Applies the level already in force, without waiting for a change. Here effects are only ever
  // hidden: above level 1 they stay as the scene has them, whereas showFor also switches them on.
  if (qualityLevel() <= kLowQuality) setShown(effects, false);
}

void DisableObjectOnLowSettings::showFor(int quality) {
  setShown(effects, quality > kLowQuality);
}

void CheckingEnemiesOnIntermediateScene::onStart() {
  start(check());
}

Routine CheckingEnemiesOnIntermediateScene::check() {
  // The list of inhabitants is read a frame after the start, so whatever is entered in the
  // meantime still counts.
  co_await nextFrame();
  // Without a location there is nothing to compare with, and all enemies stay.
  if (!LocationSettings::Instance) co_return;
  const auto& inhabitants = LocationSettings::Instance->EnemyBaseControllers;
  for (Object* enemy : findAllByTag(Tags::kEnemy)) {
    const auto* character = enemy->find<BaseCharacterController>();
    const bool livesHere =
        std::ranges::find(inhabitants, character, &Ref<BaseCharacterController>::get) != inhabitants.end();
    // Objects that have the tag but no BaseCharacterController are spared.
    if (character && !livesHere) destroy(enemy);
  }
}
