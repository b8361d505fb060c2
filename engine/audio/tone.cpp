#include "engine/audio/tone.h"

#include <array>
#include <cmath>

#include "engine/maths/random.h"

namespace {

constexpr float kRelease = 0.008f;  // seconds in which a tone that is cut off dies away, so that it doesn't click
constexpr float kSpeedOfSound = 343;
constexpr unsigned kSeedStep = 7919;   // keeps the noises of a chord apart
constexpr int kTuningStep = 16;        // samples between two looks at the curves of the filters
constexpr float kHighestPart = 0.45f;  // of the sample rate that a filter can still handle

float curveAt(const std::vector<float>& keys, float part) {
  if (keys.size() == 1) return keys[0];
  const float place = clamp01(part) * static_cast<float>(keys.size() - 1);
  const auto first = std::min(static_cast<std::size_t>(place), keys.size() - 2);
  return ::mix(keys[first], keys[first + 1], place - static_cast<float>(first));
}

// A filter that gives its low, high and middle part at once and bears being moved while it runs.
class Filter {
 public:
  void tune(float frequency, float narrowness) {
    pace_ = std::tan(kPi * clamp(frequency / kSampleRate, 0.0005f, kHighestPart));
    damping_ = 1 / narrowness;
    scale_ = 1 / (1 + pace_ * (pace_ + damping_));
  }

  void feed(float sample) {
    high = (sample - (pace_ + damping_) * first_ - second_) * scale_;
    middle = pace_ * high + first_;
    low = pace_ * middle + second_;
    first_ = pace_ * high + middle;
    second_ = pace_ * middle + low;
  }

  float low = 0, high = 0, middle = 0;

 private:
  float pace_ = 0, damping_ = 1, scale_ = 1;
  float first_ = 0, second_ = 0;
};

class Oscillator {
 public:
  // Voices begin at different places of their wave, or a chord would begin with a click.
  Oscillator(Wave wave, unsigned seed) : wave_(wave), chance_(seed), phase_(wave == Wave::Sine ? 0 : chance_.part()) {}

  float next(float pitch) {
    const float step = pitch / kSampleRate;
    phase_ += step;
    phase_ -= std::floor(phase_);
    switch (wave_) {
      case Wave::Noise:
        return chance_.part() * 2 - 1;
      case Wave::Crackle:
        return chance_.part() < step ? chance_.part() * 2 - 1 : 0;
      case Wave::Sine:
        return std::sin(phase_ * 2 * kPi);
      case Wave::Triangle:
        return 4 * std::fabs(phase_ - 0.5f) - 1;
      case Wave::Saw:
        return 2 * phase_ - 1 - softStep(phase_, step);
      case Wave::Square:
        return (phase_ < 0.5f ? 1.0f : -1.0f) + softStep(phase_, step) - softStep(std::fmod(phase_ + 0.5f, 1.0f), step);
    }
    return 0;
  }

 private:
  // Rounds the jump of a wave, which would ring at false pitches otherwise.
  static float softStep(float phase, float step) {
    if (phase < step) {
      const float since = phase / step;
      return since + since - since * since - 1;
    }
    if (phase > 1 - step) {
      const float until = (phase - 1) / step;
      return until * until + until + until + 1;
    }
    return 0;
  }

  Wave wave_;
  Random chance_;
  float phase_ = 0;
};

float envelopeAt(const Tone& tone, float second) {
  float volume = tone.attack > 0 ? clamp01(second / tone.attack) : 1;
  if (tone.fade > 0 && second > tone.attack) volume *= std::exp(-(second - tone.attack) / tone.fade);
  if (!tone.swell.empty()) volume *= curveAt(tone.swell, second / tone.seconds);
  return volume * clamp01((tone.seconds - second) / kRelease);
}

// The filters of a tone, one after the other: first what resonates, then what is let through.
class Shaping {
 public:
  explicit Shaping(const Tone& tone) : tone_(tone), rings_(tone.rings.size()) {
    for (std::size_t ring = 0; ring < rings_.size(); ++ring) rings_[ring].tune(tone.rings[ring], tone.ringing);
  }

  void tune(float part) {
    if (!tone_.below.empty()) below_.tune(curveAt(tone_.below, part), kNeutral);
    if (!tone_.above.empty()) above_.tune(curveAt(tone_.above, part), kNeutral);
  }

  float shape(float sample) {
    if (!rings_.empty()) {
      float ringing = 0;
      for (Filter& ring : rings_) {
        ring.feed(sample);
        ringing += ring.middle;
      }
      sample = ringing / tone_.ringing;
    }
    if (!tone_.below.empty()) {
      below_.feed(sample);
      sample = below_.low;
    }
    if (!tone_.above.empty()) {
      above_.feed(sample);
      sample = above_.high;
    }
    if (tone_.grit > 0) sample = std::tanh(sample * (1 + tone_.grit * 10));
    return sample;
  }

 private:
  static constexpr float kNeutral = 0.7f;

  const Tone& tone_;
  std::vector<Filter> rings_;
  Filter below_, above_;
};

}  // namespace

void addTone(const Tone& tone, unsigned seed, std::vector<float>& samples) {
  const int start = towardZero(tone.at * kSampleRate);
  const int count = towardZero(tone.seconds * kSampleRate);
  if (start < 0 || count <= 0 || tone.pitch.empty()) return;

  std::vector<float> made(count);
  std::vector<Oscillator> voices;
  for (std::size_t voice = 0; voice < tone.chord.size(); ++voice)
    voices.emplace_back(tone.wave, seed + static_cast<unsigned>(voice) * kSeedStep);
  Shaping shaping(tone);
  float loudest = 0;
  for (int place = 0; place < count; ++place) {
    const float second = static_cast<float>(place) / kSampleRate;
    const float part = static_cast<float>(place) / static_cast<float>(count);
    if (place % kTuningStep == 0) shaping.tune(part);
    const float sway = tone.wobble == 0 ? 1 : 1 + tone.wobble * std::sin(second * tone.wobblePace * 2 * kPi);
    const float pitch = curveAt(tone.pitch, part) * sway;
    float sample = 0;
    for (std::size_t voice = 0; voice < voices.size(); ++voice) sample += voices[voice].next(pitch * tone.chord[voice]);
    made[place] = shaping.shape(sample) * envelopeAt(tone, second);
    loudest = std::max(loudest, std::fabs(made[place]));
  }
  if (loudest == 0) return;

  // A filter may leave little of a wave: the volume is that of what is left.
  if (samples.size() < static_cast<std::size_t>(start + count)) samples.resize(start + count);
  for (int place = 0; place < count; ++place) samples[start + place] += made[place] * tone.volume / loudest;
}

void addRoom(float amount, float metres, std::vector<float>& samples) {
  // Four walls at odd distances throw back to each other what they hear, and lose the bright parts of it.
  constexpr std::array kDistances = {1.0f, 1.31f, 1.57f, 1.91f};
  constexpr float kKept = 0.72f;
  constexpr float kDull = 0.45f;
  std::array<std::vector<float>, kDistances.size()> walls;
  std::array<std::size_t, kDistances.size()> places{};
  std::array<float, kDistances.size()> dull{};
  for (std::size_t wall = 0; wall < walls.size(); ++wall)
    walls[wall].resize(std::max(1, towardZero(2 * metres * kDistances[wall] / kSpeedOfSound * kSampleRate)));

  for (float& sample : samples) {
    float back = 0;
    std::array<float, kDistances.size()> heard{};
    for (std::size_t wall = 0; wall < walls.size(); ++wall) {
      dull[wall] += (walls[wall][places[wall]] - dull[wall]) * kDull;
      heard[wall] = dull[wall];
      back += heard[wall];
    }
    for (std::size_t wall = 0; wall < walls.size(); ++wall) {
      walls[wall][places[wall]] = sample + (heard[wall] - back / 2) * kKept;
      places[wall] = (places[wall] + 1) % walls[wall].size();
    }
    sample += back * amount / 2;
  }
}
