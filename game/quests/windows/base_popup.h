#pragma once

#include "engine/core/component.h"

class Animator;
class SoundSource;

// What a quest's popup does as it comes and goes: its clips, its sound, and its place among the popups that dim the
// world. It leaves that count once, however it ends.
class BasePopup : public Component {
 public:
  void OnClose();
  // Called by its clips.
  void OnOpenPopupAnimation();
  void OnEndClosePopupAnimation();

  void onCreate() override;
  void onDisable() override;

  Ref<Animator> animator;
  Ref<SoundSource> audioSource;

  FIELDS(animator, audioSource)
  OPERATIONS(OnOpenPopupAnimation, OnEndClosePopupAnimation)

 private:
  void leaveCount();

  bool counted_ = false;
};
