#pragma once

#include <string>

#include "engine/content/binding.h"
#include "engine/platform/input.h"

class Button;

// Makes a button of the HUD answer to being held, and to a key of its own. Players without a touch screen see the key
// on it.
class HudButton : public Component {
 public:
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;
  void onLateFrame() override;

  Key key = Key::None;
  std::string window;  // that it opens: while this one is open, the key closes it
  Binding onDown;
  Binding onUp;

  FIELDS(key, window, onDown, onUp)

 private:
  void press();
  void hold(bool held);

  Ref<Button> button_;
  bool held_ = false;
  bool heldByKey_ = false;
  bool isUnheard_ = false;
  double freeSince_ = 0;  // no window or scene is in the way of the key that is held
};
