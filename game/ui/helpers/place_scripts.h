#pragma once

#include <vector>

#include "engine/core/component.h"

class Light;
class Particles;
enum class DayStages : int;

// Small scripts that single places carry.

// Somebody is gone when the survivor has left this area.
class SurvivorDestroyer : public Component {
 public:
  void onAreaExit(Collider& other) override;

  Ref<Object> NPC;

  FIELDS(NPC)
};

// Tells the survivor who steps into this area that the portal works.
class TeleportMessage : public Component {
 public:
  void onAreaEnter(Collider& other) override;
};

// A vehicle that drives in here comes out elsewhere.
class TeleportMobileRun : public Component {
 public:
  void onAreaEnter(Collider& other) override;

  Ref<Object> teleportOut;

  FIELDS(teleportOut)
};

// Takes the calls of a fighter's clips, on a figure that only plays them.
class TempoAnimationEventResiver : public Component {
 public:
  void Hit() {}
  void SlamPerformed() {}
  void SpecialCompleted() {}

  OPERATIONS(Hit, SlamPerformed, SpecialCompleted)
};

// Clears the first layer of grass from the terrain that it stands on.
class TerrainGrass : public Component {
 public:
  void onStart() override;
};

// Torches that are lit at nightfall and put out by day.
class TorchlightsController : public Component {
 public:
  void onCreate() override;

  Ref<Object> LightSource;

  FIELDS(LightSource)

 private:
  void onStageChanged(DayStages stage, bool rulesTheLight);

  std::vector<Ref<Light>> lightSource;
  std::vector<Ref<Particles>> lightParticles;
};
