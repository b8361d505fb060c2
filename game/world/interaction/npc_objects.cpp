/*
 * Decides what happens when the survivor turns to a follower, a trader with errands or a raider.
 * Each kind answers through use(). A follower's answer depends on his state, on whether he is dead
 * and on his quest. A trader's depends on the item he waits for and on two stored values that
 * begin with traderKey: the end of his pause and the count of his errands.
 */
#include "game/world/interaction/npc_objects.h"

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/utility_date_time.h"
#include "game/events/radio/raider_dialog.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/npcs/exchanges/trader_triggers.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(NPC_FollowerInteractable)
REGISTER(TraderQuestGiverObject)
REGISTER(AdveturerQuestGiverObject)
REGISTER(LarsonQuestGiverObject)
REGISTER(RaiderObject)
REGISTER(TalkRaiderObject)

namespace {

constexpr int kMostErrandsInARow = 5;

}  // namespace

void NPC_FollowerInteractable::onCreate() {
  StationObject::onCreate();
  setUseRange(MaximumInteractionDistance + kUseRangeMargin);
  if (!characterController) characterController = object().findAbove<FollowerCharacterController>();
}

void NPC_FollowerInteractable::use() {
  if (!characterController) return;
  FollowerCharacterController& follower = *characterController;
  // In his quest graph and not enabled as a target, he talks; otherwise he is looked after. One
  // who is dead while busy gets both.
  const bool isBusyWithQuest =
      follower.FollowerState == FollowerCharacterController::FollowerControlState::QuestGraph &&
      !follower.EnabledAsTarget;
  if (isBusyWithQuest) talkTo(follower);
  // Whoever leads him, a fallen one is raised with bandages.
  if (!isBusyWithQuest || follower.isDead()) lookAfter(follower);
}

void NPC_FollowerInteractable::lookAfter(FollowerCharacterController& follower) {
  // A fallen one who is already being raised gets neither the popup nor the trigger, since the
  // check below asks for a living one.
  if (follower.isDead() && !follower.isReanimating) {
    if (NpcUIController::Instance)
      NpcUIController::Instance->ShowNpcDealPopup(follower.npcID, "", ReanimateItemsList, 0);
    return;
  }
  if (!follower.isDead() && follower.CanUseItems) useTrigger();
}

void NPC_FollowerInteractable::talkTo(FollowerCharacterController& follower) {
  DoActionsOnApplyInteraction();
  tellQuests(&follower, QuestMessages::kTalkedTo + follower.npcID);
  // A dead follower never gives the idle line, whatever his quest.
  const bool hasNothingToSay = !follower.isDead() && (!follower.quest || !isQuestActive(follower.quest->id));
  if (hasNothingToSay) alertPlayer(dice().pick(noTasksDialogueItems));
}

void NPC_FollowerInteractable::DisableInteraction() {
  if (characterController) characterController->StopFollowMainCharacter();
  canInteract = false;
}

TraderQuestGiverObject::TraderQuestGiverObject(std::string key, std::string alerts)
    : StationObject(Kind::Person), traderKey(std::move(key)), alerts_(std::move(alerts)) {}

void TraderQuestGiverObject::ChekQuestTask() {
  TraderQuestsGiverBaseController* trader = giver();
  if (!trader) return;
  // An item he waits for comes before any pause or limit; -1 means that he wants none.
  if (const int wanted = trader->GetCurrentItemID(); wanted != -1) {
    if (auto* exchange = object().findBelow<Corvane::Inventory::QuestTrigger>()) exchange->ShowWindow(wanted, 1);
    return;
  }

  // With questNext at 3 the longest pause allowed is 6 days; one that ends 10 days ahead is cut to
  // 3, while one of 5 stays. It has to run before the date is read below.
  FixedTimer(static_cast<float>(trader->questNext * 2));  // no clock that was set back makes him wait longer
  const auto pauseEnd = storedDate(traderKey + "QuestNext");
  if (!pauseEnd) return askForErrand(*trader);
  // Once the pause is over, the count starts again from 0.
  if (*pauseEnd < trustedLocalNow()) {
    askForErrand(*trader);
    return PlayerPrefsExtend::SetInt(traderKey + "QuestLimit", 0);
  }
  // The comparison is strict: at a count of 5 he still goes on, at 6 he refuses until the pause
  // ends.
  if (PlayerPrefsExtend::GetInt(traderKey + "QuestLimit") > kMostErrandsInARow) {
    return trader->OpenDialogWnd(alerts_ + "NoQuestions");
  }
  trader->QuestExist() ? trader->OpenDialogWnd(alerts_ + "CompleteCurrQuest") : askForErrand(*trader);
}

// None may lead anywhere that he can get to yet.
void TraderQuestGiverObject::askForErrand(TraderQuestsGiverBaseController& trader) {
  if (QuestsController::IsQuestsUIActive()) return;
  trader.OpenTaskWnd();
  // Asked after the task window has been opened: if there is still no errand, he makes his excuse.
  if (!trader.QuestExist()) trader.OpenDialogWnd(alerts_ + "NoQuestions");
}

void TraderQuestGiverObject::FixedTimer(float waitingTime) {
  const DateTime now = trustedLocalNow();
  const auto pauseEnd = storedDate(traderKey + "QuestNext");
  // No stored pause, or one within the limit, is left untouched.
  if (!pauseEnd || *pauseEnd <= now + TimeSpan::ofDays(waitingTime)) return;
  PlayerPrefsExtend::SetString(traderKey + "QuestNext", toText(now + TimeSpan::ofDays(waitingTime / 2)));
}

void AdveturerQuestGiverObject::onCreate() {
  TraderQuestGiverObject::onCreate();
  Instance = this;
}

TraderQuestsGiverBaseController* AdveturerQuestGiverObject::giver() const {
  // May be null when no such controller exists; ChekQuestTask then does nothing.
  return AdventurerGiverController::Instance;
}

TraderQuestsGiverBaseController* LarsonQuestGiverObject::giver() const {
  return LarsonGiverController::Instance;
}

void RaiderObject::use() {
  if (auto* camp = object().findBelow<Corvane::Inventory::RaiderTrigger>()) camp->ShowWindow();
}

void TalkRaiderObject::use() {
  tellPlayer("Raiders/RaidersGoBos");
}
