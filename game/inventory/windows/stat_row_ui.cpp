/*
 * Keeps a row in step with one stat of the current player. Follow runs at start and at each change
 * of player, moves the listener from the old stat to the new one and repaints. From then on the
 * stat itself calls Repaint when its value changes.
 */
#include "game/inventory/windows/stat_row_ui.h"

#include "engine/localisation/localisation.h"
#include "game/core/if_present.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/interface.h"

REGISTER(Framework::Inventory::UI::StatRowUI)

namespace Framework::Inventory::UI {

void StatRowUI::onCreate() {
  PlayerManager::OnPlayerChanged().add(this, [this](auto...) { Follow(); });
}

void StatRowUI::onStart() {
  Follow();
}

IStat* StatRowUI::Live() const {
  auto* player = PlayerManager::inventoryPlayer();
  // Only the number comes from valueFrom; Repaint still takes name and icon from stat.
  return player ? player->stats().Get(ItemManager::database()->stat(valueFrom.empty() ? stat : valueFrom)) : nullptr;
}

void StatRowUI::Follow() {
  IStat* const live = Live();
  // The same stat is not subscribed to again, so one change of value causes one repaint.
  if (live != followed_) {
    if (followed_) followed_->OnValueChanged.remove(this);
    followed_ = live;
    if (live) live->OnValueChanged.add(this, [this](IStat*) { Repaint(); });
  }
  Repaint();
}

std::string StatRowUI::statToolTip() const {
  const StatDefinition* definition = ItemManager::database()->stat(stat);
  if (!definition) return "";
  // A stat without a description of its own shows its name instead.
  return localisation().textOr("Stats_Desc/" + definition->statName, definition->statNameLocalize());
}

void StatRowUI::Repaint() {
  const IStat* live = Live();
  const StatDefinition* definition = ItemManager::database()->stat(stat);
  // Without a player or a known stat the row keeps what it showed last.
  if (!live || !definition) return;
  // An icon that is already set stays; only an empty one takes the stat's.
  if (icon && icon->sprite().empty()) icon->setSprite(definition->icon);
  showText(statName, definition->statNameLocalize());
  value.Repaint(live->currentValue(), live->currentMaxValue());
  Corvane::Inventory::Interface::StatRow(object(), definition->statName);
}

}  // namespace Framework::Inventory::UI
