/*
 * Changes one spot of a story scene when a thing there is used: shows or hides objects, opens a
 * window, stops effects, and in several cases tells the quests by message. The classes here do not
 * call one another. What must outlast the scene is written to stored settings or to the ship's
 * helper, and the start methods of the barrier and of the bridge check read stored values to bring
 * the scene or the quest into line.
 */
#include "game/world/actions/story_actions.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/scenery/particles.h"
#include "engine/storage/stored_settings.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/map_marker.h"
#include "game/locations/scripts/repair_objects_controller.h"
#include "game/npcs/deals/npc_ui_controller.h"
#include "game/quest_scenes/cargo_ship_repair_quest_helper.h"
#include "game/world/mechanisms/repair_steps.h"
#include "game/world/scene_effects.h"
#include "game/world/traps/trap_damage.h"
#include "quest_runtime/quest.h"

REGISTER(PasswordDoorObject)
REGISTER(RepairBridgeOnApplayInteraction)
REGISTER(RepairBridge_RepairCheck)
REGISTER(AfterTerminalRepairOnApplyInteraction)
REGISTER(WoodenBarrierOnApplayInteraction)
REGISTER(AtTheDoorOnApplyInteraction)
REGISTER(MementoMoriOnApplyInteraction)
REGISTER(ToTheBottomOnApplayInteraction)
REGISTER(ToTheBottomOnApplayInteraction_2)
REGISTER(PrisonSecurityShowWndBehaviour)

namespace {

constexpr int kLevelForBarriers = 5;
constexpr int kCargoShipIsOpen = 3;

void noteThatShipIsOpen(const Object& part) {
  if (auto* ship = part.findAbove<CargoShipRepairQuestHelper>()) ship->SetSaveInfo(kCargoShipIsOpen);
}

}  // namespace

void PasswordDoorObject::OnApply() {
  if (NpcUIController::Instance) NpcUIController::Instance->ShowNpcPasswordPopup(questID, password, dealID);
}

void PasswordDoorObject::OnMessage(const QuestRuntime::Message& message) {
  // The confirmation goes to every listening door, so both must match: one for deal 2 ignores the
  // same quest's deal 3.
  if (message.parameter != questID || message.number() != dealID) return;
  logInfo("DoorWasOpened");
  tellQuests(this, "PasswordDoorWasOpened");
}

void RepairBridgeOnApplayInteraction::OnApply() {
  if (Controller) Controller->OnRepair(object());
  setShown(activateObjects, true);
  for (const Ref<Object>& broken : deactiveObjects) {
    if (auto* marker = broken ? broken->find<MapMarker>() : nullptr) marker->hide();
    setShown(broken, false);
  }
}

void RepairBridge_RepairCheck::onStart() {
  // Both are needed: a stored 1 for the finished repair, and a running quest whose step can be
  // set.
  if (Stored::kBridgeRepaired.get() != 1 || !isQuestActive(QuestIds::kRepairBridge)) return;
  if (auto* step = playerQuest(QuestIds::kRepairBridge)->node("RepairBridge"))
    step->setState(QuestRuntime::NodeState::True);
}

void AfterTerminalRepairOnApplyInteraction::OnApply() {
  tellQuests(this, QuestName + ":Done");
  setShown({DisableObject, Exclamatory}, false);
  // The quest hears of it and the marks go even where no terminal is bound.
  if (!Terminal) return;
  Terminal->canInteract = true;
  Terminal->ApplyInteraction();
}

// A barrier that has fallen falls again at once, without its sound. Otherwise it blocks the way,
// and the level is read only here: at 4 it cannot be used, at 5 it can.
void WoodenBarrierOnApplayInteraction::onStart() {
  if (SettingsExtension::GetBool(playerPrefsName)) return fall();
  const bool isStrongEnough = survivorLevel() >= kLevelForBarriers;
  setState(true, isStrongEnough);
  if (!isStrongEnough) setShown(objTrigger, false);
}

void WoodenBarrierOnApplayInteraction::OnApply() {
  fall();
  playEffectAt(DestroySound, object().position());
  // The next onStart reads this and keeps the barrier down.
  SettingsExtension::SetBool(playerPrefsName, true);
}

void WoodenBarrierOnApplayInteraction::fall() {
  if (WoodenBarrierAnimation) WoodenBarrierAnimation->play();
  setState(false, false);
  setShown(objTrigger, false);
}

// The two are apart because a standing barrier may be too strong to be used: (true, false) below
// level 5, (true, true) from there on, (false, false) once fallen.
void WoodenBarrierOnApplayInteraction::setState(bool isInTheWay, bool canBeUsed) {
  if (auto* barrier = object().find<InteractionObject>()) barrier->canInteract = canBeUsed;
  auto* obstacle = WoodenBarrierAnimation ? WoodenBarrierAnimation->object().find<NavigationObstacle>() : nullptr;
  if (obstacle) obstacle->setEnabled(isInTheWay);
}

void AtTheDoorOnApplyInteraction::OnApply() {
  if (auto* animator = object().find<Animator>()) animator->setFlag("OpenDoor", true);
  setShown(Exclamatory, false);
  noteThatShipIsOpen(object());
}

void MementoMoriOnApplyInteraction::OnApply() {
  // The damage has its own switch, apart from the two effects that show the gas.
  if (Trap) Trap->applyDamage = false;
  if (GasCloud) GasCloud->stop();
  if (GasStream) GasStream->stop();
  noteThatShipIsOpen(object());
}

void ToTheBottomOnApplayInteraction::OnApply() {
  tellQuests(this, "ToTheBottom:StartPump");
  setShown(Exclamatory, false);
}

// Does not call its base, which would tell the quests once more that the pump starts.
void ToTheBottomOnApplayInteraction_2::OnApply() {
  tellQuests(this, "ToTheBottom:Done");
  setShown(Exclamatory, false);
  if (Water) Water->stop();
  storedSettings().setInt("Event_ToTheBottom_State", 0);
}

void PrisonSecurityShowWndBehaviour::OnApply() {
  if (auto* guard = findFirst<PrisonSecurityWndControllerBehaviour>()) guard->ShowSecurityWnd();
}
