#pragma once

#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/short_names.h"

class Model;
class WeaponController;

// How people wear and hold things.

void putOn(Model& figure, const InventoryItemBase& clothes);
WeaponController& takeInHand(Object& hand, const InventoryItemBase& weapon);

// How a weapon is held. A part can change that: a stock makes a rifle of a pistol.
struct Grip {
  PlayerMovementController::DoubleIntType family;  // the two numbers by which the animator knows it
  WeaponSubtype subtype = WeaponSubtype::None;
  Vector3 turn;
};

Grip gripOf(const InventoryItemBase* weapon);  // none is bare hands
void takeStance(Animator& animator, const InventoryItemBase* weapon);
