/*
 * Fills the screen while another scene loads. onStart takes the name of that scene from the saved
 * values, picks one panel and starts load, which opens a bundle if the scene needs it, loads with
 * activation held back and lets the scene in after a time for reading. If bundle or scene can't be
 * loaded, an error is logged and the routine ends. ShowNextText and ShowNextWeapon change the
 * panel without touching the loading.
 */
#include "game/locations/scene_preloading.h"

#include <algorithm>

#include "engine/content/content_files.h"
#include "engine/content/content_store.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/storage/files.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/saving/shared_values.h"

REGISTER(ScenePreloading)

namespace {

constexpr StoredValue<int> kShowMessageWithLadder{"ShowMessageWithLadder"};
constexpr double kSecondsToBegin = 0.1;
constexpr double kSecondsToRead = 3;
constexpr float kLoaded = 0.9f;
constexpr float kNearlyFull = 0.95f;

int numberOfHints() {
  // At least 1, since ShowNextText divides by it and choosePanel draws a number from 1 up to it.
  return std::max(static_cast<int>(localisation().terms("UsefulHints").size()), 1);
}

}  // namespace

void ScenePreloading::onStart() {
  nameNextScene = Stored::kNameNextScene.get();
  choosePanel();
  start(load());
}

void ScenePreloading::choosePanel() {
  // The flag is cleared as it is read, so this panel shows once; the ladder message below likewise
  // removes its key.
  if (GameManager::Instance && std::exchange(GameManager::Instance->isFirstScreen, false)) {
    showOnly(loadingPanel, localizeTextLoadingMessage, "Loading/DontTurnOffDevice");
  } else if (kShowMessageWithLadder.exists()) {
    kShowMessageWithLadder.remove();
    showOnly(ladderPanel, localizeTextMessageWithLadder, "UsefulHints/Hint_9");
  } else if (dice().whole(0, 1) == 1 || VariationWeaponsTips.empty()) {
    showHint(dice().whole(1, numberOfHints()));
  } else {
    showWeapon(dice().pick(VariationWeaponsTips));
  }
}

void ScenePreloading::showOnly(const Object* panel, Translation* text, const std::string& term) {
  for (Object* each : {textPanel, weaponPanel, loadingPanel, ladderPanel}) setShown(each, each == panel);
  showTerm(text, term);
}

void ScenePreloading::showHint(int number) {
  showOnly(textPanel, localizeText, "UsefulHints/Hint_" + toText(number));
  // Hint 3 takes Images[2]. A hint beyond the list leaves the earlier picture standing.
  if (TextImage && number <= std::ssize(Images)) TextImage->setSprite(Images[number - 1]);
}

void ScenePreloading::showWeapon(const WeaponsTips& tip) {
  showOnly(weaponPanel, localizeWeaponName, tip.TermItemName);
  showTerm(localizeWeaponDesc, tip.TermItemDesc);
  // The model of the tip before goes first, or they would pile up under WeaponParent.
  destroy(WeaponObject);
  if (tip.WeaponPrefab) WeaponObject = &instantiate(*tip.WeaponPrefab, WeaponParent);
}

void ScenePreloading::ShowNextText() {
  showHint(_TextNumber);
  // With 5 hints, 4 gives 5 and 5 gives 1.
  _TextNumber = _TextNumber % numberOfHints() + 1;
}

void ScenePreloading::ShowNextWeapon() {
  if (!VariationWeaponsTips.empty()) showWeapon(VariationWeaponsTips[_WeaponNumber++ % VariationWeaponsTips.size()]);
}

// False where the scene lies in a bundle that isn't there.
bool ScenePreloading::openBundle() const {
  GameManager* game = GameManager::Instance;
  const auto isInBundle = [&](const SceneOptions& scene) {
    return scene.loadFromBundle && scene.name == nameNextScene;
  };
  // Nothing is to be opened without a GameManager, with the bundle already open, or for a scene
  // not marked as lying in one. The GameManager keeps the bundle, so a later call finds it open.
  if (!game || game->AssetBundleScenes || std::ranges::none_of(game->SceneOptionsList, isInBundle)) return true;
  game->AssetBundleScenes = ContentFiles::open(dataFolder() / "AssetBundles" / "scenes_");
  if (game->AssetBundleScenes) ContentStore::current().add(game->AssetBundleScenes);
  return game->AssetBundleScenes != nullptr;
}

Routine ScenePreloading::load() {
  co_await seconds(kSecondsToBegin);
  if (!openBundle()) co_return logError("Failed to load AssetBundle!");

  SceneLoading operation = scenes().load(withoutExtension(nameNextScene));
  // Held back so that the scene can't replace this screen before the wait below is over.
  operation.holdActivation(true);
  while (!operation.failed() && operation.progress() < kLoaded) {
    if (LoadingSlider) LoadingSlider->setValue(operation.progress());
    co_await nextFrame();
  }
  if (operation.failed())
    co_return logError("Не удалось загрузить сцену: {}\nIt is not among the scenes.", nameNextScene);
  if (LoadingSlider) LoadingSlider->setValue(kNearlyFull);
  co_await seconds(kSecondsToRead);
  operation.holdActivation(false);
}
