#pragma once

#include "engine/content/binding.h"

class Button;
class TextInput;

// A keypad on the screen. The right code switches some objects on and others off; one may try as often as one likes.
class CodeLock : public Component {
 public:
  void onStart() override;
  void onFrame() override;  // it can be typed, too

  bool unlock = false;
  Ref<TextInput> _InputField;  // its placeholder shows the prompt and the verdict
  std::string password = "123456";
  std::vector<Ref<Object>> objectsOn;
  std::vector<Ref<Object>> objectsOff;
  Binding onUnlock;
  std::string error = "ERROR";
  Colour errorColor{1, 0, 0, 1};
  std::string success = "PASSWORD ACCEPTED";
  Colour successColor{0, 1, 0, 1};
  std::string defaultText = "Enter the code:";
  Colour defaultColor{0, 0, 0, 1};
  std::vector<Ref<Button>> allButtons;  // 1 to 9, 0, "_", "#", "Back", "Accept"

  FIELDS(unlock, _InputField, password, objectsOn, objectsOff, onUnlock, error, errorColor, success, successColor,
         defaultText, defaultColor, allButtons)

 private:
  void showWords();
  void press(const std::string& key);
  void type(std::string_view key);
  void accept();
  void say(const std::string& text, Colour colour);
};
