#pragma once

enum class DamageType : int;

// What gets through so much armour. Its first points do the most.
int throughArmour(int damage, int armour);

// What stands between the survivor and a wound. All but the armour are parts, from 0 to 1.
struct Defence {
  // What is left of it for his health; of a blow, a shot or a trap always at least 1.
  int reduce(int damage, DamageType type) const;

  int armour = 0;
  float radiation = 0;
  float gas = 0;
  float extraResistance = 0;  // a tincture's
  float againstBlows = 0;
  float withoutArmour = 0;
};
