#pragma once

#include <vector>

#include "engine/core/component.h"

// Keeps a sign at the edge of the older map for each target that is out of sight. A tap on it brings the target there.
class HelpArrowFind : public Component {
 public:
  void onStart() override;
  void onLateFrame() override;

  std::vector<Ref<Object>> targets;  // each has a picture called "Sign"
  Ref<Object> indicator;             // the template of a sign

  FIELDS(targets, indicator)

 private:
  std::vector<Ref<Object>> indicators_;  // in the order of the targets
};

// The older map's list of what is there only for a while, and for how long. A tap on a line brings it into sight.
class ClassicNotes : public Component {
 public:
  void onStart() override;
  void onLateFrame() override;

  std::vector<Ref<Object>> subjects;  // each has a "Sign", a "caption" and a "timer"
  Ref<Object> line;                   // a template that has the same
  Ref<Object> Notes;                  // the list

  FIELDS(subjects, line, Notes)

 private:
  std::vector<Ref<Object>> lines_;  // in the order of the subjects
};

// Puts the survivor's gold into the text beside it.
class GoldInHand : public Component {
 public:
  void onFrame() override;
};

// On a popup of the older map: what its close button calls.
class ClosePopupBtn : public Component {
 public:
  void CLosePopupFunc();

  OPERATIONS(CLosePopupFunc)
};

// A panel that slides in from the right edge and out again.
class RightPanelLeftSlide : public Component {
 public:
  void ToggleSlide();

  bool StartPositionAnim = false;  // it is open

  FIELDS(StartPositionAnim)
  OPERATIONS(ToggleSlide)
};

// A heading in that panel, which folds what stands below it.
class RightPanelShowHideBlock : public Component {
 public:
  void ToggleHideBlock() { ChildHiddenBlock->setActive(!ChildHiddenBlock->active()); }

  Ref<Object> ChildHiddenBlock;

  FIELDS(ChildHiddenBlock)
  OPERATIONS(ToggleHideBlock)
};

// Scrolls the list around it to the top whenever it is shown.
class SetVerticalLayoutGroupPositionBehaviour : public Component {
 public:
  void onEnable() override { start(scrollToTop()); }

 private:
  Routine scrollToTop();
};

// Makes a window a little smaller on a screen that is twice as wide as high.
class InterfaceFixTwotoOne : public Component {
 public:
  void onStart() override;
};

// Puts a pumpkin out in the week that begins on the last of October.
class PumpkinToHallowen : public Component {
 public:
  void onStart() override;

  Ref<Object> Pumkit;

  FIELDS(Pumkit)
};
