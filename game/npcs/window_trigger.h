#pragma once

#include "engine/core/component.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// Stands on somebody with whom the survivor deals, and opens his window. The window closes when the survivor walks
// away, and closing it lets go of the trigger beside this one.
class WindowTrigger : public Component, public ITriggerCallbacks, public Framework::General::IRangeListener {
 public:
  virtual void ShowWindow() = 0;

  void OnTriggerUsed(Player*) override;
  void OnTriggerUnUsed(Player*) override { close(); }
  void PlayerIsInRange() override {}
  void PlayerIsOutRange() override { close(); }
  void onDisable() override { close(); }

  std::string uniqueName;

  FIELDS(uniqueName)

 protected:
  // The one window of that class. Where there is none it warns, and calls it by that name.
  template <class Window>
  static Window* find(const char* name) {
    if (!Window::Instance) warnOfMissing(name);
    return Window::Instance;
  }
  // Shows the window on which that lies, in place of the survivor's own.
  void open(const Component& content);

 private:
  static void warnOfMissing(const char* name);
  void close();
  void onWindowHidden();
  void releaseTrigger();

  Ref<UIWindow> window;  // only while it is open for this one
};

// A trader whom a sparkle points out from the day that he has introduced himself until his first customer.
class PointedOutTrigger : public WindowTrigger {
 public:
  void ShowHint();  // if it is due

  void onStart() override { ShowHint(); }

 protected:
  virtual const char* hintKey() const = 0;
  virtual bool isIntroduced() const = 0;
  void endHint();
};

}  // namespace Corvane::Inventory
