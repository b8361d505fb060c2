#pragma once

#include "engine/core/component.h"

// A stretch of a timeline in which a track does something. It may fade in and out.
struct TimelineSpan {
  float start = 0;  // seconds
  float length = 1;
  float fadeIn = 0;
  float fadeOut = 0;

  float end() const { return start + length; }
  // Its share in what the track does at a time; 0 outside.
  float weightAt(double time) const;

  FIELDS(start, length, fadeIn, fadeOut)
};

// One voice of a timeline, acting on one object or component of the scene. It sits on the player's object or below it;
// the order there is the order of the tracks.
class TimelineTrack : public Component {
 public:
  std::string title;
  Ref<Referable> target;  // none: the track's own object

  Object& targetObject() const;

  virtual float end() const = 0;  // of the last thing it does, in seconds
  virtual void begin() {}
  // The timeline went on. What lies after `from` and not after `to` is due; at the very start `from` is below 0.
  virtual void go(double from, double to) = 0;
  virtual void finish() {}

  FIELDS(title, target)
};

// For tracks whose spans mix: each frame it gets their weights, in the order of the spans.
class MixingTrack : public TimelineTrack {
 public:
  virtual std::vector<const TimelineSpan*> spans() const = 0;
  virtual void mix(const std::vector<float>& weights) = 0;

  float end() const override;
  void go(double from, double to) override;
};

// Plays a cutscene: all tracks on and below its object side by side. It takes its time and sends its signals even where
// there is nothing to see, since stories wait for them.
class TimelinePlayer : public Component {
 public:
  float length = 0;  // at least; it always lasts until its last track is done
  bool playsAtOnce = true;
  bool loops = false;
  bool realTime = false;

  void play();  // from the start
  void pause();
  void resume();
  void stop();
  // What was left happens in the next frame, signals included: who skips a cutscene misses no turn of the story.
  void jumpToEnd() { setSeconds(duration()); }

  bool isPlaying() const { return state_ == State::Playing; }
  bool isPaused() const { return state_ == State::Paused; }
  double duration() const;
  double seconds() const { return seconds_; }
  void setSeconds(double seconds);

  std::vector<TimelineTrack*> tracks() const;
  // An object or a component for the track at that place; a place without a track is left out.
  void bind(int track, Referable* target);

  Event<> ended;  // by itself or by a jump, not when it is stopped

  void onEnable() override;
  void onDisable() override;
  static void advanceAll();

  FIELDS(length, playsAtOnce, loops, realTime)
  OPERATIONS(play, pause, resume, stop, jumpToEnd)

 private:
  enum class State { Stopped, Playing, Paused };

  void advance(double seconds);
  void goTo(double seconds);

  State state_ = State::Stopped;
  double seconds_ = 0;
  double reached_ = -1;  // up to here the tracks have done their part
};
