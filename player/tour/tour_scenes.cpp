/*
 * Brings the game to a place and waits until it is ready for the next step. story() does the whole
 * start: it settles what the game would ask or announce, loads "Init", lets the loading screen
 * pass and calls go() if another scene is wanted; begin() and chapter() build on it. listen() taps
 * through a talk. passLoadingScreen() and the tapping in listen() have limits, so that an endless
 * loading screen or talk fails the tour.
 */
#include <stdexcept>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/every_day.h"
#include "game/locations/location_loader.h"
#include "game/npcs/shops/share_quest_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/diary/diary_controller.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/start/version.h"
#include "game/ui/popups/what_is_new_popup.h"
#include "player/program.h"
#include "player/tour/tour.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

namespace {

constexpr double kLongestLoading = 60;
constexpr int kMostTapsOfTalk = 200;

// These speak up when the clock or chance says so, which no written tour can wait for.
void hushBystanders() {
  // The three have to exist by now, so story() calls this from the intermediate screen and not
  // before the loading.
  findFirst<DiaryController>()->opensJournal = false;
  findFirst<AlchimistQuestController>()->toEnableAlchemist = false;
  findFirst<ShareQuestManager>()->shareQuest = nullptr;
}

}  // namespace

void Tour::scene(const Words& words) {
  const SceneLoading loading = scenes().load(word(words, 1, "the name of a scene"));
  while (!loading.done()) pass(kFrame);
  if (loading.failed()) throw std::runtime_error("it could not be loaded");
  pass(kFrame);
}

// The road from the agreement to the first place, with every question answered in advance.
void Tour::begin(const Words& words) {
  LocationLoader::IntermediateScreenShown.add([] { QuestsController::Instance->leaveOutStory(); });
  story(words);
}

void Tour::story(const Words& words) {
  // New days stay left out unless the step "days" came before this one.
  EveryDay::isLeftOut = !hasNewDays_;
  Stored::kLicenseAgree.set(true);
  WhatIsNewPopup::SetLastShownOnVersion(kGameVersion);
  // The handler must be added before the loading begins. It stays registered, but isFirst lets it
  // act at the first screen only.
  LocationLoader::IntermediateScreenShown.add([isFirst = true]() mutable {
    if (std::exchange(isFirst, false)) hushBystanders();
  });
  scene({"scene", "Init"});
  passLoadingScreen();
  if (words.size() > 1 && words[1] != scenes().active().name()) go(words);
}

void Tour::chapter(const Words& words) {
  story({"story", "Home"});
  beginChapter(word(words, 1, "a chapter or a main quest"));
  pass(kFrame);
}

// Waits for somebody to speak, and taps on until he has finished. With a number of seconds nobody has to.
void Tour::listen(const Words& words) {
  const QuestRuntime::AlertWindow& talk = QuestRuntime::QuestSettings::current().alerts();
  if (words.size() == 1) {
    await({"await", "Quest Alert UI", "shown"});
  } else {
    for (double left = number(words, 1, "seconds"); left > 0 && !talk.isVisible(); left -= kFrame) pass(kFrame);
  }
  for (int taps = 0; talk.isVisible(); ++taps) {
    if (taps > kMostTapsOfTalk) throw std::runtime_error("the talk does not end");
    // While the talk has no body there is nothing to tap, so a frame passes instead; it counts
    // towards the limit all the same.
    talk.body() ? tap({"tap", "Quest Alert UI/Plate"}) : pass(kFrame);
  }
}

void Tour::go(const Words& words) {
  if (words.size() > 1) {
    if (words[1] != textOf(SceneName::Military_bunker)) Stored::kFlagTutorial.set(false);
    GameManager::Instance->LoadScene(words[1]);
  }
  passLoadingScreen();
  if (words.size() > 1 && words[1] != scenes().active().name())
    throw std::runtime_error("this is " + scenes().active().name());
}

void Tour::passLoadingScreen() {
  // A loader that does not exist yet counts as loading, so that the wait cannot end before the
  // loading has begun.
  const auto isLoading = [] { return !LocationLoader::Instance || LocationLoader::Instance->IsWorked(); };
  for (double time = 0; isLoading() || LocationLoader::isCovering(); time += kFrame) {
    if (time > kLongestLoading) throw std::runtime_error("the loading does not end");
    program_.frame(kFrame, false);
  }
  pass(kFrame);
}

void Tour::restart(const Words&) {
  // The calendar is carried over the restart, so that days moved by earlier steps remain moved.
  const Clock::WallTime wall = time().wall();
  program_.restart();
  time().setWall(wall);
}
