/*
 * Fades a body out by giving its shown models copies of one dissolving material, raising a single
 * amount on all the copies frame by frame, and then destroying the object. Dissolve() starts the
 * routine, which waits, moves the particles to the body's loot container, plays them and runs the
 * fade. The helper owns the copies: it keeps each beside its original and discards them when it is
 * destroyed. EffectDying works apart from this and writes its alpha into its models' own materials
 * on each frame.
 */
#include "game/characters/enemies/dissolve_enemy_helper.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/scenery/particles.h"
#include "game/characters/loot_character_controller.h"

REGISTER(DissolveEnemyHelper)
REGISTER(DissolveTimelineMobs)
REGISTER(EffectDying)

namespace {

constexpr float kSecondsForLastAshes = 1;

bool isShown(const Visual* visual) {
  return visual && visual->object().activeInScene();
}

}  // namespace

void DissolveEnemyHelper::Dissolve() {
  if (!std::exchange(isDissolveActive, true)) start(dissolve());
}

void DissolveEnemyHelper::SetMeshs() {
  visualMeshs.clear();
  for (Model* model : (visualMeshsContainer ? *visualMeshsContainer : object()).findAllBelow<Model>(Inactive::Include))
    visualMeshs.push_back(model);
}

void DissolveEnemyHelper::ApplyRangeDesolve(float value) {
  for (const auto& [original, copy] : copies_) copy->set("_DissolveAmount", value);
}

Material* DissolveEnemyHelper::copyFor(Material* original) {
  if (!original || !dissolveMaterial) return original;
  // Models that shared a material go on sharing its copy, so the list holds one entry for each
  // original.
  for (const auto& [known, copy] : copies_) {
    if (known == original) return copy;
  }
  Material& copy = copyMaterial(*dissolveMaterial, original->name());
  copy.set("_MainTex", original->texture("_MainTex"));
  copy.set("_NormalMap", original->texture("_BumpMap"));
  if (original->has("_Color")) copy.set("_Color", original->vector("_Color"));
  copies_.emplace_back(original, &copy);
  return &copy;
}

Routine DissolveEnemyHelper::dissolve() {
  if (visualMeshs.empty()) SetMeshs();
  for (Visual* visual : visualMeshs) {
    if (!isShown(visual)) continue;
    for (Ref<Material>& material : visual->materials) material = copyFor(material);
  }
  co_await seconds(startParticleAfter);

  if (dissolveParticles) {
    // He lies where he was thrown, and so does what he carried.
    const auto* body = object().find<LootCharacterController>();
    if (body && body->LootContainer) dissolveParticles->object().setPosition(body->LootContainer->position());
    dissolveParticles->object().setActive(true);
    dissolveParticles->play();
  }
  for (Visual* visual : visualMeshs) {
    if (isShown(visual)) visual->castsShadow = false;
  }
  for (float elapsed = 0; elapsed < timeToDissolve;) {
    // Time is added before the amount is set, so the last step reaches 1 or slightly more. With
    // timeToDissolve at 4 and frames of 0.5 seconds, the first amount is 0.125 and the eighth is
    // 1.
    elapsed += time().delta();
    ApplyRangeDesolve(elapsed / timeToDissolve);
    co_await nextFrame();
  }
  destroy(&object(), kSecondsForLastAshes);
}

void DissolveEnemyHelper::onDestroy() {
  for (const auto& [original, copy] : copies_) discardMaterial(copy);
}

void EffectDying::onFrame() {
  for (Visual* visual : meshArray) {
    Material* material = visual ? visual->ownMaterial() : nullptr;
    if (!material) continue;
    const Colour colour = material->has("_Color") ? material->colour("_Color") : Colour();
    material->set("_Color", Vector4{colour.r, colour.g, colour.b, _alpha});
  }
}
