/*
 * Wires small parts of the store's canvas to their toggles and to the moment they are shown. The
 * parts do not call one another; some ask Store, GameManager or the quest journal instead. What
 * onEnable decides is decided once per showing, so a change while a panel stays open is not seen
 * until it is shown again.
 */
#include "game/store/store_panels.h"

#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/store/store.h"
#include "quest_runtime/journal.h"

REGISTER(StoreCore)
REGISTER(WheelItem)
REGISTER(StoreCategory)
REGISTER(StoreSubcategoriesControll)
REGISTER(ExitStorePopup)
REGISTER(SpeedUpWindow)
REGISTER(SetActivePanelForShepherd)
REGISTER(HideReanimatorIcon)
REGISTER(BorderMask)

void StoreCore::onCreate() {
  if (!Instance) Instance = this;
}

void StoreCategory::onCreate() {
  object().find<Toggle>()->changed.add(this, &StoreCategory::SwitchCategory);
}

void StoreCategory::SwitchCategory(bool value) {
  setShown(categoryList, value);
  if (value && Store::Instance) Store::Instance->CloseStorePopups();
}

void StoreSubcategoriesControll::OnSubcategory(int category) {
  for (Toggle* tab : subcategories) tab->setOn(false);
  // The category counts from 0 and must lie within the list, as at() throws otherwise.
  subcategories.at(static_cast<std::size_t>(category))->setOn(true);
}

void SpeedUpWindow::onEnable() {
  setShown(description, GameManager::Instance && GameManager::Instance->ExperienceIsActive());
}

void SetActivePanelForShepherd::onEnable() {
  using QuestRuntime::QuestState;
  const auto* journal = QuestRuntime::Journal::find("Player");
  const auto* quest = journal ? journal->quest("Main_adv_Island_Alchemy_5") : nullptr;
  // Without a journal or the quest the button is hidden, as it is in other states of the quest.
  button->setActive(quest && (quest->state() == QuestState::Active || quest->state() == QuestState::Successful));
}

void BorderMask::onEnable() {
  if (auto* mask = object().find<Mask>()) mask->setEnabled(false);
  if (auto* image = object().find<Image>()) image->setEnabled(false);
}
