#pragma once

#include <deque>
#include <string>

#include "engine/core/component.h"

// Sends the game's log to a web address, some lines at a time, for the rest of the run. Without an https address it
// sends nothing.
class RemoteLogger : public Component {
 public:
  void HandleLog(std::string_view logString);
  static std::string UrlEncode(std::string_view instring);

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

  std::string url;
  std::string t_url;  // the whole address of the last request

  FIELDS(url)

 private:
  void SendLog();

  std::deque<std::string> log;
  bool sema = false;  // a request is on its way
};
