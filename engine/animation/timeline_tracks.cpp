/*
 * Gives the tracks of a timeline their effects: sending signals, switching an object on and off,
 * showing clips or animator states, and starting sounds. In each go, signals, states and sounds
 * are due once, when their moment lies in the stretch after `from` and up to `to`. Visibility and
 * clip poses instead follow from where `to` lies in the spans. All act on targetObject, and end
 * tells the player how long to last.
 */
#include "engine/animation/timeline_tracks.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/binding.h"
#include "engine/core/log.h"

REGISTER(SignalTrack)
REGISTER(ShowTrack)
REGISTER(ActedSpan)
REGISTER(ActingTrack)
REGISTER(HeardSpan)
REGISTER(SoundTrack)

namespace {

template <class Span>
float lastEnd(const std::vector<Span>& spans) {
  float end = 0;
  for (const Span& span : spans) end = std::max(end, span.end());
  return end;
}

}  // namespace

float SignalTrack::end() const {
  float end = 0;
  for (const ClipCall& signal : signals) end = std::max(end, signal.at);
  return end;
}

void SignalTrack::go(double from, double to) {
  std::vector<ClipCall> due;
  // Copied out, so that a called operation may change the track's signals. The stable sort keeps
  // signals of the same moment in their written order.
  std::copy_if(signals.begin(), signals.end(), std::back_inserter(due),
               [&](const ClipCall& signal) { return signal.at > from && signal.at <= to; });
  std::stable_sort(due.begin(), due.end(), [](const ClipCall& a, const ClipCall& b) { return a.at < b.at; });
  const Ref<Object> listener = &targetObject();
  for (const ClipCall& signal : due) {
    if (!listener) return;
    if (!callWith(*listener, signal.call, signal.with, object()) && !signal.optional)
      logError("a timeline calls {}, which no component of {} has", signal.call, listener->name());
  }
}

float ShowTrack::end() const {
  return lastEnd(spans);
}

void ShowTrack::go(double, double to) {
  // A span that fades in has weight 0 at its very start, so the object comes on just after it.
  const bool shown = std::any_of(spans.begin(), spans.end(), [&](const auto& span) { return span.weightAt(to) > 0; });
  targetObject().setActive(shown || (shownAfterwards && to >= end()));
}

float ActingTrack::end() const {
  return lastEnd(spans);
}

void ActingTrack::go(double from, double to) {
  for (const ActedSpan& span : spans) {
    // A span that ended within this stretch still gets its last pose: one ending at 3 is shown for
    // 2.9 to 3.1 and skipped from then on.
    if (span.start > to || span.end() < from) continue;
    if (!span.clip.empty()) show(span, to);
    // The state is started only in the step that passes the span's start; later steps leave the
    // animator alone.
    if (span.state.empty() || span.start <= from) continue;
    if (auto* animator = targetObject().findBelow<Animator>(Inactive::Include)) animator->play(span.state);
  }
}

void ActingTrack::show(const ActedSpan& span, double seconds) {
  const Clip* clip = clips.find(span.clip);
  if (!clip && library) clip = library->clip(span.clip);
  if (!clip) return;
  // A span that has just ended leaves its target where the clip ends.
  const double played = std::min<double>(seconds - span.start, span.length) / std::max(clip->length, kShortestLength);
  // Played time counts in clip lengths: 2.5 seconds into a span, a clip of 2 has played 1.25,
  // which is part 0.25 if it loops and 1 if not. Once the span is over, even a looping clip is
  // held at no more than 1.
  const double part = clip->loops && seconds < span.end() ? played - std::floor(played) : std::min(played, 1.0);
  // weightAt is 0 from the span's end on, so the last pose needs its weight of 1 set here.
  stage_.show(targetObject(), *clip, static_cast<float>(part), seconds < span.end() ? span.weightAt(seconds) : 1);
}

float SoundTrack::end() const {
  return lastEnd(spans);
}

void SoundTrack::go(double from, double to) {
  for (const HeardSpan& span : spans) {
    // One that is already over was skipped.
    if (!span.sound || span.start <= from || span.start > to || span.end() <= to) continue;
    auto* source = targetObject().find<SoundSource>();
    if (!source) {
      // The source is made when the first sound is due, and later sounds find it again. It must
      // not start by itself, since playOnce gives it its sounds.
      source = &targetObject().add<SoundSource>();
      source->playsAtOnce = false;
    }
    source->playOnce(span.sound, span.volume);
  }
}
