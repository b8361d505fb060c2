#pragma once

#include <map>

#include "game/core/interaction/interaction_object.h"

class Material;
class Particles;
class Visual;

// The homes of others wear a tool by parts of a point. This keeps, for each tool, what has not been charged yet, until
// the scene changes.
class AxeDamageDistributorBehaviour : public Component {
 public:
  static AxeDamageDistributorBehaviour& Instance();

  // The whole points that are due now.
  int SaveDamageAndReturnInt(RequiredInstrument instrument, float damage);

 private:
  std::map<RequiredInstrument, float> weaponDamage;
};

// Lets a wrecked building melt away in its dust, once it is switched on.
class RaidBuildingDissolveHelperBehaviour : public Component {
 public:
  void Dissolve();
  void SetMeshs();  // all that can be seen below the container
  void ApplyRangeDesolve(float value);

  void onEnable() override { Dissolve(); }

  Ref<Material> dissolveMaterial;
  std::vector<Ref<Visual>> visualMeshs;
  Ref<Object> visualMeshsContainer;
  Ref<Particles> dissolveParticles;
  float startParticleAfter = 1;
  float timeToDissolve = 4;

  FIELDS(dissolveMaterial, visualMeshs, visualMeshsContainer, dissolveParticles, startParticleAfter, timeToDissolve)
  OPERATIONS(Dissolve, SetMeshs)

 private:
  Routine melt();

  std::vector<Ref<Visual>> melting_;
  bool isDissolveActive = false;
};
