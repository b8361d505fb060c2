/*
 * Fades listed things out while the hero stands in a certain place and back in once he leaves. His
 * steps reach PresencItemAreaController, which passes them up to the ObjectsVisibilityController
 * above it, or SimpleObjectsTransparency, which acts on its own area. Both end in
 * FadingArea::fadeTo, which writes one alpha into the materials of whatever is in faded_. The
 * controller fills that list when it swaps in its see-through copy, so SetAlphaMaterial has to run
 * before fadeTo.
 */
#include "game/environment/visibility.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/physics/collider.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/environment/fade.h"

REGISTER(FadingArea)
REGISTER(ObjectsVisibilityController)
REGISTER(PresencItemAreaController)
REGISTER(SimpleObjectsTransparency)
REGISTER(ReplaceGameobjectsBehaviour)

namespace {

constexpr const char* kFadingMaterial = "SmoothVisibilityAlphaMaterial";

}  // namespace

void FadingArea::SetAlpha(float alpha) {
  for (const Visual* visual : faded_) {
    if (!visual) continue;
    for (Material* material : visual->materials) {
      if (material) material->set("_Alpha", alpha);
    }
  }
}

void FadingArea::fadeTo(bool isOn) {
  const auto apply = [this, isOn](float part) {
    // Kept for a fade that interrupts this one. At the end it goes back to 0, so that the next
    // fade runs its whole length.
    alphaStep = part < 1 ? part : 0;
    SetAlpha(isOn ? smoothStep(minAlpha, maxAlpha, part) : smoothStep(maxAlpha, minAlpha, part));
    // Comes after SetAlpha, because the controller's answer to it empties faded_ and discards the
    // copy.
    if (isOn && part == 1) onFadedIn();
  };
  // Two fades running side by side would write different alphas into the same materials.
  fading_.stop();
  fading_ = start(fade(isOn ? turnOnTime : turnOffTime, apply, alphaStep));
}

void ObjectsVisibilityController::onCreate() {
  for (const Object* soft : softControlGameObjects) {
    if (!soft) continue;
    for (Model* model : soft->findAllBelow<Model>()) softVisibilityObjects.push_back({model});
  }
}

void ObjectsVisibilityController::ItemAreaEnter() {
  // Areas may overlap. Through two of them the count goes 1, 2, 1, 0: things vanish at the first
  // step in and return at the last step out.
  if (areaStayCount++ > 0) return;
  ToggleHardVisiblityObjects(false);
  SetAlphaMaterial();
  fadeTo(false);
}

void ObjectsVisibilityController::ItemAreaExit() {
  if (--areaStayCount > 0) return;
  // Enabling or disabling resets the count, so an exit that follows would leave it at -1, and the
  // next entry would not be taken for the first.
  areaStayCount = 0;
  ToggleHardVisiblityObjects(true);
  fadeTo(true);
}

void ObjectsVisibilityController::ToggleHardVisiblityObjects(bool isOn) {
  for (Object* hard : hardControlGameObjects) setShown(hard, isOn);
}

// Models carry their colours themselves, so one copy serves them all.
void ObjectsVisibilityController::SetAlphaMaterial() {
  // A fade in that was cut short leaves the copy in place. Going on here would save that copy as
  // the models' own material.
  if (alphaMaterial) return;
  alphaMaterial = &copyMaterial(*loadAsset<Material>(kFadingMaterial), object().name());
  for (auto& [visual, materials] : softVisibilityObjects) {
    if (!visual) continue;
    materials = visual->materials;
    // Empty slots stay empty, so each material keeps its place in the list.
    std::ranges::replace_if(
        visual->materials, [](const auto& own) { return own != nullptr; }, alphaMaterial);
    faded_.push_back(visual);
  }
}

// Runs after a full fade in and on destruction. The models get their own materials back before the
// copy they share is discarded.
void ObjectsVisibilityController::SetNormalMaterial() {
  if (!alphaMaterial) return;
  for (const auto& [visual, materials] : softVisibilityObjects) {
    if (visual) visual->materials = materials;
  }
  faded_.clear();
  discardMaterial(alphaMaterial);
}

ObjectsVisibilityController* PresencItemAreaController::controllerFor(const Collider& other) const {
  // Null for anyone but the hero, and where no controller stands above.
  return isHero(other) ? object().findAbove<ObjectsVisibilityController>() : nullptr;
}

void PresencItemAreaController::onAreaEnter(Collider& other) {
  if (auto* controller = controllerFor(other)) controller->ItemAreaEnter();
}

void PresencItemAreaController::onAreaExit(Collider& other) {
  if (auto* controller = controllerFor(other)) controller->ItemAreaExit();
}

void SimpleObjectsTransparency::onStart() {
  for (const Object* thing : transparencyObjects) {
    auto* visual = thing ? thing->find<Visual>() : nullptr;
    if (!visual) continue;
    visual->ownMaterials();
    faded_.emplace_back(visual);
  }
  SetAlpha(maxAlpha);
}

void SimpleObjectsTransparency::onAreaEnter(Collider& other) {
  if (isHero(other)) fadeTo(false);
}

void SimpleObjectsTransparency::onAreaExit(Collider& other) {
  if (isHero(other)) fadeTo(true);
}

void ReplaceGameobjectsBehaviour::ReplaceObjects() {
  for (Object* original : originalGO) {
    if (!original) continue;
    // Parent, position and rotation are read from the original, so it is destroyed last. Its scale
    // is not copied.
    Object& copy = instantiate(*newGO, original->parent());
    copy.setPosition(original->position());
    copy.setRotation(original->rotation());
    destroyNow(original);
  }
}
