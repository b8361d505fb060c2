/*
 * Keeps the list of quest windows that are enabled and builds new ones that start hidden. A window
 * enters the list in onEnable and leaves it in onDisable; isAnyVisible and refreshAll read only
 * that list. A subclass that overrides either hook therefore has to call this version too.
 */
#include "quest_runtime/windows/quest_window.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/plain_window.h"
#include "quest_runtime/quest.h"

REGISTER(QuestRuntime::QuestWindow)

namespace QuestRuntime {

namespace {

constexpr int kAboveTheGame = 100;

PerRun<std::vector<Ref<QuestWindow>>> visible;

}  // namespace

void QuestWindow::onEnable() {
  visible.emplace_back(this);
}

void QuestWindow::onDisable() {
  std::erase_if(visible, [this](const auto& window) { return !window || window == this; });
}

bool QuestWindow::isAnyVisible() {
  return std::any_of(visible.begin(), visible.end(), [](const auto& window) { return window != nullptr; });
}

void QuestWindow::refreshAll() {
  // Goes through a copy, since a refresh may enable or disable windows and so change the list
  // meanwhile.
  for (const auto& window : std::vector<Ref<QuestWindow>>(visible)) {
    if (window) window->refresh();
  }
}

void press(const ButtonContent& button, Quest* quest) {
  // The actions take a quest by reference, so without one they get an empty one that lasts for
  // this call.
  Quest nobody;
  runAll(&button.actions, quest ? *quest : nobody);
}

std::string textFor(const Text& text, const Quest* quest) {
  return quest ? text.filled(*quest) : text.raw();
}

Component& hiddenWindow(const ClassInfo& info, const std::string& name) {
  auto sheet = std::make_unique<Object>(name + " sheet");
  sheet->setActive(false);
  sheet->setLayer(static_cast<int>(Layer::UI));
  sheet->add<Canvas>().setOrder(kAboveTheGame);
  Object& shown = scenes().persistent().add(std::move(sheet));

  Object& window = makeWindow(info.name(), shown);
  window.setName(name);
  // Switched off before its sheet is switched on, so that the finished window doesn't become
  // active in the scene here.
  window.setActive(false);
  shown.setActive(true);
  return *window.findByName(info.name());
}

}  // namespace QuestRuntime
