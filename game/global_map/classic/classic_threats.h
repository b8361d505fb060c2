#pragma once

#include <optional>

#include "engine/core/component.h"

class DottedLine;
class Label;

// The figure of something that crosses the older map towards the home, which lies in its middle.
class Approach : public Component {
 public:
  Ref<Object> figure;
  Ref<Object> Sign;  // its picture, drawn walking to the right
  Ref<Label> timer;
  Ref<DottedLine> line;

  FIELDS(figure, Sign, timer, line)

 protected:
  void show(Vector3 from, std::optional<int> secondsLeft, int secondsOfWay);
};

// The raiders on their way. A tap on them opens the popup in which they can be paid off.
class RaidersComming : public Approach {
 public:
  void ShowPrice();
  void CancelRaidersAttack();

  void onFrame() override;

  int CoinPrice = 20;
  Ref<Object> RaidersAttackPopup;
  Ref<Label> TextPriceInBtn;
  Vector3 positionRaideriesLocation;  // where they come from if their camp has been forgotten

  FIELDS(CoinPrice, RaidersAttackPopup, TextPriceInBtn, positionRaideriesLocation)
  OPERATIONS(ShowPrice, CancelRaidersAttack)
};

// The horde on its way.
class ZombiesHordeComming : public Approach {
 public:
  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;

  Vector3 positionZombiesLocation;

  FIELDS(positionZombiesLocation)
};

// The warning that somebody means to pay a raid back within a day. Gold makes him think again.
class ThreatOfAttack : public Component {
 public:
  void ResetRaidToCoin();

  void onEnable() override;
  void onFrame() override;

  int CoinPrice = 20;
  Ref<Label> timer;
  Ref<Label> TextPriceInBtn;

  FIELDS(CoinPrice, timer, TextPriceInBtn)
  OPERATIONS(ResetRaidToCoin)
};
