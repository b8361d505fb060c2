/*
 * Lets the journal be used by stick, axis keys or the gamepad's cross: vertical input moves the
 * selection, horizontal input scrolls the details. While enabled, it limits the player's input to
 * this object, and onDisable() lifts that limit.
 */
#include "game/quests/windows/journal_keys.h"

#include "engine/platform/gamepad.h"
#include "engine/widgets/controls/scroll_view.h"
#include "game/core/windows/input_manager.h"
#include "game/quests/windows/quest_journal_window.h"

REGISTER(JournalKeys)

namespace {

constexpr float kTiltOfStep = 0.5f;
constexpr float kPagesPerSecond = 1.5f;
constexpr Key kCrossLeft = Key::Digit1, kCrossUp = Key::Digit2, kCrossRight = Key::Digit3, kCrossDown = Key::J;

bool isCrossDown(Key way) {
  return Gamepad::isInUse && input().isDown(way);
}

// 1 is down the list.
int heldStep() {
  const float tilt = input().axis("Vertical");
  // Subtracting the two conditions gives 1, -1 or 0, so opposite directions held together cancel
  // out.
  return (tilt < -kTiltOfStep || isCrossDown(kCrossDown)) - (tilt > kTiltOfStep || isCrossDown(kCrossUp));
}

}  // namespace

void JournalKeys::onEnable() {
  journal_ = object().find<QuestJournalWindow>();
  heldStep_ = heldStep();  // he may have been walking, and the cross opens the journal too
  InputManager::LimitPlayerInputTo(object());
}

void JournalKeys::onDisable() {
  InputManager::RemovePlayerInputLimit(object());
}

void JournalKeys::onFrame() {
  const int step = heldStep();
  // Acts on a change only, so a held direction moves one entry and must be released before it
  // moves another.
  if (std::exchange(heldStep_, step) != step && step != 0) choose(step);

  const float way = input().axis("Horizontal") + static_cast<float>(isCrossDown(kCrossRight) - isCrossDown(kCrossLeft));
  if (way != 0) scrollPage(way);
}

void JournalKeys::choose(int step) {
  const auto listed = journal_->quests();
  // From place 2 of five entries, a step of 1 gives 3; steps past either end are ignored.
  const auto place = std::ranges::find(listed, journal_->selected()) - listed.begin() + step;
  if (place >= 0 && place < std::ssize(listed)) journal_->select(listed[place]);
}

void JournalKeys::scrollPage(float way) {
  ScrollView& page = *journal_->detailList;
  // The position runs from 0 to 1, so a way of 1 crosses the page in two thirds of a second.
  page.setVertical(clamp(page.position().y - way * kPagesPerSecond * time().realDelta(), 0.0f, 1.0f));
}
