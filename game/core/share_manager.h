#pragma once

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/core/per_run.h"
#include "engine/text/date_time.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

struct ShareItem {
  uint32_t ID = 0;
  int weight = 0;

  FIELDS(ID, weight)
};

// One offer of the adventurer: what it brings, how long it runs, and how the trader's shops change meanwhile.
struct ShareData {
  std::string description;
  int ID = 0;        // from 1, each once
  int duration = 0;  // seconds
  float percent = 0;
  int weight = 0;
  int countLine = 0;
  std::vector<ShareItem> items;
  std::vector<int> weapons;  // kinds of weapon

  FIELDS(description, ID, duration, percent, weight, countLine, items, weapons)
};

// Keeps the clock that all devices share, in seconds since 1970, and starts the adventurer's offers by it: one at a
// time while the player looks at the map, each once, then a pause.
class ShareManager : public Component {
 public:
  static inline PerRun<Ref<ShareManager>> Instance;

  // The clock. Until the server has answered, it is the device's own with the difference that was last known.
  int CurrentDateGlobal() const;
  bool TryGetServerDate(int& serverDate) const;  // whether it really is the server's
  int CurrentUnixSecondsLocal() const;
  void CheckGlobalTime();  // asks the server again
  Event<> OnGlobalTimeChanged;

  // The running offer; 0, none or a blank without one.
  int CurrentShare() const { return _currentShare; }
  int CurrentShareDat() const { return _currentShareDat; }
  int CurrentShareDatEnd() const;
  float CurrentSharePercent() const;
  int CurrentShareWeight() const;
  std::vector<ShareItem> CurrentShareItems() const;
  std::vector<int> CurrentShareIweapons() const;
  std::string CurrentShareMsg() const { return message("Share_", _currentShare); }
  std::string CurrentShareMsgShort() const { return message("ShareShort_", _currentShare); }
  // The one after it, where it is known already.
  int NextShare() const { return _nextShare; }
  int NextShareDat() const { return _nextShareDat; }
  int NextShareDatEnd() const { return offer(_nextShare) ? _nextShareDat + offer(_nextShare)->duration : 0; }
  std::string NextShareMsg() const { return message("Share_", _nextShare); }
  std::string NextShareMsgShort() const { return message("ShareShort_", _nextShare); }

  bool CurrentShareTask() const { return _countQuest >= SHARE_TASK; }
  int CountQuest() const { return _countQuest; }  // quests for it that are done
  void SetCountQuest(int count);

  bool CheckActivateShare() const;
  bool UpdateShare();  // whether an offer was to be started
  void CreateShare();
  void RunShare();
  void Save();
  void Load();

  void onCreate() override;
  void onStart() override;
  void onFocus(bool focused) override;

  std::string GLOBAL_TIME_URL;  // any web page; empty: the device's clock is good enough
  int SHARE_INTERVAL = 259200;  // from the start of an offer to that of the next
  int SHARE_PAUSE = 259200;     // after the whole list
  int SHARE_TASK = 3;           // quests that an offer asks for
  bool shareOn = true;
  std::vector<ShareData> share;

  FIELDS(GLOBAL_TIME_URL, SHARE_INTERVAL, SHARE_PAUSE, SHARE_TASK, shareOn, share)

 private:
  Routine fetchTime();
  Routine tick();
  Routine schedule();
  void takeServerTime(const DateTime& date);
  void takeDeviceTime();

  const ShareData* offer(int number) const;
  const ShareData* running() const { return offer(_currentShare); }
  std::string message(const char* term, int number) const;
  void endShare();
  bool startWhenAllowed();
  bool beginNewCycle();
  bool isTraderKnown() const;
  const ShareData& drawShare() const;
  void loadShare(const std::string& entry);

  int globalTime = 0;
  int incrementTime = 0;  // of the server before the device
  bool hasServerTime = false;
  int _currentShare = 0;
  int _currentShareDat = 0;
  int _nextShare = 0;
  int _nextShareDat = 0;
  int _previousShare = 0;
  int _previousShareDat = 0;
  int _lastShareDat = 0;  // the start of the pause
  int _countQuest = 0;
  Dictionary<int, int> shareList;  // the offers of this cycle, with their starts
};

}  // namespace Corvane::Inventory
