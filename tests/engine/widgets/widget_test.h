/*
 * Gives widget tests a canvas in a window of 1000 by 800 and helpers that place widgets and play
 * the mouse. Input is set first and frame() then lets the widgets see it, so a press and its
 * release fall into different frames.
 */
#pragma once

#include "engine/core/scene.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/plain_widgets.h"
#include "tests/game_test.h"

// A canvas on which one unit is one pixel, and a mouse to touch it with.
class WidgetTest : public GameTest {
 protected:
  WidgetTest() {
    setWindowSize({1000, 800});
    Object& sheet = createObject("Canvas");
    canvas = &sheet.add<Canvas>();
    canvas->setFixedPixels(1);
  }

  Object& sheet() { return canvas->object(); }

  // Both anchors go to the parent's low corner, so the corners count from there: low (100, 100)
  // with size (400, 200) ends at (500, 300).
  static void put(Component& widget, Vector2 low, Vector2 size) {
    Rectangle& rectangle = needRectangle(widget.object());
    rectangle.setAnchor({0, 0});
    rectangle.setCorners(low, low + size);
  }

  // The widget needs a rectangle already; unlike put(), this does not check for one.
  static Vector2 middleOf(const Component& widget) { return rectangleOf(widget.object())->worldArea().centre(); }

  void tap(Vector2 point) {
    input().moveMouse(point);
    input().pressMouse(MouseButton::Left);
    frame();
    input().releaseMouse(MouseButton::Left);
    frame();
  }
  void tap(const Component& widget) { tap(middleOf(widget)); }

  void drag(Vector2 from, Vector2 to, int frames = 8) {
    input().moveMouse(from);
    input().pressMouse(MouseButton::Left);
    frame();
    // From 0 to 80 in 8 frames the mouse stops at 10, 20 and so on up to exactly 80. With 0 frames
    // it never leaves the start, and is released there.
    for (int step = 1; step <= frames; ++step) {
      input().moveMouse(lerp(from, to, static_cast<float>(step) / static_cast<float>(frames)));
      frame();
    }
    input().releaseMouse(MouseButton::Left);
    frame();
  }

  Ref<Canvas> canvas;
};
