#pragma once

#include "engine/text/numbers.h"
#include "quest_runtime/quest.h"

// What a quest that sends the survivor to fetch something keeps in its tags.
namespace FetchTags {

constexpr const char* kPlace = "location";  // the name of a scene
constexpr const char* kItem = "itemID";
constexpr const char* kAmount = "{count}";  // one, if left out
constexpr int kNoItem = -1;

inline int itemOf(const QuestRuntime::Quest& quest) {
  return fromText<int>(quest.tag(kItem)).value_or(kNoItem);
}

}  // namespace FetchTags
