#pragma once

#include <vector>

#include "engine/core/component.h"

class Animator;
class Particles;
class Sound;
class SoundSource;

// What is seen and heard of a tool at work: chips and a thud at each stroke, and the noise of one that runs.
class InstrumentController : public Component {
 public:
  void StartAnimation() { run("Start"); }
  void StartLowAnimation() { run("StartLow"); }
  void StopAnimation();
  void EmmitParticles();
  void StopEmmitParticles();
  void PlayOnHitAudio();

  void onDisable() override { StopEmmitParticles(); }

  Ref<Animator> animator;
  Ref<::Particles> Particles;
  bool InstantiateParticles = false;  // copies fly, which stay behind when the tool moves on
  Ref<Object> InstantiatePosition;
  Ref<Sound> InteractionHitAudio;
  Ref<Sound> InteractionEffectAudio;
  Ref<SoundSource> InteractionAudioSource;

  FIELDS(animator, Particles, InstantiateParticles, InstantiatePosition, InteractionHitAudio, InteractionEffectAudio,
         InteractionAudioSource)
  OPERATIONS(StartAnimation, StartLowAnimation, StopAnimation, EmmitParticles, StopEmmitParticles, PlayOnHitAudio)

 private:
  void run(const char* trigger);
  ::Particles& idleCopy();

  std::vector<Ref<::Particles>> instantiatedParticles;
};

// Lights and puts out the flame of a cutter.
class FlameCutterController : public Component {
 public:
  void StartCutting();
  void StopCutting();

  Ref<Animator> animator;

  FIELDS(animator)
  OPERATIONS(StartCutting, StopCutting)
};
