#pragma once

#include "engine/core/component.h"

class WorldSprite;

// What the survivor works a thing with.
ENUM(RequiredInstrument, None, StoneAxe, IronAxe, StoneVizudoz, IronVizudoz, CircularSaw, FlameCutter, FireAxe,
     FireVizudoz, PlumberTongs, DevilsBrew, CopperAxe, CopperVizudoz, LegendarySteelAxe, LegendarySteelVizudoz,
     LegendaryTitanAxe, LegendaryTitanVizudoz, SteelAxe, SteelVizudoz, TitanAxe, TitanVizudoz, EMPGrenade)

// Everything in a location that the survivor can use: a chest, a tree, a door, somebody to talk to.
class InteractionObject : public Component {
 public:
  // He uses it, and hears how much that has worn his instrument.
  virtual void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) = 0;

  bool canInteract = true;
  Ref<WorldSprite> SpriteMarker;

  FIELDS(canInteract, SpriteMarker)
};

// Stands beside an interaction object, and does something more once that was used.
class EventOnApplyInteraction : public Component {
 public:
  virtual void OnApply() = 0;
};
