#pragma once

#include <string>
#include <vector>

#include "engine/content/binding.h"
#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/core/windows/audio_clip_info.h"

class Button;
class ClipPlayer;

namespace Framework::General::UI {

class UIWindowPage;

// A window that the player can open and close. Its object stays where it is; what lies on it comes and goes. A window
// on another one closes with that.
class UIWindow : public Component {
 public:
  Event<> OnShow;
  Event<> OnHide;

  std::string windowName = "MyWindow";  // by which code finds it
  bool hideOnStart = true;              // also in every new scene
  bool resetPositionOnStart = true;
  bool isInventoryWindow = false;  // it stands beside the bag, or asks for it, and closes when the player is done there
  bool blockUIInput = false;       // while it is open, nothing else can be tapped
  bool blockPlayerInput = false;   // nor does the survivor move
  std::string _showAnimation;      // clips of the object's player
  std::string _hideAnimation;
  AudioClipInfo showAudioClip;
  AudioClipInfo hideAudioClip;
  Binding onShowActions;
  Binding onHideActions;

  bool isVisible() const { return isVisible_; }
  const std::vector<Ref<UIWindowPage>>& pages() const { return _pages; }
  UIWindowPage* currentPage() const { return currentPage_; }
  virtual UIWindowPage* defaultPage() const;

  void Show(float waitTime = 0);  // real seconds
  void Hide(float waitTime = 0);
  void Toggle();
  // It is still seen, but takes no taps or keys until it opens again.
  void lock() { setLocked(true); }
  virtual void DoShow(bool resetCurrentPage);
  virtual void DoHide();
  void NotifyChildShown(UIWindowPage& page);

  // The window of that name, or none.
  static UIWindow* find(std::string_view windowName);

  void onCreate() override;
  void onStart() override;
  void onDestroy() override;
  // Windows hide when everything on them has started, the inner ones first.
  int startOrder() const override;

  FIELDS(windowName, hideOnStart, resetPositionOnStart, isInventoryWindow, blockUIInput, blockPlayerInput,
         _showAnimation, _hideAnimation, showAudioClip, hideAudioClip, onShowActions, onHideActions)
  OPERATIONS(Show, Hide, Toggle)

 protected:
  virtual void LevelStart();
  virtual void SetChildrenActive(bool active);
  virtual void HideFirst();
  virtual void notifyShown();

 private:
  friend class UIWindowPage;

  void followParentWindow();
  void hideWithParent() { DoHide(); }
  void HideAllPagesExceptCurrent();
  void removeInputLimits();
  void setLocked(bool locked);
  void Play(const std::string& clip, void (UIWindow::*whenDone)());
  Routine waitForClip(float seconds, void (UIWindow::*whenDone)());
  Routine showLater(float waitTime);
  Routine hideLater(float waitTime);
  void PlaySound(const AudioClipInfo& clip);
  void Leave();

  bool isVisible_ = false;
  bool followsParent_ = false;
  std::vector<Ref<UIWindowPage>> _pages;
  Ref<UIWindowPage> currentPage_;
  RoutineHandle animating_;
  RoutineHandle waiting_;
};

// One of several sheets of a window, of which one is shown.
class UIWindowPage : public UIWindow {
 public:
  bool isDefaultPage = false;
  bool _isEnabled = true;
  Ref<Button> myButton;  // turns to this page

  UIWindow* windowParent() const;

  void onCreate() override;

  FIELDS(isDefaultPage, _isEnabled, myButton)

 protected:
  void notifyShown() override;

 private:
  void Open();

  mutable Ref<UIWindow> _windowParent;
};

// Names a window that is looked for when it is first needed.
struct UIWindowField {
  bool useDynamicSearch = false;
  std::string name;
  Ref<UIWindow> _window;

  UIWindow* window();

  FIELDS(useDynamicSearch, name, _window)
};

// The window on which a component lies: its own object's, or none.
UIWindow* windowOf(const Component& component);

// Whether there is such a window, and whether it is open. Windows of which there is one have their `Instance`.
template <class T>
bool isOpen() {
  const UIWindow* window = T::Instance ? windowOf(*T::Instance) : nullptr;
  return window && window->isVisible();
}

}  // namespace Framework::General::UI
