#pragma once

#include "engine/core/event.h"
#include "engine/core/per_run.h"

// The one door between the running game and the disk. What lies on the disk is always one moment of the whole game:
// the game is only saved between two frames, when no deed is half done, and whoever keeps something in memory writes
// it just before. Nobody else flushes the stored settings.
//
// It is saved at the end of a frame in which somebody has asked for it, and when the player looks away, lets the game
// rest or ends it.
class SavedGame {
 public:
  // Whoever keeps state in memory listens from the moment that he has read it, and writes it when told.
  static inline PerRun<Event<>> Writing;
  // Places in the order of `Writing`. Most need none, and stand between these two.
  static constexpr int kHandBack = -1;  // an open window gives what lies in it to whom it belongs
  static constexpr int kGather = 1;     // a document collects what its parts have written

  static void askForSave();
  // Asks, and calls back once the disk has it.
  static void afterSave(std::function<void()> call);
  // For whoever needs the whole game in the stored settings right now, as a copy for the cloud does.
  static void writeMemory();

  // The saved game was wiped or put back while the old one is still in memory. Nothing more is written in this run.
  static void close();
  static bool isClosed();
};
