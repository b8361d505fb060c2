#pragma once

#include <string>
#include <vector>

#include "engine/core/per_run.h"
#include "game/characters/base_character_controller.h"
#include "game/core/names/tags.h"

class SoundSource;

// A glass container of a bunker, with a herb in it. It is struck like an enemy, and what grows in it can be picked once
// it is in pieces. The place keeps its state.
class BunkerGlassContainerController : public BaseCharacterController {
 public:
  static inline PerRun<int> count;  // whose turn it is among the herbs

  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  bool isHarmless() const override { return true; }
  int TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void SetStartHealth() override { Health = StartHealth; }

  void onStart() override;
  int startOrder() const override { return 2; }  // when its place has told what was here

  std::string LocalizationNameKey = "GlassContainer";
  std::vector<Ref<Object>> herbTemplates;
  Ref<Object> SolidState;
  Ref<Animator> BreakingState;  // of the pieces on their way down
  Ref<Object> BrokenState;
  float soundDelay = 0.6f;

  // What its place keeps.
  std::string herbNameChosenPrefab;
  bool isBroken = false;
  bool isEmptyContainer = false;
  std::string herbTag = Tags::kUntagged;

  FIELDS(LocalizationNameKey, herbTemplates, SolidState, BreakingState, BrokenState, soundDelay)

 private:
  void grow();
  Object* chooseHerb();
  void letHerbBePicked();
  Routine clearLeftHerbs();
  void keepState();

  Ref<Object> herb_;
  Ref<ResourceController> herbRC_;
};
