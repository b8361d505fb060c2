#pragma once

#include "game/characters/hero/player_movement_controller.h"

class Model;
class WeaponController;
namespace Framework::Inventory {
class InventoryItemBase;
}

// How people other than the survivor wear and hold his kind of things.

void putOn(Model& figure, const Framework::Inventory::InventoryItemBase& clothes);
WeaponController& takeInHand(Object& hand, const Framework::Inventory::InventoryItemBase& weapon);

// The two numbers by which the animator knows that weapon; none is bare hands.
PlayerMovementController::DoubleIntType familyOf(const Framework::Inventory::InventoryItemBase* weapon);
void takeStance(Animator& animator, const Framework::Inventory::InventoryItemBase* weapon);
