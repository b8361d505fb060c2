#pragma once

#include "engine/core/component.h"

class Label;

// Something that crosses the older map towards the home, which lies in its middle, and goes on while the game is
// closed.
class Approach : public Component {
 public:
  void onFrame() override;

  Ref<Object> image;
  Ref<Label> CountTimerObject;

  FIELDS(image, CountTimerObject)

 protected:
  // It set off at the date under that key, or does so now. Answers the seconds that it still needs.
  int follow(const char* key, int seconds, Vector3 from);
  void stop();
  virtual void arrive() = 0;

 private:
  Vector3 from_;
  int seconds_ = 0;
  int due_ = 0;
};

// Raiders who were cheated reach the home in three hours, unless they are paid.
class RaidersComming : public Approach {
 public:
  void CancelRaidersAttack();

  void onStart() override;
  int startOrder() const override { return 1; }

  int CoinPrice = 20;

  FIELDS(CoinPrice)
  OPERATIONS(CancelRaidersAttack)

 private:
  void arrive() override;
};

// A horde of the dead reaches it every day.
class ZombiesHordeComming : public Approach {
 public:
  void onStart() override;

  Vector3 positionZombiesLocation;

  FIELDS(positionZombiesLocation)

 private:
  void arrive() override;
};

// The warning that somebody means to pay a raid back within a day. Gold makes him think again.
class ThreatOfAttack : public Component {
 public:
  // The survivor comes home.
  static void stealIfDue();

  void ResetRaidToCoin();
  void Close() { object().setActive(false); }

  void onEnable() override;
  void onFrame() override;

  int CoinPrice = 20;
  Ref<Label> timer;
  Ref<Label> TextPriceInBtn;

  FIELDS(CoinPrice, timer, TextPriceInBtn)
  OPERATIONS(ResetRaidToCoin, Close)
};
