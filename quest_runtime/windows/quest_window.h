#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "quest_runtime/contents.h"

namespace QuestRuntime {

// A window of the quests, seen while its object is active. It works without a picture: what it shows can be read, and
// its buttons are operations.
class QuestWindow : public Component {
 public:
  bool isVisible() const { return object().activeInScene(); }
  virtual void show() { object().setActive(true); }
  virtual void hide() { object().setActive(false); }
  void toggle() { isVisible() ? hide() : show(); }
  static bool isAnyVisible();

  // Writes all its texts anew, as after a change of language.
  virtual void refresh() = 0;
  static void refreshAll();

  void onEnable() override;
  void onDisable() override;

  OPERATIONS(show, hide, toggle)
};

// Runs what a button stands for. Without a quest, as in an alert of the game's own, its actions run all the same.
void press(const ButtonContent& button, Quest* quest);

// The text as this quest fills it, or as it stands.
std::string textFor(const Text& text, const Quest* quest);

// A window of that class on a sheet of its own, hidden. It survives every change of scene.
Component& hiddenWindow(const ClassInfo& info, const std::string& name);
template <class T>
T& hiddenWindow(const std::string& name) {
  return static_cast<T&>(hiddenWindow(classOf<T>(), name));
}

}  // namespace QuestRuntime
