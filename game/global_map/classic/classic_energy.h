#pragma once

#include "engine/core/component.h"

class Button;
class Label;

// Sells energy on the older map: all of it for gold, or some for an advert, of which only a few are shown in an hour.
class CoinEnergyPlus : public Component {
 public:
  static constexpr int MaxAdViewsPerTime = 8;
  static constexpr int AdCounterLifetime = 3600;  // seconds after the last one

  void BtnPressed();
  void TaskOnClick();

  void onEnable() override;

  int CoinPrice = 15;
  Ref<Label> BtnPriceText;
  Ref<Button> ReclameBtn;
  Ref<Label> energy2;  // what an advert gives

  FIELDS(CoinPrice, BtnPriceText, ReclameBtn, energy2)
  OPERATIONS(BtnPressed, TaskOnClick)
};
