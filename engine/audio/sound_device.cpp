/*
 * Plays the loudest of the game's sounds through OpenAL. Each call of play() gets the current
 * list, picks what can be heard, frees the sources of what dropped out and gives sources to
 * newcomers. Samples are made on another thread and put into one buffer per Sound, which its later
 * plays share. The opened Loudspeakers belongs to whoever setSoundOutput gives it to; a plain
 * pointer to it stays here for pausing and for releasing unused buffers.
 */
#include "engine/audio/sound_device.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <future>
#include <unordered_map>

#include "engine/audio/playing_sounds.h"
#include "engine/content/loading.h"
#include "engine/core/log.h"

namespace {

constexpr int kVoices = 48;            // heard at the same time; the softest of more are left out
constexpr float kInaudible = 0.0005f;  // gain
constexpr double kLateStart = 0.05;    // seconds that a sound may be late and still be heard from its start
// A short sound is made within the frame, a long one beside the next ones.
constexpr auto kLongestWait = std::chrono::milliseconds(2);

// OpenAL's own sources, handed to the loudest sounds.
class Loudspeakers : public SoundOutput {
 public:
  // The context must already be current, since sources are made in it at once.
  Loudspeakers(ALCdevice* device, ALCcontext* context) : device_(device), context_(context) {
    // Distance is a matter of the game; here only directions count.
    alDistanceModel(AL_NONE);
    for (Voice& voice : voices_) alGenSources(1, &voice.source);
  }

  // Sources go before buffers, because OpenAL refuses to delete a buffer that a source still
  // holds. The context goes before its device for a like reason. Samples still being made are
  // waited for when the futures are destroyed.
  ~Loudspeakers() override {
    for (Voice& voice : voices_) alDeleteSources(1, &voice.source);
    for (auto& [sound, buffer] : buffers_) alDeleteBuffers(1, &buffer.id);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
  }

  // Pausing is an extension of OpenAL: where the device lacks it, the pointer is null and nothing
  // happens.
  void pause(bool paused) {
    using Change = void (*)(ALCdevice*);
    const auto change =
        reinterpret_cast<Change>(alcGetProcAddress(device_, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    if (change) change(device_);
  }

  void play(const PlayingSounds& sounds) override {
    audible_.clear();
    for (const auto& sound : sounds) {
      if (sound->gain > kInaudible && !sound->paused) audible_.push_back(sound);
    }
    if (audible_.size() > voices_.size()) {
      // Puts the 48 loudest in front without sorting them: of 60 audible sounds, the 12 softest
      // are cut off.
      std::nth_element(audible_.begin(), audible_.begin() + kVoices, audible_.end(),
                       [](const auto& a, const auto& b) { return a->gain > b->gain; });
      audible_.resize(kVoices);
    }

    // Sources are freed before new sounds ask for one. Since at most kVoices sounds are audible,
    // voiceOf() then finds a free source for each newcomer. A paused sound loses its source here
    // too and later starts again from its `played` time.
    for (Voice& voice : voices_) {
      if (voice.playing && std::find(audible_.begin(), audible_.end(), voice.playing) == audible_.end()) silence(voice);
    }
    for (const auto& sound : audible_) {
      if (Voice* voice = voiceOf(sound)) adjust(*voice, *sound);
    }
    forgetBuffers([](const Sound*, const Buffer& buffer) { return !buffer.sound; });  // they ended with their run
  }

  // Sounds that nobody hears are made again when they are next played.
  void releaseSilent() {
    forgetBuffers([this](const Sound* sound, const Buffer& buffer) {
      // A buffer in use can't be deleted, and one still being made would hold up the caller until
      // it is done.
      const auto plays = [&](const Voice& voice) { return voice.playing && voice.playing->sound == sound; };
      return !buffer.making.valid() && std::none_of(voices_.begin(), voices_.end(), plays);
    });
  }

 private:
  // Free while `playing` is empty.
  struct Voice {
    ALuint source = 0;
    std::shared_ptr<PlayingSound> playing;
  };
  // The id is 0 until the first samples arrive; `making` is valid only from the start of the work
  // until its result is taken.
  struct Buffer {
    ALuint id = 0;
    Ref<Sound> sound;
    std::future<std::vector<std::int16_t>> making;
  };

  // A source must stop before its buffer can be taken away, and must let go of it before the
  // buffer can be deleted.
  static void silence(Voice& voice) {
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    voice.playing.reset();
  }

  // None while the sound is still being made: it then comes in a moment later, where it would be by then.
  Voice* voiceOf(const std::shared_ptr<PlayingSound>& sound) {
    const auto known =
        std::find_if(voices_.begin(), voices_.end(), [&](const Voice& voice) { return voice.playing == sound; });
    if (known != voices_.end()) return &*known;
    const ALuint buffer = bufferOf(*sound->sound);
    if (!buffer) return nullptr;

    Voice& voice = *std::find_if(voices_.begin(), voices_.end(), [](const Voice& voice) { return !voice.playing; });
    voice.playing = sound;
    alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
    adjust(voice, *sound);
    // A sound that took 0.3 seconds to make starts 0.3 seconds in; one that is 0.02 seconds late
    // keeps its beginning.
    if (sound->played > kLateStart) alSourcef(voice.source, AL_SEC_OFFSET, static_cast<float>(sound->played));
    alSourcePlay(voice.source);
    return &voice;
  }

  static void adjust(Voice& voice, const PlayingSound& sound) {
    alSourcef(voice.source, AL_GAIN, sound.gain);
    // OpenAL takes no pitch of zero or less.
    alSourcef(voice.source, AL_PITCH, std::max(sound.pitch, 0.01f));
    alSourcei(voice.source, AL_LOOPING, sound.loops);
    // Here forward is backward.
    alSource3f(voice.source, AL_POSITION, sound.direction.x, sound.direction.y, -sound.direction.z);
  }

  // Gives 0 while the samples are being made. The first call starts the work and waits up to
  // kLongestWait; later calls only look whether it is done.
  ALuint bufferOf(Sound& sound) {
    Buffer& buffer = buffers_[&sound];
    auto patience = std::chrono::milliseconds::zero();
    // True for a new entry, and for an old one whose sound is gone while another now has the same
    // address.
    if (!buffer.sound) {
      buffer.sound = &sound;
      // Without the async policy the work might be put off until get(), and wait_for would never
      // report it ready.
      buffer.making = std::async(std::launch::async, sound.making());
      patience = kLongestWait;
    }
    if (!buffer.making.valid()) return buffer.id;
    if (buffer.making.wait_for(patience) != std::future_status::ready) return 0;

    const auto samples = buffer.making.get();
    if (!buffer.id) alGenBuffers(1, &buffer.id);
    // OpenAL copies the samples, so the vector may go afterwards. The size is in bytes: 44100 mono
    // samples are 88200.
    alBufferData(buffer.id, sound.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof samples[0]), sound.sampleRate());
    return buffer.id;
  }

  template <class Condition>
  void forgetBuffers(Condition isUnused) {
    std::erase_if(buffers_, [&](const auto& entry) {
      if (!isUnused(entry.first, entry.second)) return false;
      alDeleteBuffers(1, &entry.second.id);
      return true;
    });
  }

  ALCdevice* device_;
  ALCcontext* context_;
  std::array<Voice, kVoices> voices_;
  std::unordered_map<const Sound*, Buffer> buffers_;
  PlayingSounds audible_;
};

// The libraries below OpenAL tell the console at length that a computer has no sound card. That is no error here.
class QuietConsole {
 public:
  // Keeps a second descriptor of the real console, to put back later. Until then the whole process
  // writes its errors to nowhere, other threads included.
  QuietConsole() : console_(dup(STDERR_FILENO)) {
    const int nowhere = open("/dev/null", O_WRONLY);
    if (nowhere < 0) return;
    dup2(nowhere, STDERR_FILENO);
    close(nowhere);
  }
  ~QuietConsole() {
    if (console_ < 0) return;
    dup2(console_, STDERR_FILENO);
    close(console_);
  }
  QuietConsole(const QuietConsole&) = delete;
  QuietConsole& operator=(const QuietConsole&) = delete;

 private:
  int console_;
};

ALCdevice* openDevice() {
  const QuietConsole quiet;
  return alcOpenDevice(nullptr);
}

// Not an owner; null whenever no device is open.
Loudspeakers* loudspeakers = nullptr;

const Release silentSounds([] {
  if (loudspeakers) loudspeakers->releaseSilent();
});

}  // namespace

bool openSoundDevice() {
  ALCdevice* device = openDevice();
  ALCcontext* context = device ? alcCreateContext(device, nullptr) : nullptr;
  if (!context || !alcMakeContextCurrent(context)) {
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
    logInfo("there is no sound device; the game stays silent");
    return false;
  }
  auto opened = std::make_unique<Loudspeakers>(device, context);
  // Taken before the move, which leaves `opened` empty.
  loudspeakers = opened.get();
  setSoundOutput(std::move(opened));
  return true;
}

void closeSoundDevice() {
  // Cleared first, so that nothing reaches the object through it once the output is given up.
  loudspeakers = nullptr;
  setSoundOutput(nullptr);
}

void pauseSoundDevice(bool paused) {
  if (loudspeakers) loudspeakers->pause(paused);
}
