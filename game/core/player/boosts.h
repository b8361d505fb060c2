#pragma once

#include <span>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

struct KnownStat;

// What a tincture, a stimulant or a genome does for a while. There are seven, one of each kind. Their ends are saved,
// so they run on while the game is closed.
class Boost {
 public:
  using Item = InventoryItemBase;
  enum Kind { Resistance, MeleeDamage, Invisibility, HealthRegeneration, Speed, UnarmedDamage, EnergyRecovery };

  static inline PerRun<Event<Kind>> Began;  // or grew stronger

  static std::span<Boost> all();
  static Boost& of(Kind kind) { return all()[kind]; }

  static void readAll();
  // Goes by the calendar again: some may have ended while the game was closed.
  static void restartAll();
  static void countAllDown(float seconds);
  static void showAllInStats();

  // An item is of no use while an equal or stronger boost of its kind runs.
  static bool canUse(const Item& item);
  // Before the item's stats act: a new boost gets its time, and a running one becomes stronger but keeps its end.
  static void prepareFor(const Item& item);

  const KnownStat& stat() const;
  void statChanged();  // a stat that rises from nothing begins its boost
  void stop();

  void saveStrength(float value);
  void saveEnd(int date);
  void saveIcon(int itemID);

  Kind kind{};
  float strength = 0;
  int end = 0;    // as `currentDate` counts
  int icon = -1;  // the item that began it
  bool runs = false;
  float secondsLeft = 0;

 private:
  // Health comes dose by dose from the `HPManager`; of that boost only an old end is ever cleared.
  bool isCountedHere() const { return kind != HealthRegeneration; }
  void forget();
};
