#pragma once

#include <vector>

#include "game/characters/base_character_controller.h"
#include "game/core/names/short_names.h"
#include "game/core/place_saving/saved.h"
#include "game/core/saving/save_item.h"

class LootGeneratorSettings;
class RagdollDie;
class StateMachine;

// A character whose body can be searched once he is dead. What he carries lies in a box below him, and is saved
// with him.
class LootCharacterController : public BaseCharacterController, public SavedThing {
 public:
  // Shows him as the body that an earlier visit left, without dying again.
  virtual void ActivateHowLootContainer() = 0;

  std::vector<SaveItem> GetLootItems() const;
  // A body that has nothing left to give goes, but not under the hands of who is searching it.
  void Save() override;
  // Draws what he carries: from that table, or from his own.
  void rollLoot(LootGeneratorSettings* table = nullptr);

  void onCreate() override;
  void onStart() override;

  Ref<Object> LootContainer;
  Ref<BoxTrigger> boxTrigger;
  Ref<RagdollDie> ragdollDie;
  Ref<StateMachine> deathAnimator;  // poses a restored body that has no ragdoll

  FIELDS(LootContainer, deathAnimator)

 protected:
  static constexpr float kRestoredBodySeconds = 5;

  bool isUsedUp() const override;
  bool walks() const override { return !!navAgent; }
  void fillLoot(const std::vector<SaveItem>& items);
  void enableLoot();
  void fall(float secondsUntilStill);
  // All that makes a living character of him goes.
  void becomeBody();
};
