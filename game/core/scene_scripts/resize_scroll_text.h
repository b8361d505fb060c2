#pragma once

#include "engine/core/component.h"

// Gives a long text all the height it needs inside a scroll view, and starts at its top.
class ResizeScrollText : public Component {
 public:
  void onCreate() override { fit(); }
  void onStart() override;

 private:
  void fit();
  Routine fitAgain();
};
