#pragma once

#include <vector>

#include "engine/content/asset.h"
#include "game/characters/ai/character.h"

namespace AIBehaviour {
class Behaviour;
}

namespace Character {

// The two numbers by which the animator knows a motion.
class AnimationSheet : public Asset {
 public:
  int AnimationPattern = 0;
  int SpecificAnimationIndex = 0;

  FIELDS(AnimationPattern, SpecificAnimationIndex)
};

// The clip of a blow, and how far that blow reaches.
class CombatAnimationSheet : public AnimationSheet {
 public:
  float Range = 1.5f;

  FIELDS(Range)
};

struct AbstractAnimation {
  int ProbabilityWeight = 0;

  FIELDS(ProbabilityWeight)
};

struct GeneralAnimation : AbstractAnimation {
  Ref<AnimationSheet> Info;

  FIELDS(Info)
};

struct CombatAnimation : AbstractAnimation {
  Ref<CombatAnimationSheet> Info;
  int Damage = 0;
  float AttackSpeed = 1;

  FIELDS(Info, Damage, AttackSpeed)
};

// All that characters of one kind have in common: their numbers, their side, their motions and how they may behave.
class CharacterSheet : public Asset {
 public:
  // Each is drawn by weight; none where nothing has any.
  static const GeneralAnimation* GetRandomAnimatioByWeight(const std::vector<GeneralAnimation>& animations);
  static const CombatAnimation* GetCombatAnimation(const std::vector<CombatAnimation>& combatAnimations);
  const GeneralAnimation* GetMovementAnimation() const { return GetRandomAnimatioByWeight(MovementsList); }
  const GeneralAnimation* GetDeathAnimation() const { return GetRandomAnimatioByWeight(DeathsList); }
  const GeneralAnimation* GetEnemySpottedAnimation() const { return GetRandomAnimatioByWeight(EnemySpottedList); }
  const GeneralAnimation* GetStateTransitionAnimation() const {
    return GetRandomAnimatioByWeight(StateTransitionsList);
  }
  const GeneralAnimation* GetIdleAnimation();

  bool IsFactionHostile(Faction faction) const;

  std::vector<Ref<AIBehaviour::Behaviour>> BehaviourVariant;
  int health = 0;
  int armor = 0;
  int dodge = 0;
  float aggressionRange = 0;
  Faction characterFaction = Faction::Kadavr;
  std::vector<Faction> hostileFactions;  // `All`, if it stands alone, is everybody else
  std::vector<CombatAnimation> AttacksList;
  bool UseStartIdle = false;  // for the first who ever stands idle
  GeneralAnimation StartIdle;
  bool RandomizeIdles = true;
  std::vector<GeneralAnimation> IdlesList, MovementsList, StateTransitionsList, EnemySpottedList, DeathsList;

  FIELDS(BehaviourVariant, health, armor, dodge, aggressionRange, characterFaction, hostileFactions, AttacksList,
         UseStartIdle, StartIdle, RandomizeIdles, IdlesList, MovementsList, StateTransitionsList, EnemySpottedList,
         DeathsList)
};

}  // namespace Character
