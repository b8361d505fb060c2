#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Control;
class Sound;
class SoundSource;

// Lets every button and toggle of the game click, whether a finger or a key presses it, and every grey one shake its
// head. It stays for the whole run.
class TapSounds : public Component {
 public:
  static inline PerRun<Ref<TapSounds>> Instance;

  // For whoever answers a touch of something that is no button.
  static void accept();
  static void refuse();

  void onCreate() override;

  Ref<Sound> click;
  Ref<Sound> refusal;

  FIELDS(click, refusal)

 private:
  friend class SoundOnClick;

  static void play(Sound* sound);
  void answer(Control& control, bool accepted);
  Routine shake(Ref<Object> widget);

  RoutineHandle shaking_;
};

// Gives a button or a toggle a sound of its own in place of the click; without one it is silent.
class SoundOnClick : public Component {
 public:
  void Click();

  void onCreate() override;

  Ref<Sound> clip;
  std::string pathClip;  // where there is no clip
  Ref<SoundSource> audioSource;

  FIELDS(clip, pathClip, audioSource)
  OPERATIONS(Click)
};
