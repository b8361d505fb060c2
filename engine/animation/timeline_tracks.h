#pragma once

#include "engine/animation/clip_stage.h"
#include "engine/animation/timeline.h"
#include "engine/audio/sound.h"

// Calls operations of its target at their times.
class SignalTrack : public TimelineTrack {
 public:
  std::vector<ClipCall> signals;

  float end() const override;
  void go(double from, double to) override;

  FIELDS(signals)
};

// Shows its target during its spans and hides it in between. After the last one it stays as it is then.
class ShowTrack : public TimelineTrack {
 public:
  std::vector<TimelineSpan> spans;
  bool shownAfterwards = false;

  float end() const override;
  void go(double from, double to) override;

  FIELDS(spans, shownAfterwards)
};

// What an actor or a camera does during a span: a state of its animator, or a clip that moves it and what is below it.
struct ActedSpan : TimelineSpan {
  std::string state;
  std::string clip;

  FIELDS(state, clip)
};

class ActingTrack : public TimelineTrack {
 public:
  std::vector<ActedSpan> spans;
  Dictionary<std::string, Clip> clips;
  Ref<ClipLibrary> library;  // searched after its own clips

  float end() const override;
  void begin() override { stage_.forget(); }
  void go(double from, double to) override;

  FIELDS(spans, clips, library)

 private:
  void show(const ActedSpan& span, double seconds);

  ClipStage stage_;
};

struct HeardSpan : TimelineSpan {
  Ref<Sound> sound;
  float volume = 1;

  FIELDS(sound, volume)
};

// Plays sounds at their times, through the target's sound source or, without one, everywhere alike.
class SoundTrack : public TimelineTrack {
 public:
  std::vector<HeardSpan> spans;

  float end() const override;
  void go(double from, double to) override;

  FIELDS(spans)
};
