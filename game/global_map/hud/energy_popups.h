#pragma once

#include "engine/core/component.h"
#include "game/ui/popups/popup.h"

class Button;
class Label;

// Says that the energy is not enough for a run, and offers more: all of it for gold, some for an advert.
class Popup_replenish_energy : public Component {
 public:
  void ShowWindow();
  void Hide() { window->setActive(false); }
  void BtnPressed();
  void ReclameFunc();

  int CoinPrice = 15;
  Ref<Object> window;
  Ref<Label> price;
  Ref<Object> lacksGold;  // says so
  Ref<Button> advertButton;
  Ref<Label> advertGain;

  FIELDS(CoinPrice, window, price, lacksGold, advertButton, advertGain)
  OPERATIONS(Hide, BtnPressed, ReclameFunc)

 private:
  Routine CloseWindow();

  RoutineHandle closing_;  // meanwhile its buttons do nothing
};

// Says that the tank is too empty for the way.
class Popup_replenish_fuel : public Component {
 public:
  void ShowWindow();
  void Hide() { window->setActive(false); }
  void BtnPressed();  // to the store's vehicles

  Ref<Object> window;

  FIELDS(window)
  OPERATIONS(Hide, BtnPressed)
};

// Tells, at the first free run of a period, how long running stays free.
class FreeEnergyPopup : public Popup {
 public:
  void onFrame() override;

  Ref<Label> timer;

  FIELDS(timer)
};

// Pays for a full bar of energy; false, after opening the store, when the gold is not enough.
bool buyEnergy(int price);
// Shows an advert that pays in energy; false, after saying so, without a connection.
bool watchAdvertForEnergy();
