/*
 * Brings the horde, keeps count of it and sends it off. The routine watch looks at the threat once
 * a second and only raises startSpawnZombies; onFrame takes the flag and creates the zombies. From
 * then on spawnedEnemies is the measure: zombies leave it through ClearListEnemies, and when it is
 * empty, or the hero dead, end hands the result to Classic::Horde.
 */
#include "game/events/horde/zombie_wave_control.h"

#include <algorithm>

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/text/numbers.h"
#include "engine/widgets/label.h"
#include "game/building/building_assistant.h"
#include "game/characters/base_character_controller.h"
#include "game/core/clock_texts.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/saved_game.h"
#include "game/events/horde/wave_zombie.h"
#include "game/global_map/classic/threats.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/windows/quest_herald.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

REGISTER(ZombieWaveControl)

namespace {

constexpr int kSecondsOfWarning = 60;
constexpr float kRoomFromBase = 20;
constexpr float kSpreadOfHorde = 5;

// Where the pieces stand that they can bring down.
std::vector<Vector3> standingPieces() {
  std::vector<Vector3> places;
  if (!BuildingAssistant::Instance) return places;
  for (const auto& built : BuildingAssistant::Instance->buildedItemsGO) {
    if (built->buildingItem->canBeRuined() && !built->buildingItem->isRuined())
      places.push_back(built->buildingItemGO->position());
  }
  return places;
}

}  // namespace

Routine ZombieWaveControl::watch() {
  for (bool isWarned = false;;) {
    co_await seconds(1);
    // Nothing is announced or begun while a horde is here, the hero is dead or the herald is busy;
    // it is tried again a second later.
    if (state == StateOfWave::Began || isHeroDead() || !QuestHerald::isQuiet()) continue;
    if (Classic::Horde::isAtHome()) {
      startSpawnZombies = true;
    } else if (Classic::Horde::secondsLeft().value_or(kSecondsOfWarning) < kSecondsOfWarning) {
      if (!std::exchange(isWarned, true)) tellPlayer("Raiders/Horde_Near");
    }
  }
}

void ZombieWaveControl::onFrame() {
  if (std::exchange(startSpawnZombies, false)) CalculateSpawnEnemies();
  showNews();
  if (state != StateOfWave::Began) return;
  // Zombies destroyed without signing off leave empty entries, which would keep the wave from
  // ending.
  std::erase(spawnedEnemies, nullptr);
  if (isHeroDead() || spawnedEnemies.empty()) end(isHeroDead());
}

void ZombieWaveControl::showNews() {
  // With no horde on its way this gives a full hour, which is just too much for the plate to show.
  const int left = Classic::Horde::secondsLeft().value_or(kSecondsInHour);
  const bool isHere = state == StateOfWave::Began;
  const bool isHudShown = Status::Instance && Status::Instance->objectUI->active();
  setShown(plate, isHudShown && (isHere || left < kSecondsInHour));
  // During the wave the number of zombies left stands here, before it the minutes until they come.
  if (news) news->setText(isHere ? toText(spawnedEnemies.size()) : minutesText(std::max(left, 0)));
}

void ZombieWaveControl::CalculateSpawnEnemies() {
  state = StateOfWave::Began;
  Classic::Horde::arrive();
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerMusic(screamZombies);
  screamZombies->play();
  tellPlayer("Raiders/Horde_Here");

  const std::vector<Vector3> base = standingPieces();
  const std::size_t from = FindPointForSpawn(base), sides = spawnerPoints.size();
  // The goal is the point half way round the list: with four points and a start at 3, it is (3 +
  // 2) % 4 = 1. This needs at least one point, listed in order around the place.
  tmpPointDirection = spawnerPoints[(from + sides / 2) % sides]->position();
  for (int count = 0; count < countZombiesForSpawn; ++count) {
    Object& zombie = SpawnZombies(*dice().pick(typeOfEnemies), *spawnerPoints[from]);
    // Wherever the base stands, their way leads through it.
    zombie.find<AdditionalControllerZombieWave>()->march(*this, base.empty() ? tmpPointDirection : dice().pick(base));
  }
}

// The first that is well clear of the base, or else the farthest from it.
std::size_t ZombieWaveControl::FindPointForSpawn(const std::vector<Vector3>& base) const {
  if (base.empty()) return static_cast<std::size_t>(dice().index(spawnerPoints.size()));
  std::vector<float> rooms;
  for (const Object* point : spawnerPoints) {
    float room = kUnreachable;
    for (const Vector3 piece : base) room = std::min(room, distance(piece, point->position()));
    // One entry is pushed for each point passed over, so the size is the index of this one. Rooms
    // of 12 and 18 followed by 25 return 2; 12, 18 and 15 run through, and the largest, at 1, is
    // taken.
    if (room > kRoomFromBase) return rooms.size();
    rooms.push_back(room);
  }
  return static_cast<std::size_t>(std::ranges::max_element(rooms) - rooms.begin());
}

Object& ZombieWaveControl::SpawnZombies(Object& objectSpawn, const Object& point) {
  const Vector3 aside{dice().between(-kSpreadOfHorde, kSpreadOfHorde), 0,
                      dice().between(-kSpreadOfHorde, kSpreadOfHorde)};
  // Nobody comes into being behind a wall, or in the lake.
  const Vector3 middle = navigation().nearest(point.position(), kSpreadOfHorde).value_or(point.position());
  // Each is set up to 5 aside on both axes. If the ground ends on the way there, he stands where
  // it ends.
  const MeshTrace way = navigation().trace(middle, middle + aside);
  Object& zombie =
      instantiate(objectSpawn, way.interrupted ? way.point : middle + aside, point.rotation(), ZombiesWaveParent);
  standApart(zombie);
  spawnedEnemies.emplace_back(&zombie);
  return zombie;
}

void ZombieWaveControl::ClearListEnemies(const Object& deadEnemy) {
  // Only the count changes here. Destroying the object is left to the caller, and onFrame notices
  // when the list is empty.
  std::erase_if(spawnedEnemies, [&](const Object* zombie) { return zombie == &deadEnemy; });
}

void ZombieWaveControl::DestroyAllZombies() {
  spawnedEnemies.clear();
  // Goes by the parent, not the list, so it also reaches the dead who have already left the count.
  for (Object* zombie : ZombiesWaveParent->children()) destroy(zombie);
}

void ZombieWaveControl::end(bool hasKilled) {
  // This lets watch look out for the next horde and keeps onFrame from ending this one again.
  state = StateOfWave::Approaching;
  screamZombies->stop();
  Classic::Horde::leave(hasKilled);
  // Asked for after leave, so that the departure is part of what is saved.
  SavedGame::askForSave();
  if (!hasKilled) tellPlayer("Raiders/Horde_Over");
}
