#include "game/ui/hud/hud_button.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/ui/popups/exit_game.h"
#include "game/ui/windows/ui_window.h"
#include "quest_runtime/windows/journal_window.h"

REGISTER(HudButton)

namespace {

constexpr const char* kCapTemplate = "hud/KeyCap";
constexpr const char* kJournal = "Journal";
constexpr float kSizeWhileHeld = 0.93f;

}  // namespace

void HudButton::onStart() {
  button_ = object().find<Button>();
  button_->held.add(this, &HudButton::hold);
  showKey();
}

void HudButton::showKey() {
  if (key == Key::None) return;
  cap_ = &instantiate(*loadTemplate(kCapTemplate), &object());
  const std::string name = textOf(key);
  cap_->findBelow<Label>()->setText(name.starts_with("Digit") ? name.substr(name.size() - 1) : name);
  cap_->findBelow<Translation>()->setTerm("Hud/Key_" + name);
}

void HudButton::onFrame() {
  if (!cap_) return;
  if (cap_->active() == input().isTouchScreen()) cap_->setActive(!input().isTouchScreen());
  if (input().wasPressed(key)) {
    press();
  } else if (heldByKey_ && !input().isDown(key)) {
    heldByKey_ = false;
    hold(false);
  }
}

// Behind an open window the keys rest, like the buttons.
void HudButton::press() {
  const bool togglesJournal = window == kJournal && findFirst<QuestRuntime::JournalWindow>();
  if (MenuExit::isAnyOpen() && !togglesJournal) {
    const auto* named = Framework::General::UI::UIWindow::find(window);
    const Object* own = named ? &named->object() : findObject(window);
    const auto* menu = own ? own->find<MenuExit>() : nullptr;
    if (menu && menu->isOnTop()) MenuExit::closeTopmost();
    return;
  }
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
