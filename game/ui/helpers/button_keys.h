#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/platform/input.h"

class Button;

// Whether the player has pressed that key in this frame to do something, and not to write.
bool wasPressedAsCommand(Key key);

// Counts how long he has played with keys, and how long with a gamepad. After an hour he knows them.
class LearningOfKeys : public Component {
 public:
  static bool isOver();

  void onFrame() override;

 private:
  float seconds_ = 0;
};

// The small plate that names a key, or its button while he plays with a gamepad. A touch screen has none.
class KeyCap : public Component {
 public:
  static KeyCap& putOn(Object& button, Key key);

  void onFrame() override;
  void turnTo(Key other);

  Key key = Key::None;
  Ref<Object> plate;
  bool isForLearners = false;  // later it is only seen under the mouse

  FIELDS(key, plate)

 private:
  enum class Hands { Keyboard, Gamepad, Screen };

  void showFor(Hands hands);
  bool isUnderMouse() const;

  std::optional<Hands> shownFor_;
};

// Lets a key, and with it a button of the gamepad, tap the button of a window. No key spends gold: it may have been
// meant for something else.
class ButtonKey : public Component {
 public:
  // For a button that has no key at times: while its price is in gold, or while it can't be had at all.
  static void rest(const Button& button, bool rests);
  // For a button that is the likely answer at times.
  static void turnTo(const Button& button, Key other);

  void onEnable() override;
  void onStart() override;
  void onFrame() override;

  Key key = Key::None;
  bool showsKey = true;

  FIELDS(key, showsKey)

 private:
  bool isMeantForFight() const;

  std::int64_t shownIn_ = 0;
  double shownAt_ = 0;  // real seconds
  bool rests_ = false;
  Ref<KeyCap> cap_;
};

// Lets the stick on the screen fade while no finger plays. The mouse can still take it.
class StickForFingers : public Component {
 public:
  void onFrame() override;

 private:
  float opacity_ = 1;
};

// Gives the first buttons of a row that is filled again and again the keys 1, 2 and 3.
class NumberedButtons : public Component {
 public:
  void onFrame() override;
};
