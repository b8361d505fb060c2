#include "game/ui/hud/hud_button.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/platform/gamepad.h"
#include "engine/widgets/controls/control.h"
#include "game/core/windows/ui_window.h"
#include "game/ui/helpers/button_keys.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(HudButton)

namespace {

constexpr const char* kJournal = "Journal";
constexpr float kSizeWhileHeld = 0.93f;
constexpr Key kKeyOfBlows = Key::Space;
constexpr double kSecondsOfTap = 0.3;

}  // namespace

void HudButton::onStart() {
  button_ = object().find<Button>();
  button_->held.add(this, &HudButton::hold);
  if (key != Key::None) KeyCap::putOn(object(), key).isForLearners = true;
}

void HudButton::onEnable() {
  freeSince_ = time().realNow();
}

// Still held when it is back, the key is heard again.
void HudButton::onDisable() {
  hold(false);
  isUnheard_ = std::exchange(heldByKey_, false);
}

void HudButton::onFrame() {
  if (wasPressedAsCommand(key)) {
    press();
  } else if (heldByKey_ && !input().isDown(key)) {
    heldByKey_ = false;
    hold(false);
  }
}

// Whoever presses to strike while a window is still closing, and holds on, is heard once it has gone. A tap that a
// window or a scene has answered to is not meant for it, but whoever keeps his finger on the key means to strike.
void HudButton::onLateFrame() {
  if (key != kKeyOfBlows || heldByKey_) return;
  isUnheard_ = (isUnheard_ || wasPressedAsCommand(key)) && input().isDown(key);
  if (!input().isDown(key) || MenuExit::isAnyOpen() || !button_->isInteractive()) {
    freeSince_ = time().realNow();
    return;
  }
  if (!isUnheard_ && time().realNow() - freeSince_ < kSecondsOfTap) return;
  isUnheard_ = false;
  heldByKey_ = true;
  hold(true);
}

// Behind an open window the keys rest, like the buttons.
void HudButton::press() {
  // On a gamepad that key is the way down the journal's list.
  const bool togglesJournal = window == kJournal && !Gamepad::isInUse && findFirst<QuestRuntime::JournalWindow>();
  if (MenuExit::isAnyOpen() && !togglesJournal) {
    const auto* named = UIWindow::find(window);
    const Object* own = named ? &named->object() : findObject(window);
    const auto* menu = own ? own->find<MenuExit>() : nullptr;
    if (!menu || !menu->isOnTop()) return;
    input().take(key);
    Control::anyTapped(*button_, true);
    MenuExit::closeTopmost();
    return;
  }
  if (!button_->interactive()) Control::anyTapped(*button_, false);
  if (!button_->isInteractive()) return;
  heldByKey_ = true;
  hold(true);
  button_->tap();
}

void HudButton::hold(bool held) {
  if (held == std::exchange(held_, held)) return;
  object().setLocalScale(object().localScale() * (held ? kSizeWhileHeld : 1 / kSizeWhileHeld));
  (held ? onDown : onUp)(*this);
}
