/*
 * Hides the active HUD buttons except one and remembers just those, so that bringing them back
 * never shows a button that was hidden for another reason.
 */
#include "game/tutorials/hud_spotlight.h"

#include <utility>

#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"
#include "game/ui/hud/status.h"

namespace {

std::vector<Object*> panelButtons(const Status& hud) {
  std::vector<Object*> buttons;
  for (const Component* button : std::initializer_list<const Component*>{
           hud.AttackButton, hud.InteractionButton, hud.PocketButton(), hud.BagButton, hud.AutoButton, hud.SneakButton,
           hud.ShopButton, hud.QuestButton, hud.BlueprintsButton}) {
    if (button) buttons.push_back(&button->object());
  }
  return buttons;
}

}  // namespace

void HudSpotlight::showOnly(const Object* button) {
  // What the last call hid must return first, or the button now wanted could stay hidden.
  showAll();
  for (Object* other : Status::Instance ? panelButtons(*Status::Instance) : std::vector<Object*>()) {
    if (other == button || !other->active()) continue;
    other->setActive(false);
    putAway_.emplace_back(other);
  }
}

void HudSpotlight::showAll() {
  // The list is emptied on the way, so a second call changes nothing.
  setShown(std::exchange(putAway_, {}), true);
}
