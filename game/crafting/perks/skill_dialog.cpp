/*
 * Binds the dialog's button to hiding the window it belongs to; without a button nothing is bound.
 */
#include "game/crafting/perks/skill_dialog.h"

#include "game/core/windows/ui_window.h"

REGISTER(Corvane::Inventory::SkillDialog)

namespace Corvane::Inventory {

void SkillDialog::onCreate() {
  if (agreeButton) agreeButton->tapped.add(this, [this] { Framework::General::UI::windowOf(*this)->Hide(); });
}

}  // namespace Corvane::Inventory
