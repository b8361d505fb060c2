#pragma once

// What has happened to the player that makes an offer timely.
class OffersCondition {
 public:
  static int CountEnterOnGlobalMap();
  static void SetCountEnterOnGlobalMap(int count);

  static bool ChargeUnshackled();  // the survivor has died and not yet been brought back
  static void noteDeath();
  static void noteReanimation(int reanimatorsLeft);

  static bool WasEnteredInKarstCave();
  static void SetWasEnteredInKarstCave(bool entered);
};
