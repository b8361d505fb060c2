#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "quest_runtime/contents.h"

namespace RaiderEventSystem {

// An answer to an alert: pressing it sends a message to the quests.
struct AlertButtonData {
  std::string caption;  // a term
  std::string icon;
  std::string message;
  std::string parametr;
};

}  // namespace RaiderEventSystem

// What many parts of the game ask of the quests.
//
// A quest's texts can count things: "{InventoryItemCount_Resources_Wood}" is how many are in the bag, with
// "InventoryItemHomeCount_" also those in the boxes at home. Followed by "/5", the journal shows the thing and how many
// are needed; so it does for "InventoryItemIcon_Resources_Wood", with or without "#5". A text that begins with such an
// icon is only a list of things, and is not there to be read.
class QuestUtilities {
 public:
  using Quest = QuestRuntime::Quest;

  // A thing that the journal shows below a quest. The numbers are −1 where none is asked for.
  struct JournalItem {
    std::string icon;
    int owned = -1;
    int needed = -1;
    uint32_t item = 0;
  };

  // Tells the player something: a text for each entry, which is a localisation term or the text itself. It
  // may begin with who says it: "<Owen>".
  static void ShowAllert(const std::vector<std::string>& messagesKeys,
                         const std::vector<RaiderEventSystem::AlertButtonData>& alertButtonDatas = {});

  static void UpdateTagItemQuest(Quest& quest, std::string_view message);
  static void UpdateTagItemInventory(Quest& quest, std::string_view message);  // and "{item}" and "{location}"
  static void UpdateTagItemInventoryFromContents(Quest& quest, const QuestRuntime::Contents& contents);
  static void UpdateTagItemInventoryFromContents(std::string_view questID, const QuestRuntime::Contents& contents);
  static std::vector<JournalItem> GetQuestItemsListToDisplayInJournal(std::string_view message);
  static bool isListOfThings(const QuestRuntime::BodyContent& body);
  // All that its next step and its story ask for now, each kind once.
  static std::vector<JournalItem> thingsNeededFor(const Quest& quest);
  static uint32_t GetItemCount(uint32_t itemID, bool flagAddItemFromHome);
  static uint32_t countWornAtHome(uint32_t itemID, int leastWear);
  static void takeLeftAtHome(uint32_t itemID, uint32_t amount);  // while he is elsewhere

  static bool IsQuestActive(std::string_view questID);
  static bool IsQuestSuccessful(std::string_view questID);
};
