#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "quest_runtime/quest.h"

struct ContentValue;

// Quests as text: one file each in "quests/", and the generated ones in saved games.
namespace QuestRuntime {

// None when anything is wrong with it; what and where is among the content faults.
std::unique_ptr<Quest> readQuest(const std::string& file, const ContentValue& from);

// A generated quest whole, as a file would say it, with its progress.
std::string questText(const Quest& quest);
// The same back, or none; `name` is what faults are told with.
std::unique_ptr<Quest> questFromText(const std::string& text, const std::string& name);

}  // namespace QuestRuntime
