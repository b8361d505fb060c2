#include "engine/core/clock.h"
#include "engine/platform/input.h"
#include "engine/widgets/control.h"

// Lets a key, and with it a button of the gamepad, tap the button of a window.
class ButtonKey : public Component {
 public:
  void onEnable() override { shownIn_ = time().frame(); }

  void onFrame() override {
    // The press that has opened the window is not meant for it.
    if (time().frame() == shownIn_ || !input().wasPressed(key)) return;
    auto* button = object().find<Button>();
    if (!button || !button->isInteractive()) return;
    input().take(key);
    button->tap();
  }

  Key key = Key::None;

  FIELDS(key)

 private:
  std::int64_t shownIn_ = 0;
};

REGISTER(ButtonKey)
