/*
 * Shows on the benches what goes on in them, by fires, moving parts, models, sounds and lamps. The
 * CraftingEffect classes set their look in ShowEffect from the state of the bench.
 * CraftingBenchController follows events instead, which carry a unique name by which it picks out
 * its own bench or mechanism. CraftingTableLight depends on neither and runs a routine that asks
 * the bench whether it is still broken.
 */
#include "game/crafting/production/station_effects.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/looks/model.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "game/core/if_present.h"
#include "game/crafting/benches/speed_up.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/locations/scripts/additional_bench.h"
#include "game/world/mechanisms/mechanism_trigger.h"

REGISTER(TurningObject)
REGISTER(CraftingEffectFire)
REGISTER(CraftingEffectCarpentryTable)
REGISTER(CraftingEffectMill)
REGISTER(CraftingEffectMeatDryer)
REGISTER(CraftingEffectSkinDryer)
REGISTER(CraftingEffectGarden)
REGISTER(CraftingBenchController)
REGISTER(CraftingTableLight)

namespace {

constexpr float kSecondsOfRepair = 1.2f;

// Null without a state or rewards; isNamed takes that null as no match, so callers need not check.
const CraftingEffectState::Item* firstReward(const std::optional<CraftingEffectState>& state) {
  return state && !state->rewardsForCraft.empty() ? &state->rewardsForCraft.front() : nullptr;
}

bool isNamed(const CraftingEffectState::Item* item, const std::string& name) {
  return item && parseEnum<ItemName>(name) == static_cast<ItemName>(item->id);
}

}  // namespace

void TurningObject::onFrame() {
  // Scaled by the frame's time, so the speed of turning does not depend on the frame rate.
  object().setLocalRotation(object().localRotation() * Rotation::fromEuler(rotation * time().delta()));
}

void CraftingEffectFire::SetStateFire(bool burning) {
  // Stores the new state and compares the old one, so repeated calls with the same state do not
  // start the particles again.
  if (std::exchange(burns_, burning) == burning) return;
  if (_light) _light->setEnabled(burning);
  std::vector<Ref<Particles>> fires = _addedFire;
  // The main fire joins a copy of the list; added to the field itself, it would pile up with every
  // change.
  fires.push_back(_fire);
  for (const auto& fire : fires) {
    if (!fire) continue;
    for (Particles* part : fire->object().findAllBelow<Particles>(Inactive::Include)) {
      // A bench that is hidden for a while, as in building mode, comes back as it was.
      part->playsAtOnce = burning;
      burning ? part->play() : part->stop();
    }
  }
}

void CraftingEffectCarpentryTable::ShowEffect() {
  CraftingEffectFire::ShowEffect();
  if (saw) saw->setEnabled(IsCrafting());
}

void CraftingEffectMill::ShowEffect() {
  CraftingEffectFire::ShowEffect();
  if (rotorBlades) rotorBlades->setEnabled(IsCrafting());
}

void CraftingEffectMeatDryer::ShowEffect() {
  // The model stays while raw things remain or finished ones wait to be taken. A reward entry with
  // a count of 0 does not keep it there.
  const bool hangs =
      State() && (State()->GetCountCraftLimitedTo_RawItems() > 0 ||
                  std::ranges::any_of(State()->rewardsForCraft, [](const auto& made) { return made.count > 0; }));
  setShown(meatModelPart, hangs);
}

void CraftingEffectSkinDryer::ShowEffect() {
  for (const ItemOnSkinDryer& skin : itemsOnSkinDryer)
    setShown(skin.model, isNamed(firstReward(State()), skin.inventoryItem));
}

void CraftingEffectGarden::ShowEffect() {
  const CraftingEffectState::Item* crop = firstReward(State());
  const auto plant =
      std::ranges::find_if(itemsOnGarden, [&](const auto& one) { return isNamed(crop, one.inventoryItem); });
  // Both stay 0 if no plant matches, which hides every place and keeps the end iterator from being
  // used below. With 2 lying there, 3 per cycle, 1 cycle done and 2 possible, 5 are ripe out of 8:
  // places 0 to 4 show ripe plants, 5 to 7 growing ones.
  uint32_t ripe = 0, all = 0;
  if (plant != itemsOnGarden.end()) {
    ripe = crop->count + crop->countForOne * State()->doneCycles(Corvane::Inventory::benchClock());
    all = crop->count + crop->countForOne * State()->possibleCycles();
  }
  for (uint32_t place = 0; place < itemPositions.size(); ++place) {
    itemPositions[place]->setActive(place < all);
    if (place < all) itemPositions[place]->find<Model>()->look = place < ripe ? plant->Ripe : plant->Growthing;
  }
}

void CraftingBenchController::onEnable() {
  CraftingLayout::OnCraftStarted.add(this, &CraftingBenchController::StartCraft);
  CraftingLayout::OnCraftFinished.add(this, &CraftingBenchController::StopCraft);
  MechanismTrigger::OnMechanismFinished.add(this, &CraftingBenchController::Repaired);
}

void CraftingBenchController::onDisable() {
  CraftingLayout::OnCraftStarted.remove(this);
  CraftingLayout::OnCraftFinished.remove(this);
  MechanismTrigger::OnMechanismFinished.remove(this);
}

void CraftingBenchController::onStart() {
  // Brings back the look of an earlier repair when the scene starts, without its sound or its
  // wait.
  if (objectRepairedKey.empty() || PlayerPrefsExtend::GetInt(objectRepairedKey) != 1) return;
  if (anim) anim->setTrigger("isRepaired");
  if (isAutoCrafting) hum();
}

void CraftingBenchController::hum() {
  // Keeps a running sound from starting over, for instance when crafting begins at a bench that
  // hums by itself.
  if (!audioSource || audioSource->isPlaying()) return;
  audioSource->loops = true;
  audioSource->playSound(craftingAudioClip);
}

void CraftingBenchController::StartCraft(const std::string& uniqueName) {
  if (!craftingLayout || craftingLayout->uniqueName() != uniqueName) return;
  if (anim) anim->setFlag("isCrafting", true);
  hum();
}

void CraftingBenchController::StopCraft(const std::string& uniqueName) {
  if (!craftingLayout || craftingLayout->uniqueName() != uniqueName) return;
  if (anim) anim->setFlag("isCrafting", false);
  // A bench that crafts by itself goes on humming between two pieces of work.
  if (audioSource && !isAutoCrafting) audioSource->stop();
}

void CraftingBenchController::Repaired(const std::string& uniqueName) {
  if (mechanismTrigger && mechanismTrigger->uniqueName() == uniqueName) start(RepairRoutine());
}

Routine CraftingBenchController::RepairRoutine() {
  co_await nextFrame();
  if (anim) anim->setTrigger("isRepaired");
  if (audioSource) audioSource->playOnce(repairAudioClip);
  // Gives the repair its time before the steady hum sets in.
  co_await seconds(kSecondsOfRepair);
  if (isAutoCrafting) hum();
}

void CraftingTableLight::onStart() {
  start(LerpLightRepeat());
}

Routine CraftingTableLight::LerpLightRepeat() {
  const Ref<AdditionalBench> bench = object().findAbove<AdditionalBench>();
  // Asked once per round, so a repair shows only after the current pause and blink are over.
  // Without a bench above it, the lamp goes straight to its steady light.
  while (bench && bench->IsBroken()) {
    co_await seconds(delayTime);
    for (float lit = 0; lit < 2 * blinkingTime; lit += time().delta()) {
      // The last argument falls from 1 to 0 and climbs back, so the light swells from the minimum
      // to the maximum and fades again. With a blinkingTime of 0.5 it peaks at 0.5, is halfway
      // down at 0.75 and ends at 1.
      shine(mix(maxIntensity, minIntensity, std::abs(lit / blinkingTime - 1)), blinkingColor);
      co_await nextFrame();
    }
    // The last frame seldom falls exactly on the end, so the minimum is set here for the coming
    // pause.
    shine(minIntensity, blinkingColor);
  }
  shine(constIntensity, repareColor);
}

void CraftingTableLight::shine(float intensity, Colour colour) {
  for (const auto& lamp : lightArray) {
    if (!lamp) continue;
    lamp->intensity = intensity;
    lamp->colour = colour;
  }
}
