#pragma once

#include <string_view>

#include "engine/core/component.h"

class Animator;
class Button;
class SoundSource;

// Something that asks for the player's attention until he closes it, with its buttons or the back key. While it is open
// it is counted, so that the world behind it is dimmed and others wait their turn. Closed, it is destroyed.
// `templates/popups/Popup.json` has the frame and the clips.
class Popup : public Component {
 public:
  // A copy of a template, above all windows and the popups before it; none where there is no such template.
  static Object* open(std::string_view templatePath);

  void ClosePopup();
  // Called by its clips.
  void OnOpenPopupAnimation();
  void OnEndClosePopupAnimation();

  void onCreate() override;
  void onStart() override;
  void onDestroy() override { leaveCount(); }

  Ref<Animator> animator;
  Ref<SoundSource> audioSource;
  Ref<Button> close_Button;
  Ref<Button> backgroundClose_Button;

  FIELDS(animator, audioSource, close_Button, backgroundClose_Button)
  OPERATIONS(ClosePopup, OnOpenPopupAnimation, OnEndClosePopupAnimation)

 protected:
  bool isClosing() const { return closing_; }
  virtual void onClosing() {}  // the player has closed it
  virtual void onClosed() {}   // it is no longer counted, whatever has ended it

 private:
  void leaveCount();

  bool counted_ = false;
  bool closing_ = false;
};
