#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Fits the picture to the device and to the player's settings.
class VisualPerformanceSetter {
 public:
  static inline PerRun<Event<int>> OnQualityChanged;  // the new level
  static inline PerRun<Event<>> OnQualityInitialized;

  // −1 leaves the choice to the device.
  static void SetQuality(int qualityIndex);
  static void SetFPS(int value);
  // Applies what the player has chosen: frame rate, quality and the camera's distance.
  static void UpdateSetting();
  static bool IsInitialized() { return isInitialized_; }

 private:
  static inline PerRun<bool> isInitialized_;
};

// For whoever looks different at each level of quality.
class QualityCallback : public Component {
 public:
  void SetQuality(int newQualityLevel);

  void onStart() override;

 protected:
  virtual void OnLowQualitySelected() = 0;
  virtual void OnMediumQualitySelected() = 0;
  virtual void OnHighQualitySelected() = 0;

 private:
  int currentQualityLevel = 0;
};
