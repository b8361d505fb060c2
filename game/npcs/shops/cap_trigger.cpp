/*
 * Opens the one shared shop window for the trader it stands on, or for another shop chosen by
 * number. Hint and greeting are looked up in the profile of its own shop.
 */
#include "game/npcs/shops/cap_trigger.h"

#include "game/core/saving/settings_extension.h"
#include "game/npcs/shops/cap_ui.h"
#include "game/npcs/shops/shop_profile.h"
#include "quest_runtime/messages.h"

REGISTER(Corvane::Inventory::CapTrigger)

namespace Corvane::Inventory {

void CapTrigger::ShowWindow() {
  endHint();
  QuestRuntime::send(this, "OpenCapShop", textOf(typeShop));
  OpenShop(static_cast<int>(typeShop));
}

void CapTrigger::OpenShop(int shop) {
  CapUI* capShop = find<CapUI>("CapShop");
  // Numbers outside the enum are ignored, so the cast below can't yield an unknown shop.
  if (!capShop || shop < 0 || shop > static_cast<int>(TypeShop::Arena2CreditShop)) return;
  // Must precede open, as the window chooses its goods and prices by it.
  capShop->TypeShop = static_cast<TypeShop>(shop);
  open(*capShop);
}

const char* CapTrigger::hintKey() const {
  return ShopProfile::of(typeShop).shopKeyHint;
}

// A bar needs no introduction, and those of the arenas never give one.
bool CapTrigger::isIntroduced() const {
  return typeShop == TypeShop::Bar || SettingsExtension::GetBool(ShopProfile::of(typeShop).greetingKey, false);
}

}  // namespace Corvane::Inventory
