#pragma once

#include <string>

#include "engine/core/component.h"

// The exclamation mark over somebody whose line of quests has a next one.
class VavoVizudozController : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

  std::string questLineName;
  Ref<Object> exclamationNote;

  FIELDS(questLineName, exclamationNote)

 private:
  void toggleNote(std::string line, bool shown);
};
