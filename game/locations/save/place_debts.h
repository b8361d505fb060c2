#pragma once

#include <string>
#include <string_view>

#include "quest_runtime/messages.h"

// What a place still owes its quests: messages about things that have happened, and are to be told a moment later. A
// debt is saved with the deed that caused it and paid once, whatever becomes of its sender or of the running game.
class PlaceDebts {
 public:
  // Sends a message such as "Raid:WaveEnd" after so many seconds of game time.
  static void owe(const QuestRuntime::Sender& sender, std::string message, float seconds);
  // For one who does not know how long he will take. He takes the debt back when he can send the message himself;
  // false says that it was paid meanwhile.
  static void owe(const QuestRuntime::Sender& sender, std::string message);
  static bool takeBack(std::string_view message);
  static bool isOwed(std::string_view message);

  static void payThoseOf(const Component& sender);  // at once
  static void payAll();                             // the survivor is about to leave
  static void payThoseOfLastRun();                  // the place stands again, after the game has ended too soon
};
