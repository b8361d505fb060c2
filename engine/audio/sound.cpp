/*
 * Makes the samples of a sound from a recording, a score or a mixture of tones, the first of these
 * that it has. onLoaded works out just the length, and for the first two the channels, since
 * samples needs a length above 0 before it makes anything. The costly part waits until samples is
 * first called, or is run by whoever takes the function from making, which carries copies of what
 * it uses and doesn't need the Sound any more.
 */
#include "engine/audio/sound.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>

#include "engine/audio/score.h"
#include "engine/content/content.h"
#include "engine/core/name_hash.h"

REGISTER(Sound)

namespace {

constexpr float kSeam = 0.5f;  // seconds in which a seamless sound passes from its end to its start
constexpr float kEnd = 0.01f;  // seconds in which any other sound dies away
constexpr float kFull = 32767;
constexpr float kUnbent = 0.6f;  // of the full level

// A recording as libsndfile reads it out of memory.
class Recording {
 public:
  explicit Recording(std::string bytes) : bytes_(std::move(bytes)) {
    SF_VIRTUAL_IO access{
        [](void* self) { return static_cast<sf_count_t>(static_cast<Recording*>(self)->bytes_.size()); },
        [](sf_count_t offset, int whence, void* self) { return static_cast<Recording*>(self)->seek(offset, whence); },
        [](void* to, sf_count_t count, void* self) { return static_cast<Recording*>(self)->read(to, count); },
        nullptr,
        [](void* self) { return static_cast<Recording*>(self)->place_; },
    };
    // Opening already reads through the functions above, so bytes_ must be filled by then.
    file_ = sf_open_virtual(&access, SFM_READ, &info, this);
  }
  ~Recording() {
    if (file_) sf_close(file_);
  }
  // libsndfile holds the address of this object for its callbacks, and a copy would close the same
  // file twice.
  Recording(const Recording&) = delete;
  Recording& operator=(const Recording&) = delete;

  bool isReadable() const { return file_; }
  std::vector<std::int16_t> samples() {
    if (!file_) return {};
    std::vector<std::int16_t> all(static_cast<std::size_t>(info.frames) * info.channels);
    const sf_count_t frames = sf_readf_short(file_, all.data(), info.frames);
    // Fewer frames may come than the header promises. The reading place stays at the end, so a
    // second call gets none.
    all.resize(static_cast<std::size_t>(frames) * info.channels);
    return all;
  }

  SF_INFO info{};

 private:
  sf_count_t seek(sf_count_t offset, int whence) {
    const sf_count_t size = std::ssize(bytes_);
    place_ = std::clamp<sf_count_t>(offset + (whence == SEEK_CUR ? place_ : whence == SEEK_END ? size : 0), 0, size);
    return place_;
  }
  sf_count_t read(void* to, sf_count_t count) {
    count = std::min<sf_count_t>(count, std::ssize(bytes_) - place_);
    std::memcpy(to, bytes_.data() + place_, count);
    place_ += count;
    return count;
  }

  std::string bytes_;
  sf_count_t place_ = 0;
  SNDFILE* file_ = nullptr;
};

// Takes out what is too slow to be heard: it would only eat up the room for the rest.
void removeDrift(std::vector<float>& mix) {
  constexpr float kPace = 2 * kPi * 20 / kSampleRate;
  float drift = 0;
  for (float& sample : mix) {
    // drift follows the mix as a low pass at about 20 hertz; taking it away leaves what is faster.
    drift += (sample - drift) * kPace;
    sample -= drift;
  }
}

// The end fades over into the start, both at a power that stays the same.
void closeSeam(std::vector<float>& mix) {
  const auto seam = static_cast<std::size_t>(kSeam * kSampleRate);
  // onLoaded shortens the length under the same condition; the two must agree.
  if (mix.size() <= 2 * seam) return;
  const std::size_t length = mix.size() - seam;
  for (std::size_t place = 0; place < seam; ++place) {
    const float part = static_cast<float>(place) / static_cast<float>(seam);
    // The first sample becomes mix[length], the one that followed the new last sample, so the
    // sound goes round without a click. Halfway both parts are multiplied by about 0.71, whose
    // square is a half.
    mix[place] = mix[place] * std::sqrt(part) + mix[length + place] * std::sqrt(1 - part);
  }
  mix.resize(length);
}

void closeRound(std::vector<float>& mix, float seconds) {
  const auto length = static_cast<std::size_t>(seconds * kSampleRate);
  for (std::size_t place = length; place < mix.size(); ++place) mix[place % length] += mix[place];
  mix.resize(length);
}

// A room sounds on for longer than its sound, and must not be cut off.
void dieAway(std::vector<float>& mix, float tail) {
  // With a tail of 2 seconds the last second dies away; without a tail it is the last 0.01. The
  // final sample is exactly 0.
  const std::size_t length = std::min(mix.size(), static_cast<std::size_t>(std::max(tail / 2, kEnd) * kSampleRate));
  for (std::size_t left = 0; left < length; ++left)
    mix[mix.size() - 1 - left] *= static_cast<float>(left) / static_cast<float>(length);
}

// With its loudest moment at that volume.
std::vector<std::int16_t> samplesOf(const std::vector<float>& mix, float volume) {
  float loudest = 0;
  for (const float sample : mix) loudest = std::max(loudest, std::fabs(sample));
  // The clamp keeps the loudest sample within 16 bits. A silent mix would divide by zero.
  const float factor = loudest > 0 ? clamp01(volume) * kFull / loudest : 0;
  std::vector<std::int16_t> result(mix.size());
  std::transform(mix.begin(), mix.end(), result.begin(),
                 [&](float sample) { return static_cast<std::int16_t>(halfToEven(sample * factor)); });
  return result;
}

// Music is as loud as its average, so that all pieces match. Its few peaks are bent to fit.
std::vector<std::int16_t> samplesOfMusic(const std::vector<float>& mix, float volume) {
  double power = 0;
  for (const float sample : mix) power += sample * sample;
  const float factor = power > 0 ? volume / static_cast<float>(std::sqrt(power / static_cast<double>(mix.size()))) : 0;
  std::vector<std::int16_t> result(mix.size());
  std::transform(mix.begin(), mix.end(), result.begin(), [&](float sample) {
    const float level = std::fabs(sample * factor), room = 1 - kUnbent;
    // Up to 0.6 nothing changes; a level of 1 becomes 0.6 + 0.4 * tanh(1), about 0.9. No level
    // gets past 1, so nothing overflows 16 bits.
    const float bent = level <= kUnbent ? level : kUnbent + room * std::tanh((level - kUnbent) / room);
    return static_cast<std::int16_t>(halfToEven(std::copysign(bent, sample) * kFull));
  });
  return result;
}

// What a sound without a recording is made of.
struct Mixture {
  std::vector<Tone> tones;
  unsigned seed;
  float volume, room, roomSize, tail;
  bool seamless;
  float round;

  std::vector<std::int16_t> mix() const {
    std::vector<float> mix;
    unsigned noise = seed;
    // Each tone gets a number of its own, so that two equal tones don't share their noise.
    for (const Tone& tone : tones) addTone(tone, ++noise, mix);
    // The tail is added before the room, so that the room can sound on in it.
    mix.resize(mix.size() + towardZero(tail * kSampleRate));
    if (room > 0) addRoom(room, roomSize, mix);
    removeDrift(mix);
    if (seamless) closeSeam(mix);
    if (round > 0) closeRound(mix, round);
    if (!seamless && round == 0) dieAway(mix, tail);
    return samplesOf(mix, volume);
  }
};

}  // namespace

void Sound::onLoaded() {
  samples_.clear();
  if (!file.empty()) return measureRecording();
  if (!score.empty()) return measureScore();
  length_ = 0;
  // Must come to what mix makes: tones that end at 3 seconds with a tail of 1 last 4, or 3.5 when
  // seamless.
  for (const Tone& tone : tones) length_ = std::max(length_, tone.at + tone.seconds);
  length_ += tail;
  if (seamless && length_ > 2 * kSeam) length_ -= kSeam;
  if (round > 0) length_ = round;
}

void Sound::measureRecording() {
  auto bytes = loadText(file);
  const Recording recording(bytes ? std::move(*bytes) : "");
  if (!recording.isReadable()) return ContentReader(path()).fault({}, file + " is no recording that can be read");
  channels_ = recording.info.channels;
  sampleRate_ = recording.info.samplerate;
  length_ = static_cast<float>(recording.info.frames) / static_cast<float>(sampleRate_);
}

void Sound::measureScore() {
  channels_ = 2;
  try {
    length_ = Score::read(loadText(score).value_or("")).seconds();
    // Goes to the catch below, so that an empty piece is reported like a mistake in it.
    if (length_ == 0) throw Score::Mistake("there is nothing to play");
  } catch (const Score::Mistake& mistake) {
    ContentReader(path()).fault({}, score + ": " + mistake.what());
  }
}

const std::vector<std::int16_t>& Sound::samples() const {
  // Empty samples count as not yet made, so where a score yields none, each call tries again.
  if (samples_.empty() && length_ > 0) samples_ = making()();
  return samples_;
}

std::function<std::vector<std::int16_t>()> Sound::making() const {
  if (!file.empty()) return [bytes = loadText(file).value_or("")] { return Recording(bytes).samples(); };
  if (!score.empty() && length_ > 0)
    return [piece = Score::read(loadText(score).value_or("")), average = volume] {
      return samplesOfMusic(piece.play(), average);
    };
  // The seed comes from the name, so a sound keeps its noise from one making to the next.
  Mixture mixture{tones, static_cast<unsigned>(NameHash(name()).value), volume, room, roomSize, tail, seamless, round};
  return [mixture = std::move(mixture)] { return mixture.mix(); };
}
