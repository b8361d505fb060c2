#pragma once

#include "quest_runtime/journal.h"
#include "quest_runtime/windows/talk_window.h"

namespace QuestRuntime {

// A conversation about quests, or the choice between several of them.
class DialogueWindow : public TalkWindow {
 public:
  // What a giver says about a quest that the player may have. With the last text it is accepted.
  void showOffer(Quest& asset, Journal& journal);
  void showContents(Contents contents, Quest* quest = nullptr);
  // Choosing one of the quests calls back.
  void showList(Contents introduction, const std::vector<Quest*>& quests, std::function<void(Quest&)> chosen);

  std::vector<Quest*> choices() const;
  void choose(int entry);

  std::string speaker() const override;  // without a marker, the quest's giver

  void onDisable() override;

  OPERATIONS(choose)

 protected:
  bool isOffering() const { return offeredTo_; }
  // After the last text of an offer.
  virtual void accept(Quest& asset, Journal& journal);
  void onTalkEnded() override;
  void showFurtherButtons() override;

 private:
  Ref<Journal> offeredTo_;
  std::vector<Ref<Quest>> choices_;
  std::function<void(Quest&)> chosen_;
};

}  // namespace QuestRuntime
