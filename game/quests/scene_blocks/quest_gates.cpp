/*
 * Shows, hides or destroys scene objects by the state of quests, and hands out quests in areas
 * that the hero enters. The gates judge once as they start and don't follow later changes in the
 * journal. Those built on QuestHiding share the check for a hero with a journal and the two flags
 * that decide how something is put away.
 */
#include "game/quests/scene_blocks/quest_gates.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "quest_runtime/quest.h"

REGISTER(SimpleQuestCheck)
REGISTER(SimpleQuestHelper)
REGISTER(QuestNpcController)
REGISTER(QuestTurretController)
REGISTER(QuestHiding)
REGISTER(HideObjectWithActiveQuest)
REGISTER(HideObjectWithInactiveQuest)
REGISTER(HideObjectWithInactiveQuestNode)
REGISTER(SimpleQuestStart)
REGISTER(StartQuestOnTrigger)
REGISTER(TestTimelineActivator)
REGISTER(DestroyGameobjectMain)

namespace {

// An empty reference in a list counts as a quest that isn't running, so callers needn't filter
// their lists.
bool isRunningQuest(const QuestRuntime::Quest* asset) {
  return asset && isQuestActive(asset->id);
}

}  // namespace

void SimpleQuestCheck::onStart() {
  if (PlayerMainCharacterController::Instance && isQuestSuccessful(FirstQuestID)) setShown(QuestGameObject, true);
}

void SimpleQuestHelper::onStart() {
  if (!isRunningQuest(quest)) return destroy(&object());
  setShown(questObjects, true);
}

void QuestNpcController::Spawn() {
  if (isQuestActive(quest)) setShown(Npc, true);
}

void QuestTurretController::onStart() {
  // Goes through the scheduler with a delay of zero, so that the check isn't made inside onStart
  // itself.
  callLater(this, &QuestTurretController::hideForQuests, 0);
}

void QuestTurretController::hideForQuests() {
  if (std::ranges::any_of(quests, isRunningQuest)) setShown(Turret, false);
}

void QuestHiding::onStart() {
  // Without a hero or a journal nothing is judged, and the object stays as the scene has it.
  if (PlayerMainCharacterController::Instance && playerJournal()) judge();
}

// The flags are independent: with both set, one object is hidden and the other destroyed, and with
// neither set nothing happens.
void QuestHiding::putAway(Object* hidden, Object* destroyed) const {
  if (flagSetInactive) setShown(hidden, false);
  if (flagDestroy) destroy(destroyed);
}

void HideObjectWithActiveQuest::judge() {
  if (isQuestActive(QuestID)) putAway(stageObject, &object());
}

void HideObjectWithInactiveQuest::judge() {
  if (!isQuestActive(QuestID)) putAway(&object(), &object());
}

void HideObjectWithInactiveQuestNode::judge() {
  const auto isStep = [this](const std::string& node) { return isNodeActive(QuestID, node); };
  // The quest must be active in either case. With nodes a and b listed, either one being active is
  // enough; with an empty list the quest alone decides.
  if (isQuestActive(QuestID) && (nodesArray.empty() || std::ranges::any_of(nodesArray, isStep))) {
    setShown(_object, true);
  } else {
    putAway(_object, _object);
  }
}

void SimpleQuestStart::onStart() {
  if (quest_0) addedQuest_0 = playerQuest(quest_0->id);
}

void SimpleQuestStart::heroEntered() {
  // Decided by what onStart found in the journal, not by its state at the moment of entering.
  if (!addedQuest_0) giveQuest(quest_0);
}

void StartQuestOnTrigger::heroEntered() {
  for (const auto& quest : questsStart) giveQuest(quest);
  destroy(exclamation);
}

void TestTimelineActivator::heroEntered() {
  setShown(timeline, true);
}

void DestroyGameobjectMain::onCreate() {
  // Done at creation, so the object is gone before its onStart would come.
  destroyNow(&object());
}
