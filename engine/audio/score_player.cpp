// Scores as FluidSynth plays them.

#include <fluidsynth.h>

#include <algorithm>
#include <memory>

#include "engine/audio/score.h"
#include "engine/audio/tone.h"
#include "engine/maths/random.h"
#include "engine/maths/rounding.h"

namespace {

constexpr const char* kSoundFont = "/usr/share/sounds/sf2/TimGM6mb.sf2";
constexpr int kDrumChannel = 9;
constexpr int kVolume = 7, kSide = 10, kRoom = 91;  // the numbers of these controls
constexpr float kTailSeconds = 5;
// Nobody plays like a clock.
constexpr float kLatest = 0.016f;
constexpr int kForceSpread = 7;

struct Touch {
  std::size_t frame;
  int channel, key;
  int force;  // 0 lets go
};

std::size_t frameAt(float seconds) {
  return static_cast<std::size_t>(seconds * kSampleRate);
}

// The voice has to be an element of score.voices, not a copy, as its place comes from its address.
// All drum voices share one channel and thus its controls.
int channelOf(const Score& score, const Score::Voice& voice) {
  return voice.instrument == Score::kDrums ? kDrumChannel : static_cast<int>(&voice - score.voices.data());
}

std::vector<Touch> touchesOf(const Score& score) {
  Random chance;
  std::vector<Touch> touches;
  for (const Score::Voice& voice : score.voices) {
    for (auto note = voice.notes.begin(); note != voice.notes.end(); ++note) {
      // A string that is struck again stops ringing just before.
      const auto again = std::ranges::find(note + 1, voice.notes.end(), note->key, &Score::Note::key);
      // Two beats of ringing at 80 beats a minute add 2 * 60 / 80 = 1.5 seconds.
      float end = note->at + note->seconds + voice.rings * 60 / score.tempo;
      if (again != voice.notes.end()) end = std::min(end, again->at);
      // Even a soft note, at 52 − 7 = 45, stays above 0, which would let go of the key.
      const int channel = channelOf(score, voice), force = note->force + chance.whole(-kForceSpread, kForceSpread);
      touches.push_back({frameAt(note->at + chance.between(0, kLatest)), channel, note->key, force});
      touches.push_back({frameAt(end), channel, note->key, 0});
    }
  }
  // Stable, because a release and the next strike of the same key may fall on one frame. The
  // release came into the list first and must stay first, or it would silence the new note.
  std::ranges::stable_sort(touches, {}, &Touch::frame);
  return touches;
}

// The middle between left and right is 0.5 * 127 = 63.5, which rounds to the even 64.
int control(float part) {
  return std::clamp(halfToEven(part * 127), 0, 127);
}

}  // namespace

std::vector<float> Score::play() const {
  const std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings(new_fluid_settings(),
                                                                                &delete_fluid_settings);
  fluid_settings_setnum(settings.get(), "synth.sample-rate", kSampleRate);
  fluid_settings_setnum(settings.get(), "synth.reverb.room-size", room);
  fluid_settings_setnum(settings.get(), "synth.reverb.damp", 0.4);
  fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
  fluid_settings_setint(settings.get(), "synth.lock-memory", 0);
  // Built from the settings as they are now, so those are made above. Declared after them, it is
  // also destroyed before them, as FluidSynth demands.
  const std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth(new_fluid_synth(settings.get()),
                                                                       &delete_fluid_synth);
  if (!synth || fluid_synth_sfload(synth.get(), kSoundFont, 1) == FLUID_FAILED) return {};

  for (const Voice& voice : voices) {
    const int channel = channelOf(*this, voice);
    if (channel != kDrumChannel) fluid_synth_program_change(synth.get(), channel, voice.instrument);
    fluid_synth_cc(synth.get(), channel, kVolume, control(voice.volume));
    fluid_synth_cc(synth.get(), channel, kSide, control((voice.side + 1) / 2));
    fluid_synth_cc(synth.get(), channel, kRoom, control(room));
  }

  const std::size_t round = frameAt(seconds()), whole = round + frameAt(kTailSeconds);
  std::vector<float> samples(2 * whole);
  std::size_t played = 0;
  const auto playUntil = [&](std::size_t frame) {
    float* from = samples.data() + 2 * played;
    // Left and right go into the same buffer, from offsets 0 and 1 in steps of 2.
    if (frame > played) fluid_synth_write_float(synth.get(), static_cast<int>(frame - played), from, 0, 2, from, 1, 2);
    played = std::max(played, frame);
  };
  for (const Touch& touch : touchesOf(*this)) {
    // A note may ring past the tail; whole keeps the writing within the buffer.
    playUntil(std::min(touch.frame, whole));
    fluid_synth_noteon(synth.get(), touch.channel, touch.key, touch.force);
  }
  playUntil(whole);

  // In a piece of 10 seconds, what sounds at 10.5 is added at 0.5. A piece shorter than the tail
  // is gone round more than once.
  for (std::size_t place = 2 * round; round > 0 && place < samples.size(); ++place)
    samples[place % (2 * round)] += samples[place];
  samples.resize(2 * round);
  return samples;
}
