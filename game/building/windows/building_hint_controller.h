#pragma once

#include <string>

#include "engine/core/component.h"

class Label;

// The strip that says why something can't be built. Its clip lets it come and fade.
class BuildingHintController : public Component {
 public:
  void ShowBuildingHint(const std::string& text, float delay);
  void HideBuildingHint();

  Ref<Label> hintText;

  FIELDS(hintText)
  OPERATIONS(HideBuildingHint)

 private:
  void ShowBuildingHintDelay();

  std::string messText;
};

// Tells the survivor what becomes of a cargo that he leaves before its last wave.
class ExitLocationPopupController : public Component {
 public:
  void OnShow() { object().setActive(true); }
  void OnHide() { object().setActive(false); }

  OPERATIONS(OnShow, OnHide)
};

// Lets the sheet of its canvas grow sideways on a screen that is wider than usual.
class CustomCanvasScaler : public Component {
 public:
  void ChangeScale();

  void onStart() override;
  void onFrame() override;

  float normalScaleX = 2048, normalScaleY = 1536;
  float normalCoef = 2;  // width by height

  FIELDS(normalScaleX, normalScaleY, normalCoef)

 private:
  float coef = 2;
};
