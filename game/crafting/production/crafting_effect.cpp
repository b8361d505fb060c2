/*
 * Works out from a saved snapshot of a bench how many cycles time, ingredients and room allow, and
 * drives looks, mark and sound from that. The bench hands its snapshot to SetState, which stores
 * it under the effect's unique name; State reads it back on the first question after
 * StartShowingEffect has set a new name. Refresh compares the cycles done by now with those
 * possible, so the looks move on without a word from the bench. The snapshot's counts stay as they
 * were at timeStart; they are not lowered as cycles pass.
 */
#include "game/crafting/production/crafting_effect.h"

#include <algorithm>
#include <limits>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/if_present.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/crafting/benches/speed_up.h"
#include "game/crafting/production/crafting_effect_controller.h"
#include "game/crafting/production/production_rules.h"

REGISTER(AudioCraftingEffect)
REGISTER(CraftingEffect)

using Corvane::Inventory::benchClock;

namespace {

constexpr const char* KEY_PREFS = "CraftingEffect_";
constexpr float kFullVolumeWithin = 2, kHeardWithin = 8;  // metres

template <class Cycles>
uint32_t fewest(const std::vector<CraftingEffectState::Item>& items, Cycles cycles) {
  // No items allow no cycles. Entries with a countForOne of 0 set no limit and would divide by
  // zero, so they are passed over. Parts of a cycle are cut off: 7 at 2 a cycle and 9 at 4 give 3
  // and 2, so 2.
  uint32_t least = items.empty() ? 0 : std::numeric_limits<uint32_t>::max();
  for (const auto& item : items) {
    if (item.countForOne) least = std::min(least, cycles(item) / item.countForOne);
  }
  return least;
}

}  // namespace

std::optional<CraftingEffectState> CraftingEffectState::of(const Corvane::Inventory::LaidRecipe* running, int began,
                                                           float duration, const ItemCollectionBase& grid,
                                                           const ItemCollectionBase* rewards) {
  CraftingEffectState state;
  if (!running) {
    for (const auto& made : rewards ? rewards->AllItems() : ItemCollectionBase::Items()) {
      // An idle bench leaves itemsForCraft empty, which makes possibleCycles 0: IsCrafting is
      // false, and IsFinished depends on these counts alone.
      state.rewardsForCraft.push_back({made->ID(), made->currentStackSize, 1, made->maxStackSize});
    }
    return state.rewardsForCraft.empty() ? std::nullopt : std::optional(state);
  }

  state.timeStart = began;
  state.durationOneCraft = duration;
  for (const auto& [slot, kind, amount] : running->needs) {
    const auto* there = grid.itemAt(slot);
    state.itemsForCraft.push_back({kind->ID(), there ? there->currentStackSize : 0, amount, kind->maxStackSize});
  }
  for (const auto& [kind, amount] : running->blueprint->resultItems) {
    // Without a reward collection the list stays empty, and possibleCycles then goes by the
    // ingredients alone.
    if (!rewards) break;
    // Room is counted over whole stacks: one begun stack and two empty slots at 10 a stack make
    // 30, from which the count already there is taken off later.
    const auto slots = static_cast<uint32_t>(rewards->FindAll(kind->ID()).size()) + rewards->GetEmptySlotsCount();
    state.rewardsForCraft.push_back(
        {kind->ID(), rewards->GetItemCount(kind->ID()), amount, slots * kind->maxStackSize});
  }
  return state;
}

uint32_t CraftingEffectState::GetCountCraftLimitedTo_PastTime(int now) const {
  // Written as a negation so that NaN is turned away along with zero and negative durations.
  if (!(durationOneCraft > 0)) return 0;
  const double cycles = (static_cast<double>(now) - timeStart) / durationOneCraft;
  // A clock that stands before timeStart gives a negative number, which becomes 0. The upper bound
  // keeps the cast within range.
  return static_cast<uint32_t>(std::clamp(cycles, 0.0, double{std::numeric_limits<uint32_t>::max()}));
}

uint32_t CraftingEffectState::GetCountCraftLimitedTo_RawItems() const {
  return fewest(itemsForCraft, [](const Item& item) { return item.count; });
}

uint32_t CraftingEffectState::GetCountCraftLimitedTo_MaxStackRewards() const {
  // The smaller of the two is subtracted, as an overfull count would wrap around. Room for 30 with
  // 12 there and 5 a cycle allows 18 / 5 = 3 cycles.
  return fewest(rewardsForCraft,
                [](const Item& item) { return item.maxStackSize - std::min(item.maxStackSize, item.count); });
}

// A bench that makes no things never runs out of room for them.
uint32_t CraftingEffectState::possibleCycles() const {
  const uint32_t raw = GetCountCraftLimitedTo_RawItems();
  return rewardsForCraft.empty() ? raw : std::min(raw, GetCountCraftLimitedTo_MaxStackRewards());
}

uint32_t CraftingEffectState::doneCycles(int now) const {
  return std::min(possibleCycles(), GetCountCraftLimitedTo_PastTime(now));
}

void CraftingEffect::StartShowingEffect(const std::string& id) {
  if (id.empty() || id == uniqueID) return;
  uniqueID = id;
  // Has to happen before Refresh, which asks State and would otherwise get the record of the
  // former name.
  _isSetupState = false;
  CraftingEffectController::AddEffect(*this);
  Refresh();
}

const std::optional<CraftingEffectState>& CraftingEffect::State() const {
  // Marked as read before the reading, so the store is asked once for each name, even if it holds
  // nothing. Without a name nothing is marked, and the reading waits for one.
  if (uniqueID.empty() || std::exchange(_isSetupState, true)) return _state;
  _state = readRecord<std::optional<CraftingEffectState>>(KEY_PREFS + uniqueID, std::nullopt,
                                                          &XMLHelper::Deserialize<CraftingEffectState>);
  return _state;
}

void CraftingEffect::SetState(std::optional<CraftingEffectState> state) {
  // Serialised first, because the next line moves the state away.
  if (!uniqueID.empty()) PlayerPrefsExtend::SetString(KEY_PREFS + uniqueID, state ? XMLHelper::Serialize(*state) : "");
  _state = std::move(state);
  _isSetupState = true;
  Refresh();
}

bool CraftingEffect::IsCrafting() const {
  return State() && State()->doneCycles(benchClock()) < State()->possibleCycles();
}

bool CraftingEffect::IsFinished() const {
  if (!State() || IsCrafting()) return false;
  const uint32_t cycles = State()->doneCycles(benchClock());
  // Counts what lay there and what the cycles have added since: none there and 2 a cycle are 4
  // after two cycles. A bench without rewards never counts as finished.
  return std::ranges::any_of(State()->rewardsForCraft,
                             [&](const auto& made) { return made.count + made.countForOne * cycles > 0; });
}

void CraftingEffect::Refresh() {
  ShowEffect();
  setShown(MarkArrows, IsFinished());
  // Passed on at each refresh, as the survivor may have come nearer or gone away while the bench
  // did the same as before.
  if (auto* audioEffect = object().find<AudioCraftingEffect>()) audioEffect->SetActiveSound(IsCrafting());
}

float AudioCraftingEffect::GetDistanceToPlayer() const {
  const PlayerMovementController* player = PlayerMovementController::Instance;
  if (!player) return std::numeric_limits<float>::max();
  const float away = distance(object().position(), player->object().position());
  // Squared to match distanceSound, whose default of 100 stands for 10 metres.
  return away * away;
}

void AudioCraftingEffect::SetActiveSound(bool active) {
  if (!active || GetDistanceToPlayer() > distanceSound) {
    if (_source) destroyNow(&_source->object());
    return;
  }
  // A source that already plays is left alone, so that repeated refreshes do not start the loop
  // over.
  if (_source || !clipResource) return;
  _source = &createObject("AudioCraftingEffect", &object()).add<SoundSource>();
  _source->group = loadAsset<MixerGroup>("sounds/effects");
  _source->spatial = 1;
  _source->nearest = kFullVolumeWithin;
  _source->farthest = kHeardWithin;
  _source->loops = true;
  _source->volume = volume;
  _source->playSound(clipResource);
}
