/*
 * Keeps one settings component for a run, made on first need, and leads everybody to the shared
 * alert window through it.
 */
#include "quest_runtime/quest_settings.h"

#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "quest_runtime/windows/alert_window.h"

REGISTER(QuestRuntime::QuestSettings)

namespace QuestRuntime {

namespace {

// The alert's sound looks for this name.
constexpr const char* kAlertObject = "Quest Alert UI";

PerRun<Ref<QuestSettings>> instance;

}  // namespace

QuestSettings& QuestSettings::current() {
  // Relies on `onCreate` having run within `add`: that sets `instance`, which the next line
  // dereferences.
  if (!instance) scenes().persistent().add(std::make_unique<Object>("Quest Settings")).add<QuestSettings>();
  return *instance;
}

void QuestSettings::onCreate() {
  instance = this;
  if (!databases.empty()) return;
  const auto all = allDatabases();
  databases.assign(all.begin(), all.end());
}

AlertWindow& QuestSettings::alerts() {
  // A window named by content is kept; otherwise a hidden one is made for the first alert.
  if (!alertWindow) alertWindow = &hiddenWindow<AlertWindow>(kAlertObject);
  return *alertWindow;
}

void QuestSettings::setLanguage(const std::string& language) {
  // Stored before the refresh, so that windows asking for the language meanwhile get the new one.
  language_ = language;
  QuestWindow::refreshAll();
}

void showAlert(const std::string& questId, Contents contents) {
  QuestSettings::current().alerts().showAlert(questId, std::move(contents));
}

}  // namespace QuestRuntime
