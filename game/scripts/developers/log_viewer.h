#pragma once

#include "engine/core/component.h"

class Label;

// Shows developers the end of the log while they play on a device that has no console.
class LogViewer : public Component {
 public:
  void Close();

  void onFrame() override;

  Ref<Label> lines;  // the newest one on top

  FIELDS(lines)
  OPERATIONS(Close)
};
