/*
 * Fills the icon and the value of a stat once at start, and keeps a value text that is already
 * there.
 */
#include "game/inventory/windows/repair_stat.h"

REGISTER(Corvane::Inventory::RepairStat)

namespace Corvane::Inventory {

void RepairStat::onStart() {
  if (!currentStat.stat) return;
  if (statIcon) statIcon->setSprite(currentStat.stat->icon);
  if (statValue && statValue->text().empty()) statValue->setText(currentStat.stringValue());
}

}  // namespace Corvane::Inventory
