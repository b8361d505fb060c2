/*
 * Gathers fractions of damage into whole points, and melts a building's models away before it is
 * destroyed. Dissolve picks the models and gives them the material, then melt raises the amount
 * frame by frame through ApplyRangeDesolve.
 */
#include "game/world/scripts/raid_wear.h"

#include "engine/core/clock.h"
#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/scenery/particles.h"

REGISTER(AxeDamageDistributorBehaviour)
REGISTER(RaidBuildingDissolveHelperBehaviour)

namespace {

constexpr float kSecondsUntilDustSettles = 1;

PerRun<Ref<AxeDamageDistributorBehaviour>> distributor;

}  // namespace

AxeDamageDistributorBehaviour& AxeDamageDistributorBehaviour::Instance() {
  if (!distributor) distributor = findFirst<AxeDamageDistributorBehaviour>();
  if (!distributor) distributor = &createObject("AxeDamageDistributor").add<AxeDamageDistributorBehaviour>();
  return *distributor;
}

int AxeDamageDistributorBehaviour::SaveDamageAndReturnInt(RequiredInstrument instrument, float damage) {
  float& owed = weaponDamage[instrument];
  owed += damage;
  // Two blows of 0.6 give 0 and then 1, and 0.2 stays owed for that instrument. A negative sum
  // gives 0 and is kept.
  const int due = std::max(towardZero(owed), 0);
  owed -= static_cast<float>(due);
  return due;
}

void RaidBuildingDissolveHelperBehaviour::SetMeshs() {
  const Object& building = visualMeshsContainer ? *visualMeshsContainer : object();
  const std::vector<Model*> models = building.findAllBelow<Model>(Inactive::Include);
  visualMeshs.assign(models.begin(), models.end());
}

void RaidBuildingDissolveHelperBehaviour::Dissolve() {
  // Later calls do nothing, as a second melt would run against the first.
  if (std::exchange(isDissolveActive, true)) return;
  if (visualMeshs.empty()) SetMeshs();
  // A model's colours are its own, so one material serves all.
  for (const auto& mesh : visualMeshs) {
    // SetMeshs also gathers inactive models; those not running now are left out.
    if (!mesh || !mesh->isRunning()) continue;
    if (dissolveMaterial) mesh->materials = {dissolveMaterial};
    melting_.push_back(mesh);
  }
  // Keeps the models whole during the wait before the particles.
  ApplyRangeDesolve(0);
  start(melt());
}

void RaidBuildingDissolveHelperBehaviour::ApplyRangeDesolve(float value) {
  for (const auto& mesh : melting_) {
    if (Material* own = mesh ? mesh->ownMaterial() : nullptr) own->set("_DissolveAmount", value);
  }
}

Routine RaidBuildingDissolveHelperBehaviour::melt() {
  co_await seconds(startParticleAfter);
  if (dissolveParticles) {
    dissolveParticles->object().setActive(true);
    dissolveParticles->play();
  }
  for (const auto& mesh : melting_) {
    if (mesh) mesh->castsShadow = false;
  }
  for (float melted = 0; melted < timeToDissolve; melted += time().delta()) {
    ApplyRangeDesolve(melted / timeToDissolve);
    co_await nextFrame();
  }
  // The loop stops short of the full amount, and with a time of 0 it doesn't run at all.
  ApplyRangeDesolve(1);
  destroy(&object(), kSecondsUntilDustSettles);
}
