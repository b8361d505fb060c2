/*
 * Draws motions and attacks at random by their weights, and tells which factions a sheet counts as
 * hostile. A draw gives a pointer into the list it was handed, or null if nothing could be drawn,
 * so the list must outlive the use of the result.
 */
#include "game/characters/ai/character_sheet.h"

#include "game/characters/ai/behaviour.h"
#include "game/core/draw_by_weight.h"

REGISTER(Character::AbstractAnimation)
REGISTER(Character::AnimationSheet)
REGISTER(Character::CombatAnimationSheet)
REGISTER(Character::CharacterSheet)

namespace Character {

namespace {

template <class Animation>
const Animation* drawn(const std::vector<Animation>& list) {
  const int place = drawByWeight(list, [](const Animation& one) { return static_cast<float>(one.ProbabilityWeight); });
  return place < 0 ? nullptr : &list[place];
}

}  // namespace

const GeneralAnimation* CharacterSheet::GetRandomAnimatioByWeight(const std::vector<GeneralAnimation>& animations) {
  return drawn(animations);
}

const CombatAnimation* CharacterSheet::GetCombatAnimation(const std::vector<CombatAnimation>& combatAnimations) {
  return drawn(combatAnimations);
}

const GeneralAnimation* CharacterSheet::GetIdleAnimation() {
  // The flag is asked first, so it is spent even where `RandomizeIdles` is off.
  return std::exchange(UseStartIdle, false) || !RandomizeIdles ? &StartIdle : drawn(IdlesList);
}

bool CharacterSheet::IsFactionHostile(Faction faction) const {
  if (faction == characterFaction) return false;
  // `All` means everybody only as the sole entry. His own faction was ruled out above, even if it
  // is listed.
  return hostileFactions == std::vector{Faction::All} || std::ranges::count(hostileFactions, faction) > 0;
}

}  // namespace Character
