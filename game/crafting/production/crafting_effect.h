#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class Sound;
class SoundSource;
namespace Corvane::Inventory {
struct LaidRecipe;
}

// What a bench was at when it last changed. From this and the time since, its looks know how far it has come, also
// while the bench itself has not made up for an absence yet.
struct CraftingEffectState {
  struct Item {
    uint32_t id = 0;
    uint32_t count = 0;         // that lie there
    uint32_t countForOne = 0;   // that one cycle takes or gives
    uint32_t maxStackSize = 0;  // that could lie there

    FIELDS(id, count, countForOne, maxStackSize)
  };

  int timeStart = 0;
  float durationOneCraft = 1;
  std::vector<Item> itemsForCraft;
  std::vector<Item> rewardsForCraft;

  // `running` is none while the bench is idle. None where nothing lies in it.
  static std::optional<CraftingEffectState> of(const Corvane::Inventory::LaidRecipe* running, int began, float duration,
                                               const ItemCollectionBase& grid, const ItemCollectionBase* rewards);

  // How many cycles the time, the things and the room each allow.
  uint32_t GetCountCraftLimitedTo_PastTime(int now) const;
  uint32_t GetCountCraftLimitedTo_RawItems() const;
  uint32_t GetCountCraftLimitedTo_MaxStackRewards() const;
  uint32_t possibleCycles() const;
  uint32_t doneCycles(int now) const;

  FIELDS(timeStart, durationOneCraft, itemsForCraft, rewardsForCraft)
};

// The sound of a bench at work. It only exists while the survivor is near.
class AudioCraftingEffect : public Component {
 public:
  float distanceSound = 100;  // squared
  float volume = 1;
  Ref<Sound> clipResource;

  void SetActiveSound(bool active);
  float GetDistanceToPlayer() const;  // squared

  FIELDS(distanceSound, volume, clipResource)

 private:
  Ref<SoundSource> _source;
};

// Shows in the world whether a bench works, and that something waits in it.
class CraftingEffect : public Component {
 public:
  Ref<Object> MarkArrows;

  void StartShowingEffect(const std::string& uniqueID);
  const std::optional<CraftingEffectState>& State() const;
  void SetState(std::optional<CraftingEffectState> state);

  bool IsCrafting() const;
  bool IsFinished() const;
  void Refresh();  // its looks, its mark and its sound

  FIELDS(MarkArrows)

 protected:
  virtual void ShowEffect() {}

 private:
  std::string uniqueID;
  mutable std::optional<CraftingEffectState> _state;
  mutable bool _isSetupState = false;
};
