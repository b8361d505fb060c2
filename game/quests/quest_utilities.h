#pragma once

#include <string>
#include <vector>

// What many parts of the game ask of the quests.
class QuestUtilities {
 public:
  // Tells the player something: a text for each entry, which is a localisation term or the text itself.
  static void ShowAllert(const std::vector<std::string>& messagesKeys);
};
