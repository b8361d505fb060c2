#pragma once

#include "engine/core/component.h"

// Plays a film onto the camera or onto its object's surface. Where none can be shown it is over as soon as it begins,
// and whoever waits for the end goes on.
class VideoPlayer : public Component {
 public:
  std::string clip;
  bool playsAtOnce = true;
  bool loops = false;
  float volume = 1;

  void prepare();
  bool isPrepared() const { return prepared_; }
  void play();
  void pause() { playing_ = false; }
  void stop();
  bool isPlaying() const { return playing_; }
  double seconds() const { return 0; }
  double length() const { return 0; }

  Event<VideoPlayer&> prepared;
  Event<VideoPlayer&> ended;

  void onEnable() override;

  FIELDS(clip, playsAtOnce, loops, volume)
  OPERATIONS(prepare, play, pause, stop)

 private:
  void end();

  bool prepared_ = false;
  bool playing_ = false;
};
