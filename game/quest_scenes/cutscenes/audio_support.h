#pragma once

#include <string>
#include <vector>

#include "engine/audio/sound.h"
#include "engine/core/component.h"

class SoundSource;

ENUM(SoundType, _default, meleeHit, meleeSwing, movmentStep, continuousMovment, die, takenDamage, EnemySpotted,
     transition)

// One sound of an actor, and what it stands for.
struct SoundData {
  std::string clipResource;
  Ref<Sound> clip;
  SoundType type = SoundType::_default;
  float volume = 1;

  FIELDS(clipResource, clip, type, volume)
};

// The voices of an actor. While any of them sounds, the leading one is at full volume and the others fade.
class AudioSupport : public Component {
 public:
  SoundSource& CreateAudioSource();
  void PlaySound(const SoundData&) { setEnabled(true); }
  void StopSound(const SoundData&) {}

  void onStart() override;
  void onLateFrame() override;

  std::vector<Ref<SoundSource>> sources;
  Ref<SoundSource> lastActiveAudiosource;
  Ref<SoundSource> attack, takeDamage;
  float stepFading = 0.4f;
  Ref<Object> parentAudioSource;  // left out: its own object

  FIELDS(sources, lastActiveAudiosource, stepFading, parentAudioSource)
};
