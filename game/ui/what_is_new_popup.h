#pragma once

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/widgets/control.h"
#include "engine/widgets/translation.h"

// Tells what this version of the game has brought, and up to three before it.
class WhatIsNewPopup : public Component {
 public:
  static std::string LastShownOnVersion();
  static void SetLastShownOnVersion(const std::string& version);

  std::string CreateNewsText(const std::string& version) const;
  static std::string VersionInString(const std::string& version);
  void ClosePopup();
  // Called by its animation.
  void OnOpenPopupAnimation();
  void OnEndClosePopupAnimation();

  void onStart() override;

  Ref<Animator> animator;
  Ref<SoundSource> audioSource;
  Ref<Button> close_Button;
  Ref<Button> backgroundClose_Button;
  Ref<Translation> localize;  // "news" stands in its text

  FIELDS(animator, audioSource, close_Button, backgroundClose_Button, localize)
  OPERATIONS(ClosePopup, OnOpenPopupAnimation, OnEndClosePopupAnimation)

 private:
  std::vector<int> earlierVersions();

  std::string newsTerm;  // the category of the news
};
