#pragma once

#include "engine/core/component.h"

// Begins a new game in the language of the device. Who has played before keeps his own.
class SetSystemLanguage : public Component {
 public:
  void onCreate() override;
  void ApplyLanguage(const std::string& language);

  std::string source;  // more texts for the game; empty: those it has are enough

  FIELDS(source)
  OPERATIONS(ApplyLanguage)
};
