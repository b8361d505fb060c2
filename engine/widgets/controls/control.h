#pragma once

#include <string>
#include <vector>

#include "engine/content/binding.h"
#include "engine/core/per_run.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/image.h"

// Base of everything that is pressed, switched or drawn about: it can be locked, and its picture shows its state.
class Control : public Component, public PointerListener {
 public:
  // The player has tapped a button or a toggle, and whether it could be used.
  static inline PerRun<Event<Control&, bool>> anyTapped;

  // Its own flag, and whether no group above locks it.
  bool isInteractive() const;
  bool interactive() const { return interactive_; }
  void setInteractive(bool interactive);

  // The picture that takes on the colours of its states; that of its own object when none is named.
  Ref<Widget> face;
  Event<bool> held;  // a finger has come down on it, or was lifted again

  void onEnable() override { showState(); }
  void onDisable() override;
  void onPress(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;
  void onPointerEnter(PointerEvent& event) override;
  void onPointerLeave(PointerEvent& event) override;

  FIELDS(interactive_, face)

 protected:
  void showState();

 private:
  bool interactive_ = true;
  bool pressed_ = false;
  bool hovered_ = false;
};

// Does something when it is tapped.
class Button : public Control {
 public:
  Event<> tapped;
  // As if the player had tapped it.
  void tap();

  void onTap(PointerEvent& event) override;

  // What content binds to it; it runs before what code listens with.
  Binding onTapped;
  // A series of fast taps counts once, or it would pay twice, or undo what it has just done. For those who count up,
  // turn pages or go on with a talk each tap is meant.
  bool countsEveryTap = false;

  FIELDS(onTapped, countsEveryTap)
};

class ToggleGroup;

// Is on or off, and tells when that really changes, whoever changed it.
class Toggle : public Control {
 public:
  bool isOn() const { return on_; }
  void setOn(bool on) { set(on, true); }
  void setOnSilently(bool on) { set(on, false); }
  Event<bool> changed;

  ToggleGroup* group() const { return group_; }
  void setGroup(ToggleGroup* group);

  Ref<Widget> mark;  // seen only while it is on

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onTap(PointerEvent& event) override;
  void onFieldsWritten() override { showMark(); }

  Binding onChanged;

  FIELDS(on_, group_, mark, onChanged)

 private:
  friend class ToggleGroup;

  void set(bool on, bool tells);
  void leaveGroup();
  void showMark();
  void tell();

  bool on_ = false;
  Ref<ToggleGroup> group_;
};

// Of its toggles one is on. The old one says "off" before the new one says "on".
class ToggleGroup : public Component {
 public:
  bool allowsNone() const { return allowsNone_; }
  void setAllowsNone(bool allows) { allowsNone_ = allows; }
  Toggle* on() const;
  std::vector<Toggle*> toggles() const;
  void switchAllOff(bool tells = true);

  FIELDS(allowsNone_)

 private:
  friend class Toggle;

  Toggle* onBeside(const Toggle& toggle) const;

  bool allowsNone_ = false;
  std::vector<Ref<Toggle>> toggles_;
};

ENUM(SliderWay, Right, Left, Up, Down)

// A value between two ends, drawn as a filled bar, a handle or both.
class Slider : public Control {
 public:
  float value() const { return value_; }
  void setValue(float value) { set(value, true); }
  void setValueSilently(float value) { set(value, false); }
  float least() const { return least_; }
  float most() const { return most_; }
  void setRange(float least, float most);
  // From 0 to 1.
  float part() const { return partOfWay(least_, most_, value_); }
  void setPart(float part) { setValue(mix(least_, most_, part)); }
  void setWholeNumbers(bool whole);
  void setWay(SliderWay way);
  Event<float> changed;

  Ref<Rectangle> filled;  // reaches from the start to the value
  Ref<Rectangle> handle;  // lies at the value

  void onCreate() override { showValue(); }
  void onFieldsWritten() override { showValue(); }
  void onPress(PointerEvent& event) override;
  void onDragStart(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;

  Binding onChanged;

  FIELDS(value_, least_, most_, wholeNumbers_, way_, filled, handle, onChanged)

 protected:
  virtual void showValue();
  void putHandle(float from, float to);
  void set(float value, bool tells);
  bool isUpright() const { return way_ == SliderWay::Up || way_ == SliderWay::Down; }
  // Where a part of the value lies between left and right, or below and above; and the other way round.
  float placeOf(float part) const { return way_ == SliderWay::Left || way_ == SliderWay::Down ? 1 - part : part; }
  void follow(const PointerEvent& event);

  SliderWay way_ = SliderWay::Right;

 private:
  float value_ = 0;
  float least_ = 0;
  float most_ = 1;
  bool wholeNumbers_ = false;
};

// A slider whose handle covers the part of a list that is in sight.
class ScrollBar : public Slider {
 public:
  float handleSize() const { return handleSize_; }
  void setHandleSize(float part);

  FIELDS(handleSize_)

 protected:
  void showValue() override;

 private:
  float handleSize_ = 0.3f;
};
