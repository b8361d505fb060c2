/*
 * Declares a box that is reached through one shared Instance, and the press listener that opens it
 * and later closes it.
 */
#pragma once

#include "engine/core/per_run.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// A few words at the finger.
class ToolTipBox : public Component {
 public:
  static inline PerRun<Ref<ToolTipBox>> Instance;

  Ref<Label> uiTitle;
  Ref<Label> uiDescription;
  Ref<UIWindow> infoBoxClose;

  void Show(Vector3 pointClick, const std::string& title, const std::string& description);
  void Hide();

  void onCreate() override;

  FIELDS(uiTitle, uiDescription, infoBoxClose)
  OPERATIONS(Hide)
};

// Explains a stat while the finger rests on it.
class ObjectLongPress : public Component, public PointerListener {
 public:
  static constexpr float DURATION_THRESHOLD = 0.5f;  // seconds
  // Seconds that the tip stays after the finger is lifted.
  static constexpr float TIMER_SHOW = 5;

  void onPress(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;
  void onFrame() override;
  void onLateFrame() override;
  // Ends the press and closes its tip at once, without waiting for the countdown.
  void onDisable() override { endTip(); }

 private:
  void endTip();

  bool isPointerDown = false;
  // Says that this press has passed the threshold, even if there was nothing to show; endTip needs
  // it to hide the box.
  bool longPressTriggered = false;
  bool delayTimer = false;
  double timePressStarted = 0;
  // Seconds left until the tip goes; it counts down while delayTimer is set.
  float counter = 0;
  Vector3 infoBoxPos;
};

}  // namespace Corvane::Inventory
