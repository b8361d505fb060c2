#pragma once

#include "engine/core/per_run.h"
#include "game/core/interaction/hero_area.h"

// The area around a bus to which a beginner is led: an arrow shows the way, once he has learned to walk, and another
// one what to do there.
class BusHint : public HeroArea {
 public:
  static inline PerRun<Ref<BusHint>> Instance;

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  Ref<Object> HintArrow;
  Ref<Object> BusArrow;

  FIELDS(HintArrow, BusArrow)

 protected:
  void heroEntered() override;
  void heroLeft() override;

 private:
  Routine showTheWay();

  bool hintThree = false;   // he knows what to do there
  bool hintFindBus = true;  // he needs no arrow to it
  RoutineHandle busHintTimer;
};
