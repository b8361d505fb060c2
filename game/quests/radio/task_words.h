#pragma once

#include <string>

class TaskQuestOld;

// How a radio task is told, in the player's language.
namespace TaskWords {

std::string place(const TaskQuestOld& task);
std::string line(const TaskQuestOld& task);   // in the list
std::string story(const TaskQuestOld& task);  // what its giver says, as far as the task has come
std::string goal(const TaskQuestOld& task);
std::string icon(const TaskQuestOld& task);
std::string timeLeft(double seconds);  // "1d 01h"

}  // namespace TaskWords
