#pragma once

#include "engine/platform/services.h"

// Adverts that the player sees: a placeholder stands over the game while it lasts, with a button for those who don't
// want to wait.
class AdvertsOnScreen : public Adverts {
 public:
  void showRewarded(const std::string& placement, std::function<void(bool watched)> answer) override;
};
