/*
 * Builds a strip of symbols and moves it as an endless ring. InitSlots makes the cells, turnTo
 * places them all for one position, and Rotate calls turnTo frame by frame until the reel rests,
 * then raises stopped. The outcome is handed in; nothing is drawn by chance here.
 */
#include "game/npcs/slot_machine/reel.h"

#include <cmath>

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/text/numbers.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/npcs/slot_machine/slot_machine.h"

REGISTER(Corvane::Inventory::RewardSlotUI)
REGISTER(Corvane::Inventory::Reel)

namespace Corvane::Inventory {

namespace {

constexpr int kTurnsOfASpin = 2;
constexpr float kOvershoot = 0.16f;  // of a cell, before the catch pulls it back
constexpr float kSecondsOfCatch = 0.12f;

}  // namespace

// Appends one cell for each symbol, so it is to be called once. The index in symbols_ must equal
// the symbol's number, because turnTo reckons with it.
void Reel::InitSlots(int reel, int symbol) {
  for (int place = 0; place < SlotMachine::kSymbols; ++place) {
    const RewardSlot& slot = SlotMachine::CurrentSlot(place, reel);
    auto& shown = *instantiate(*symbolTemplate, &object()).find<RewardSlotUI>();
    shown.rewardIcon->setSprite(ItemManager::database()->item(slot.item)->icon());
    shown.rewardNumber->setText(slot.money() ? toText(slot.number) : "");
    symbols_.emplace_back(&shown.object());
  }
  turnTo(static_cast<float>(symbol));
}

// The strip is a ring: each symbol lies on the nearer side of the line.
void Reel::turnTo(float position) {
  position_ = position;
  for (std::size_t place = 0; place < symbols_.size(); ++place) {
    // The remainder lies between -4 and 4 for eight symbols: with position 0, place 7 gets -1 and
    // not 7. Positions beyond 8 work as well.
    const float cellsAbove = std::remainder(static_cast<float>(place) - position, float{SlotMachine::kSymbols});
    needRectangle(*symbols_[place]).setOffset({0, cellsAbove * cellHeight});
  }
}

void Reel::StartRotating(int symbol) {
  // The old routine must end first, or two would move the same strip.
  rotation_.stop();
  rotation_ = start(Rotate(symbol));
}

// In real time, since the game nearly stands still behind a window.
Routine Reel::Rotate(int symbol) {
  const float from = position_;
  // Adding kSymbols keeps the remainder from going negative. From 1 to symbol 4 it is 3 cells, so
  // rest is 1 + 16 + 3 = 20, and 20 % 8 is 4 again.
  const int cellsAhead =
      (symbol - roundedDown(from) % SlotMachine::kSymbols + SlotMachine::kSymbols) % SlotMachine::kSymbols;
  const auto rest = static_cast<float>(roundedDown(from) + kTurnsOfASpin * SlotMachine::kSymbols + cellsAhead);

  for (float passed = 0; passed < secondsOfSpin; passed += time().realDelta()) {
    const float left = 1 - passed / secondsOfSpin;
    // Squaring what is left makes the strip start fast and slow down: at half time three quarters
    // of the way are done.
    const float next = mix(rest + kOvershoot, from, left * left);
    // Compared before turnTo overwrites position_; a frame that passes several symbols still
    // clicks once.
    if (roundedDown(next) != roundedDown(position_)) audioSource->playOnce(clip);
    turnTo(next);
    co_await nextFrame();
  }
  audioSource->playOnce(clipStop);
  for (float passed = 0; passed < kSecondsOfCatch; passed += time().realDelta()) {
    turnTo(mix(rest + kOvershoot, rest, passed / kSecondsOfCatch));
    co_await nextFrame();
  }
  // Brings the position back into 0 to 7 without a visible jump, since 20 and 4 look the same on
  // the ring.
  turnTo(static_cast<float>(symbol));
  stopped();
}

}  // namespace Corvane::Inventory
