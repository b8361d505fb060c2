#pragma once

#include "engine/core/component.h"
#include "engine/scenery/shown.h"

// Everywhere the same direction; in a circle; in a cone.
ENUM(LightKind, Sun, Lamp, Spot)

// A light in the world, shining along its object's forward axis where it has a direction. Switched off, it is dark.
class Light : public Component {
 public:
  LightKind kind = LightKind::Lamp;
  Colour colour;
  float intensity = 1;
  float range = 10;
  float angle = 45;  // the whole cone of a spot, in degrees
  float shadowStrength = 0;

  void onEnable() override { Shown<Light>::add(this); }
  void onDisable() override { Shown<Light>::remove(this); }

  FIELDS(kind, colour, intensity, range, angle, shadowStrength)
};

// Four walls around its object, along the axes of the world: a lamp that stands between them lights nothing outside.
class LightRoom : public Component {
 public:
  Vector2 size{4, 4};

  void onEnable() override { Shown<LightRoom>::add(this); }
  void onDisable() override { Shown<LightRoom>::remove(this); }

  FIELDS(size)
};

// A soft dark spot on the ground below a character, for pictures without shadows. Here everybody has a real one: it
// only keeps whether it is switched on.
class ShadowProjector : public Component {};
