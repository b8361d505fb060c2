#pragma once

#include "engine/core/component.h"
#include "engine/scenery/air.h"

class Agent;
class Animator;
class Light;

// The yard is a small scene that shows the engine at work; these are its inhabitants. The game's own are elsewhere.

// Walks to where one taps, or as the joystick says, and takes the camera along.
class YardSurvivor : public Component {
 public:
  float runSpeed = 3.6f;
  Ref<Object> camera;
  Ref<Object> mark;  // shows where he goes

  void onStart() override;
  void onFrame() override;
  void onLateFrame() override;
  void Hit() {}
  void AttackCompleted() {}
  void OnStepFootTemp();

  FIELDS(runSpeed, camera, mark)
  OPERATIONS(Hit, AttackCompleted, OnStepFootTemp)

 private:
  bool walkByStick();
  void walkToTap();

  Ref<Agent> agent_;
  Ref<Animator> animator_;
  Vector3 cameraOffset_;
};

// Comes for the survivor once he is near, and claws at him when it has him.
class YardHunter : public Component {
 public:
  float sight = 9;
  float reach = 1.1f;
  Ref<Object> prey;

  void onStart() override;
  void onFrame() override;
  void Hit();
  void AttackCompleted() { clawing_ = false; }
  void OnStepFootTemp();

  int hits = 0;

  FIELDS(sight, reach, prey, hits)
  OPERATIONS(Hit, AttackCompleted, OnStepFootTemp)

 private:
  Ref<Agent> agent_;
  Ref<Animator> animator_;
  bool clawing_ = false;
  bool hunting_ = false;
};

// Opens for whoever stands before it.
class YardDoor : public Component {
 public:
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  int guests = 0;

  FIELDS(guests)
};

// Turns day to night: the sun goes its way, the air takes its colours, the lamps go on.
class YardDay : public Component {
 public:
  struct Stage {
    float hour = 12;
    Colour sun;
    float sunlight = 1;
    Colour ambient;
    Colour fog;

    FIELDS(hour, sun, sunlight, ambient, fog)
  };

  float hour = 15;
  float hoursPerSecond = 0.02f;
  std::vector<Stage> stages;  // in the order of their hours
  Ref<Light> sun;
  std::vector<Ref<Light>> lamps;

  void onFrame() override;
  void setHour(float newHour) { hour = newHour; }

  FIELDS(hour, hoursPerSecond, stages, sun, lamps)
  OPERATIONS(setHour)
};
