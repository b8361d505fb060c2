#pragma once

// Popups that come by themselves wait until no cutscene plays; they ask again after each interval.
class CutsceneGate {
 public:
  static constexpr float POLL_INTERVAL_SECONDS = 0.5f;

  static bool IsAnyCutscenePlaying();
};
