/*
 * Carries out what quests order one character to do. While enabled he listens for the texts in two
 * tables, and a message that carries his name runs the matching entry, either on himself or on his
 * NpcMovementController if he has one. Patrol points reach him by a separate static event, matched
 * by quest and name. Saving keeps his loot, item, death and movement, and the movement is taken up
 * again only after the rest has been read.
 */
#include "game/characters/people/quest_npc_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/npcs/followers/npc_movement_controller.h"
#include "quest_runtime/journal.h"

REGISTER(Quest_NpcController)

namespace {

using Npc = Quest_NpcController;
using Legs = NpcMovementController;

// Text that can't be read as a number counts as 0: a delay becomes 0, and LYING then means that he
// isn't lying.
float numberIn(const std::string& value) {
  return fromText<float>(value).value_or(0);
}

// What each message does with its first value: those for himself, and those for his legs.
template <class Who>
using Order = std::pair<const char*, void (*)(Who&, const std::string&)>;

// An entry here is all that a new order needs, since onEnable subscribes to each text and
// OnMessage looks it up in the same table.
constexpr Order<Npc> kOrders[] = {
    {"LYING", [](Npc& npc, const std::string& value) { npc.OnLyingNpc(numberIn(value) != 0); }},
    {"DESTROY_NPC", [](Npc& npc, const std::string& value) { npc.OnDestroyNPC(numberIn(value)); }},
    {"DIE_NPC", [](Npc& npc, const std::string& value) { npc.OnDieNPC(numberIn(value)); }},
    {"SAVE_NPC_DATA", [](Npc& npc, const std::string&) { npc.SaveData(); }},
    {"CLEAR_SAVE_NPC_DATA", [](Npc& npc, const std::string&) { npc.ClearSaveData(); }}};

// The first two take the name of an object in the scene and do nothing if it isn't found.
// OnMessage runs these entries only for somebody who has legs.
constexpr Order<Legs> kMoves[] = {
    {"MOVEMENT_RUN_TO_POINT",
     [](Legs& legs, const std::string& name) {
       if (Object* point = findObject(name)) legs.RunToPoint(*point);
     }},
    {"MOVEMENT_MOVE_TO_POINT",
     [](Legs& legs, const std::string& name) {
       if (Object* point = findObject(name)) legs.MoveToPoint(*point);
     }},
    {"MOVEMENT_PATROLLING", [](Legs& legs, const std::string& value) { legs.Patrolling(numberIn(value)); }},
    {"MOVEMENT_FOLLOW_FOR_MAIN_CHARACTER", [](Legs& legs, const std::string&) { legs.FollowForMainCharacter(); }},
    {"MOVEMENT_STOP", [](Legs& legs, const std::string&) { legs.Stop(); }}};

}  // namespace

void Quest_NpcController::onCreate() {
  // May find nothing. Each use of npcMovement below therefore tests it or comes after such a test.
  npcMovement = object().find<NpcMovementController>();
}

void Quest_NpcController::onEnable() {
  for (const auto& [text, obey] : kOrders) QuestRuntime::listen(this, text);
  for (const auto& [text, obey] : kMoves) QuestRuntime::listen(this, text);
  SetPatrolPointsAction.add(this, &Quest_NpcController::SetPatrolPoints);
}

// The static event isn't tied to one character, so he has to leave it here, or it would go on
// calling somebody who is disabled or gone.
void Quest_NpcController::onDisable() {
  QuestRuntime::unlisten(this);
  SetPatrolPointsAction.remove(this);
}

void Quest_NpcController::onStart() {
  joinLocation();
  // Without a journal or a questID there is nothing to compare, and he stays.
  if (playerJournal() && !questID.empty() && !isQuestActive(questID)) vanish();
}

void Quest_NpcController::OnMessage(const QuestRuntime::Message& message) {
  // Several characters can listen for the same text, and the name picks out the one who is meant.
  if (message.parameter != npcName) return;
  for (const auto& [text, obey] : kOrders) {
    if (message.text == text) obey(*this, message.value());
  }
  for (const auto& [text, obey] : kMoves) {
    if (message.text == text && npcMovement) obey(*npcMovement, message.value());
  }
}

void Quest_NpcController::SetPatrolPoints(const std::string& quest, const std::string& name, bool startPatrolling,
                                          const Points& points) {
  if (quest != questID || name != npcName || !npcMovement) return;
  // The points go in before the patrol starts, so that it has them from its first step.
  npcMovement->SetPatrolPoints(points);
  if (startPatrolling) npcMovement->Patrolling(0);
}

void Quest_NpcController::OnLyingNpc(bool state) {
  if (npcMovement) npcMovement->SetLaying(state);
}

void Quest_NpcController::ClearSaveData() {
  if (LocationSavingObject* saving = savingObject()) saving->SetSavedState(std::nullopt);
}

void Quest_NpcController::OnDestroyNPC(float delay) {
  callLater(this, &Quest_NpcController::vanish, delay);
}

void Quest_NpcController::vanish() {
  Remove();
  destroy(&object());
}

void Quest_NpcController::OnDieNPC(float delay) {
  // Unlike OnDestroyNPC, this leaves the object in the scene: he falls and can't be talked to any
  // more.
  callLater(
      [this] {
        if (auto* animator = object().find<Animator>()) animator->setTrigger("Die");
        if (auto* talk = object().find<InteractionObject>()) talk->canInteract = false;
      },
      delay);
}

void Quest_NpcController::write(NPC_questSO& record) const {
  record.itemEqupNum = itemEqupNum;
  record.isDied = isDied;
  record.lootItems = lootItems;
  // The state is stored as a number, so a change in the order of MovmentState changes what
  // existing records mean.
  if (npcMovement) record.movmentState = static_cast<int>(npcMovement->currMovmentState);
  if (npcMovement && npcMovement->targetPoint) record.movementTarget = npcMovement->targetPoint->name();
}

void Quest_NpcController::read(const NPC_questSO& record) {
  itemEqupNum = record.itemEqupNum;
  isDied = record.isDied;
  lootItems = record.lootItems;
  if (!npcMovement || isDied) return;

  // His legs stop as they start, and what he ran to may appear after him.
  callLater(
      [this, record] {
        // An order may have set him moving before this delayed call, and the record must not
        // override it. The record is captured by value because the caller's may be gone by now.
        if (npcMovement->currMovmentState == NpcMovementController::MovmentState::Idle)
          npcMovement->ChangeMovementBehaviour(static_cast<NpcMovementController::MovmentState>(record.movmentState),
                                               record.movementTarget);
      },
      0);
}
