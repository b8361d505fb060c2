/*
 * Keeps for each kind of tab the ids last shown and a mark for news, making a kind's entry when it
 * is first asked for.
 */
#include "game/quests/tracker/track_quest_save_data.h"

#include <algorithm>

TrackQuestSaveDataDetail& TrackQuestSaveData::GetSavDetail(TrackQuestTypeQuest typeQuests) {
  const auto found = std::ranges::find(savDetailList, typeQuests, &TrackQuestSaveDataDetail::typeQuests);
  if (found != savDetailList.end()) return *found;
  // Adding an entry may move the others, so a reference from an earlier call must not be kept
  // across this.
  savDetailList.emplace_back().typeQuests = typeQuests;
  return savDetailList.back();
}

void TrackQuestSaveData::SetQuestsIDListSav(TrackQuestTypeQuest typeQuests, std::vector<std::string> questsIDListSav) {
  TrackQuestSaveDataDetail& detail = GetSavDetail(typeQuests);
  const auto isNew = [&](const std::string& id) { return std::ranges::count(detail.questsIDListSav, id) == 0; };
  // From {a, b} to {b, c} the c sets the mark; from {a, b} to {b} nothing does. The mark is not
  // cleared here.
  if (std::ranges::any_of(questsIDListSav, isNew)) detail.questUpdated = true;
  detail.questsIDListSav = std::move(questsIDListSav);
}
