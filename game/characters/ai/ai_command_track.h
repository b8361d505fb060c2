#pragma once

#include "engine/animation/timeline.h"

class Animator;

// What somebody in the background of a scene is told to do. Each name is also the trigger of his animator.
struct AICommand {
  MEMBER_ENUM(AnimationNames, None = -1, Idle = 1, Walk, Run, TurnRight90 = 11, TurnRight180, TurnLeft90, TurnLeft180,
              Talk = 51, SitDown = 61, StandUp, Sitting)

  AnimationNames commandType = AnimationNames::None;
};

struct AICommandClip : TimelineSpan {
  AICommand::AnimationNames AnimationName = AICommand::AnimationNames::None;

  FIELDS(AnimationName)
};

// Tells the receiver on its target what its spans say, for as long as they last.
class AICommandTrack : public MixingTrack {
 public:
  std::vector<const TimelineSpan*> spans() const override;
  void mix(const std::vector<float>& weights) override;

  std::vector<AICommandClip> clips;

  FIELDS(clips)
};

// Somebody whom a timeline moves about. While the survivor stands in his area he waits, and the timeline with him.
class CharacterCommandReceiver : public Component {
 public:
  MEMBER_ENUM(SimpleWeaponTypes, Unarmed, Melee, Pistol, Rifle)
  static constexpr int IdlesCount = 3;

  void ApplyAnimation(AICommand::AnimationNames name);  // nothing new for the same one again
  void ApplyAnimation(const AICommand& command);

  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  Ref<TimelinePlayer> director;  // left out: the one here or above
  SimpleWeaponTypes WeaponSetup = SimpleWeaponTypes::Unarmed;
  Ref<Object> MeleeSetup, PistolSetup, RifleSetup;
  Ref<Animator> animator;  // left out: that of this object

  FIELDS(director, WeaponSetup, MeleeSetup, PistolSetup, RifleSetup, animator)

 private:
  AICommand::AnimationNames prevType = AICommand::AnimationNames::None;
  AICommand prevCommand;
};
