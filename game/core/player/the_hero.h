#pragma once

#include "engine/maths/vector3.h"

class Collider;
class Object;
enum class DamageType : int;

// What the world asks about the survivor and does to him, without the weight of his controllers. Where there is no
// survivor, nothing happens.

Object* heroObject();
bool isHero(const Collider& collider);
bool isHeroDead();
bool isHeroSneaking();
void hurtHero(int damage, DamageType kind);
void knockHeroAwayFrom(Vector3 place, float force);

enum class Shake { Light, Heavy };
void shakeCamera(Shake shake);
