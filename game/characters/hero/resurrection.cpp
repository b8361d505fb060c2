/*
 * Decides where the fallen hero wakes, strips and heals him, stores the new place and loads it,
 * and runs the popup in which the player chooses between the drone and waking elsewhere.
 * `prescribedScene` only answers whether a place is forced on him; `wakeIn` does the work, and
 * `wakeAtHome` notes the death first and then goes through it. Both do nothing while the loader is
 * busy, so a second press cannot begin it all again.
 */
#include "game/characters/hero/resurrection.h"

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/widget_group.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/events/theft/captive_quest.h"
#include "game/global_map/classic/threats.h"
#include "game/global_map/global_map_handle.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_loader.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/helpers/button_keys.h"

REGISTER(DeathPopupHelper)

namespace {

constexpr float kReadable = 0.5f;  // of the popup's full opacity
constexpr Key kKeyOfBright = Key::Enter;
constexpr Key kKeyOfOther = Key::H;  // whoever has not seen that he is dead wants nothing else with it

void startAfresh(GameManager& game) {
  InventoryManager::RemoveAllItemsInventoryWithoutQuestItems();
  InventoryManager::RemoveAllCurrentEquippableItemsWithoutQuestItems();
  game.recoverFully();
}

void muteMusic(bool muted) {
  if (AudioSettings::Instance) AudioSettings::Instance->SetMuteMusic(muted);
}

}  // namespace

std::optional<SceneName> Resurrection::prescribedScene() {
  // The order is the rank: a stored scene name goes before the prison, and the prison before a
  // quest on the map. A stored text that names no scene is passed over.
  if (const auto blocked = parseEnum<SceneName>(Stored::kBlockedSceneName.get())) return blocked;
  if (Stored::kPrisonEventActive.get()) return SceneName::Prison;
  std::string quest;
  SceneName scene{};
  // Here true means that nothing is prescribed; only after a false answer is `scene` used.
  if (GlobalMap::GlobalMapHandle::Instance().CheckRestrictionOfMovementOnTheMapWithQuest(quest, scene)) return {};
  return scene;
}

void Resurrection::wakeIn(SceneName scene) {
  // Asked before anything is taken from him, or he would lose his things without being moved.
  if (LocationLoader::Instance->IsWorked()) return;
  GameManager& game = *GameManager::Instance;
  startAfresh(game);

  const std::string name = textOf(scene);
  game.difficulty = DifficultyType::None;
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->Ressurect();
  Stored::kCurrentLocation.set(name);
  makeReady(name);
  if (scene == SceneName::Prison) {
    Stored::kBuildingNumberPrison.remove();
    Stored::kNeedClearPrisonLocationSave.set(true);
  }
  // Everything above has to be stored before this, and this before the load, so that the save
  // already names the place where he wakes.
  PlayerPrefsExtend::Save();
  LocationLoader::Instance->LoadScene(scene);
}

void Resurrection::wakeAtHome() {
  // `wakeIn` asks the same, but too late for the notes below, which would be written although he
  // goes nowhere.
  if (LocationLoader::Instance->IsWorked()) return;
  // A time that is already there stays; only the first one is written.
  if (!Stored::kTimeAtHome.exists()) {
    logInfo("ENTER HOME LOCK");
    Stored::kTimeAtHome.set(trustedLocalNow());
  }
  // Some stories go on from where he has died.
  const SceneName fellIn = GameManager::GetActiveSceneName();
  if (fellIn != SceneName::Prison) CaptiveQuestContoller::kHasDied.set(true);
  if (fellIn == SceneName::Arena) SettingsExtension::SetBool("ArenaNeedStartQuestAfterDie", true);
  if (fellIn == SceneName::Arena2) SettingsExtension::SetBool("Arena2NeedStartQuestAfterDie", true);

  wakeIn(SceneName::Home);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->ResurrectTap();
}

// He wakes with next to nothing, and must have time to arm himself.
void Resurrection::makeReady(const std::string& scene) {
  forgetWayDown(scene);
  if (scene == SceneFiles::kHome) Classic::Horde::holdOff();
}

void Resurrection::forgetWayDown(const std::string& scene) {
  // The pair is kept only if the lower scene is the very one he wakes in. Otherwise both go
  // together, so that no parent is left without its sub-scene.
  if (Stored::kNameNextSceneSub.get() == scene) return;
  Stored::kNameNextSceneParent.remove();
  Stored::kNameNextSceneSub.remove();
}

void DeathPopupHelper::offerDrone(bool hasOne, bool canBuyOne) {
  // With no drone in stock but the means to buy one, the button is bright, works and has Enter,
  // while `noDrone` is shown in place of `supply`.
  const bool canBeHad = hasOne || canBuyOne;
  reanimateButton->setInteractive(canBeHad);
  reanimateButton->object().find<Image>()->setSprite(canBeHad ? "button_accent" : "button");
  resurrectButton->object().find<Image>()->setSprite(canBeHad ? "button" : "button_accent");
  ButtonKey::turnTo(*reanimateButton, canBeHad ? kKeyOfBright : kKeyOfOther);
  ButtonKey::turnTo(*resurrectButton, canBeHad ? kKeyOfOther : kKeyOfBright);
  ButtonKey::rest(*reanimateButton, !canBeHad);
  supply->setActive(hasOne);
  noDrone->setActive(!hasOne);
}

void DeathPopupHelper::onEnable() {
  muteMusic(true);
  start(fadeIn());
}

void DeathPopupHelper::onDisable() {
  muteMusic(false);
}

// A thumb that is still striking must not choose for him. Whoever can read the buttons can use them.
Routine DeathPopupHelper::fadeIn() {
  WidgetGroup& group = *object().find<WidgetGroup>();
  // Real time, so the popup also appears while the game's own time stands still.
  for (float progress = 0; progress < 1; progress += time().realDelta() * speed) {
    // The square delays the buttons as well: half opacity is reached at a progress of about 0.71,
    // not 0.5.
    const float opacity = progress * progress;  // for the first moments the body is still to be seen
    group.setOpacity(opacity);
    group.setInteractive(opacity >= kReadable);
    co_await nextFrame();
  }
  // The loop ends without showing the last step, for instance after 0.98 with an opacity of 0.96,
  // so the full value is set here.
  group.setOpacity(1);
  group.setInteractive(true);
}
