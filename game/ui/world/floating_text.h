#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/colour.h"

class Animator;
class Label;
class Translation;

// A short text on the screen that plays its clip each time it is shown, and then hides until it is needed again.
class FloatingTextMy : public Component {
 public:
  // The colour takes the place of a number's sign; a text that keeps its colour keeps that too.
  void SetText(const std::string& text, bool notChangeColor, bool enemy);

  void onEnable() override;

  Ref<Animator> animator;
  Ref<Label> damageText;
  Ref<Translation> paramsManager;  // "value" stands in its text
  Colour colorAdd, colorInc, colorIncEnemy;
  float delay = 0;  // until it hides; 0: as long as its clip

  FIELDS(animator, damageText, paramsManager, colorAdd, colorInc, colorIncEnemy, delay)
};

// Shows such texts over things of the world. When all of them are busy, one more is left out.
class FloatingTextController : public Component {
 public:
  static inline PerRun<Ref<FloatingTextController>> Instance;
  static constexpr int poolObjectsCount = 60;

  static void CreateFloatingText(const std::string& text, const Object& location, bool isEnemy);

  void onCreate() override;

 private:
  std::vector<Ref<FloatingTextMy>> floatingTextPool;
};

// The first of these that is hidden, or none.
FloatingTextMy* firstFree(const std::vector<Ref<FloatingTextMy>>& texts);
