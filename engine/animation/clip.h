#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"

// An operation that a clip calls at one moment, on every component of the object that plays it.
struct ClipCall {
  float at = 0;  // seconds from the clip's start
  std::string call;
  Argument with;
  bool optional = false;  // no mistake when nobody has the operation

  FIELDS(at, call, with, optional)
};

// What a clip does to one object: its own, or one below it. Keys are spread evenly over the clip, unless `at` places
// them in parts of its length.
struct ClipTrack {
  std::string on;  // the name of a descendant; empty for the object that plays
  std::vector<float> at;
  std::vector<Vector3> move;  // places relative to the parent
  std::vector<Vector3> turn;  // degrees
  std::vector<Vector3> scale;
  std::vector<float> shown;  // 1 switches the object on, 0 off; these don't mix
  // Numbers of any component by the names of its fields: "opacity", "Rectangle.position.x".
  Dictionary<std::string, std::vector<float>> values;
  bool gentle = true;     // leaves and arrives softly; else at an even pace
  bool optional = false;  // no mistake where the object or the number is missing

  FIELDS(on, at, move, turn, scale, shown, values, gentle, optional)
};

// A piece of animation: it takes its time and makes its calls even where nothing is drawn. Blows, popups and doors hang
// on that. A jointed figure takes the pose of the same name.
struct Clip {
  std::string name;
  float length = 1;
  bool loops = false;
  std::string pose;  // of figures, when it isn't called like the clip
  std::vector<ClipCall> calls;
  std::vector<ClipTrack> tracks;

  FIELDS(name, length, loops, pose, calls, tracks)
};

// Clips that several state machines share.
class ClipLibrary : public Asset {
 public:
  Dictionary<std::string, Clip> clips;

  const Clip* clip(std::string_view name) const;
  void onLoaded() override;

  FIELDS(clips)
};

// A clip on its way. Progress counts in lengths of the clip and only grows, whichever way the clip runs.
class PlayingClip {
 public:
  explicit PlayingClip(const Clip& clip, float fromPart = 0) : clip_(&clip), progress_(fromPart) {}

  const Clip& clip() const { return *clip_; }
  double progress() const { return progress_; }
  bool ended() const;
  // Where it stands in the clip, 0 to 1.
  float part() const;

  // How far it gets in a time, and the time until it has come so far; endless when it stands still.
  double progressAfter(double seconds, float speed) const;
  double secondsUntil(double progress, float speed) const;
  // Goes on, backwards for a speed below 0, and adds the calls that it passes.
  void goTo(double progress, float speed, std::vector<const ClipCall*>& calls);

 private:
  void turnRound();
  void collect(double from, double to, bool withStart, std::vector<const ClipCall*>& calls) const;

  const Clip* clip_;
  double progress_;
  double roundsBegun_ = 0;  // whose calls at the very start are made
  bool backwards_ = false;
};
