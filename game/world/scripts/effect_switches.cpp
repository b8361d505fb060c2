/*
 * Shows, hides or removes objects when their operations are called, and shakes the camera.
 * EffectTime alone works with a delay, through a call to its own end.
 */
#include "game/world/scripts/effect_switches.h"

#include "engine/core/scene.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/world/scene_effects.h"

REGISTER(EffectTime)
REGISTER(SwayEffect)
REGISTER(WoodHoleLitEffect)
REGISTER(AuraEffect)
REGISTER(RadiationAuraEffect)
REGISTER(RedPlasmaGunEffect)
REGISTER(TeleportEffect)
REGISTER(Teleport2Effect)
REGISTER(DisableAnothersWallObject)
REGISTER(EffectsBossRotten)
REGISTER(HiddenRoom)

void EffectTime::StartTimer(float time) {
  setShown(disableGo, true);
  // An earlier call would hide the object too soon: started for 5 seconds and again after 3, it
  // now stays until 8.
  cancelCalls(&EffectTime::end);
  callLater(this, &EffectTime::end, time);
}

void EffectTime::end() {
  setShown(disableGo, false);
}

void SwayEffect::setOn(bool on) {
  if (isAllowed) setShown(SwayEffectObject, on);
}

void WoodHoleLitEffect::setOn(bool on) {
  if (isAllowed) setShown(woodHoleLitEffect, on);
}

void EffectsBossRotten::ShakeCamera() {
  shakeCamera(Shake::Light);
}

void HiddenRoom::OpenRoom() {
  playClipOf(&object());
  destroy(&object());
}
