#pragma once

#include "game/core/interaction/hero_area.h"

class SoundSource;

// Beams that come and go, and strike whoever stands in them once, and hard. Their clips, in the states "ShowLazer" and
// "HideLazer", say when they are really lit.
class LazerBarrier : public HeroArea {
 public:
  void SetLazerShown() { isShown = true; }
  void SetLazerHidden() { isShown = false; }
  void LazerShow();   // lit, until it is reset
  void LazerReset();  // its cycle begins anew

  void onStart() override { LazerReset(); }

  bool isShown = false;
  bool IsWork = true;

  FIELDS(IsWork)
  OPERATIONS(SetLazerShown, SetLazerHidden, LazerShow, LazerReset)

 protected:
  virtual Routine cycle() = 0;
  virtual void heroWaitsInTheDark() {}
  void show(std::string_view state);

  void heroEntered() override;
  void heroLeft() override { watch_.stop(); }

 private:
  Routine watch();

  RoutineHandle cycle_;
  RoutineHandle watch_;
};

// With a fixed beat. A boss holds it lit while he fights.
class LazerController : public LazerBarrier {
 protected:
  Routine cycle() override;
};

// With a beat of its own, or none that can be learned. Its clips light it again by themselves.
class LazerHandler : public LazerBarrier {
 public:
  void ShowLazarBeams();

  float showTimeLazer = 5;
  float hideTimeLazer = 3;
  bool isRandomHideShowPeriod = false;
  float minRangeValue = 1;
  float maxRangeValue = 5;
  float inTrapMaxRange = 2;  // the longest phase once somebody has lingered in it
  Ref<SoundSource> sound;

  FIELDS(showTimeLazer, hideTimeLazer, isRandomHideShowPeriod, minRangeValue, maxRangeValue, inTrapMaxRange, sound)
  OPERATIONS(ShowLazarBeams)

 protected:
  Routine cycle() override;
  void heroWaitsInTheDark() override { maxRangeValue = inTrapMaxRange; }

 private:
  Wait phase(float fixedSeconds) const;
};

// Switches beams on when the survivor comes.
class LazerTrigger : public HeroArea {
 public:
  Ref<Object> lazer;

  FIELDS(lazer)

 protected:
  void heroEntered() override;
};
