#pragma once

#include <vector>

#include "engine/core/component.h"

// Stands on a toggle in the journal's head, and shows its window while that is on.
class JournalTab : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

  std::vector<Ref<Object>> windowsToDeactivate;
  Ref<Object> window;

  FIELDS(windowsToDeactivate, window)

 protected:
  void choose();
  virtual void opened() = 0;

 private:
  void showWindow(bool isChosen);
};
