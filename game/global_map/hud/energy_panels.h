#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Label;
class Slider;

// The survivor's energy as a bar, and the time until its next point. While the game rests, it tells him when the bar
// is full.
class EnergyTimer : public Component {
 public:
  void OnEnergyChanged(float energy);

  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;

  Ref<Slider> slider;
  Ref<Label> reText;
  Ref<Label> timer;
  Ref<Object> BlueImageHide;  // seen while the bar is not full
  Ref<Image> imageFill;
  std::string spriteLow, spriteMed, spriteFull;

  FIELDS(slider, reText, timer, BlueImageHide, imageFill, spriteLow, spriteMed, spriteFull)
};

// Shows either that bar, or for how long running is free.
class EnergyPanelManagerBehaviour : public Component {
 public:
  void EnableNormalEnergyPanel();  // and ends the period

  void onStart() override;

  Ref<Object> freeEnergyPanel;
  Ref<Object> energyPanel;

  FIELDS(freeEnergyPanel, energyPanel)
};

// Counts the free period down, and brings the bar back at its end.
class FreeEnergyTimer : public Component {
 public:
  void onFrame() override;

  Ref<Label> timer;

  FIELDS(timer)
};
