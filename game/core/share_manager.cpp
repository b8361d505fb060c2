/*
 * Keeps a clock corrected by a web server and runs timed trader offers by it. onCreate restores
 * the clock's offset and the saved offers, then onStart launches two loops: tick advances the
 * clock, and schedule calls UpdateShare every five seconds. UpdateShare decides from the stored
 * starts whether to end an offer, start the next or begin a new cycle. CreateShare and endShare
 * change that state, save it and call RunShare for the shop and the quest. An offer number of 0
 * means none.
 */
#include "game/core/share_manager.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "engine/web/web.h"
#include "game/core/exception_extention.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_fields.h"
#include "game/global_map/map_popups.h"
#include "game/global_map/push_controller.h"
#include "game/npcs/shops/share_quest_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/ui/popups/unasked_windows.h"
#include "quest_runtime/journal.h"

REGISTER(Corvane::Inventory::ShareManager)

namespace {

constexpr const char* kOffsetKey = "IncrementTime";
constexpr const char* kListKey = "ShareList";
constexpr const char* kQuestThatMeetsTheTrader = "Main_MeetJill";
constexpr double kSecondsBetweenChecks = 5;
constexpr int kLastShareThatFillsTheShop = 6;

// Whether the span that began at `start` is over at `now`.
bool isOver(int start, int length, int now) {
  // Added in 64 bits, so that a late start and a long span cannot overflow. The end itself still
  // belongs to the span: one from 100 with length 50 is over at 151, not at 150.
  return static_cast<int64_t>(start) + length < now;
}

}  // namespace

namespace Corvane::Inventory {

void ShareManager::onCreate() {
  Instance = this;
  incrementTime = PlayerPrefsExtend::GetInt(kOffsetKey);
  // A stored offset that leads to no valid stamp is dropped. The sum is made in 64 bits so that it
  // cannot overflow before the check.
  if (!isStamp(int64_t{GameManager::CurrentDate()} + incrementTime)) incrementTime = 0;
  if (!shareOn) return;
  CheckGlobalTime();
  // Has to come before UpdateShare, which would otherwise see no offer and could start one over
  // the saved state.
  Load();
  UpdateShare();
}

void ShareManager::onStart() {
  if (!shareOn) return;
  start(tick());
  start(schedule());
}

void ShareManager::onFocus(bool focused) {
  // tick counts frame time alone, so time spent away is caught up by asking again.
  if (focused && shareOn) CheckGlobalTime();
}

int ShareManager::CurrentDateGlobal() const {
  return globalTime != 0 ? globalTime : GameManager::CurrentDate() + incrementTime;
}

bool ShareManager::TryGetServerDate(int& serverDate) const {
  // Filled in even when the result is false; it may then be an estimate from the device's clock,
  // or 0.
  serverDate = globalTime;
  return hasServerTime && globalTime != 0;
}

int ShareManager::CurrentUnixSecondsLocal() const {
  return static_cast<int>(DateTime::ofUnixSeconds(CurrentDateGlobal()).toLocal().unixSeconds());
}

void ShareManager::CheckGlobalTime() {
  start(fetchTime());
}

Routine ShareManager::fetchTime() {
  if (GLOBAL_TIME_URL.empty()) co_return;
  const WebAnswer answer = co_await web().get(GLOBAL_TIME_URL);
  // The time comes from the answer's Date header, not from its body. A missing, unreadable or
  // impossible date is treated like a web error.
  const auto date = fromText<DateTime>(answer.header("Date"));
  if (answer.error() == WebError::None && date && isStamp(date->toUtc().unixSeconds())) {
    takeServerTime(date->toUtc());
  } else {
    takeDeviceTime();
  }
}

void ShareManager::takeServerTime(const DateTime& date) {
  globalTime = static_cast<int>(date.unixSeconds());
  hasServerTime = true;
  // With the server at 1000500 and the device at 1000000 the offset is 500. It is stored, so that
  // the next run can correct the device's clock without a connection.
  incrementTime = globalTime - GameManager::CurrentDate();
  PlayerPrefsExtend::SetInt(kOffsetKey, incrementTime);
  logInfo("Global UTC time: {}  ({})", toText(date, "d/MM/yyyy H:mm:ss"), globalTime);
  // Raised last, so that listeners find the new time and offset in place.
  OnGlobalTimeChanged();
}

void ShareManager::takeDeviceTime() {
  globalTime = GameManager::CurrentDate() + incrementTime;
  hasServerTime = false;
  logInfo("Global UTC time: not connection  ({})", globalTime);
}

// By the frames' own length: waiting for each second would lose the rest of a frame every time.
Routine ShareManager::tick() {
  for (double passed = 0;; passed += time().delta()) {
    // Frames of 0.4 seconds add up to 1.2, which counts one second and carries 0.2 on. While
    // globalTime is 0 the seconds are dropped, as there is no clock to advance yet.
    for (; passed >= 1; --passed) {
      if (globalTime != 0) ++globalTime;
    }
    co_await nextFrame();
  }
}

Routine ShareManager::schedule() {
  for (;;) {
    co_await seconds(kSecondsBetweenChecks);
    UpdateShare();
    auto* quest = object().find<ShareQuestManager>();
    if (_currentShare == 0 && quest) quest->DeleteQuest();
  }
}

const ShareData* ShareManager::offer(int number) const {
  for (const ShareData& known : share) {
    if (known.ID == number) return &known;
  }
  return nullptr;
}

int ShareManager::CurrentShareDatEnd() const {
  // A current offer whose number is missing from share ends at 0, so the next UpdateShare closes
  // it.
  return running() ? _currentShareDat + running()->duration : 0;
}

float ShareManager::CurrentSharePercent() const {
  return running() ? running()->percent : 0;
}

int ShareManager::CurrentShareWeight() const {
  return running() ? running()->weight : 0;
}

std::vector<ShareItem> ShareManager::CurrentShareItems() const {
  return running() ? running()->items : std::vector<ShareItem>();
}

std::vector<int> ShareManager::CurrentShareIweapons() const {
  return running() ? running()->weapons : std::vector<int>();
}

std::string ShareManager::message(const char* term, int number) const {
  const ShareData* about = offer(number);
  if (!about) return " ";
  std::string text = localisation().textOr("Trader/Adventurer/" + (term + toText(number)), " ");
  text = replaced(text, "{percent}", toText(about->percent));
  text = replaced(text, "{duration}", toText(about->duration));
  return replaced(text, "{countTask}", toText(SHARE_TASK));
}

void ShareManager::SetCountQuest(int count) {
  _countQuest = count;
  Save();
}

bool ShareManager::CheckActivateShare() const {
  return GameManager::Instance && GameManager::Instance->CurrentSceneName == SceneName::MapScene && !isMapPopupOpen() &&
         UnaskedWindows::mayOpen();
}

// Asks in a fixed order: a pause that has begun, a running offer, the wait since the previous
// offer's start, and whether the cycle has offers left. A result of true does not prove that an
// offer runs, as CreateShare may still decline.
bool ShareManager::UpdateShare() {
  if (!shareOn) return false;
  const int now = CurrentDateGlobal();
  // The server may have put the clock right since.
  for (int* date : {&_currentShareDat, &_previousShareDat, &_lastShareDat}) *date = std::min(*date, now);
  if (_lastShareDat != 0) return isOver(_lastShareDat, SHARE_PAUSE, now) && beginNewCycle();

  if (_currentShare != 0) {
    if (CurrentShareDatEnd() >= now) return false;
    endShare();
  }
  if (_previousShare == 0) return startWhenAllowed();
  if (!isOver(_previousShareDat, SHARE_INTERVAL, now)) return false;
  if (shareList.size() < share.size()) return startWhenAllowed();
  // The pause counts from the start of the cycle's last offer, not from its end. It is not saved
  // here, but follows again from the previous start, which endShare has saved.
  _lastShareDat = _previousShareDat;
  return isOver(_lastShareDat, SHARE_PAUSE, now) && beginNewCycle();
}

void ShareManager::endShare() {
  // Copied before the zeroing below, since the wait for the next offer is measured from this
  // start.
  _previousShare = _currentShare;
  _previousShareDat = _currentShareDat;
  _currentShare = _currentShareDat = _countQuest = 0;
  Save();
  // The number is 0 by now, so this restocks the shop and deletes the quest.
  RunShare();
}

bool ShareManager::startWhenAllowed() {
  if (!CheckActivateShare()) return false;
  CreateShare();
  return true;
}

bool ShareManager::beginNewCycle() {
  if (!CheckActivateShare()) return false;
  // Cleared only once a start is allowed. If CreateShare then declines, _previousShare is 0 and
  // the next UpdateShare tries again as in a first cycle.
  _lastShareDat = _previousShare = _previousShareDat = 0;
  shareList.clear();
  CreateShare();
  return true;
}

// The trader makes offers to those who have met him and are not on their way to it.
bool ShareManager::isTraderKnown() const {
  const auto* journal = playerJournal();
  const auto* meeting = journal ? journal->quest(kQuestThatMeetsTheTrader) : nullptr;
  if (!meeting || meeting->state() == QuestRuntime::QuestState::Active) return false;
  return !QuestsController::Instance || !QuestsController::Instance->CheckQuestLockLocation(SceneName::Adventurer);
}

// There is one left that was not used yet.
const ShareData& ShareManager::drawShare() const {
  // Draws until an unused number comes up and would never end without one, which is why
  // CreateShare checks for that first.
  for (;;) {
    const ShareData& drawn = share[dice().index(share.size())];
    if (!shareList.contains(drawn.ID)) return drawn;
  }
}

void ShareManager::CreateShare() {
  const auto isUnused = [this](const ShareData& offer) { return !shareList.contains(offer.ID); };
  if (std::none_of(share.begin(), share.end(), isUnused) || !isTraderKnown()) return;

  const ShareData& offer = drawShare();
  UnaskedWindows::noteOpened();
  _countQuest = 0;
  _currentShare = offer.ID;
  _currentShareDat = CurrentDateGlobal();
  shareList[offer.ID] = _currentShareDat;

  if (auto* quest = object().find<ShareQuestManager>()) {
    // The quest takes a whole percentage: 12.7 goes in as 12.
    quest->AddQuest(TypeQuest::adventure, offer.ID, offer.duration, towardZero(offer.percent), SHARE_TASK);
  }
  // Asked again after the entry above, so it tells whether this offer has used up the list.
  const bool wasLast = std::none_of(share.begin(), share.end(), isUnused);
  PushController::Notification_SaltWitch(offer.duration + (wasLast ? SHARE_PAUSE : SHARE_INTERVAL));
  RunShare();
  Save();
}

void ShareManager::RunShare() {
  // Numbers above 6 leave the shop alone when they start. 0 gets through, so the end of such an
  // offer still restocks it.
  if (_currentShare > kLastShareThatFillsTheShop) return;
  if (GameManager* game = GameManager::Instance) game->GenarateTheShop(game->capShop, TypeShop::CapShop);
  auto* quest = object().find<ShareQuestManager>();
  if (_currentShare == 0 && quest) quest->DeleteQuest();
}

void ShareManager::Save() {
  PlayerPrefsExtend::SetInt("CurrentShare", _currentShare);
  PlayerPrefsExtend::SetInt("CurrentShareDat", _currentShareDat);
  PlayerPrefsExtend::SetInt("NextShare", _nextShare);
  PlayerPrefsExtend::SetInt("NextShareDat", _nextShareDat);
  PlayerPrefsExtend::SetInt("PreviousShare", _previousShare);
  PlayerPrefsExtend::SetInt("PreviousShareDat", _previousShareDat);
  PlayerPrefsExtend::SetInt("LastShareDat", _lastShareDat);
  PlayerPrefsExtend::SetInt("CountQuest", _countQuest);

  std::vector<std::string> entries;
  // Offers 2 and 5 become "ID=2&dat=100;ID=5&dat=900", which Load splits at the semicolons.
  for (const auto& [number, date] : shareList) entries.push_back("ID=" + toText(number) + "&dat=" + toText(date));
  const std::string text = join(entries, ";");
  PlayerPrefsExtend::SetString(kListKey, text);
  logInfo("Saved ShareList  :  {}", text);
}

void ShareManager::Load() {
  _currentShare = PlayerPrefsExtend::GetInt("CurrentShare");
  _currentShareDat = PlayerPrefsExtend::GetInt("CurrentShareDat");
  _nextShare = PlayerPrefsExtend::GetInt("NextShare");
  _nextShareDat = PlayerPrefsExtend::GetInt("NextShareDat");
  _previousShare = PlayerPrefsExtend::GetInt("PreviousShare");
  _previousShareDat = PlayerPrefsExtend::GetInt("PreviousShareDat");
  _lastShareDat = PlayerPrefsExtend::GetInt("LastShareDat");
  _countQuest = PlayerPrefsExtend::GetInt("CountQuest");

  const std::string text = PlayerPrefsExtend::GetString(kListKey);
  // Adds to shareList without emptying it, so Load expects an empty list, as it has in onCreate.
  for (const std::string& entry : split(text, ";")) loadShare(entry);
  logInfo("Loaded ShareList  :  {}", text);
}

// "ID=2&dat=100". One without a number, or with one that is known already, is left out.
void ShareManager::loadShare(const std::string& entry) {
  const StoredFields fields(entry);
  const std::optional<int> number = fields.number<int>("ID"), storedDate = fields.number<int>("dat");
  // An empty entry is no error. One with a number but no date is reported, yet goes in with the
  // date 0, so that its offer still counts as used in this cycle.
  if (!entry.empty() && !(number && storedDate))
    storedSettings().keepAside(kListKey, "an offer lacks its number or its date");
  const int date = storedDate.value_or(0);
  if (!number || shareList.add(*number, date)) return;
  ExceptionExtention::ShowException("Inventory GetSaved ShareList: ID = " + toText(*number) + "; dat = " + toText(date),
                                    std::invalid_argument("the offer is in the list already"));
}

}  // namespace Corvane::Inventory
