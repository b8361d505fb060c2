#pragma once

#include "engine/core/per_run.h"
#include "engine/platform/input.h"

// The buttons of a gamepad stand for keys, so nothing in the game asks for them. It only shows their signs in place of
// the keys' while the gamepad is what the player last used.
struct Gamepad {
  struct Button {
    const char* name;  // as drivers and tours call it
    const char* sign;
    Key key;
  };

  static constexpr Button kButtons[] = {{"a", "A", Key::Space},
                                        {"b", "B", Key::Escape},
                                        {"x", "X", Key::E},
                                        {"y", "Y", Key::I},
                                        {"leftshoulder", "LB", Key::Shift},
                                        {"rightshoulder", "RB", Key::R},
                                        {"start", "Start", Key::Enter},
                                        {"back", "Back", Key::M},
                                        {"rightstick", "RS", Key::H},
                                        {"dpleft", "←", Key::Digit1},
                                        {"dpup", "↑", Key::Digit2},
                                        {"dpright", "→", Key::Digit3},
                                        {"dpdown", "↓", Key::J}};

  static inline PerRun<bool> isInUse;
};
