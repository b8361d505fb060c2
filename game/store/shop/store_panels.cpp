/*
 * Small components that show, hide or resize parts of the shop, mostly at the moment they are
 * enabled. StoreCore differs: it holds the windows that other code opens through its Instance.
 */
#include "game/store/shop/store_panels.h"

#include "engine/widgets/image.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/store/boxes/gift_loot_box.h"
#include "game/store/boxes/store_loot_box.h"
#include "game/store/boxes/store_lucky_box.h"
#include "game/store/shop/store_box.h"
#include "game/store/shop/store_multiple_box.h"
#include "game/store/store.h"

REGISTER(StoreCore)
REGISTER(ExitStorePopup)
REGISTER(SwitchByStoreLock)
REGISTER(HeightOfList)
REGISTER(SpeedUpWindow)
REGISTER(SetActivePanelForShepherd)
REGISTER(HideReanimatorIcon)
REGISTER(BorderMask)

namespace {

constexpr const char* kShepherdsQuest = "Main_adv_Island_Alchemy_5";

}  // namespace

void StoreCore::onCreate() {
  // The first one created stays; a later one doesn't replace it.
  if (!Instance) Instance = this;
}

void SwitchByStoreLock::onEnable() {
  setShown(whileSelling, Store::sells());
  setShown(whileLocked, !Store::sells());
}

void HeightOfList::onLateFrame() {
  // A list 300 high whose grid wants 420 misses 120, so a frame of 500 grows to 620. A negative
  // result shrinks the frame.
  const float missing = list->object().find<Grid>()->need(Axis::Height).wanted - list->height();
  Rectangle& frame = needRectangle(object());
  // Differences under one unit are left alone, so rounding doesn't resize the frame on every late
  // frame.
  if (std::abs(missing) >= 1) frame.setHeight(frame.height() + missing);
}

void SpeedUpWindow::onFrame() {
  setShown(description, GameManager::Instance && GameManager::Instance->ExperienceIsActive());
}

void SetActivePanelForShepherd::onEnable() {
  // A finished quest counts as well as a running one, or the button would go when the quest ends.
  button->setActive(Store::sells() && (isQuestActive(kShepherdsQuest) || isQuestSuccessful(kShepherdsQuest)));
}

void BorderMask::onEnable() {
  if (auto* mask = object().find<Mask>()) mask->setEnabled(false);
  if (auto* image = object().find<Image>()) image->setEnabled(false);
}
