#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/vector2.h"

// Small helpers that scenes carry to fit themselves to the screen, to the device and to what the player has done.

// Shows one of two canvases: one is laid out for the screens of old tablets, the other for all wider ones.
class CanvasSelector : public Component {
 public:
  void onEnable() override;

  Ref<Object> Canvas;
  Ref<Object> Canvas43;
  int height = 0;
  int width = 0;
  Vector2 aspectRatio;  // height to width, in whole numbers

  FIELDS(Canvas, Canvas43)
};

// Removes its object as soon as it appears: what only the makers of the scene want to see.
class DeleteOnAwake : public Component {
 public:
  void onCreate() override;
};

// Takes away the note on its object once it has been read.
class HideReadLetters : public Component {
 public:
  void onEnable() override;
};

// Switches a group of objects off, and on again.
class OnOffObjectsButton : public Component {
 public:
  void OnOff();

  std::vector<Ref<Object>> gameObjectsList;
  bool state = true;

  FIELDS(gameObjectsList, state)
  OPERATIONS(OnOff)
};

// Holds its widget in place while the first layouts settle.
class SetZeroPosition : public Component {
 public:
  void onFrame() override;

 private:
  int frame = 0;
};

// Where the buttons of a scene's warning window have their places.
class WarningWindowView : public Component {
 public:
  std::vector<Ref<Object>> ButtonPlaces;

  FIELDS(ButtonPlaces)
};

// Makes the camera on its object see through walls.
class XRayReplacement : public Component {
 public:
  void onEnable() override;

  std::string XRayShader;

  FIELDS(XRayShader)
};

// Hides what a slow device had better not draw.
class DisableObjectOnLowSettings : public Component {
 public:
  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  std::vector<Ref<Object>> effects;

  FIELDS(effects)

 private:
  void showFor(int quality);
};

// Removes enemies that have strayed into a scene in which they don't live.
class CheckingEnemiesOnIntermediateScene : public Component {
 public:
  void onStart() override;

 private:
  Routine check();
};
