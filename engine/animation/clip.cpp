#include "engine/animation/clip.h"

#include <algorithm>
#include <cmath>
#include <limits>

REGISTER(ClipLibrary)

namespace {

// What lies closer together than this part of a clip happens at once.
constexpr double kSameMoment = 1e-6;

}  // namespace

const Clip* ClipLibrary::clip(std::string_view name) const {
  return clips.find(std::string(name));
}

void ClipLibrary::onLoaded() {
  for (auto& [name, clip] : clips) clip.name = name;
}

bool PlayingClip::ended() const {
  return !clip_->loops && progress_ >= 1 - kSameMoment;
}

float PlayingClip::part() const {
  const double along = clip_->loops ? progress_ - std::floor(progress_) : std::min(progress_, 1.0);
  return static_cast<float>(backwards_ ? 1 - along : along);
}

double PlayingClip::progressAfter(double seconds, float speed) const {
  if (clip_->length <= 0) return std::max(progress_, 1.0);
  return progress_ + seconds * std::fabs(speed) / clip_->length;
}

double PlayingClip::secondsUntil(double progress, float speed) const {
  if (progress <= progress_) return 0;
  if (speed == 0) return std::numeric_limits<double>::infinity();
  return (progress - progress_) * clip_->length / std::fabs(speed);
}

// In the middle of a clip it goes on from the same place; one that has not begun starts at its end.
void PlayingClip::turnRound() {
  backwards_ = !backwards_;
  if (roundsBegun_ == 0) return;
  const double round = clip_->loops ? std::floor(progress_) : 0;
  progress_ = round + 1 - std::min(progress_ - round, 1.0);
}

void PlayingClip::goTo(double progress, float speed, std::vector<const ClipCall*>& calls) {
  if (speed != 0 && backwards_ != (speed < 0)) turnRound();
  const double end = clip_->loops ? progress : std::min(progress, 1.0);

  // Round by round, so that a long frame makes every call of a short loop.
  while (progress_ < end || roundsBegun_ == 0) {
    const double round = std::floor(progress_);
    const double stop = std::min(end, round + 1);
    collect(progress_ - round, stop - round, roundsBegun_ <= round, calls);
    roundsBegun_ = round + 1;
    progress_ = stop;
  }
  progress_ = std::max(progress_, progress);
}

void PlayingClip::collect(double from, double to, bool withStart, std::vector<const ClipCall*>& calls) const {
  const auto before = std::ssize(calls);
  for (const ClipCall& call : clip_->calls) {
    const double part = clip_->length > 0 ? std::clamp<double>(call.at / clip_->length, 0, 1) : 1;
    const double place = backwards_ ? 1 - part : part;
    const bool isNew = place > from + kSameMoment || (withStart && place >= from - kSameMoment);
    if (isNew && place <= to + kSameMoment) calls.push_back(&call);
  }
  std::stable_sort(calls.begin() + before, calls.end(),
                   [&](const ClipCall* a, const ClipCall* b) { return backwards_ ? a->at > b->at : a->at < b->at; });
}
