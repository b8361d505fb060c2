/*
 * Steps the game forward and clears away whatever opens over it. `see` runs a single frame and
 * reports what the referee has caught, and `lookAt` strings such frames together. `hearOut` deals
 * with interruptions in a fixed order: talk, cutscenes, quest offers, the diary and then popups.
 * It books the time for reading and watching in `costs`, while `answerTalk` and `answerPopups`
 * choose the replies.
 */
#include "engine/widgets/controls/text_input.h"
#include "game/core/player/player_quests.h"
#include "game/events/raider_event/raider_popups.h"
#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/diary/diary_window.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/store/offers/offer_controller.h"
#include "quest_runtime/actions.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/dialogue_window.h"
#include "tests/game/quests/honest/honest_player.h"

using RaiderEventSystem::RaiderEventQuestMessageListener;

namespace {

constexpr double kGlance = 1.0 / 10, kMoment = 1.0 / 3;
constexpr double kSecondsPerLine = 6, kSecondsPerPopup = 1.5;

// Which of its answers makes the raiders' deal.
int dealAmong(const std::vector<const QuestRuntime::ButtonContent*>& answers) {
  const auto makesDeal = [](const QuestRuntime::ButtonContent* answer) {
    return std::ranges::any_of(answer->actions, [](const auto& action) {
      const auto* message = action.template as<QuestRuntime::MessageAction>();
      return message && message->parameter == RaiderEventQuestMessageListener::PARAMETR_Accept;
    });
  };
  // An index into `answers`. Without a deal it is 0, the first answer, so the caller can press it
  // unchecked as long as the list isn't empty.
  const auto found = std::ranges::find_if(answers, makesDeal);
  return found == answers.end() ? 0 : static_cast<int>(found - answers.begin());
}

}  // namespace

// Fouls are swapped out of the referee as they are reported, so each shows up once; `ADD_FAILURE`
// marks the test as failed but lets the play go on.
void HonestPlayer::see(double seconds) {
  run().frame(seconds);
  referee.watch();
  for (const std::string& foul : std::exchange(referee.fouls, {})) ADD_FAILURE() << foul << " in " << here();
}

// Counts in whole glances and so rounds up: 0.25 seconds become three frames of 0.1.
void HonestPlayer::lookAt(double seconds) {
  for (; seconds > 0; seconds -= kGlance) see(kGlance);
}

void HonestPlayer::hearOut() {
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  for (; talk.isVisible(); lookAt(0.6)) {
    if (whenSpokenTo) whenSpokenTo();
    answerTalk();
    costs.reading += kSecondsPerLine;
    costs.seconds += kSecondsPerLine;
  }
  for (; CutSceneManager::isShowing(); costs.seconds += kMoment) {
    if (whenSpokenTo) whenSpokenTo();
    see(kMoment);
  }
  if (auto* offer = QuestsController::IsQuestsUIActive() ? findFirst<QuestRuntime::DialogueWindow>() : nullptr) {
    const auto choices = offer->choices();
    const auto wanted = std::ranges::find(choices, wantedErrand, &QuestRuntime::Quest::id);
    if (wanted != choices.end()) offer->choose(static_cast<int>(wanted - choices.begin()));
    // `||` binds tighter than `?:`, so the offer is hidden if he wants no errand or `playerQuest`
    // finds it already, and otherwise moved on with `next`.
    wantedErrand.empty() || playerQuest(wantedErrand) ? offer->hide() : offer->next();
  }
  if (DiaryWindow::Instance && DiaryWindow::Instance->isRunning()) playerJournal()->hideWindow();
  if (OfferController::CountActivePopup == 0) return;
  lookAt(kSecondsPerPopup);
  answerPopups();
}

// To whoever wants an answer he gives the first, which commits him to nothing; only raiders find him willing.
void HonestPlayer::answerTalk() {
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  const auto answers = talk.buttons();
  answers.empty() ? talk.next() : talk.press(dealAmong(answers));
}

void HonestPlayer::answerPopups() {
  // Popups with an answer of their own come first, since the sweep at the end closes every one
  // still found.
  if (auto* wish = findFirst<GiveQuestItemsPopup>()) wish->OnOk();
  if (auto* lock = findFirst<NpcPasswordPopupContoller>())
    lock->passwordInputField->setText(password), lock->OnConfirm();
  if (auto* present = findFirst<DailyRewardSystem::DailyRewardPopup>()) present->Take();
  if (auto* deal = findFirst<RaiderEventSystem::RaiderWarningPopup>()) deal->OnOk();
  for (Popup* popup : findEvery<Popup>()) popup->ClosePopup();
}
