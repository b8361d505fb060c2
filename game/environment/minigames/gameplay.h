#pragma once

#include <string>

#include "engine/core/component.h"

class PuzzlesGameplay;

// One act of a puzzle: something that the player is to do once. It tells whoever has started it when it is done, and
// can draw the eye to itself.
class Gameplay : public Component {
 public:
  enum class Status { NotStart, InProcess, Pause, Complete };
  MEMBER_ENUM(FeedbackMode, NoFeedback, Lightning, Scale, Vibration, Arrow, VibrationAndArrow)

  // On completion the operation is called on the object of that name, where there are both.
  void Play(const std::string& toObject, const std::string& toFunction, bool fastForward);
  void Pause();
  void Complete();
  Status GameplayStatus() const { return gameplayStatus; }
  const std::string& GetName() const { return object().name(); }

  void OnTappedShow();
  Routine DoScale();
  Routine DoVibration();
  Routine HelpVanishing(Ref<Object> touchHelper);

  FeedbackMode feedbackMode = FeedbackMode::NoFeedback;  // what a tap shows
  Ref<Object> feedbackObject;                            // none: its own
  Ref<PuzzlesGameplay> coreGameplay;
  bool isFastForward = false;

  FIELDS(feedbackMode, feedbackObject)
  OPERATIONS(OnTappedShow)

 protected:
  virtual void onPlay() {}
  virtual void onPause() {}
  virtual void onComplete() {}

 private:
  Object& moved() const { return feedbackObject ? *feedbackObject : object(); }

  Status gameplayStatus = Status::NotStart;
  std::string callbackObject;
  std::string callbackFunction;
  bool isFeedbackOn = false;
};
