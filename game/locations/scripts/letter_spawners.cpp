/*
 * Puts letters at randomly drawn points when a location that is not new starts, and shows a letter
 * already placed in the scene when its quest message comes.
 */
#include "game/locations/scripts/letter_spawners.h"

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "game/core/if_present.h"
#include "game/locations/location_manager.h"

REGISTER(LetterSpawnController)
REGISTER(LetterSpawner)

void LetterSpawnController::onStart() {
  if (LocationManager::Instance && !LocationManager::Instance->isNew) SpawnLetter();
}

void LetterSpawnController::SpawnLetter() {
  if (!LetterPrefab) LetterPrefab = loadTemplate("Resource/Letter");
  std::erase(LetterSpawnPoints, nullptr);
  for (int made = 0; LetterPrefab && made < LetterSpawnCount && !LetterSpawnPoints.empty(); ++made) {
    const auto point = LetterSpawnPoints.begin() + dice().index(LetterSpawnPoints.size());
    instantiate(*LetterPrefab, point->get());
    // An entry is used up once drawn, so a count of 5 with three points gives three letters and
    // the loop ends.
    LetterSpawnPoints.erase(point);
  }
}

void LetterSpawner::OnMessage(const QuestRuntime::Message&) {
  setShown(letter, true);
}
