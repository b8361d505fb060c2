#pragma once

#include "engine/maths/colour.h"
#include "engine/widgets/rectangle.h"

class Canvas;
class Painter;
struct DrawTexture;

// Anything on a canvas that is to be seen or that stops the pointer.
class Widget : public Component {
 public:
  Rectangle& rectangle() const { return needRectangle(object()); }
  // The canvas that shows it, once it has been shown.
  Canvas* canvas() const { return canvas_; }

  const Colour& colour() const { return colour_; }
  void setColour(const Colour& colour);
  void setAlpha(float alpha) { setColour(colour_.withAlpha(alpha)); }
  // Multiplied with the colour: a button shows with it that it is pressed or locked.
  void setTint(const Colour& tint);
  Colour shownColour() const { return colour_ * tint_; }
  // In real time, so that it also runs while the game stands still.
  void fadeTo(float alpha, float seconds);

  // Whether taps end here instead of falling through to what lies below.
  bool stopsPointer() const { return stopsPointer_; }
  void setStopsPointer(bool stops) { stopsPointer_ = stops; }

  virtual void paint(Painter& painter) const = 0;
  // What it paints with, where that is not the atlas that all widgets share.
  virtual std::shared_ptr<const DrawTexture> texture() const { return nullptr; }

  void onEnable() override;
  void onDisable() override;
  void onFieldsWritten() override { changed(); }

  FIELDS(colour_, stopsPointer_)

 protected:
  explicit Widget(bool stopsPointer) : stopsPointer_(stopsPointer) {}
  // It has to be drawn anew.
  void changed();
  // The room that it wants may have changed too.
  void contentChanged();

 private:
  friend class Canvas;

  Routine fade(float alpha, float seconds);

  Colour colour_;
  Colour tint_;
  bool stopsPointer_ = false;
  Ref<Canvas> canvas_;
  bool painted_ = false;  // as it is now
  RoutineHandle fading_;
};
