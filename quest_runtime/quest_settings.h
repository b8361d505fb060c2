#pragma once

#include "engine/core/component.h"
#include "quest_runtime/library.h"

namespace QuestRuntime {

class AlertWindow;

// What the whole quest runtime shares. Its object survives every change of scene.
class QuestSettings : public Component {
 public:
  // Made in the default look where content has none.
  static QuestSettings& current();

  void onCreate() override;

  // The window for everybody who has something to say.
  AlertWindow& alerts();

  // The language of the windows. Those that are visible write their texts anew.
  const std::string& language() const { return language_; }
  void setLanguage(const std::string& language);

  std::vector<Ref<Database>> databases;  // in the order in which they are looked through; all of them, if left out
  Ref<AlertWindow> alertWindow;
  FIELDS(databases, alertWindow)

 private:
  std::string language_;
};

// Shows contents to the player, with the id of the quest that fills them or without one.
void showAlert(const std::string& questId, Contents contents);

}  // namespace QuestRuntime
