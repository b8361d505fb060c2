/*
 * Draws items, amounts, stats and durations for the bench windows. The showKind overload with a
 * text builds on the one with a number, and showNeed builds on the text one. Stats go through a
 * filter and a sort before rows are made from a template, and the two time functions turn the same
 * whole seconds into different texts.
 */
#include "game/crafting/benches/item_views.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/widgets/translation.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/windows/audio_manager.h"
#include "game/inventory/slots/item_collection_slot_ui.h"
#include "game/inventory/windows/repair_stat.h"

namespace Corvane::Inventory {

using Framework::Inventory::WeaponModificationSettings;

namespace {

std::string valueWithParts(const StatDecorator& stat, const InventoryItemBase& item) {
  // An item without installed parts keeps its own values. With parts, the three stats named below
  // are computed by WeaponModificationSettings instead, and the rest still come from the stat.
  if (item.InstalledWeaponModifications().empty()) return stat.stringValue();
  if (stat.isOf("Damage")) return toText(WeaponModificationSettings::GetWeaponDamageStat(item));
  if (stat.isOf("Attack Speed"))
    return fmt::format("{:.3g}", WeaponModificationSettings::GetWeaponAttackSpeedStat(item));
  if (stat.isOf("Attack Range")) return fmt::format("{:.3g}", WeaponModificationSettings::GetWeaponRangeStat(item));
  return stat.stringValue();
}

}  // namespace

void playSound(std::string_view path) {
  Framework::General::AudioManager::AudioPlayOneShot({.audioClip = loadAsset<Sound>(std::string(path))});
}

// The slot shows the kind itself, which only looks like as many for that moment.
void showKind(ItemCollectionSlotUI& slot, InventoryItemBase& kind, uint32_t amount) {
  // The item's real stack size is lent out for the drawing, so it must be put back after Repaint
  // and not before. The slot keeps pointing at the kind itself, not at a copy with this amount.
  const uint32_t before = std::exchange(kind.currentStackSize, amount);
  slot.SetItem(&kind);
  slot.Repaint();
  kind.currentStackSize = before;
}

void showKind(ItemCollectionSlotUI& slot, InventoryItemBase& kind, std::string_view amount, Colour colour) {
  // The plain drawing comes first because its repaint could overwrite the text. The label is then
  // shown explicitly, in case the repaint hid it for a single item.
  showKind(slot, kind, 1);
  if (!slot.amountText) return;
  slot.amountText->setText(amount);
  slot.amountText->setColour(colour);
  setShown(slot.amountText, true);
}

void showNeed(ItemCollectionSlotUI& slot, InventoryItemBase& kind, uint32_t owned, uint32_t needed, Colour enough,
              Colour tooFew) {
  // Owning exactly the needed number is enough: 5/5 takes the first colour, 4/5 the second.
  showKind(slot, kind, fmt::format("{}/{}", owned, needed), owned >= needed ? enough : tooFew);
}

void showStats(Object* container, Object* rowTemplate, const InventoryItemBase* item) {
  if (!container || !rowTemplate) return;
  // Cleared before the item is checked, so passing null empties the list and leaves no rows of the
  // previous item.
  clearChildren(*container);
  if (!item) return;
  std::vector<const StatDecorator*> shown;
  for (const StatDecorator& stat : item->stats) {
    // The null test has to stand first, as the others read through stat.stat. Values of exactly
    // zero get no row.
    if (stat.stat && stat.stat->showInUI && !stat.stat->icon.empty() && stat.floatValue() != 0) shown.push_back(&stat);
  }
  // Being stable, the sort keeps stats with equal IDs in the item's own order.
  std::ranges::stable_sort(shown, {}, [](const StatDecorator* stat) { return stat->stat->ID; });
  for (const StatDecorator* stat : shown) {
    // The template has to carry a RepairStat, on which the row's icon and value are found.
    auto& row = *instantiate(*rowTemplate, container).find<RepairStat>();
    row.currentStat = *stat;
    if (row.statIcon) row.statIcon->setSprite(stat->stat->icon);
    showText(row.statValue, valueWithParts(*stat, *item));
  }
}

std::string timeInWords(int seconds) {
  const std::string h = localisation().textOr("Inventory/Char/Hour", "h"),
                    m = localisation().textOr("Inventory/Char/Minute", "m"),
                    s = localisation().textOr("Inventory/Char/Second", "s");
  // 7325 seconds leave 2 minutes and 5 seconds beside the 2 hours, giving "2 h 02 m 05 s" with the
  // default letters.
  const int minutes = seconds % kSecondsInHour / kSecondsInMinute, rest = seconds % kSecondsInMinute;
  if (seconds >= kSecondsInHour)
    return fmt::format("{} {} {:02} {} {:02} {}", seconds / kSecondsInHour, h, minutes, m, rest, s);
  // The leading unit is not padded: 125 seconds become "2 m 05 s" and 45 become "45 s".
  return minutes ? fmt::format("{} {} {:02} {}", minutes, m, rest, s) : fmt::format("{} {}", rest, s);
}

// Leading units that are zero are dropped: 3600 gives "1:00:00", 65 gives "1:05" and 9 gives "9".
std::string timeAsClock(int seconds) {
  const int minutes = seconds % kSecondsInHour / kSecondsInMinute, rest = seconds % kSecondsInMinute;
  if (seconds >= kSecondsInHour) return fmt::format("{}:{:02}:{:02}", seconds / kSecondsInHour, minutes, rest);
  if (minutes) return fmt::format("{}:{:02}", minutes, rest);
  return rest >= 1 ? toText(rest) : "";
}

}  // namespace Corvane::Inventory
