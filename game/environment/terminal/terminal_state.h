#pragma once

#include <string>

// Where the player stands with one terminal. It is stored under the terminal's name, as "time:closeTime:attempts:page".
struct TerminalState {
  static constexpr int kIntro = 0, kPassword = 1, kAccess = 2;

  // What every terminal of one kind allows.
  struct Limits {
    int lockOutSeconds;
    int attempts;
  };

  // As the terminal is found at that second. A lock-out has gone on meanwhile, and one that was left alone for longer
  // than that takes begins anew, unless it has granted access.
  static TerminalState load(const std::string& terminalName, Limits limits, int now);
  void save(const std::string& terminalName, int now) const;
  // The next `load` finds it as if nobody had ever touched it.
  static void askForReset(const std::string& terminalName);

  int time = 0;  // seconds of lock-out that are left; all of them while none runs
  int closeTime = 0;
  int attemptCount = 0;
  int currentWindow = kIntro;
};
