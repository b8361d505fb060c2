#pragma once

#include "engine/audio/sound_source.h"
#include "engine/platform/video_player.h"
#include "engine/widgets/widget_group.h"

// Shows the film that opens the story, then leads to the first scene.
class PlayIntro : public Component {
 public:
  void LoadScene();

  void onStart() override;

  Ref<VideoPlayer> videoPlayer;
  std::string SceneNameTo;

  FIELDS(videoPlayer)
  OPERATIONS(LoadScene)
};

// The same with a sound track of its own and a button to skip it, which fades in after a second.
class PlayMovieVP2 : public Component {
 public:
  Routine playVideo();
  void SkipVideo();
  void LoadScene();

  void onStart() override;

  std::string videoToPlay;
  Ref<Sound> audioToPlay;
  Ref<SoundSource> audioSource;
  Ref<WidgetGroup> canvasGroup;
  std::string SceneNameTo;
  float currentTimeVideo = 0;

  FIELDS(videoToPlay, audioToPlay, audioSource, canvasGroup, SceneNameTo)
  OPERATIONS(SkipVideo, LoadScene)
};

// A film on the surface of a thing; the jump button starts and stops it.
class PlayMovieVP : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  std::string videoClip;

  FIELDS(videoClip)

 private:
  Ref<VideoPlayer> player_;
};
