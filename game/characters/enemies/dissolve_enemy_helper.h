#pragma once

#include <vector>

#include "engine/core/component.h"

class Material;
class Particles;
class Visual;

// Lets a body that has nothing left to give fade away, and removes it.
class DissolveEnemyHelper : public Component {
 public:
  void Dissolve();  // only the first call counts
  void ApplyRangeDesolve(float value);
  // Takes all models below `visualMeshsContainer`, or below its own object, as what dissolves.
  void SetMeshs();

  Ref<Material> dissolveMaterial;
  std::vector<Ref<Visual>> visualMeshs;  // none: all models that it has when it begins
  Ref<Particles> dissolveParticles;
  float startParticleAfter = 1;
  float timeToDissolve = 4;
  Ref<Object> visualMeshsContainer;

  void onDestroy() override;

  FIELDS(dissolveMaterial, visualMeshs, dissolveParticles, startParticleAfter, timeToDissolve, visualMeshsContainer)
  OPERATIONS(Dissolve)

 private:
  Routine dissolve();
  Material* copyFor(Material* original);

  bool isDissolveActive = false;
  std::vector<std::pair<Ref<Material>, Ref<Material>>> copies_;  // each material of the body, and its dissolving copy
};

// Dissolves an enemy of a cutscene as soon as the cutscene switches it on.
class DissolveTimelineMobs : public Component {
 public:
  Ref<DissolveEnemyHelper> dissolveTimeline;

  void onEnable() override { dissolveTimeline->Dissolve(); }

  FIELDS(dissolveTimeline)
};

// Fades models by a number that a clip moves.
class EffectDying : public Component {
 public:
  float _alpha = 1;
  std::vector<Ref<Visual>> meshArray;

  void onFrame() override;

  FIELDS(_alpha, meshArray)
};
