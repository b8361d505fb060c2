#pragma once

#include <string_view>

struct Chapter;
namespace QuestRuntime {
class Journal;
class Quest;
}  // namespace QuestRuntime

// For the game's operators, and for tests and tours, which look at the story from its middle.

// The quest counts as done and pays nothing, and the world is as it leaves it.
void countAsDone(const QuestRuntime::Quest& asset, QuestRuntime::Journal& journal);

// Puts the story at the beginning of one of its main quests. All before it are done and have paid nothing, and the
// world is as they leave it.
void skipStoryTo(std::string_view quest);

// Gives the survivor the gear of that chapter, and he puts it on.
void fitOutFor(const Chapter& chapter);

// Both, for a new survivor and a chapter, "06", or any main quest. He also gets the experience and the plans of all
// that lies before, and the adrenaline and materials that the last of it has paid.
void beginChapter(std::string_view chapterOrQuest);
