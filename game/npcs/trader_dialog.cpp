/*
 * Fills a trader's small dialog with a face, a name and a message, and shows or hides the window
 * it lies on.
 */
#include "game/npcs/trader_dialog.h"

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/windows/ui_window.h"

REGISTER(Corvane::Inventory::TraderDialog)

namespace Corvane::Inventory {

void TraderDialog::say(std::string_view face, std::string_view nameTerm, std::string_view words) {
  heroImage->setSprite(face);
  // The name is a term to be translated, while the message is set as it comes.
  titleText->setTerm(nameTerm);
  messageText->setText(words);
  Framework::General::UI::windowOf(*this)->Show();
}

void TraderDialog::close() {
  Framework::General::UI::windowOf(*this)->Hide();
}

}  // namespace Corvane::Inventory
