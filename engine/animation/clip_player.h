#pragma once

#include "engine/animation/clip_stage.h"

// Plays single clips by name, without states: a door that swings open, a sign that blinks.
class ClipPlayer : public Component {
 public:
  std::string first;  // plays when nothing else is named
  Dictionary<std::string, Clip> clips;
  Ref<ClipLibrary> library;  // searched after its own clips
  bool playsAtOnce = false;
  float speed = 1;
  bool realTime = false;  // as widgets always do

  void play() { play(first); }
  // Answers whether there is such a clip; without one, what plays goes on.
  bool play(std::string_view name);
  // For content, which names no clip where the first one is meant.
  void playClip(std::string name) { play(name.empty() ? first : name); }
  void stop() { playing_.reset(); }
  bool isPlaying() const { return playing_.has_value(); }
  bool isPlaying(std::string_view name) const { return playing_ && playing_->clip().name == name; }
  void add(std::string name, Clip clip);
  const Clip* clip(std::string_view name) const;
  // The clip on its way, for whoever draws a figure.
  const PlayingClip* playing() const { return playing_ ? &*playing_ : nullptr; }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  static void advanceAll();

  FIELDS(first, clips, library, playsAtOnce, speed, realTime)
  OPERATIONS(playClip, stop)

 private:
  void advance(double seconds);

  std::optional<PlayingClip> playing_;
  ClipStage stage_;
};
