/*
 * Plays a talk as a chain of timed steps: OnApply starts a routine that may block the person, turn
 * the camera and tell the quests, and the stop event leads through hearEnd to talkStops, which
 * winds the talk up. NpcTalk holds the shared steps; the classes derived from it choose which of
 * them run and in what order. The stop event names nobody and reaches every enabled talk, so
 * isTalking_ and hasEnded_ help a talk to tell whether it is concerned.
 */
#include "game/world/actions/npc_talks.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/run.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/event_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/givers/npc_quest_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/scripts/quest_presence.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/quest.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

REGISTER(NpcTalk)
REGISTER(NPC_BarObject)
REGISTER(NPC_EventObject)
REGISTER(NPC_QuestObject)
REGISTER(DialogueOnApplyInteraction)
REGISTER(SimpleNpcInteractionObject)

namespace {

constexpr const char* kStart = "START_INTERACTION";
constexpr const char* kBlock = "NPC_BLOCK_INTERACTION";
constexpr const char* kUnblock = "NPC_UNBLOCK_INTERACTION";

constexpr float kBreath = 0.05f;  // between two steps of a talk
constexpr float kSecondsOfCameraReturn = 0.5f;

void returnCamera() {
  if (CameraController::Instance) CameraController::Instance->SetNormalMode(kSecondsOfCameraReturn);
}

}  // namespace

void NpcTalk::onEnable() {
  EventManager::StartListening(GameEvents::kStopInteraction, this, &NpcTalk::hearEnd);
}

void NpcTalk::onDisable() {
  EventManager::StopListening(GameEvents::kStopInteraction, this, &NpcTalk::hearEnd);
}

// With hasEnded_ set, an endIfSilent that is still waiting does not send the stop event a second
// time.
void NpcTalk::hearEnd() {
  hasEnded_ = true;
  talkStops();
}

void NpcTalk::setTalking(bool talking) {
  isTalking_ = talking;
  // The flag may be left from somebody else's talk, and endIfSilent would then return at once.
  if (talking) hasEnded_ = false;
  updateBlock();
}

void NpcTalk::setHeld(bool held) {
  isHeld_ = held;
  updateBlock();
}

// One object can carry several talks. He is free only when none of them talks or is held, so one
// that ends does not release him from another.
void NpcTalk::updateBlock() {
  auto* person = object().find<InteractionObject>();
  if (!person) return;
  person->canInteract = std::ranges::none_of(object().findAll<NpcTalk>(),
                                             [](const NpcTalk* talk) { return talk->isTalking_ || talk->isHeld_; });
}

void NpcTalk::report(std::string_view message, const std::string& questID) {
  tellQuests(this, fmt::format("{}:{}:{}", message, questID, npcName));
}

Routine NpcTalk::turnCameraToHim() {
  if (auto* camera = CameraController::Instance.get()) {
    camera->SetDialogueMode(cameraOffsetPosition, cameraOffsetRotation, delayBeforeDialogue);
  }
  co_await seconds(delayBeforeDialogue + kBreath);
}

Routine NpcTalk::reportStart(std::string questID) {
  report("StartInteraction", questID);
  co_await endOfFrame();
  report("PostStartInteraction", questID);
}

Routine NpcTalk::reportStop(std::string questID) {
  report("StopInteraction", questID);
  co_await seconds(kSecondsOfCameraReturn + kBreath);
  report("InteractionHasBeenStoped", questID);
}

// Raising the stop event brings this talk back through hearEnd into its own talkStops. If a stop
// was heard during the wait, nothing is raised.
Routine NpcTalk::endIfSilent() {
  const auto isSilent = [] {
    return QuestRuntime::QuestSettings::current().alerts().isIdle() && !MenuExit::isAnyOpen();
  };
  co_await until([this, isSilent] { return hasEnded_ || isSilent(); });
  if (!hasEnded_) EventManager::TriggerEvent(GameEvents::kStopInteraction);
}

Routine NPC_BarObject::begin() {
  co_await seconds(kBreath);
  setTalking(true);
  co_await seconds(2 * kBreath);
  report("StartInteraction", questID);
  QuestRuntime::send(this, "BarQuests", "SpeakWith" + npcName);
  co_await endOfFrame();
  report("PostStartInteraction", questID);
  co_await endIfSilent();
}

// Ignores the end of other people's talks.
void NPC_BarObject::talkStops() {
  if (isTalking()) start(end());
}

Routine NPC_BarObject::end() {
  co_await seconds(kBreath);
  co_await reportStop(questID);
  setTalking(false);
}

void NPC_EventObject::onStart() {
  EventObject::leaveUnlessActive(object(), questID);
}

void NPC_EventObject::onEnable() {
  NpcTalk::onEnable();
  for (const char* message : {EventObject::MESSAGE_ClearObjectSave, kBlock, kUnblock}) listen(this, message);
}

void NPC_EventObject::onDisable() {
  NpcTalk::onDisable();
  unlisten(this);
}

void NPC_EventObject::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == EventObject::MESSAGE_ClearObjectSave) {
    if (message.parameter == questID) EventObject::forget(object());
  } else if (message.parameter == npcName) {
    // Only three messages are listened for, so what is not a block here is an unblock.
    setHeld(message.text == kBlock);
  }
}

void NPC_EventObject::OnApply() {
  start(isQuestActive(questID) ? begin() : chat());
}

Routine NPC_EventObject::begin() {
  co_await seconds(kBreath);
  setTalking(true);
  if (isCameraAnimate) co_await turnCameraToHim();
  co_await reportStart(questID);
  // He is blocked only while the talk starts. After that a quest can hold him with the block
  // message.
  setTalking(false);
}

Routine NPC_EventObject::end() {
  co_await seconds(kBreath);
  returnCamera();
  co_await reportStop(questID);
}

Routine NPC_EventObject::chat() {
  if (isCameraAnimate) {
    co_await turnCameraToHim();
  } else {
    co_await seconds(delayBeforeDialogue + kBreath);
  }
  // With nothing to say no window will close, so the talk is wound up here and the camera goes
  // back.
  noTasksDialogueItems.empty() ? talkStops() : alertPlayer(dice().pick(noTasksDialogueItems));
}

void NPC_QuestObject::onEnable() {
  NpcTalk::onEnable();
  EventManager::StartListening(kStart, this, &NPC_QuestObject::talkStarts);
}

void NPC_QuestObject::onDisable() {
  NpcTalk::onDisable();
  EventManager::StopListening(kStart, this, &NPC_QuestObject::talkStarts);
}

Routine NPC_QuestObject::launchWhatIsDue() {
  co_await locationIsReady(kBreath);
  if (NPC_QuestController::Instance) NPC_QuestController::Instance->LaunchAllDBQuestEssance();
}

void NPC_QuestObject::OnApply() {
  NPC_QuestController* lines = NPC_QuestController::Instance;
  if (!lines) return;
  // A line without a last quest has not begun, and is launched before its current quest is asked
  // for.
  if (NPC_QuestController::GetLastQuest(questLineName).empty()) lines->LaunchQuestEssance(questLineName);
  const QuestEssence* running = lines->GetCurrentQuest(questLineName);
  if (!running) {
    start(ShowNoQuestDialogue());
    return;
  }
  // A copy, so that end reports the quest this talk began with, whatever runs by then.
  currQuestEssence = *running;
  // Set before the controller is called, in case the start event comes from within that call.
  isSpokenTo_ = true;
  lines->ExecuteQuestEssence(running, npcName, delayBeforeDialogue);
}

void NPC_QuestObject::talkStarts() {
  // Takes the flag back at once, so that the next start event, meant for another, does not begin
  // him again.
  if (std::exchange(isSpokenTo_, false)) start(begin());
}

// The controller tells the quest of the talk while the camera turns.
Routine NPC_QuestObject::begin() {
  setTalking(true);
  co_await turnCameraToHim();
  co_await endOfFrame();
  co_await endIfSilent();
}

Routine NPC_QuestObject::end() {
  co_await seconds(kBreath);
  returnCamera();
  // ShowNoQuestDialogue turns the camera without setTalking, so the camera goes back in either
  // case, but only a talk that was begun is reported.
  if (!isTalking()) co_return;
  co_await reportStop(currQuestEssence.quest->id);
  setTalking(false);
}

Routine NPC_QuestObject::ShowNoQuestDialogue() {
  if (noTasksDialogueItems.empty()) co_return;
  co_await turnCameraToHim();
  alertPlayer(dice().pick(noTasksDialogueItems));
}

Routine DialogueOnApplyInteraction::StartDialogue() {
  co_await turnCameraToHim();
  QuestUtilities::ShowAllert(dialogueItems);
}

void DialogueOnApplyInteraction::talkStops() {
  callLater(returnCamera, 2 * kBreath);
}

void SimpleNpcInteractionObject::OnApply() {
  tellQuests(this, QuestMessages::kTalkedTo + npcId);
}
