/*
 * Ties a slider to the music volume, scaled from the slider's own range to 0..1, and swaps the
 * knob's picture at zero.
 */
#include "game/characters/visuals/music_volume_settings.h"

#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/core/player/audio_settings.h"

REGISTER(MusicVolumeSettings)

void MusicVolumeSettings::onCreate() {
  myImageComponent = handle->find<Image>();
  if (AudioSettings::Instance) musicSlider->setValue(AudioSettings::Instance->MusicVolume01() * musicSlider->most());
  // Called by hand, since the handler is added only afterwards and the knob needs its first
  // picture.
  ValueChangeCheck(musicSlider->value());
  musicSlider->changed.add(this, &MusicVolumeSettings::ValueChangeCheck);
}

void MusicVolumeSettings::ValueChangeCheck(float value) {
  const float volume = value / musicSlider->most();
  myImageComponent->setSprite(volume > 0 ? onImage : offImage);
  if (AudioSettings::Instance) AudioSettings::Instance->SetMusicVolume01(volume);
}
