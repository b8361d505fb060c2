/*
 * Sets up the one game manager: it claims Instance, reads the saved state, and only then listens
 * for saves and loaded scenes. What needs other managers waits for onStart, which passes over
 * those that are absent.
 */
#include "game/core/game_manager.h"

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "game/building/model/building_model.h"
#include "game/core/game_clock.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/saved_dates.h"
#include "game/core/saving/saved_game.h"
#include "game/locations/location_loader.h"
#include "game/npcs/shops/shop_generator.h"
#include "game/services/game_analitics_manager.h"

REGISTER(GameManager)

int GameManager::CurrentDate() {
  return currentDate();
}

// Unlike CurrentDate, this isn't held between 1 and kLastStamp.
int GameManager::CurrentDateLocal() {
  return static_cast<int>(trustedLocalNow().unixSeconds());
}

void GameManager::onCreate() {
  isFirstScreen = true;
  // A second manager goes with its whole object before it reads anything or adds a listener.
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object());

  // Stands ahead of the reads below, so that they find the dates already corrected.
  putSavedDatesRight();
  readTrade();
  _Game::Scripts::Shops::ShopGenerator::LoadShopData(*this);
  readBlueprints();
  dateLiveInGame();  // the first time, it is noted
  readTravelTransport();
  readNumbers();
  Boost::readAll();
  restoreTimeOfDay();
  SavedGame::Writing.add(this, &GameManager::noteSave);
  LocationLoader::NextSceneLoaded.add(this, &GameManager::onSceneLoaded);
  BuildingDataModel = BuildingModel::of(BuildingSceneName::Home);
  loadInteractionIcons();
}

void GameManager::onStart() {
  if (GameAnaliticsManager::Instance) {
    GameAnaliticsManager::Instance->AppLaunch("ordinary");
    GameAnaliticsManager::Instance->StartPlayerLevelProgressionEvent(LVL());
  }
  // Hints end from level 3 on.
  if (LVL() > 2) DisableHints();
  if (AudioSettings::Instance) {
    AudioSettings::Instance->InitVolumeSound();
    AudioSettings::Instance->InitVolumeMusic();
  }
}
