#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/vector2.h"
#include "game/core/scene_name.h"
#include "quest_runtime/messages.h"

class Scene;
class Sound;
class SoundSource;

// One piece of music while it plays: it swells, and when its time is over it fades and goes.
class BackgroundMusic : public Component {
 public:
  void FadeUpAndPlay(Sound* clip, float volume);
  void FadeOutAndDestroy();
  void fadeOut(bool isOver);  // and then it goes, or waits in silence
  float CurrentVolume() const;

 private:
  Ref<SoundSource> _audioSource;
  RoutineHandle fading_;
};

struct SoundOnLocation {
  std::string clipName;
  float volume = 1;
  std::vector<SceneName> scenes;

  FIELDS(clipName, volume, scenes)
};

// Gives each place its music. The story's chapter, the night and danger, from a pack or from one boss, have pieces of
// their own, which take its place for a while.
class BackgroundMusicManager : public Component {
 public:
  static inline PerRun<Ref<BackgroundMusicManager>> Instance;
  static constexpr float SECONDS_FADE_UP = 7;
  static constexpr float SECONDS_FADE_OUT = 5;

  BackgroundMusic* currentMusic() const { return _currentMusic; }
  void SetCurrentMusic(BackgroundMusic* music);  // the one before fades out
  void ApplyNewBackgroundMusic(SceneName sceneName);
  // Of two entries for a scene the later one counts. None where the piece does not exist.
  Sound* GetClipBackground(SceneName sceneName, float& volume, bool isNight) const;

  void onCreate() override;
  void onFrame() override;

  std::string parentBackgroundClips = "Audio/Background/";
  std::string defaultNameSoundOnLocation = "bg_nature";
  std::vector<SoundOnLocation> soundOnLocations;
  Ref<Sound> nightClip, dangerClip;

  FIELDS(parentBackgroundClips, defaultNameSoundOnLocation, soundOnLocations, nightClip, dangerClip)

 private:
  void onSceneLoaded(Scene& scene);
  Sound* pieceOfMood();
  void play(Sound* clip, float volume);

  Ref<BackgroundMusic> _currentMusic;
  SceneName scene_ = SceneName::_Unknow;
  Ref<Sound> ofChapter_;
  Ref<Sound> mood_;  // what plays instead of the place's own piece
  bool isSilent_ = false;
  double dangerUntil_ = 0;
};

// While it is shown, its piece is heard and no other; without a piece there is silence.
class MusicOfMoment : public Component {
 public:
  static inline PerRun<Ref<MusicOfMoment>> Current;

  void onEnable() override { Current = this; }
  void onDisable() override;

  Ref<Sound> piece;

  FIELDS(piece)
};

// What is heard from the first screen on, through the first loading, until a place has music of its own.
class TitleMusic : public BackgroundMusic {
 public:
  void onStart() override;

  Ref<Sound> piece;
  Ref<SoundSource> bed;

  FIELDS(piece, bed)

 private:
  Routine lastUntilFirstPlace();
};

// The birds or frogs of the bed of sound beside it: one of them now and then, from near or far, and never in a row
// that comes round again.
class ChanceCalls : public Component {
 public:
  void onEnable() override { start(call()); }

  std::vector<Ref<Sound>> calls;
  Vector2 pause{3, 12};  // the shortest and the longest, in seconds

  FIELDS(calls, pause)

 private:
  Routine call();
};

// A sound for the moment at which a quest's alert stops the game.
class PlaySounOnEnable : public Component, public QuestRuntime::MessageListener {
 public:
  void OnOpenPopup();

  void onCreate() override;

  Ref<SoundSource> audioSource;

  FIELDS(audioSource)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};

// A sound that comes again and again, after pauses of chance: a drop, a crow, a creak.
class Background_Sound : public Component {
 public:
  void onStart() override { start(repeat()); }

  Ref<SoundSource> Background_Sound_Audio;
  int MinSeconds = 0;
  int MaxSeconds = 0;  // just not reached

  FIELDS(Background_Sound_Audio, MinSeconds, MaxSeconds)

 private:
  Routine repeat();
};
