#pragma once

#include "engine/core/component.h"

// Small helpers that fit single widgets to the shape of the screen and the way in which a language is written.

// Narrows a list on a screen that is at least twice as wide as high, and keeps a grid of two columns as high as its
// rows.
class UIElementScale : public Component {
 public:
  void onCreate() override;
  void onEnable() override;

 private:
  Routine UpdateReScale();
};

// Shrinks a window on such a screen.
class WindowScale : public Component {
 public:
  Vector3 GetScale() const;

  void onCreate() override { object().setLocalScale(GetScale()); }

  float newScale = 0.93f;

  FIELDS(newScale)
};

// A size for each class of screen.
class SetScaleOfRatio : public Component {
 public:
  void onEnable() override;

  float scale_4x3 = 1, scale_16x9 = 1, scale_2n = 1;

  FIELDS(scale_4x3, scale_16x9, scale_2n)
};

// Makes a picture cover the rectangle that it lies on without stretching it. It stands on the middle of the lower edge.
class UIBackgroundAspectFiller : public Component {
 public:
  void Fill();

  void onEnable() override { Fill(); }
  void onLateFrame() override { Fill(); }

  Ref<Object> targetRect;  // its parent, unless another one is named
  Vector2 pictureSize{1, 1};

  FIELDS(targetRect, pictureSize)

 private:
  Vector2 lastTargetSize;
};

// Mirrors a widget to the other side for languages that are written from the right.
class RectFlip : public Component {
 public:
  void OnFlip();

  void onEnable() override { OnFlip(); }

  OPERATIONS(OnFlip)
};

// Has the head of a list of languages mirrored anew when one is chosen.
class RectFlipDropdown : public Component {
 public:
  void OnValue(int index);

  void onCreate() override;

  Ref<RectFlip> header;

  FIELDS(header)
};

// Puts a widget back on its anchor once the layout has settled.
class SetLocalPositionToZerosBehaviour : public Component {
 public:
  void onEnable() override { start(FixPosition()); }

 private:
  Routine FixPosition();
};

// Keeps the handle of a scroll bar at one size, whatever its list says.
class scrollbarScript : public Component {
 public:
  void onEnable() override { start(DoSomething()); }

  Ref<Object> Handle;

  FIELDS(Handle)

 private:
  Routine DoSomething();
};
