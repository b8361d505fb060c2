/*
 * Keeps the list of sounds under way and brings it forward once a frame. Sources and playSoundAt
 * only add entries or set flags on them; playOn then moves each entry on, works out its gain,
 * pitch and direction, drops the ended ones that have gone silent and hands the list to the
 * output. The list and a source share an entry, so a source may let go of a loop that is still
 * fading.
 */
#include "engine/audio/playing_sounds.h"

#include "engine/core/run.h"
#include "engine/scenery/camera.h"

REGISTER(SoundSource)
REGISTER(SoundListener)

namespace {

constexpr float kNearest = 1;  // metres within which a sound without a source is at its loudest
constexpr float kFadeIn = 0.05f, kFadeOut = 0.5f;
constexpr float kBedFade = 0.3f;
constexpr float kLongestFrame = 0.05f;  // for that fade, which the long frame of a new place must not skip
constexpr float kMostDecibels = 1;      // by which a sound that varies is louder or softer
// Sounds that nobody can tell apart: more of the same at once would only be louder.
constexpr int kMostAlike = 8;

PerRun<PlayingSounds> sounds;
PerRun<Ref<MixerGroup>> usualGroup;
PerRun<Random> chance;  // the sounds' own: with or without them, the game draws the same
std::unique_ptr<SoundOutput> output;

const Object* listener() {
  const auto& ears = Shown<SoundListener>::all();
  if (!ears.empty()) return &ears.front()->object();
  const Camera* camera = mainCamera();
  return camera ? &camera->object() : nullptr;
}

// Falls in a straight line: between 1 and 11 metres, a sound 6 metres away has 0.5. Where farthest
// is no more than nearest, the two tests decide before it could come to a division by zero.
float gainAtDistance(float distance, float nearest, float farthest) {
  if (distance <= nearest) return 1;
  return distance >= farthest ? 0 : 1 - (distance - nearest) / (farthest - nearest);
}

float gainOf(const Ref<MixerGroup>& group) {
  const MixerGroup* heardIn = group ? group.get() : usualGroup.get();
  return heardIn ? heardIn->gain() : 1;
}

// A loop that doesn't go round gets the beginning and the end that it lacks.
float edgeOf(const PlayingSound& playing) {
  if (playing.loops || (!playing.sound->seamless && playing.sound->round == 0)) return 1;
  const auto played = static_cast<float>(playing.played);
  // Whichever edge is nearer decides: 0.25 seconds before the end, the factor is 0.25 / 0.5 = 0.5.
  return clamp01(std::min(played / kFadeIn, (playing.sound->length() - played) / kFadeOut));
}

float fadeOfFrame() {
  return std::min(time().realDelta(), kLongestFrame) / kBedFade;
}

void hear(PlayingSound& playing, const Object* ears) {
  const SoundSource* source = playing.source;
  const Vector3 ear = ears ? ears->position() : Vector3();
  playing.pitch = playing.variation * (source ? source->pitch : 1);
  playing.loops = source && source->loops && !playing.once;
  if (source) {
    playing.gain = playing.loudness * source->gainAt(ear);
  } else {
    playing.gain = playing.loudness * gainAtDistance(distance(ear, playing.place), kNearest, playing.farthest) *
                   gainOf(playing.group);
  }
  playing.presence = std::min(1.0f, playing.presence + fadeOfFrame());
  playing.gain *= playing.loops ? playing.presence : playing.strength * edgeOf(playing);
  if (!ears) return;
  const Vector3 place = source ? source->object().position() : playing.place;
  const Vector3 direction = ears->rotation().inverse() * (place - ear);
  // Beyond a metre the length is 1; nearer it shrinks with the distance, so that a sound passing
  // through the listener doesn't leap from one side to the other.
  playing.direction = direction / std::max(direction.length(), 1.0f) * (source ? source->spatial : 1);
}

// A loop that has ended is still heard until its fade is over.
void fadeAway(PlayingSound& playing) {
  const bool lingers = playing.loops && playing.sound && !playing.paused;
  const float left = lingers ? std::max(0.0f, playing.presence - fadeOfFrame()) : 0;
  // The gain is still that of the last frame, so it shrinks by the ratio: as presence goes from 1
  // to 0.9 to 0.8, the factors 0.9 and 0.8 / 0.9 make 0.8 together.
  playing.gain *= left > 0 ? left / playing.presence : 0;
  playing.presence = left;
}

float variationOf(const Sound& sound) {
  return sound.vary > 0 ? chance.between(1 - sound.vary, 1 + sound.vary) : 1;
}

void moveOn(PlayingSound& playing) {
  // A source that is gone reads as null; hasSource tells that from a sound which never had one.
  if (!playing.sound || (playing.hasSource && !playing.source)) playing.ended = true;
  if (playing.ended || playing.paused || playing.begun == time().frame()) return;
  playing.played += time().realDelta() * std::fabs(playing.pitch);
  if (playing.played < playing.sound->length()) return;
  if (playing.loops && playing.sound->length() > 0) {
    // Keeps what ran over: 2.1 seconds of a 2-second loop go on at 0.1.
    playing.played = std::fmod(playing.played, playing.sound->length());
    playing.variation = variationOf(*playing.sound);  // no stroke comes like a clock's
  } else {
    playing.ended = true;
  }
}

void playOn() {
  if (!sounds.empty()) {
    const Object* ears = listener();
    for (const auto& playing : sounds) {
      moveOn(*playing);
      playing->ended ? fadeAway(*playing) : hear(*playing, ears);
    }
    // Silence alone removes nothing: a muted or distant sound moves on and can be heard again.
    std::erase_if(sounds, [](const auto& playing) { return playing->ended && playing->gain == 0; });
  }
  if (output) output->play(sounds);
}

const FrameSystem playing(Turn::Draw, &playOn);

std::shared_ptr<PlayingSound> begin(Sound* sound, bool once) {
  auto playing = std::make_shared<PlayingSound>();
  playing->sound = sound;
  playing->once = once;
  playing->begun = time().frame();
  playing->variation = variationOf(*sound);
  if (sound->vary > 0) playing->strength = Mixer::gainOf(chance.between(-kMostDecibels, kMostDecibels));
  const auto alike = std::count_if(sounds.begin(), sounds.end(),
                                   [&](const auto& other) { return other->once && other->sound.get() == sound; });
  // A source's own sound always counts, since the game may wait for its end.
  if (!once || alike < kMostAlike) sounds.push_back(playing);
  // A one-off beyond the limit is returned too, so that callers can fill it in without a check; it
  // just never gets into the list.
  return playing;
}

}  // namespace

PlayingSounds& playingSounds() {
  return sounds;
}

void setUsualGroup(MixerGroup* group) {
  usualGroup = group;
}

void setSoundOutput(std::unique_ptr<SoundOutput> wanted) {
  output = std::move(wanted);
}

void playSoundAt(Sound* sound, Vector3 place, float volume, MixerGroup* group, float farthest) {
  if (!sound) return;
  const auto playing = begin(sound, true);
  playing->loudness = volume;
  playing->place = place;
  playing->group = group;
  playing->farthest = farthest;
}

void SoundSource::onEnable() {
  if (playsAtOnce) play();
  // Only after play, which makes a new entry with full presence. A loop that starts with its
  // object thus fades in, while one started by play alone has its full strength at once.
  if (playing_) playing_->presence = 0;
}

void SoundSource::onDisable() {
  stop();
  // stop reaches only the source's own sound; the ones from playOnce are found through the list.
  for (const auto& other : sounds) {
    if (other->source == this) other->ended = true;
  }
}

void SoundSource::play() {
  stop();
  if (!sound || !isRunning()) return;
  playing_ = begin(sound, false);
  playing_->source = this;
  playing_->hasSource = true;
}

void SoundSource::playSound(Sound* other) {
  sound = other;
  play();
}

// Doesn't touch playing_, so these sounds may overlap, and pause, stop and seconds pass them by.
// isPlaying does count them.
void SoundSource::playOnce(Sound* other, float loudness) {
  if (!other || !isRunning()) return;
  const auto playing = begin(other, true);
  playing->source = this;
  playing->hasSource = true;
  playing->loudness = loudness;
}

void SoundSource::pause() {
  if (playing_) playing_->paused = true;
}

void SoundSource::resume() {
  if (playing_) playing_->paused = false;
}

void SoundSource::stop() {
  if (playing_) playing_->ended = true;
  playing_.reset();
}

bool SoundSource::isPlaying() const {
  return std::ranges::any_of(
      sounds, [this](const auto& playing) { return playing->source == this && !playing->ended && !playing->paused; });
}

float SoundSource::seconds() const {
  // playing_ is kept when the sound runs out, so this stays at the last position until the next
  // play or stop.
  return playing_ ? static_cast<float>(playing_->played) : 0;
}

float SoundSource::gainAt(Vector3 ear) const {
  if (muted) return 0;
  const float near = gainAtDistance(distance(ear, object().position()), nearest, farthest);
  return volume * mix(1, near, spatial) * gainOf(group);
}
