/*
 * Shows a shopkeeper's face, name and refusal, and counts down the running share, which only the
 * CapShop has. Show stores the shop first, because onFrame chooses by it whether there is a
 * countdown.
 */
#include "game/npcs/shops/cap_shop_dialog.h"

#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/share_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/npcs/shops/shop_profile.h"

REGISTER(Corvane::Inventory::CapShopDialog)

namespace Corvane::Inventory {

void CapShopDialog::Show(TypeShop shop, std::string_view term) {
  typeShop = shop;
  const ShopProfile& profile = ShopProfile::of(shop);
  say(profile.face, profile.name, localisation().textOrTerm(term));
  playSound("sounds/refuse");
  // Sets the timer at once, so that it doesn't show the previous shop's until the next frame.
  onFrame();
}

void CapShopDialog::onFrame() {
  if (!Framework::General::UI::isOpen<CapShopDialog>()) return;
  const ShareManager* shares = typeShop == TypeShop::CapShop ? ShareManager::Instance.get() : nullptr;
  // Without a share manager, or in another shop, 0 is left and the timer's plate is hidden.
  const int left = shares ? secondsBetween(shares->CurrentDateGlobal(), shares->CurrentShareDatEnd()) : 0;
  setShown(timerText->object().parent(), left > 0);
  timerText->setText(timeAsClock(std::max(left, 0)));
}

}  // namespace Corvane::Inventory
