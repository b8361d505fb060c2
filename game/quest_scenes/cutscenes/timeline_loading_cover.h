#pragma once

#include <vector>

#include "engine/core/component.h"

class Image;
class TimelinePlayer;

// The black picture that hides a place while its cutscene gets ready. It goes when one begins, or when it has waited
// for too long.
class TimelineLoadingCover : public Component {
 public:
  static TimelineLoadingCover* Get();

  void Show();
  void FadeOut();
  void SetAlpha(float a);

  Ref<Image> cover;  // left out: that of its own object
  float fadeInTime = 0;
  float fadeOutTime = 0.9f;
  float maxShowTime = 10;

  FIELDS(cover, fadeInTime, fadeOutTime, maxShowTime)
  OPERATIONS(Show, FadeOut, SetAlpha)

 private:
  Routine awaitCutscene();
  Routine FadeRoutine(float from, float to, float duration, bool hideAtEnd);
  bool hasAnotherBegun() const;

  std::vector<Ref<TimelinePlayer>> _alreadyPlaying;
};
