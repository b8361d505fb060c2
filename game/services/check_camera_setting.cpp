/*
 * Shows one of two groups of objects and hides the other by the saved camera distance, on creation
 * and again at each call of Refresh.
 */
#include "game/services/check_camera_setting.h"

#include "game/core/if_present.h"
#include "game/core/records/performance_setting_data.h"

REGISTER(CheckCameraSetting)

void CheckCameraSetting::onCreate() {
  Instance = this;
  Refresh();
}

void CheckCameraSetting::Refresh() {
  namespace Picture = _Game::Scripts::PerformanceScripts;
  const bool isFurther =
      Picture::PerformanceSettingData::SavedData().CameraDistance == Picture::CameraDistance::Further;
  setShown(whenFurther, isFurther);
  setShown(whenCloser, !isFurther);
}
