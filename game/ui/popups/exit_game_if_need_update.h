#pragma once

#include "engine/widgets/label.h"

// The screen that lets nobody by until he has a newer version of the game. Leaving it leads to the store.
class ExitGameIfNeedUpdate : public Component {
 public:
  void Exit();

  void onEnable() override;
  void onQuit() override;

  std::string url_app_store;  // empty: the game's own page
  std::string msg_text;       // stands in the place of the usual message
  Ref<Label> msgLabel;

  FIELDS(url_app_store, msg_text, msgLabel)
  OPERATIONS(Exit)
};
