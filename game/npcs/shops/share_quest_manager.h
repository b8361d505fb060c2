#pragma once

#include "engine/core/component.h"

namespace QuestRuntime {
class Quest;
}

ENUM(TypeQuest, adventure, larson)

// Keeps the adventurer's running share in the journal, as a quest that counts her errands. It stands on the object of
// the share manager.
class ShareQuestManager : public Component {
 public:
  struct ShareSetting {
    std::string title;  // a term
    std::string icon;
    std::string iconJournal;

    FIELDS(title, icon, iconJournal)
  };

  // In place of the one before.
  virtual void AddQuest(TypeQuest typeQuest, int index, int durationSeconds, int percent, int needCountQuest);
  virtual void DeleteQuest();

  static std::string ConvertSecondsInTime(int seconds);  // "1 h 05 m"; parts that are 0 are left out

  void onStart() override;

  Ref<QuestRuntime::Quest> shareQuest;
  std::string journalTerm = "Trader/Adventurer/Share_{0}";  // with the share's number
  ShareSetting adventureSettings;
  ShareSetting larsonSettings;

  FIELDS(shareQuest, journalTerm, adventureSettings, larsonSettings)

 private:
  void tellDuration();  // in the language of now
};
