#pragma once

#include "engine/core/component.h"

// Fades, locks or lets through everything on its object at once.
class WidgetGroup : public Component {
 public:
  float opacity() const { return opacity_; }
  void setOpacity(float opacity);
  // Whether buttons and the like below it react.
  bool isInteractive() const { return interactive_; }
  void setInteractive(bool interactive) { interactive_ = interactive; }
  bool takesPointer() const { return takesPointer_; }
  void setTakesPointer(bool takes);
  // Does not care for the groups above.
  bool standsAlone() const { return standsAlone_; }

  void onEnable() override { changed(); }
  void onDisable() override { changed(); }
  void onFieldsWritten() override { changed(); }

  FIELDS(opacity_, interactive_, takesPointer_, standsAlone_)

 private:
  void changed();

  float opacity_ = 1;
  bool interactive_ = true;
  bool takesPointer_ = true;
  bool standsAlone_ = false;
};

// Hides whatever on its object stands over the edge of its rectangle.
class Mask : public Component {
 public:
  void onEnable() override { changed(); }
  void onDisable() override { changed(); }

 private:
  void changed();
};
