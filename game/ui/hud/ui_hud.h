#pragma once

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

namespace UI {

// A widget of the HUD that shows one record.
template <class T>
class UIHUD : public Component {
 public:
  virtual void Initialize() = 0;  // once, by its owner
  virtual void UpdateVisuals(T data) = 0;
};

// A window that shows one record.
template <class T>
class UIWindow : public Component {
 public:
  virtual void Initialize() = 0;
  virtual void ShowWindow(T data) = 0;
  void ShowWindow() { object().setActive(true); }
  void CloseWindow() { object().setActive(false); }
};

}  // namespace UI
