#pragma once

#include "game/store/shop/pack_card.h"
#include "game/store/shop/pack_window.h"

class Button;
class Slider;

// One of the adverts that the lucky box asks for.
class LuckyBoxStep : public Component {
 public:
  void FillInfo(int stepNumber);

  Ref<Object> current, tick;

  FIELDS(current, tick)
};

// The window of the lucky box: how many adverts have been watched, and when the next one can be.
class StoreLuckyBox : public PackWindow {
 public:
  void OpenWindow(const std::string& packID);
  void ShowAd();
  void OpenLuckyBox();

  void onCreate() override;
  void onFrame() override { UpdateButtonsState(); }

  Ref<Object> boxSteps;
  Ref<Slider> viewingProgress;
  Ref<Object> shine;
  Ref<Button> watchButton;
  Ref<Object> openButton;
  Ref<Object> timerLabel;
  Ref<Label> timerText;

  FIELDS(boxSteps, viewingProgress, shine, watchButton, openButton, timerLabel, timerText)
  OPERATIONS(ShowAd, OpenLuckyBox)

 private:
  void UpdateLukyBox();
  void UpdateSteps();
  void UpdateButtonsState();
};

// Its card. It costs no money, so it is there in every shop.
class StoreLuckyBoxPreview : public PackCard {
 public:
  void OpenLukyBox();
  bool isOfUse(const std::string&) const override { return true; }

  Ref<Object> adSteps;

  FIELDS(adSteps)
  OPERATIONS(OpenLukyBox)

 private:
  void FillInfo() override;
};
