#pragma once

#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class Sound;

// The small deeds that many things of the world share. Whatever is missing, an object, a sound or the HUD, is passed
// over.

// Among the effects, as loud as the player wants them.
void playEffectAt(Sound* sound, Vector3 place);
void routeSoundsToEffects(const Object& object);
// A handful of particles from a copy of the effect, which is gone after some seconds.
void scatter(Object* effect, const Object& from, float lifeSeconds);
// All particles on the object and below it.
void setPlaying(const Object* effect, bool playing);
// The first clip of the object's own player.
void playClipOf(const Object* object);

// The thing is used up: it leaves the map, and never lights up again.
void switchMarkersOff(const Object& object);

// A line on the HUD, by its term.
void tellPlayer(std::string_view term);
// One of several lines.
void tellPlayerOneOf(const std::vector<std::string>& terms);
// A warning among the notices of the bag.
void warnPlayer(const std::string& text);
void warnThatBagIsFull();

// Whether the survivor carries one; he is told so when he doesn't.
bool demandItem(const InventoryItemBase* item);
void addExperience(int amount);
int survivorLevel();
