
/*
 * Closes the inventory windows, opens the store, asks for a rating and fills the small number
 * badges. The windows are reached through their shared instances or by a search of the scene, and
 * any of them may be absent, so each is checked before use. Only the store is created here when it
 * is missing.
 */
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/services/player_rating_manager.h"
#include "game/store/store.h"

// The windows that are opened or closed from everywhere.

using _Game::Scripts::RatingSystem::PlayerRatingManager;
using _Game::Scripts::RatingSystem::RateUsOnFivePopup;
using Framework::General::UI::windowOf;

namespace {

constexpr const char* kStore = "UI/StoreMain";

}  // namespace

void GameManager::HideInventoryWindows(bool bag) {
  // Takes a component inside a window and hides the window around it. Both the component and its
  // window may be missing.
  const auto hide = [](const Component* content) {
    if (UIWindow* window = content ? windowOf(*content) : nullptr) window->Hide();
  };
  hide(InventoryWindow::Instance.get());
  const auto* player = PlayerManager::inventoryPlayer();
  if (player) hide(player->characterUI.get());
  hide(Corvane::Inventory::CraftingWindowStandard::Instance.get());
  // With bag set, only the bag, the survivor's own panel and the crafting window close; otherwise
  // every window marked isInventoryWindow follows.
  if (bag) return;
  for (UIWindow* window : findEvery<UIWindow>()) {
    if (window->isInventoryWindow) window->Hide();
  }
}

void GameManager::OpenStore(const std::string& sourse, std::string_view section) {
  // The store is made at the first demand and used again as long as its instance lives.
  if (!Store::Instance) {
    Object* stored = loadTemplate(kStore);
    if (!stored) return;
    Object& store = instantiate(*stored);
    store.setName("StoreMain");
    store.setPosition({});
    store.setLocalScale(kOne);
  }
  // Any other section, an empty one included, opens the tab of best offers.
  const int category = section == "coins"      ? Store::COINS_INDEX_TAB
                       : section == "medicine" ? Store::MEDICINE_INDEX_TAB
                       : section == "mail"     ? Store::MAILLIST_INDEX_TAB
                                               : Store::BEST_INDEX_TAB;
  // Asked anew, because the instance is not set in this method and may still be missing after the
  // template was set up.
  if (Store::Instance) Store::Instance->OpenShop(sourse, category);
}

bool GameManager::TryShowQuestBasedRating() {
  // A standard exception from the rating is logged and counts as not shown, so it does not reach
  // the caller. The popup is tried only when the rating is due.
  try {
    return PlayerRatingManager::ShouldShowRatingOnMapEntry() && RateUsOnFivePopup::TryShow();
  } catch (const std::exception& error) {
    logError("RatingSystem: Error in TryShowQuestBasedRating: {}", error.what());
    return false;
  }
}

void GameManager::UpdateCounter(int number, Label* counter) {
  if (!counter) return;
  const bool isShown = number > 0;
  // A count of 3 shows "3"; 0 or less empties the text and makes the picture behind it
  // transparent. The objects themselves stay switched on.
  counter->setText(isShown ? toText(number) : "");
  const Object* badge = counter->object().parent();
  if (auto* image = badge ? badge->find<Image>() : nullptr) image->setAlpha(isShown ? 1 : 0);
}
