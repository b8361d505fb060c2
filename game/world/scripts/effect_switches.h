#pragma once

#include "engine/core/component.h"

// Effects that clips and quests switch by name.

// Shows an object for some seconds.
class EffectTime : public Component {
 public:
  void StartTimer(float time);

  Ref<Object> disableGo;

  FIELDS(disableGo)
  OPERATIONS(StartTimer)

 private:
  void end();
};

// The switch for an effect that sways.
class SwayEffect : public Component {
 public:
  void StartSwayEffect() { setOn(true); }
  void StopSwayEffect() { setOn(false); }

  bool isAllowed = true;
  Ref<Object> SwayEffectObject;

  FIELDS(isAllowed, SwayEffectObject)
  OPERATIONS(StartSwayEffect, StopSwayEffect)

 private:
  void setOn(bool on);
};

// Light that falls through the holes in a wall of boards.
class WoodHoleLitEffect : public Component {
 public:
  void StartWoodHoleLitEffect() { setOn(true); }
  void StopWoodHoleLitEffect() { setOn(false); }

  bool isAllowed = true;
  std::vector<Ref<Object>> woodHoleLitEffect{6};

  FIELDS(isAllowed, woodHoleLitEffect)
  OPERATIONS(StartWoodHoleLitEffect, StopWoodHoleLitEffect)

 private:
  void setOn(bool on);
};

// These only answer the calls of clips that other figures share, and show nothing.

struct AuraEffect : Component {
  void StartAuraEffect() {}
  void StopAuraEffect() {}
  OPERATIONS(StartAuraEffect, StopAuraEffect)
};

struct RadiationAuraEffect : Component {
  void StartRadiationAuraEffect() {}
  void StopRadiationAuraEffect() {}
  OPERATIONS(StartRadiationAuraEffect, StopRadiationAuraEffect)
};

struct RedPlasmaGunEffect : Component {
  void StartRedPlasmaGunEffect() {}
  void StopRedPlasmaGunEffect() {}
  OPERATIONS(StartRedPlasmaGunEffect, StopRedPlasmaGunEffect)
};

struct TeleportEffect : Component {
  void StartTeleportEffect() {}
  void StopTeleportEffect() {}
  OPERATIONS(StartTeleportEffect, StopTeleportEffect)
};

struct Teleport2Effect : Component {
  void StartTeleport2Effect() {}
  void StopTeleport2Effect() {}
  OPERATIONS(StartTeleport2Effect, StopTeleport2Effect)
};

// A wall of a neighbour, which the clip of its fall takes away.
struct DisableAnothersWallObject : Component {
  void ShowDestroyedModel() { object().setActive(false); }
  void NewEvent() {}
  OPERATIONS(ShowDestroyedModel, NewEvent)
};

// The rotten boss shakes the ground with some of his clips.
struct EffectsBossRotten : Component {
  void ShakeCamera();
  OPERATIONS(ShakeCamera)
};

// The cover over a room that nobody knows of yet.
struct HiddenRoom : Component {
  void OpenRoom();
  OPERATIONS(OpenRoom)
};
