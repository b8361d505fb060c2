#pragma once

#include <string>

#include "engine/core/component.h"

class Button;
class Image;
class Rectangle;

namespace Minigames::LockPicking {

// One pin of a lock, in two parts. Both hang from the upper edge of the whole, and that from the top of its shaft.
class Pin : public Component {
 public:
  // Of its upper edge, from the top of the shaft: always below 0.
  float height() const;
  void setHeight(float height);
  void split(float upperShare);
  void show(const std::string& upperSprite, const std::string& lowerSprite);

  Ref<Rectangle> PinTransform;
  Ref<Button> PinButton;
  Ref<Rectangle> UpperPart;
  Ref<Image> UpperPartImage;
  Ref<Rectangle> SubPart;
  Ref<Image> SubPartImage;

  FIELDS(PinTransform, PinButton, UpperPart, UpperPartImage, SubPart, SubPartImage)
};

struct StageInfo {
  float UpperPartPercentage = 20;
};

// A pin with its spring. Taps lift it, the spring presses it down again, and it can be fixed while the gap between its
// parts lies on the lock's open line.
class StageController : public Component {
 public:
  void InitStage(const StageInfo& info, Rectangle& line, bool isStageActive);
  void ActivateStage();
  void DisableStage(bool reset);
  void FixStage();
  bool TestStage();  // fixes it, if it lies on the line
  bool isOnLine() const;
  void OnPinClick();

  void onFrame() override;

  Event<> lifted;

  bool IsActive = false;
  bool IsResetting = false;  // it falls back after a slip
  std::string ActiveUpperPart, ActiveBottomPart;
  std::string DisabledUpperPart, DisabledBottomPart;
  std::string FixedUpperPart, FixedBottomPart;
  Ref<Rectangle> Spring;     // the shorter, the harder it presses
  Ref<Rectangle> Coil;       // what is seen of it
  float SpringStrength = 5;  // units a second, and up to twice that
  float PinMoveOnTap = 10;
  float TestDelta = 15;  // how far from the line is still on it
  Ref<Rectangle> OpenPoint;
  Ref<Pin> pin;
  Ref<Object> Glow;  // asks for a tap while the pin rests

  FIELDS(ActiveUpperPart, ActiveBottomPart, DisabledUpperPart, DisabledBottomPart, FixedUpperPart, FixedBottomPart,
         Spring, Coil, SpringStrength, PinMoveOnTap, TestDelta, OpenPoint, pin, Glow)

 private:
  void sink(float seconds);
  void putPin(float height);

  float pinStartYPos = 0;
  float springStartHeight = 0;
  Ref<Rectangle> openLine;
};

}  // namespace Minigames::LockPicking
