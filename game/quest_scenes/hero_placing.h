#pragma once

class Object;

// What the story does with the survivor's legs. Where there is no survivor, nothing happens.

// On the ground nearest to the spot, facing `seen` where there is one.
void putHeroOn(const Object& spot, const Object* seen);
// Lets go of the stick, as if the finger had been lifted, and ends what he had set out to do.
void JoystickSnapOff();
