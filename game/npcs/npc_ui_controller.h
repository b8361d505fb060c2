#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/items/quest_deal_item_base.h"

// The popups in which people ask the survivor for things, or for a password. They tell the quests what came of it.
class NpcUIController : public Component {
 public:
  static inline PerRun<Ref<NpcUIController>> Instance;

  virtual void ShowNpcDealPopup(const std::string& questID, const std::string& popupTitle,
                                const std::vector<QuestDealItemBase>& items, int dealID) = 0;
  virtual void ShowNpcPasswordPopup(const std::string& questID, const std::string& password, int dealID) = 0;
};

// The guard of the prison, who can be bribed.
class PrisonSecurityWndControllerBehaviour : public Component {
 public:
  virtual void ShowSecurityWnd() = 0;
};
