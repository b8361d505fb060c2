/*
 * Plays films: two that lead into the story, and one that the player starts and stops. For the
 * first two the end of the film calls LoadScene, which goes through beginStory to note the intro
 * as played and load the next scene. PlayMovieVP2 builds its own player and waits until it is
 * prepared, so that picture and sound start together; SkipVideo takes the same way out earlier.
 */
#include "game/start/play_intro.h"

#include "engine/core/log.h"
#include "engine/platform/input.h"
#include "game/core/game_manager.h"
#include "game/core/saving/settings_extension.h"
#include "game/locations/location_loader.h"
#include "game/services/game_analitics_manager.h"

REGISTER(PlayIntro)
REGISTER(PlayMovieVP2)
REGISTER(PlayMovieVP)

namespace {

constexpr int kIntroNumber = 1;  // as the analytics count cutscenes
constexpr float kShortestWatch = 1.5f;

void beginStory(const std::string& scene) {
  SettingsExtension::SetBool("FlagPlayedIntro", true);
  if (GameManager::Instance) GameManager::Instance->CurrentNeighbor.clear();
  if (LocationLoader::Instance) LocationLoader::Instance->LoadSceneByName(scene);
}

void tellAnalytics(const char* action) {
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Cutscene(kIntroNumber, action);
}

}  // namespace

void PlayIntro::onStart() {
  // Overwrites whatever was in the string, so this film leads to the bunker.
  SceneNameTo = textOf(SceneName::Military_bunker);
  if (videoPlayer) videoPlayer->ended.add(this, [this](VideoPlayer&) { LoadScene(); });
}

void PlayIntro::LoadScene() {
  beginStory(SceneNameTo);
}

void PlayMovieVP2::onStart() {
  start(playVideo());
}

Routine PlayMovieVP2::playVideo() {
  tellAnalytics("Start");
  auto& video = object().add<VideoPlayer>();
  video.stop();
  video.playsAtOnce = false;
  video.clip = videoToPlay;
  video.ended.add(this, [this](VideoPlayer&) { LoadScene(); });
  video.prepare();
  while (!video.isPrepared()) co_await nextFrame();

  video.play();
  if (audioSource) audioSource->playSound(audioToPlay);
  logInfo("Playing Video");
  while (video.isPlaying()) {
    currentTimeVideo = static_cast<float>(video.seconds());
    // Hidden for the first second, then fading in over the next: at 1.25 seconds the opacity is
    // 0.25, at 2 it is 1.
    if (canvasGroup && canvasGroup->opacity() != 1) canvasGroup->setOpacity(clamp01(currentTimeVideo - 1));
    co_await nextFrame();
  }
  logInfo("Done Playing Video");
}

void PlayMovieVP2::SkipVideo() {
  // The time stays 0 until the film runs, so a press during the preparation does nothing.
  if (currentTimeVideo < kShortestWatch) return;
  tellAnalytics("Skip");
  LoadScene();
}

void PlayMovieVP2::LoadScene() {
  beginStory(SceneNameTo);
}

void PlayMovieVP::onStart() {
  player_ = &object().add<VideoPlayer>();
  player_->stop();
  player_->playsAtOnce = false;
  player_->clip = videoClip;
}

void PlayMovieVP::onFrame() {
  if (!player_ || !input().wasButtonPressed("Jump")) return;
  if (player_->isPlaying()) {
    player_->pause();
  } else {
    player_->play();
  }
}
