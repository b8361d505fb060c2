#pragma once

#include "game/quests/windows/give_quest_items_popup.h"
#include "game/ui/popups/popup.h"

class TextInput;

using DealItem = ItemSet;

// Somebody names his price in things. The quests hear "NpcDealComplete" or "DealRejected", and the talk is over.
class NpcDealPopupContoller : public GiveQuestItemsPopup {
 public:
  void OnShow(const std::string& quest, const std::string& titleTerm, std::vector<DealItem> dealItems, int deal);

  std::string questID;
  int dealID = 0;

 protected:
  uint32_t shownOf(uint32_t held, uint32_t needed) const override { return std::min(held, needed); }
  void onAnswered(bool hasPaid) override;
  virtual bool mindsRejection() const { return true; }
};

// The same for the guard of the prison, who does not care about a no.
class PrisonSecurityDealPopupBehaviour : public NpcDealPopupContoller {
 protected:
  bool mindsRejection() const override { return false; }
};

// Asks for a word, letter for letter. The quests hear "NpcPasswordConfirm" when it is the right one.
class NpcPasswordPopupContoller : public Popup {
 public:
  void OnShow(const std::string& quest, const std::string& titleTerm, const std::string& word, int deal);
  void OnConfirm();

  void onStart() override;

  Ref<Translation> popupTitle;
  Ref<TextInput> passwordInputField;
  Ref<Object> wrongWord;  // shown until he types again

  FIELDS(popupTitle, passwordInputField, wrongWord)
  OPERATIONS(OnConfirm)

 protected:
  void onClosing() override;

 private:
  std::string questID;
  std::string password;
  int dealID = 0;
};

// For trying out a quest's messages: it opens, closes, and tells nobody.
class NpcTestPopupContoller : public Popup {};
