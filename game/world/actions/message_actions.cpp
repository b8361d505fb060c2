/*
 * Carries out what happens when the player uses a thing or the hero enters a zone: quests are
 * given and told messages, objects are shown or hidden, and notes, alerts or speech appear. Using
 * a thing also leaves a tag in the active quests that wait for its messages. When the thing is
 * enabled again, that tag tells it to hide its objects anew.
 */
#include "game/world/actions/message_actions.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/bubbles.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/progress.h"
#include "quest_runtime/quest.h"

using QuestRuntime::Quest;

REGISTER(BaseEventOnApplyInteraction)
REGISTER(QuestStartOnApplyInteraction)
REGISTER(SendMessageOnApplyInteraction)
REGISTER(DeactiveObjectOnApplyInteraction)
REGISTER(SendMessageWithDelayOnApplyInteraction)
REGISTER(DroneHunt1OnApplyInteraction)
REGISTER(DroneHunt2OnApplyInteraction)
REGISTER(DroneHunt3OnApplyInteraction)
REGISTER(RepairReactorInteraction)
REGISTER(CallsOnApplyInteraction)
REGISTER(OpenNoteOnApplyInteraction)
REGISTER(ShowAlertOnApplyInteraction)
REGISTER(ShowCloudMessageOnApplyInteraction)
REGISTER(ShowBalloonMessagesOnApplyInteraction)
REGISTER(SendMessageOnTrigger)
REGISTER(SetActiveObjectOnTrigger)
REGISTER(ShowBalloonMessagesOnTrigger)
REGISTER(DisabledDoorMessage)
REGISTER(DisabledContent)

namespace {

constexpr int kLastLevelOfFirstStage = 5;

// Keeps the active quests in which at least one counter waits for one of these messages. The list
// is a local one, so the erasing does not touch the journal.
std::vector<Quest*> questsThatCount(const std::vector<std::string>& news) {
  std::vector<Quest*> counting = playerJournal() ? playerJournal()->quests() : std::vector<Quest*>();
  std::erase_if(counting, [&](const Quest* quest) {
    const auto isAwaited = [&](const QuestRuntime::CounterMessage& awaited) {
      return std::ranges::any_of(
          news, [&](const auto& text) { return awaited.matches(QuestRuntime::composite(text), *quest); });
    };
    return quest->state() != QuestRuntime::QuestState::Active ||
           std::ranges::none_of(quest->counters,
                                [&](const auto& counter) { return std::ranges::any_of(counter.messages, isAwaited); });
  });
  return counting;
}

// A tag of the quest that has counted it.
std::string tagOf(const Object& thing) {
  // A thing named "Crate" at x 12.34 and z -5.06 gives the prefix and then "Crate 12.3 -5.1". The
  // place tells things of one name apart, but the height is not part of it; renaming or moving the
  // thing loses the link to tags already set.
  return fmt::format("{}{} {:.1f} {:.1f}", QuestRuntime::kCountedTag, thing.name(), thing.position().x,
                     thing.position().z);
}

}  // namespace

void BaseEventOnApplyInteraction::onEnable() {
  const auto hasCountedIt = [tag = tagOf(object())](const Quest* quest) { return !quest->tag(tag).empty(); };
  // The journal is searched only if there is something to hide.
  if (!deactiveObjects.empty() && std::ranges::any_of(questsThatCount(sendMessages), hasCountedIt))
    setShown(deactiveObjects, false);
}

void BaseEventOnApplyInteraction::OnApply() {
  // The tags come before the messages, because a message may change a quest's state and only
  // active quests are found here.
  for (Quest* quest : questsThatCount(sendMessages)) quest->setTag(tagOf(object()), "1");
  // Given before the messages go out, so that a new quest can already hear them.
  for (const auto& quest : questsStart) giveQuest(quest);
  for (const std::string& message : sendMessages) {
    if (!message.empty()) tellQuests(this, message);
  }
  setShown(deactiveObjects, false);
}

void OpenNoteOnApplyInteraction::OnApply() {
  // A negative index stands for no note.
  if (Status::Instance && indexNote >= 0) Status::Instance->OnNote(indexNote);
}

void ShowAlertOnApplyInteraction::OnApply() {
  alertPlayer(dice().pick(messages));
}

void ShowCloudMessageOnApplyInteraction::OnApply() {
  if (!localize) return logError("Localize is empty");
  // The component serves here as a holder of the term, so an enabled one is reported and nothing
  // is said.
  if (localize->isEnabled()) return logError("Localize must be disable");
  tellPlayer(localize->term());
}

void ShowBalloonMessagesOnApplyInteraction::OnApply() {
  const auto* season = BattlePassController::Instance.get();
  // Level 5 still gets the lines of the first stage, level 6 the general ones. Without a season
  // the first stage applies too, unless it has no lines.
  const bool isLate = season && season->BP_Level > kLastLevelOfFirstStage;
  const auto& lines = isLate || messagesFirstStage.empty() ? messages : messagesFirstStage;
  if (!showChatBubble) return tellPlayerOneOf(lines);

  const std::string term = dice().pick(lines);
  if (term.empty()) return logError("Localize is empty");
  // Hides the last bubble, which may still have some of its five seconds left, so that two do not
  // stand over the same thing.
  setShown(_chatBubble, false);
  _chatBubble = ChatBubble::Create(_chatBubblePrefabPath, object(), localisation().textOrTerm(term));
}

void SendMessageOnTrigger::heroEntered() {
  for (const std::string& message : messages) tellQuests(this, message);
}

void SetActiveObjectOnTrigger::heroEntered() {
  // The same trigger can show or hide its objects; the field active decides which.
  setShown(objects, active);
}

void ShowBalloonMessagesOnTrigger::heroEntered() {
  tellPlayerOneOf(messages);
}
