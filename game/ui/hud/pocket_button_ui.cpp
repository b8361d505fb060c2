#include "game/ui/hud/pocket_button_ui.h"

#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/not_built.h"
#include "game/inventory/items/inventory_item_base.h"

REGISTER(PocketButtonUI)

void PocketButtonUI::SetPocket(int index, const Framework::Inventory::InventoryItemBase* item, uint32_t count) {
  indexCurrent = index;
  PocketIcon->setSprite(item ? item->icon() : iconButtonBackDefault);
  if (brokenPocketIcon) brokenPocketIcon->setEnabled(item && item->IsBroken());
  const bool isStack = item && count > 1;
  PocketCount->setText(isStack ? toText(count) : "");
  PocketCount->object().parent()->find<Image>()->setEnabled(isStack);
}

void PocketButtonUI::OnPocketUse() {
  notBuilt("PocketButtonUI::OnPocketUse");
}
