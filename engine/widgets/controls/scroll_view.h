#pragma once

#include "engine/widgets/controls/control.h"

// A window onto something larger, which the player pushes about. It goes on a little after the finger has left it, and
// springs back at its ends.
class ScrollView : public Component, public PointerListener {
 public:
  // 0 is the left or the lower end, 1 the right or the upper one.
  Vector2 position() const;
  void setPosition(Vector2 part);
  void setHorizontal(float part) { setPosition({part, position().y}); }
  void setVertical(float part) { setPosition({position().x, part}); }
  // Moves as little as it takes to show something whole.
  void show(const Rectangle& entry);
  void stop() { speed_ = {}; }
  bool isDragged() const { return dragging_; }
  Event<Vector2> moved;

  Ref<Rectangle> content;
  Ref<Rectangle> viewport;  // this object's own when none is named
  Ref<ScrollBar> horizontalBar;
  Ref<ScrollBar> verticalBar;
  bool horizontal = false;
  bool vertical = true;

  void onStart() override;
  void onLateFrame() override;
  void onDisable() override { dragging_ = false; }
  void onPress(PointerEvent& event) override;
  void onDragStart(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;
  void onScroll(PointerEvent& event) override;

  FIELDS(content, viewport, horizontalBar, verticalBar, horizontal, vertical)

 private:
  Rectangle& window() const;
  // The content's area as the window counts.
  Area contentArea() const;
  void moveContent(Vector2 by);
  // How far the content stands off the place where it has to come to rest.
  Vector2 overshoot() const;
  void glide();
  void showBars();

  Vector2 speed_;
  Vector2 seen_{-1, -1};
  bool dragging_ = false;
  bool pushed_ = false;  // in this frame
  bool showing_ = false;
};
