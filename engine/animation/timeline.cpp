/*
 * Runs timelines by handing their tracks stretches of time. Each frame advanceAll moves the
 * playing ones on, and advance caps the step at the duration before goTo passes every track the
 * stretch from reached_ to the new moment. seconds_ is where the timeline stands, reached_ how far
 * the tracks have acted; a jump lets the two differ until the next step. play calls begin on the
 * tracks and stop calls finish.
 */
#include "engine/animation/timeline.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/scenery/shown.h"

REGISTER(TimelineTrack)
REGISTER(TimelineSpan)
REGISTER(TimelinePlayer)

namespace {

// Stretches leave out their beginning, so they must start below 0 for something at second 0 to be
// due.
constexpr double kBeforeStart = -1;

const FrameSystem timelines(Turn::Animation, &TimelinePlayer::advanceAll);

}  // namespace

// The start belongs to the span, the end doesn't. With length 4, fadeIn 1 and fadeOut 2, the
// weight is 0.5 both at 0.5 and at 3 seconds after the start. Where the fades overlap, the lower
// one counts.
float TimelineSpan::weightAt(double time) const {
  const float since = static_cast<float>(time) - start;
  if (since < 0 || since >= length) return 0;
  const float in = fadeIn > 0 ? clamp01(since / fadeIn) : 1;
  const float out = fadeOut > 0 ? clamp01((length - since) / fadeOut) : 1;
  return std::min(in, out);
}

Object& TimelineTrack::targetObject() const {
  if (auto* object = dynamic_cast<Object*>(target.get())) return *object;
  if (auto* component = dynamic_cast<Component*>(target.get())) return component->object();
  return object();
}

float MixingTrack::end() const {
  float end = 0;
  for (const TimelineSpan* span : spans()) end = std::max(end, span->end());
  return end;
}

void MixingTrack::go(double, double to) {
  std::vector<float> weights;
  for (const TimelineSpan* span : spans()) weights.push_back(span->weightAt(to));
  mix(weights);
}

void TimelinePlayer::onEnable() {
  Shown<TimelinePlayer>::add(this);
  if (playsAtOnce) play();
}

void TimelinePlayer::onDisable() {
  Shown<TimelinePlayer>::remove(this);
  stop();
}

void TimelinePlayer::play() {
  stop();
  // A hidden one would never end, and whoever waits for it neither.
  if (!isRunning()) return;
  state_ = State::Playing;
  seconds_ = 0;
  reached_ = kBeforeStart;
  for (TimelineTrack* track : tracks()) guarded("start of a track", track, [&] { track->begin(); });
}

void TimelinePlayer::pause() {
  if (isPlaying()) state_ = State::Paused;
}

void TimelinePlayer::resume() {
  if (isPaused()) state_ = State::Playing;
}

void TimelinePlayer::stop() {
  if (state_ == State::Stopped) return;
  // Set before the tracks finish, so that a stop called from one of them returns at once.
  state_ = State::Stopped;
  for (TimelineTrack* track : tracks()) guarded("end of a track", track, [&] { track->finish(); });
}

double TimelinePlayer::duration() const {
  float duration = length;
  for (const TimelineTrack* track : tracks()) duration = std::max(duration, track->end());
  return duration;
}

void TimelinePlayer::setSeconds(double seconds) {
  // Going forward leaves reached_ behind: set from 2 to 8 seconds, the next step covers everything
  // after 2.
  seconds_ = std::clamp(seconds, 0.0, duration());
  // Going back, everything after that moment happens again.
  reached_ = std::min(reached_, seconds_);
}

std::vector<TimelineTrack*> TimelinePlayer::tracks() const {
  // Tracks on inactive objects take part as well.
  return object().findAllBelow<TimelineTrack>(Inactive::Include);
}

void TimelinePlayer::bind(int track, Referable* target) {
  const auto known = tracks();
  if (track >= 0 && track < std::ssize(known)) known[track]->target = target;
}

void TimelinePlayer::advanceAll() {
  Shown<TimelinePlayer>::forEach([](TimelinePlayer& player) {
    if (!player.isPlaying()) return;
    guarded("timeline", &player, [&] { player.advance(player.realTime ? time().realDelta() : time().delta()); });
  });
}

void TimelinePlayer::advance(double seconds) {
  const double end = duration();
  goTo(std::min(seconds_ + seconds, end));
  // A signal may have skipped to the end: then the rest is still to be played.
  if (!isPlaying() || reached_ < end) return;
  // A new round finishes and begins all tracks again, and ended isn't sent.
  if (loops) return play();
  // Comes before ended, so that a listener may call play without being stopped right after.
  stop();
  ended();
}

void TimelinePlayer::goTo(double seconds) {
  const double from = reached_;
  // Both are set before the tracks act, so that a signal which moves the timeline isn't
  // overwritten afterwards.
  seconds_ = reached_ = seconds;
  // Held as Refs because one track's action may destroy another.
  std::vector<Ref<TimelineTrack>> all;
  for (TimelineTrack* track : tracks()) all.push_back(track);
  for (const auto& track : all) {
    // A signal may pause or stop the timeline; what was due in this frame still happens.
    if (track) guarded("track of a timeline", track, [&] { track->go(from, seconds); });
  }
}
