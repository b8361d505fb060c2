/*
 * Keeps the survivor's running numbers in one class, with the rarely changed and the guarded ones
 * side by side. For HP, level, experience, radiation, hunger and water, the `Set…` method only
 * assigns the field: no range check, no event. Their `Save…` partners take `fireEvents`, so the
 * caller decides whether listeners hear of the change. `readNumbers` is protected, so only this
 * class and those derived from it can start the reading.
 */
#pragma once

#include "engine/core/event.h"
#include "engine/text/date_time.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tier.h"
#include "game/core/names/transport.h"
#include "game/core/saving/hidden_number.h"

// The survivor's numbers: his money, bars, level, points and fuel. `Set…` changes what the game sees; `Save…` also
// writes it and refreshes the screen.
class SurvivorNumbers {
 public:
  float gold() const { return gold_; }
  void SetGold(float gold);
  void SaveGold(float gold);

  // Both the upper end of the scale and the value that `energy_` starts with.
  static constexpr float kFullEnergy = 100;
  float Energy() const;  // from 0 to that
  void SetEnergy(float energy);
  int EnergyInt() const;
  Event<float> EnergyChange;

  float HP() const { return HP_; }
  void SetHP(float HP) { HP_ = HP; }
  void SaveHP(float HP, bool fireEvents);  // 0 to GetMaxEHP()
  int GetMaxHP() const;
  int GetMaxEHP() const;  // what radiation leaves of it

  int reanimator() const;
  void SetReanimator(int reanimator);
  // Does the same as `SetReanimator`; here the two names make no difference.
  void SaveReanimator(int reanimator) { SetReanimator(reanimator); }

  int LVL() const { return LVL_; }
  // Right for restoring a level already reached, since `SaveLVL` would hand out its points again.
  void SetLVL(int LVL) { LVL_ = LVL; }
  void SaveLVL(float LVL, bool fireEvents);  // grants the level's points each time
  ::Tier Tier() const;

  int Experience() const { return Experience_; }
  void SetExperience(int experience) { Experience_ = experience; }
  // Takes a float, but `Experience_` is an int, so a fraction can't be kept in it.
  void SaveExperience(float experience, bool fireEvents);
  void AddExperience(int deltaExp);
  DateTime ExperienceTime() const;  // the end of the double experience
  void SetExperienceTime(const DateTime& end);
  bool ExperienceIsActive() const;
  void OnZaderadePerk_ExperienceBoost(IStat* stat);

  float radiation() const { return radiation_; }
  void SetRadiation(float radiation) { radiation_ = radiation; }
  void SaveRadiation(float radiation, bool fireEvents);

  float hunger() const { return hunger_; }
  void SetHunger(float hunger) { hunger_ = hunger; }
  void SaveHunger(float hunger, bool fireEvents);

  float water() const { return water_; }
  void SetWater(float water) { water_ = water; }
  void SaveWater(float water, bool fireEvents);

  void recoverFully();  // whole, fed and clean, as after a death

  float fuelBoat() const { return fuelBoat_; }
  float fuelATV() const { return fuelATV_; }
  void ChangeFuel(Transport vehicle, float fuelAddOrSub);
  float GetFuel(Transport vehicle) const;
  float GetTank(Transport vehicle) const;
  Event<int> FuelChange;
  float tankBoat = 200;
  float tankATV = 200;

  int points() const { return points_; }  // for learning blueprints
  void ChangePoints(int pointsAddOrSub);
  int skill_points() const;
  void SetSkillPoints(int points);

  int Reputation() const { return Reputation_; }
  void SetReputation(int reputation);
  // Caps and the three kinds of credit have no field in this class, unlike `Reputation_`.
  int Cap() const;
  void SetCap(int caps);
  int Credit() const;
  void SetCredit(int credits);
  int ArenaCredit() const;
  void SetArenaCredit(int credits);
  int ArenaCredit2() const;
  void SetArenaCredit2(int credits);

  float perk_ExperienceBoost = 1;

 protected:
  void readNumbers();

 private:
  void healLegacyEnergy();

  // These have no starting value here, while `energy_` and `Reputation_` below do.
  HiddenNumber<float> gold_, HP_, radiation_, hunger_, water_, fuelBoat_, fuelATV_;
  HiddenNumber<int> LVL_, Experience_, points_;
  float energy_ = kFullEnergy;
  int Reputation_ = 0;
};
