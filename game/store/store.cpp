#include "game/store/store.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/not_built.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/store/item_cell.h"
#include "game/store/store_init.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_panels.h"
#include "game/store/store_saver.h"
#include "game/ui/hud/booster_menu.h"

REGISTER(Store)

bool Store::sells() {
  return StoreInit::Instance && !StoreInit::Instance->storeLock;
}

void Store::onCreate() {
  Instance = this;
  if (!mailBoxData) mailBoxData = object().find<StoreMailBox>();
  if (!GameSaver::storeSaver) StoreSaver::Create().Load();
  SavedGame::Writing.add(this, &Store::write);
  MoveScaleEffect::InPlace.add(this, &Store::refreshBagText);
}

void Store::write() {
  GameSaver::storeSaver->Save();
}

// The record is written together with the bag, or a thing could be in both or in neither.
void Store::Save() {
  SavedGame::askForSave();
}

void Store::OpenShop(const std::string&, int) {
  RefreshGoldText();
  RefreshReanimatorText();
  refreshBagText();
  mailBoxData->OpenMailBox(true);
  if (auto* clock = ShareManager::Instance.get()) clock->CheckGlobalTime();
}

void Store::OnOpenSecretBoxExpress() {
  notBuilt("Store::OnOpenSecretBoxExpress");
}

void Store::CloseStoreWindow() {
  CloseStorePopups();
  mainMenuStore->setActive(false);
  logInfo("[PopupFlow][Store] CloseStoreWindow, scene={}", scenes().active().name());
  Closed();
}

void Store::CloseStorePopups() {
  for (ExitStorePopup* popup : findEvery<ExitStorePopup>()) popup->object().setActive(false);
}

void Store::RefreshGoldText() {
  if (goldText && GameManager::Instance) goldText->setText(toText(GameManager::Instance->gold()));
}

void Store::RefreshReanimatorText() {
  if (reanimatorText && GameManager::Instance) reanimatorText->setText(toText(GameManager::Instance->reanimator()));
}

void Store::refreshBagText() {
  using Bag = InventoryManager;
  showText(bagText, toText(Bag::GetCountFillSlotsInventory()) + "/" + toText(Bag::GetCountSlotsInventory()));
}

void Store::AddXP(int days) {
  GameManager& game = *GameManager::Instance;
  game.SetExperienceTime(std::max(game.ExperienceTime(), trustedLocalNow()) + TimeSpan::ofDays(days));
  if (BoosterMenu::Instance) BoosterMenu::Instance->CheckXpBooster();
}

bool Store::ActivateGift(const std::string&) {
  notBuilt("Store::ActivateGift");
  return false;
}
