/*
 * Hangs the store's canvas, from the template that fits the screen's ratio, below the first
 * StoreInit to be created and keeps it across scenes; a later one destroys itself before it
 * touches anything.
 */
#include "game/store/store_init.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/store/payment/purchaser.h"
#include "game/ui/popups/popup.h"

REGISTER(StoreInit)

std::string StoreInit::GetCanvasResourcesPath() {
  const Ratio ratio = GameManager::GetRatio();
  return ratio == Ratio::_4x3  ? "UI/StoreCanvas_4x3"
         : ratio == Ratio::_2n ? "UI/StoreCanvas_2x1"
                               : "UI/StoreCanvas_16x9";
}

bool StoreInit::storeLock() {
  return !Purchaser::Instance || !Purchaser::Instance->sellsAnything();
}

void StoreInit::sayLocked() {
  Popup::open("UI/Store/StoreLockWindow");
}

void StoreInit::onCreate() {
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object().root());
  Object* stored = canvasTemplatePreload ? canvasTemplatePreload.get() : loadTemplate(GetCanvasResourcesPath());
  canvasTemplatePreload = nullptr;
  // Without a template canvas stays empty, yet Instance is already set, so a later StoreInit does
  // not try again.
  if (stored) canvas = &instantiate(*stored, &object());
}
