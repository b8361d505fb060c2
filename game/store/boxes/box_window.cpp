/*
 * Fills a window with cells for what a box can hold and plays the opening. showContents has to
 * come first, because it makes the cells over which reveal passes and empties the row for the
 * winnings. The things won are handed to reveal as a finished result, so nothing in the show
 * decides about them.
 */
#include "game/store/boxes/box_window.h"

#include <algorithm>
#include <cmath>

#include "engine/core/run.h"
#include "engine/text/format.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_group.h"
#include "game/core/windows/audio_manager.h"
#include "game/store/boxes/loot_boxes.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"

REGISTER(BoxWindow)

namespace {

constexpr float kSecondsOnEachCell = 0.13f, kSecondsOfSuspense = 0.35f, kSecondsToComeOut = 0.25f;
constexpr float kOpacityOfLost = 0.15f;
constexpr float kShakeDegrees = 7, kGrowthOfLit = 0.15f;

// The rarer a thing is, the nobler its frame.
const char* frameOf(const StoreItem& line) {
  // Each bound belongs to the rarer frame: 5 gives slot_rarest, 6 gives slot_rarer, 25 slot_rare
  // and 26 slot_filled.
  if (line.chanceBox <= 5) return "slot_rarest";
  if (line.chanceBox <= 10) return "slot_rarer";
  return line.chanceBox <= 25 ? "slot_rare" : "slot_filled";
}

Item& addCell(Item& kind, Object& row, const StoreItem& line) {
  Item& cell = instantiate(kind, &row);
  cell.SetItemFromStoreItem(line);
  cell.object().find<Image>()->setSprite(frameOf(line));
  return cell;
}

}  // namespace

void BoxWindow::showContents(const std::string& packID) {
  // A reveal that is still running would go on using cells that are cleared below, and would
  // switch the containers afterwards.
  stopRoutines();
  open(packID);
  // A rattle that was cut short can leave the icon tilted.
  packIcon->object().setLocalRotation({});
  for (Object* row : {commonSlots, rareSlots, winSlots}) clearChildren(*row);
  for (const StoreItem& line : data().pack) {
    Item& cell = addCell(*slotTemplate, line.chanceBox >= StoreItem::kCommon ? *commonSlots : *rareSlots, line);
    // This is the chance in a whole opening, not in a single draw. With three or more different
    // items to draw, the percentages add up to about 300, since each opening brings three.
    cell.restNumber->setText(formatText("{0:0}%", 100 * LootBoxes::chanceOf(data().pack, line.item)));
  }
  slotContainer->setActive(true);
  winSlotContainer->setActive(false);
}

Routine BoxWindow::reveal(std::vector<StoreItem> won) {
  co_await passOverCells(won);
  co_await realSeconds(kSecondsOfSuspense);
  slotContainer->setActive(false);
  winSlotContainer->setActive(true);
  Framework::General::AudioManager::AudioPlayOneShot({winSound});

  // All three take their places first, so that the row doesn't shift while they come out.
  for (const StoreItem& line : won) addCell(*winSlotTemplate, *winSlots, line).object().setLocalScale({0, 0, 1});
  // Children stand in the order in which they were added, so one index serves both the cell and
  // its line.
  for (std::size_t place = 0; place < won.size(); ++place) co_await bringOut(*winSlots->children()[place], won[place]);
}

// The box rattles, and one cell after the other lights up. Those that it doesn't hold fade.
Routine BoxWindow::passOverCells(const std::vector<StoreItem>& won) {
  Framework::General::AudioManager::AudioPlayOneShot({rattle});
  for (Item* cell : slotContainer->findAllBelow<Item>()) {
    const bool isWonItem = std::ranges::count(won, static_cast<ItemName>(cell->itemID()), &StoreItem::item) > 0;
    for (float part = 0; part < 1; co_await nextFrame()) {
      // Capping at 1 makes the last step end at rest: both sines are back at about 0, so the cell
      // has its normal size and the icon is upright.
      part = std::min(1.0f, part + time().realDelta() / kSecondsOnEachCell);
      const float size = 1 + kGrowthOfLit * std::sin(part * kPi);
      cell->object().setLocalScale({size, size, 1});
      if (!isWonItem) cell->object().find<WidgetGroup>()->setOpacity(mix(1, kOpacityOfLost, part));
      packIcon->object().setLocalRotation(Rotation::fromEuler({0, 0, kShakeDegrees * std::sin(part * 2 * kPi)}));
    }
  }
}

Routine BoxWindow::bringOut(Object& cell, const StoreItem& line) {
  for (float part = 0; part < 1; co_await nextFrame()) {
    part = std::min(1.0f, part + time().realDelta() / kSecondsToComeOut);
    // Grows past the full size before settling: 0.8 halfway, about 1.06 at three quarters, and 1
    // at the end.
    const float size = smoothStep(0, 1, part) + 2 * kGrowthOfLit * std::sin(part * kPi);
    cell.setLocalScale({size, size, 1});
  }
  Store::Instance->fly(line, cell.position());
}

void BoxWindow::OpenMailBoxWindow() {
  Store::Instance->OpenMailBoxWindow();
}
