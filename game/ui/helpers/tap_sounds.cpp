/*
 * Answers taps on controls with a sound and, when they are refused, a shake. The first TapSounds
 * to be created becomes the Instance, outlives scene changes and hears every tap through
 * Control::anyTapped. The static calls go through that Instance and do nothing before it exists. A
 * widget with SoundOnClick is left out of the common click and plays its own clip instead.
 */
#include "game/ui/helpers/tap_sounds.h"

#include <cmath>

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"

REGISTER(TapSounds)
REGISTER(SoundOnClick)

namespace {

constexpr float kPitchSpread = 0.04f;
constexpr double kSecondsBetweenRefusals = 0.2;  // a grey button and its notice say no together
constexpr float kShakeSeconds = 0.25f;
constexpr float kShakeWidth = 9;
constexpr float kShakeRounds = 3;

PerRun<double> nextRefusal;
PerRun<Random> chance;  // the sounds' own: no draw of the game depends on a tap

}  // namespace

void TapSounds::onCreate() {
  // A later copy removes its own object before it subscribes, so a tap is never answered twice.
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object().root());
  Control::anyTapped.add(this, &TapSounds::answer);
}

void TapSounds::play(Sound* sound) {
  if (!Instance || !sound) return;
  SoundSource& source = *Instance->object().find<SoundSource>();
  source.pitch = 1 + chance.between(-kPitchSpread, kPitchSpread);
  source.playOnce(sound);
}

void TapSounds::accept() {
  if (Instance) play(Instance->click);
}

void TapSounds::refuse() {
  // A refusal that comes too early is dropped without lengthening the pause. Real time is used, so
  // the game's own clock has no say in it.
  if (!Instance || time().realNow() < nextRefusal) return;
  nextRefusal = time().realNow() + kSecondsBetweenRefusals;
  play(Instance->refusal);
}

void TapSounds::answer(Control& control, bool accepted) {
  if (!accepted) {
    refuse();
    // One shake at a time for the whole game; a refusal during it is only heard.
    if (!shaking_) shaking_ = start(shake(&control.object()));
  } else if (!control.object().find<SoundOnClick>()) {
    play(click);
  }
}

Routine TapSounds::shake(Ref<Object> widget) {
  float aside = 0;
  for (float part = 0; widget && part < 1; co_await nextFrame()) {
    part = std::min(1.0f, part + time().realDelta() / kShakeSeconds);
    // Three swings that shrink to nothing: at part 1 the factor (1 - part) is 0, so the widget
    // ends with no shift left.
    const float next = std::sin(part * kShakeRounds * 2 * kPi) * (1 - part) * kShakeWidth;
    Rectangle& place = needRectangle(*widget);
    // Only the difference to the last shift is added, so a move made by others meanwhile is kept:
    // from 4 to 1 it moves by -3.
    place.setOffset(place.offset() + Vector2{next - std::exchange(aside, next), 0});
  }
}

void SoundOnClick::onCreate() {
  if (!clip && !pathClip.empty()) clip = loadAsset<Sound>(pathClip);
  if (auto* button = object().find<Button>()) button->tapped.add(this, &SoundOnClick::Click);
  if (auto* toggle = object().find<Toggle>()) {
    toggle->changed.add(this, [this](bool isOn) {
      // Switching off makes no sound at all, as answer() passes over widgets that carry this
      // component.
      if (isOn) Click();
    });
  }
}

void SoundOnClick::Click() {
  if (audioSource) return audioSource->playOnce(clip);
  TapSounds::play(clip);
}
