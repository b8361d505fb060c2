#pragma once

// Which house comes next. Both kinds remember in one list what the player has seen, so that he meets another one.
// Only numbers that have a plan are drawn.

class LocationNumberHandler {
 public:
  static int GetRandomStaticNeighborNumber();
};

class PrisonLocationNumberHandler {
 public:
  static int GetRandomLocationNumber();
};
