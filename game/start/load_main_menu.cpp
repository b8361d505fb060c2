/*
 * Warms up the game before the main menu. run and preload go side by side: run wakes the plugins,
 * then waits for preloadDone and, for a limited time, for the adverts, and loads the menu scene.
 * preload puts two canvas templates into static members, where they outlast this object.
 */
#include "game/start/load_main_menu.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/platform/device.h"
#include "game/core/scene_files.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/services/ads_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store_init.h"

REGISTER(LoadMainMenu)

using Corvane::Inventory::InventoryMain;
using MakerKit::Sdk::AdsManager;

namespace {

constexpr double kSecondsBetweenServices = 0.5;
constexpr double kLongestWaitForAdverts = 10;  // the game is worth more than its adverts

}  // namespace

void LoadMainMenu::onStart() {
  start(run());
}

bool LoadMainMenu::isChinese() {
  const SystemLanguage language = device().language;
  return language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified ||
         language == SystemLanguage::ChineseTraditional;
}

Routine LoadMainMenu::run() {
  start(preload());
  for (const Ref<Object>& plugin : plugins) {
    co_await seconds(kSecondsBetweenServices);
    // The wait applies to empty entries and to one that stays off as well: four entries take at
    // least 2 seconds.
    const bool staysOff = isChinese() && plugin && plugin->find<GameAnaliticsManager>();
    if (plugin && !staysOff) plugin->setActive(true);
  }
  while (!preloadDone) co_await nextFrame();

  // Measured from here, so that the time spent on plugins and templates does not shorten the wait
  // for the adverts.
  const double begun = time().realNow();
  co_await until([begun] { return AdsManager::Ready() || time().realNow() - begun > kLongestWaitForAdverts; });
  if (!AdsManager::Ready()) logWarning("The advert service is not ready. The game begins without it.");
  scenes().load(SceneFiles::kMainMenu);
}

Routine LoadMainMenu::preload() {
  co_await nextFrame();
  InventoryMain::canvasPrefabPreload = loadTemplate(InventoryMain::GetCanvasResourcesPath());
  co_await nextFrame();
  StoreInit::canvasTemplatePreload = loadTemplate(StoreInit::GetCanvasResourcesPath());
  preloadDone = true;
}
