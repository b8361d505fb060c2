#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/items/quest_deal_item_base.h"
#include "quest_runtime/messages.h"

// Opens the popups in which people ask the survivor for things, or for a password. They tell the quests what came of
// it, with the quest's id and the number of the deal.
//
// A quest can also ask by a message: "ShowNpcDealPopup:<quest>/<item>/<amount>:<deal>",
// "ShowNpcPasswordPopup:<quest>/<password>:<deal>".
class NpcUIController : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<NpcUIController>> Instance;

  // A title is a term; without one the popup keeps its own.
  void ShowNpcDealPopup(const std::string& questID, const std::string& popupTitle,
                        const std::vector<QuestDealItemBase>& items, int dealID);
  void ShowNpcPasswordPopup(const std::string& questID, const std::string& password, int dealID) {
    ShowNpcPasswordPopup(questID, "", password, dealID);
  }
  void ShowNpcPasswordPopup(const std::string& questID, const std::string& popupTitle, const std::string& password,
                            int dealID);

  void onCreate() override;

 private:
  void OnMessage(const QuestRuntime::Message& message) override;

  Ref<Component> deal_;  // there is one of each at a time
  Ref<Component> password_;
};

// The guard of the prison, who can be bribed.
class PrisonSecurityWndControllerBehaviour : public Component {
 public:
  virtual void ShowSecurityWnd();

  std::string questID;  // that hears of it

  FIELDS(questID)
  OPERATIONS(ShowSecurityWnd)

 private:
  Ref<Component> _popupBehaviour;
};
