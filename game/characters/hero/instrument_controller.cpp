/*
 * Turns calls for a tool at work into animator triggers, particles and sound. Both ways to start
 * go through run and differ only in the trigger, while particles are called for separately, either
 * from the tool's own system or from a pool of copies.
 */
#include "game/characters/hero/instrument_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/scenery/particles.h"
#include "game/core/player/audio_settings.h"

REGISTER(InstrumentController)
REGISTER(FlameCutterController)

void InstrumentController::run(const char* trigger) {
  if (animator) animator->setTrigger(trigger);
  if (InteractionEffectAudio && InteractionAudioSource) InteractionAudioSource->playSound(InteractionEffectAudio);
}

void InstrumentController::StopAnimation() {
  if (animator) animator->setTrigger("Stop");
  if (InteractionEffectAudio && InteractionAudioSource) InteractionAudioSource->stop();
}

void InstrumentController::EmmitParticles() {
  if (Particles && InstantiateParticles && InstantiatePosition) {
    ::Particles& copy = idleCopy();
    copy.object().setPosition(InstantiatePosition->position());
    copy.play();
  } else if (Particles && !Particles->isPlaying()) {
    Particles->play();
  }
  // A noise that already runs is left alone, so repeated strokes do not start it over.
  if (InteractionEffectAudio && InteractionAudioSource && !InteractionAudioSource->isPlaying())
    InteractionAudioSource->playSound(InteractionEffectAudio);
}

// Reuses a copy that has finished and makes a new one only when all still play, so three strokes
// in quick succession may need three. They hang under the root, not under the tool.
Particles& InstrumentController::idleCopy() {
  for (::Particles* copy : instantiatedParticles) {
    if (copy && !copy->isPlaying()) return *copy;
  }
  return *instantiatedParticles.emplace_back(&instantiate(*Particles, &object().root()));
}

void InstrumentController::StopEmmitParticles() {
  // Copies are left to run out by themselves.
  if (Particles && !InstantiateParticles) Particles->stop();
}

void InstrumentController::PlayOnHitAudio() {
  playSoundAt(InteractionHitAudio, object().position());
}

void FlameCutterController::StartCutting() {
  if (animator) animator->setTrigger("Start");
}

void FlameCutterController::StopCutting() {
  if (animator) animator->setTrigger("Stop");
}
