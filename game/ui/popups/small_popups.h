#pragma once

#include "game/ui/popups/popup.h"

class Image;
class Label;
class Translation;

// Tells of a newer version that the player may still do without.
class TempUpdatePopup : public Popup {
 public:
  void OnUpdateButton();

  OPERATIONS(OnUpdateButton)
};

// Tells from which level on a way is open.
class Need_lvl_popup : public Component {
 public:
  void destroy();

  Ref<Translation> locParams;  // whoever shows the popup fills its text

  FIELDS(locParams)
  OPERATIONS(destroy)
};

// A few words of somebody, with up to three answers.
class Dialog : public Component {
 public:
  void Hide() { object().setActive(false); }

  Ref<Label> title, description;
  Ref<Image> avatar;
  Ref<Button> noButton, okButton, agreeButton;

  FIELDS(title, description, avatar, noButton, okButton, agreeButton)
  OPERATIONS(Hide)
};

// The end of a version that is only for trying.
class closedemo : public Component {
 public:
  void CloseDemo();

  OPERATIONS(CloseDemo)
};
