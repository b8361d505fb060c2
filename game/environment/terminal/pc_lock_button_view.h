#pragma once

#include <string>

#include "engine/core/component.h"

class Button;
class Label;
class TerminalAction;

// The button of one action in a terminal's menu: "1. Door - Opens the gate". What is too long for it runs through.
class PCLockButtonView : public Component {
 public:
  void show(TerminalAction& shown, int number);
  void describe(const std::string& description);
  void ToggleDescription();  // says what the press has done, if the action has words for that
  void UpdateText(std::string text);
  void CheckTextOverrflow();

  void onEnable() override { CheckTextOverrflow(); }

  Ref<Button> button;
  Ref<Label> text2;
  Ref<TerminalAction> action;

  FIELDS(button, text2)

 private:
  Routine flow();

  std::string caption_;  // number and name
  std::string defaultText;
  RoutineHandle textFlow;
};
