/*
 * Reports to the canvas and the layout when a widget appears, goes or looks different, and fades
 * its alpha over real time. Setters that find nothing new report nothing.
 */
#include "engine/widgets/widget.h"

#include "engine/core/run.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/layout.h"

REGISTER(Widget)

void Widget::onEnable() {
  needRectangle(object());
  if (Canvas* sheet = Canvas::around(object())) sheet->treeChanged();
  contentChanged();
}

void Widget::onDisable() {
  if (canvas_) canvas_->treeChanged();
}

void Widget::setColour(const Colour& colour) {
  if (std::exchange(colour_, colour) != colour) changed();
}

void Widget::setTint(const Colour& tint) {
  if (std::exchange(tint_, tint) != tint) changed();
}

void Widget::fadeTo(float alpha, float seconds) {
  // Two running fades would overwrite each other's alpha in turn.
  fading_.stop();
  // Nobody sees a hidden one fade: it is shown again as it would be by then.
  if (!object().activeInScene()) return setAlpha(alpha);
  fading_ = start(fade(alpha, seconds));
}

Routine Widget::fade(float alpha, float seconds) {
  const float from = colour_.a;
  for (float passed = 0; passed < seconds; passed += time().realDelta()) {
    setAlpha(mix(from, alpha, passed / seconds));
    co_await nextFrame();
  }
  // The loop ends before the full alpha is set, so it is set here. With zero seconds this is the
  // only step.
  setAlpha(alpha);
}

void Widget::changed() {
  painted_ = false;
  if (canvas_) canvas_->pictureChanged();
}

void Widget::contentChanged() {
  changed();
  queueLayoutAround(object());
}
