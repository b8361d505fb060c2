#pragma once

#include <string>

#include "game/characters/base_character_controller.h"

// What all who fight the survivor or beside him have in common.

// None while he is dead, and where there is no survivor.
BaseCharacterController* livingHero();
// The same, and none while he arrives or sleeps: nobody goes for him then.
BaseCharacterController* heroToHunt();

// Hurts the victim as anybody but the survivor does. What is dealt to the survivor counts for the attacker.
void strike(BaseCharacterController& attacker, BaseCharacterController& victim, int damage, DamageType type);
// By a machine or a plant: armour does not help him.
void hurtHero(int damage);
// Throws the survivor off his feet, away from the attacker.
void knockHeroOver(const Object& attacker);

// Whether something solid stands between the two at the height of the chest, within `reach`. Their own bodies don't.
bool isLineBlocked(const Object& from, const Object& to, float reach);

// What is left of a blow behind armour of so many percent.
int afterArmour(int damage, int armour);

// For those without armour: all of it comes off their health, is shown, and may be their death.
void takeBare(BaseCharacterController& character, int damage, DamageType type);
// Nobody goes for him any more: he is dead, out of the location's list and off the maps.
void retire(BaseCharacterController& character);

void showHealing(Object& character, const std::string& amount);
// Takes one who has fallen off the radar and the small map.
void hideMarkers(Object& character);
// The survivor has a word for the fallen, now and then.
void sayGoodRiddance();

// The name that goes with a key; the key itself where there is no text for it.
std::string nameOfNpc(const std::string& key);
