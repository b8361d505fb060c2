#pragma once

#include <string>

#include "engine/animation/timeline.h"
#include "engine/core/per_run.h"

class Label;
class SpeakerPicture;
class Translation;

// The screen of a cutscene: black bars in place of the HUD, what is said, with the speaker's face, and a button that
// skips it. It comes for as long as `playingScene` plays, and meanwhile the survivor takes no orders and no enemy sees
// him.
class CutSceneManager : public Component {
 public:
  static inline PerRun<Ref<CutSceneManager>> Instance;
  static inline PerRun<Ref<TimelinePlayer>> playingScene;  // set by whoever starts one
  static inline PerRun<int> _scene_number;                 // by which the statistics know it

  static void play(TimelinePlayer& cutscene);
  static bool isShowing();
  static bool isAboutToBegin(const TimelinePlayer& cutscene);  // it has not moved yet

  // "<Jill>Story/Toll_Radio", as in a talk; an empty line takes the last one away.
  void say(const std::string& line);
  void OnClick();

  void onCreate() override;
  void onFrame() override;

  Ref<Object> canvas;
  Ref<Object> skipButton;
  Ref<Object> subtitle;
  Ref<SpeakerPicture> face;
  Ref<Label> speakerName;
  Ref<Translation> words;

  FIELDS(canvas, skipButton, subtitle, face, speakerName, words)
  OPERATIONS(OnClick)

 private:
  void setCurtain(bool isUp);
  void holdHero(bool holds);

  bool holdsHero_ = false;
};
