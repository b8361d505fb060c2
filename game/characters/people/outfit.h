#pragma once

#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/short_names.h"

class Model;
class WeaponController;

// How people other than the survivor wear and hold his kind of things.

void putOn(Model& figure, const InventoryItemBase& clothes);
WeaponController& takeInHand(Object& hand, const InventoryItemBase& weapon);

// The two numbers by which the animator knows that weapon; none is bare hands.
PlayerMovementController::DoubleIntType familyOf(const InventoryItemBase* weapon);
void takeStance(Animator& animator, const InventoryItemBase* weapon);
