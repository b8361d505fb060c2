/*
 * Fits the label's height to its text and scrolls the view above it to the top. This happens at
 * creation and once more a frame after the start.
 */
#include "game/core/scene_scripts/resize_scroll_text.h"

#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/label.h"

REGISTER(ResizeScrollText)

namespace {

constexpr float kRoomBelow = 100;

}  // namespace

void ResizeScrollText::onStart() {
  start(fitAgain());
}

// In the first frame the text may not know its width yet.
Routine ResizeScrollText::fitAgain() {
  co_await nextFrame();
  fit();
}

void ResizeScrollText::fit() {
  auto* label = object().find<Label>();
  if (!label) return;
  Rectangle& rectangle = label->rectangle();
  rectangle.setOffset({rectangle.offset().x, 0});
  // A text that wants a height of 400 gets 500.
  rectangle.setHeight(label->wantedHeight() + kRoomBelow);
  if (auto* view = object().findAbove<ScrollView>()) view->setVertical(1);
}
