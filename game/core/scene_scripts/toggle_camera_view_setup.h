#pragma once

#include "engine/core/component.h"

class SettingsPopup;

// Makes the toggle on its object choose how far the camera stays from the survivor.
class ToggleCameraViewSetup : public Component {
 public:
  void onStart() override;
  bool _cameraDistance() const { return isCameraFurther; }

  bool isCameraFurther = false;  // what this toggle stands for

  FIELDS(isCameraFurther)

 private:
  void OnValueChanged(bool isOn);

  Ref<SettingsPopup> _settingsPopup;
};
