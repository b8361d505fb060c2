/*
 * Swaps one scene for the next behind a loading screen. A request runs through change, or through
 * firstStart when the game begins; both fill in the screen, tell that the old scene is gone and go
 * on to load, which reads the new scene but holds its activation until the bar is full. The
 * released scene then comes to arrive, which tells the listeners and starts close. _isWorked
 * covers the time from the request to the full bar, and awaited_ the rest until arrive is through.
 * showDestination has to run before load, which reads the current place that it may set.
 */
#include "game/locations/location_loader.h"

#include "engine/content/content.h"
#include "engine/content/loading.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "engine/platform/device.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/image.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/map_scenes.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/loading_stage.h"
#include "game/locations/save/place_debts.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/popups/exit_game.h"

REGISTER(LocationLoader)

namespace {

constexpr double kSecondsToUnload = 0.5;
constexpr double kSecondsOfPause = 2;
constexpr float kProgressOfActivation = 0.1f;  // the part that comes after everything has been read

// Not every scene is called like its member of `SceneName`; either name leads there.
std::string knownOrHome(const std::string& sceneName) {
  // A member's name is swapped for its file name and looked up again, until the file bears the
  // same name or the name is no member. A name that the source lacks, or a missing source, gives
  // Home and an error in the log.
  const auto member = parseEnum<SceneName>(sceneName);
  const std::string* file = member ? GameManager::Scenes().find(*member) : nullptr;
  if (file && *file != sceneName) return knownOrHome(*file);
  if (scenes().source() && scenes().source()->has(sceneName)) return sceneName;
  logError("There is no scene {}", sceneName);
  return textOf(SceneName::Home);
}

// What has no name of its own, as a small cave, goes by that of the place on the map in which it lies.
std::string destinationTerm(SceneName scene) {
  if (std::string own = GameManager::GetSceneNameLocalizationKey(scene); !own.empty()) return own;
  const auto* around = GlobalMap::GlobalMap::GetCurrentLocationInfo();
  return around ? around->nameTerm() : "Destinations_Name/Home";
}

// Several places of the map may lead to one scene; he has come from the one at which he is.
GlobalMap::BaseMapLocationConfiguration* placeAround(SceneName scene) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(scene);
  // With null the caller leaves the current place as it was, so a cave without a place on the map
  // still counts as part of the one around it.
  if (!setting || !setting->mapLocationConfiguration) return nullptr;
  for (auto* place : loadAssets<GlobalMap::BaseMapLocationConfiguration>("map/locations")) {
    if (place->leadsTo(scene) && GlobalMap::GlobalMap::CheckCurrentLocation(place->nameKey)) return place;
  }
  // He is at none of the places that lead there, so the one named in the scene's own setting has
  // to do.
  return setting->mapLocationConfiguration;
}

// The fraction is cut off and not rounded: 57.9 shows as 57.
void showNumber(Label* label, float number) {
  showText(label, toText(towardZero(number)));
}

}  // namespace

// Goes by what is drawn and not by the state of the change, so it stays true during the pause
// after arrival, when isChangingScene is false again.
bool LocationLoader::isCovering() {
  return Instance && Instance->canvasGroup && Instance->canvasGroup->opacity() > 0;
}

void LocationLoader::onCreate() {
  Instance = this;
  // Told before anything of the new scene starts.
  scenes().sceneLoaded.add(this, &LocationLoader::arrive);
}

void LocationLoader::onStart() {
  // Set before the routine starts, so that a request made during the first load is dropped like
  // one made during a later change.
  _isWorked = true;
  start(firstStart());
}

void LocationLoader::LoadScene(SceneName sceneName) {
  LoadSceneByName(textOf(sceneName));
}

void LocationLoader::LoadSceneByName(const std::string& sceneName) {
  // A request during a running change is dropped, not queued. Once the bar is full the flag is
  // down again, and a request made before the new scene has arrived is taken; change then waits
  // for that arrival.
  if (_isWorked) return;
  _isWorked = true;
  PlaceDebts::payAll();
  // An open window gives its things back to its chest or bench, which is gone with the place.
  MenuExit::closeAllWindows();
  // Taken back in arrive, on whichever controller exists by then.
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->InTransit = true;
  const std::string next = knownOrHome(sceneName);
  Stored::kNameNextScene.set(next);
  start(change(next));
}

// From the main menu, which needs no farewell.
Routine LocationLoader::firstStart() {
  IntermediateScreenShown();
  // The name is taken first, because after setActive the active scene is the one of this loader.
  const std::string menu = scenes().active().name();
  scenes().setActive(*object().scene());
  scenes().unload(menu);
  // The run goes on in the scene stored by the last change; a name that is no longer known leads
  // to Home.
  const std::string next = knownOrHome(Stored::kNameNextScene.get());
  leavePrevious(next);

  showNumbers();
  if (Stored::kFlagTutorial.get()) showTutorialPicture("Image_Boat");
  showRandomHint();
  showDestination(next);
  co_await load(next);
}

Routine LocationLoader::change(std::string sceneName) {
  // A change that is asked for while the last scene still wakes follows it.
  while (!awaited_.empty()) co_await nextFrame();
  // The last arrival may still be in its two seconds of pause. Its close would otherwise hide the
  // screen that is put up here.
  closing_.stop();
  device().staysAwake = true;
  if (stage) stage->forgetStill();
  showScreen(true);
  if (storedSettings().has("FlagNotArrivedHome")) showTutorialPicture("Image_ATV");
  if (_loadProgressSlider) _loadProgressSlider->setValue(0);
  showNumbers();
  showDestination(sceneName);
  co_await endOfFrame();

  // Has to be remembered before the loader's own scene becomes the active one, or there would be
  // nothing left to tell which scene to unload.
  const Ref<Scene> previous = &scenes().active();
  scenes().setActive(*object().scene());
  showElements(true);
  showRandomHint();
  co_await endOfFrame();

  IntermediateScreenShown();
  co_await realSeconds(kSecondsToUnload);  // a talk may have stopped the game's time
  // After a load that failed, the active scene is still the loader's own, which must stay. The
  // reference is also tested because the scene may have gone during the waits.
  if (previous && previous != object().scene()) co_await scenes().unload(previous->name());
  leavePrevious(sceneName);
  co_await load(sceneName);
}

// Whatever a quest has stored since then, the save that opens now is that of the scene that loads.
void LocationLoader::leavePrevious(const std::string& sceneName) {
  Stored::kNameNextScene.set(sceneName);
  // Comes after the name is stored: LocationManager saves the old location and opens the save of
  // the next one while it handles this event.
  PreviousSceneUnloaded(*object().scene());
}

// The common end of firstStart and change. It returns before the new scene has arrived; the rest
// happens in arrive.
Routine LocationLoader::load(std::string sceneName) {
  loadSceneStartTime = time().now();
  co_await releaseUnused();
  const auto* place = GlobalMap::GlobalMap::GetCurrentLocationInfo();
  if (place && GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->location1 = textOf(place->nameKey);
  SceneLoading loading = scenes().loadBeside(sceneName);
  // The scene is read in the background but does not wake until the hold is lifted below, after
  // the bar has run full.
  loading.holdActivation(true);
  if (stage) stage->show(SceneFiles::isMap(sceneName) ? nullptr : place);
  co_await fillBar(loading);
  if (stage) stage->hide();
  if (loading.failed()) {
    logError("The scene {} can't be loaded", sceneName);
  } else {
    // Has to be set before the hold is lifted, since arrive ignores a scene that is not awaited.
    // After a failure it stays empty, so that the next change does not wait for a scene that will
    // not come.
    awaited_ = sceneName;
  }
  loading.holdActivation(false);
  _isWorked = false;
  device().staysAwake = false;
}

// Lets the bar follow the loading at no more than _sliderSpeed a second, in real time. With the
// default of 0.1 it takes about ten seconds, however fast the scene is read, and load waits for
// it.
Routine LocationLoader::fillBar(SceneLoading loading) {
  for (float value = 0; value < 1;) {
    co_await nextFrame();
    // While activation is held the progress lacks its last part, which is added here: 0.5 read
    // lets the bar go to 0.6, and 0.9 lets it fill. A failed load aims straight at 1, so that the
    // loop ends.
    const float target = loading.failed() ? 1 : loading.progress() + kProgressOfActivation;
    if (value >= target) continue;
    value = std::min(value + _sliderSpeed * time().realDelta(), target);
    if (_loadProgressSlider) _loadProgressSlider->setValue(value);
    if (stage) stage->setProgress(value);
    if (time().scale() >= 1) continue;
    logWarning("был timescale на карте: {}", toText(time().scale()));
    time().setScale(1);
  }
}

void LocationLoader::arrive(Scene& scene) {
  // The event comes for other scenes too, which must not end the change.
  if (scene.name() != awaited_) return;
  scenes().setActive(scene);
  logInfo("---Scene {} loading time: {}", scene.name(), toText(time().now() - loadSceneStartTime));
  loadSceneStartTime = time().now();
  // Sent while awaited_ is still set: for the listeners isChangingScene is true, and a change that
  // waits does not start before they are through.
  NextSceneLoaded(scene);
  awaited_.clear();
  closing_ = start(close());
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->InTransit = false;
  // Does not wait for close, so with a pause the screen is still to be seen when this is sent.
  IntermediateScreenHidden();
}

Routine LocationLoader::close() {
  if (pauseEnable) co_await realSeconds(kSecondsOfPause);
  hideScreen();
}

void LocationLoader::skipPause() {
  if (!closing_) return;
  // Stopped first, or the routine would hide the screen again later, perhaps that of a new change.
  closing_.stop();
  hideScreen();
}

void LocationLoader::hideScreen() {
  showScreen(false);
  // Brings back the usual parts for the next change if a tutorial picture has taken their place.
  if (CanvasTutorial && CanvasTutorial->active()) showUsualPanel(true);
  showElements(false);
}

void LocationLoader::showScreen(bool visible) {
  if (!canvasGroup) return;
  canvasGroup->setOpacity(visible ? 1 : 0);
  // Goes together with the opacity, since a group that is merely transparent would still catch the
  // clicks meant for the game.
  canvasGroup->setTakesPointer(visible);
}

void LocationLoader::showElements(bool visible) {
  for (const Ref<Object>& element : screenElements) setShown(element, visible);
}

void LocationLoader::showNumbers() {
  const GameManager* game = GameManager::Instance;
  if (!game) return;
  showNumber(hunger, game->hunger());
  showNumber(water, game->water());
  showNumber(energy, game->Energy());
  showNumber(HP, game->HP());
}

void LocationLoader::showDestination(const std::string& sceneName) {
  // The global map appears without the pause that other scenes get.
  pauseEnable = !SceneFiles::isMap(sceneName);
  const SceneName scene = GameManager::ConvertToSceneName(sceneName);
  if (auto* place = placeAround(scene)) {
    // Has to come before destinationTerm below, which falls back on the name of the current place.
    GlobalMap::GlobalMap::SetCurrentLocationInfo(place);
    logInfo("Установленно {}", place->name());
  }
  if (!locationNameLocalize) return;
  locationNameLocalize->setTerm(scene == SceneName::MapScene ? "Destinations_Name/GlobalMap" : destinationTerm(scene));
}

void LocationLoader::showRandomHint() {
  const MessageScriptableObject hint = dice().pick(messages);
  // Without a text the panel and its speakers stay as they are.
  if (hint.term.empty()) return;
  setShown(MessagePanel, true);
  showTerm(messageLocalizeComponent, hint.term);
  setShown(Owen, hint.messageModel == MessageModels::Owen);
  setShown(Jill, hint.messageModel == MessageModels::Jill);
  setShown(Hero, hint.messageModel == MessageModels::Hero);
}

void LocationLoader::showTutorialPicture(const std::string& picture) {
  if (!CanvasTutorial) return;
  showUsualPanel(false);
  // The image may itself be switched off, so inactive ones are searched too.
  if (auto* image = CanvasTutorial->findBelow<Image>(Inactive::Include)) image->setSprite(picture);
}

void LocationLoader::showUsualPanel(bool visible) {
  setShown(CanvasTutorial, !visible);
  for (const Ref<Object>& part : {Owen, Jill, Hero, MessagePanel, BGUssual, BGArmblade}) setShown(part, visible);
}
