#pragma once

#include "engine/core/enumeration.h"
#include "game/core/names/short_names.h"

// What weapons are and what can be done to them.

ENUM(WeaponType, None = -1, Melee = 1, Range)

ENUM(MeleeType, None = -1, Unarmed, OneHanded, TwoHanded)

// How a weapon is held and sounds. Those from Pistol to Machinegun shoot.
ENUM(WeaponSubtype, None = -1, Knife, Machete, Sword, Club, Axe, Pickaxe, Hammer, Spear, Baton, Pistol = 52, Revolver,
     Shotgun, SubmachineGun, Rifle, Machinegun)

ENUM(WeaponModification, None = -1, Barrel, Receiver, Optics, Stock, Silencer, Designator, Collimator)

ENUM(WeaponModificationSlot, Barrel, Receiver, Optics, Stock, Underbarrel, Tactical)

ENUM(BodyParts, Hair, Head, Beard, Torso, Shoulders, Arms, Hands, Legs, Feet)

namespace Framework::Inventory {

ENUM(ItemNameCategory, Weapons, Clothes, Food, CollectiveFood, CookedFood, Resources, MinedResources, Heal, Furniture,
     Building, FurnitureCompleted, VehiclesCompleted, Mechanism, CardAccess, Trash, Modifiers, HomeFurniture,
     WeaponUnique)

// Where the shop for credits keeps its wares; one of each is for sale at a time.
ENUM(CreditShelf, None, Weapons, Furniture, RepairKits, Axes, Parts, Resources)

// The places on the survivor where things are worn.
ENUM(EquipmentName, Head, Body, Legs, Boots, Weapon, Bag, Skillbar)

}  // namespace Framework::Inventory
