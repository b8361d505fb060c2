#pragma once

#include <list>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/maths/vector2.h"
#include "engine/platform/input.h"

class ScrollView;
class Widget;

// What a finger or the mouse is doing. The same one accompanies a press until its release.
struct PointerEvent {
  static constexpr int kMouse = -1;

  int pointer = kMouse;  // its other buttons are −2 and −3; from 0 on it is a finger on a touch screen
  MouseButton button = MouseButton::Left;
  Vector2 position;       // pixels from the lower left corner
  Vector2 pressPosition;  // where it went down
  Vector2 moved;          // since the last frame
  Vector2 scrolled;
  int taps = 0;  // its place in a series of fast ones
  double pressTime = 0;
  bool dragging = false;
  Ref<Object> over;     // the topmost object under it
  Ref<Object> pressed;  // the object that took the press
  Ref<Object> dragged;  // the object that took the drag

  // Lets the next object above have it too.
  void pass() { passed_ = true; }
  // For handlers that are also called by others, as a slot tells the list around it of its drags: it is passed on only
  // if it came to this object itself.
  void pass(const Object& from) { passed_ = passed_ || offeredTo_ == &from; }

 private:
  friend class Pointers;
  bool passed_ = false;
  const Object* offeredTo_ = nullptr;
};

// For components that react to the pointer on their object and on all that lies on it. What is not overridden goes to
// the next object above. A handler may also be called by another one, as a slot hands its drags to the list around it.
class PointerListener {
 public:
  virtual ~PointerListener() = default;

  // These two reach every object from the touched one upwards.
  virtual void onPointerEnter(PointerEvent& event) { event.pass(); }
  virtual void onPointerLeave(PointerEvent& event) { event.pass(); }

  virtual void onPress(PointerEvent& event) { event.pass(); }
  virtual void onRelease(PointerEvent& event) { event.pass(); }  // to the object that took the press, wherever it ends
  virtual void onTap(PointerEvent& event) { event.pass(); }      // pressed and released on the object
  virtual void onLongPress(PointerEvent& event) { event.pass(); }

  virtual void onDragStart(PointerEvent& event) { event.pass(); }
  virtual void onDrag(PointerEvent& event) { event.pass(); }
  virtual void onDragEnd(PointerEvent& event) { event.pass(); }
  virtual void onScroll(PointerEvent& event) { event.pass(); }
};

// Turns the input of the run into notices for widgets, once a frame, before anything else happens.
class Pointers {
 public:
  // Between two taps of a series, from press to press.
  static constexpr double kSecondsOfFastTap = 0.35;

  // How far a press may wander, in pixels, before it becomes a drag.
  float dragThreshold() const;
  void setDragThreshold(float pixels) { dragThreshold_ = pixels; }

  // The object that keys and typed text go to.
  Object* selected() const { return selected_; }
  void select(Object* object);
  Event<Object*> selectionChanged;

  bool isOverWidget() const;             // the mouse or any finger
  bool isOverWidget(int pointer) const;  // as in PointerEvent
  // Whether a press that has just begun goes on with a series of fast taps, and has met something else than the first,
  // or the world, which may have moved: a window has opened meanwhile, or what a closed one had covered lies bare.
  bool isRestOfSeries() const;

  void step();

 private:
  struct Press {
    PointerEvent event;
    Ref<Object> hit;  // the object that was touched first
    std::vector<Ref<Object>> entered;
    bool down = false;
    bool isRest = false;  // of a series
    bool longPressTold = false;
  };

  Press& pressOf(int pointer);
  void stepMouse();
  void stepButton(MouseButton button);
  void stepTouch(Press& press, const Touch& touch);
  void begin(Press& press);
  void placeInSeries(Press& press);
  void hold(Press& press, Vector2 moved);
  void end(Press& press, bool cancelled);
  void tap(Press& press);
  void startDrag(Press& press);
  void hover(Press& press, Object* over);

  // Gives the event to the object and those above until one of them keeps it; answers which.
  using Handler = void (PointerListener::*)(PointerEvent&);
  static Object* offer(Object* from, Handler handler, PointerEvent& event);

  std::list<Press> presses_;
  Ref<Object> selected_;
  float dragThreshold_ = 0;
  struct LastTap {
    Ref<Object> object;    // that the series is meant for
    Ref<ScrollView> list;  // around it
    Vector2 position;
    double time = -1;
    int count = 0;
    Ref<Object> underHand;  // heard or not
    double underHandSince = 0;
  } lastTap_;
};

// The pointers of the current run.
Pointers& pointers();

// What lies under a point of the screen, the topmost first: only what stops the pointer.
std::vector<Widget*> widgetsAt(Vector2 point);
// Whether the middle of a widget is on the screen, and under nothing that stops the pointer.
bool isInPlainSight(Object& widget);
