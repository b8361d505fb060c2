#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ref.h"

class Component;
namespace QuestRuntime {
class Journal;
class Quest;
}  // namespace QuestRuntime

// What the rest of the game asks of the player's journal. Without a journal he has no quests.

QuestRuntime::Journal* playerJournal();
QuestRuntime::Quest* playerQuest(std::string_view id);
bool isQuestActive(std::string_view id);
bool isQuestSuccessful(std::string_view id);
bool isNodeActive(std::string_view questId, std::string_view nodeId);
// By its labels a quest file says what the rest of the game makes of the quest.
std::vector<QuestRuntime::Quest*> activeQuestsLabelled(std::string_view label);
// From his first hammering at home to the end of his first trip.
bool areHisFirstDays();
// Starts it, unless he has it already.
void giveQuest(const QuestRuntime::Quest* asset);

// A text like "Loot:Cache", to whichever quest waits for it.
void tellQuests(Component* sender, std::string_view text);
// Shows a line in the window for alerts; nothing for an empty one.
void alertPlayer(const std::string& term);
