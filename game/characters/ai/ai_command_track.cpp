/*
 * Fires animator triggers for somebody in the background of a scene, as told by the clips of a
 * timeline. The track hands the name of each clip with a weight above zero to the receiver on its
 * target, and the receiver lets a name through only when it differs from the last one. The hero
 * entering the area pauses the timeline and sets him idle, and his leaving resumes it.
 */
#include "game/characters/ai/ai_command_track.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/physics/collider.h"
#include "game/core/player/the_hero.h"

REGISTER(AICommandTrack)
REGISTER(CharacterCommandReceiver)

using AnimationNames = AICommand::AnimationNames;

std::vector<const TimelineSpan*> AICommandTrack::spans() const {
  std::vector<const TimelineSpan*> all;
  for (const AICommandClip& clip : clips) all.push_back(&clip);
  return all;
}

void AICommandTrack::mix(const std::vector<float>& weights) {
  auto* receiver = targetObject().find<CharacterCommandReceiver>();
  for (std::size_t place = 0; receiver && place < clips.size(); ++place) {
    if (weights[place] > 0) receiver->ApplyAnimation(clips[place].AnimationName);
  }
}

void CharacterCommandReceiver::onStart() {
  if (!animator) animator = object().find<Animator>();
  if (!director) director = object().findAbove<TimelinePlayer>();
  animator->setNumber("WeaponState", static_cast<int>(WeaponSetup));
  // Indexed by the value of `WeaponSetup`, from 0 for Unarmed to 3 for Rifle, so the order here
  // must follow that of the enum.
  Object* const props[] = {nullptr, MeleeSetup, PistolSetup, RifleSetup};
  if (Object* prop = props[static_cast<int>(WeaponSetup)]) prop->setActive(true);
}

void CharacterCommandReceiver::ApplyAnimation(AnimationNames name) {
  // Walk, Walk, Idle, Walk sets three triggers. Without an animator the name is not remembered
  // either.
  if (animator && std::exchange(prevType, name) != name) animator->setTrigger(textOf(name));
}

void CharacterCommandReceiver::ApplyAnimation(const AICommand& command) {
  prevCommand = command;
  if (command.commandType == AnimationNames::Idle) animator->setNumber("IdleVariant", dice().below(0, IdlesCount));
}

void CharacterCommandReceiver::onAreaEnter(Collider& other) {
  if (!isHero(other) || !director) return;
  director->pause();
  ApplyAnimation(AnimationNames::Idle);
}

void CharacterCommandReceiver::onAreaExit(Collider& other) {
  if (!isHero(other) || !director) return;
  director->resume();
  ApplyAnimation(prevCommand);
}
