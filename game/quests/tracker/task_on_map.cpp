/*
 * Leads from a quest id to a spot on the global map: the journal gives the quest, the quest its
 * place, and the map's locations the nearest one that leads there. Nothing is kept between calls,
 * so an answer holds only for the survivor's position and the quest's state at that moment.
 */
#include "game/quests/tracker/task_on_map.h"

#include "engine/core/scene.h"
#include "game/core/player/player_quests.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/map_camera.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/tracker/track_quest_group.h"
#include "quest_runtime/journal.h"

Object* TaskOnMap::spotOf(const std::string& quest) {
  if (!GlobalMap::GlobalMap::Instance || !playerQuest(quest)) return nullptr;
  const auto& map = *GlobalMap::GlobalMap::Instance;
  const auto place = placeOf(*playerQuest(quest));
  if (!place) return nullptr;
  Object* nearest = nullptr;
  const auto metres = [&](const Object& spot) { return distance(spot.position(), map.survivorPosition()); };
  for (const auto& spot : map.AllLocations) {
    // Only a strictly shorter way replaces the spot found so far, so of two equally far the
    // earlier in AllLocations stays.
    if (spot->GetConfiguration()->leadsTo(*place) && (!nearest || metres(spot->object()) < metres(*nearest)))
      nearest = &spot->object();
  }
  return nearest;
}

Object* TaskOnMap::spotOfFollowed() {
  if (!playerJournal()) return nullptr;
  for (const QuestRuntime::Quest* quest : playerJournal()->quests()) {
    // Several quests can count as followed at once; one without a spot is passed over and the next
    // in the journal's order is tried.
    if (quest->state() != QuestRuntime::QuestState::Active || !TrackQuestGroup::isFollowed(quest->id)) continue;
    if (Object* spot = spotOf(quest->id)) return spot;
  }
  return nullptr;
}

void TaskOnMap::show(const std::string& quest) {
  const Object* spot = spotOf(quest);
  if (spot && ViewDrag::Instance) ViewDrag::Instance->MoveSmoothlyCameraToPosition(spot->position());
}
