#pragma once

#include "quest_runtime/quest.h"

// A quest that a new home brings along.
struct QuestOption {
  Ref<QuestRuntime::Quest> quest;

  FIELDS(quest)
};

// A main quest, with its place in the story.
struct QuestStartOption {
  Ref<QuestRuntime::Quest> quest;

  FIELDS(quest)
};
