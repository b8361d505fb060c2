/*
 * Ties a broken object in the world to the shared mechanism window and to the stored progress of
 * its repair. On start a trigger loads its built-in parts, takes on its repaired or broken looks
 * and stays active only if its step is on offer. On use it hands its name and blueprint to the
 * window. When the window announces a finished repair, the trigger of that name marks the step,
 * asks for a save, changes its looks and tells the quests; a kit is turned into furniture or a
 * vehicle instead of sending its message.
 */
#include "game/world/mechanisms/mechanism_trigger.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/services/game_analitics_manager.h"
#include "game/world/interaction/station_objects.h"
#include "game/world/mechanisms/mechanism_ui.h"
#include "game/world/mechanisms/transport_arrive_place_controller.h"
#include "game/world/scene_effects.h"

REGISTER(Corvane::Inventory::MechanismTrigger)

namespace Corvane::Inventory {

using Of = RepairStep::Of;

namespace {

// The story decides when work on the bridge may begin.
constexpr StoredValue<bool> kBridgeIsUsable{"Bridge1RepairInteract"};
constexpr float kSpeedOfTheLook = 4;
constexpr float kSecondsOfFinishEffect = 3;

}  // namespace

void showSeaBehindBag(bool shown) {
  InventoryMain* inventory = InventoryMain::Instance;
  if (!inventory) return;
  // Closing puts back the background that belongs to the active scene.
  if (!shown) return inventory->SetBackgroundInventory(scenes().active().name());
  const Object* background = inventory->invenoryWnd ? inventory->invenoryWnd->child("Bg") : nullptr;
  if (auto* picture = background ? background->find<Image>() : nullptr) picture->setSprite("_bg_boat");
}

void MechanismTrigger::onEnable() {
  EventManager::StartListening(MechanismUI::kFinished, this, &MechanismTrigger::MechanismFinished);
}

void MechanismTrigger::onDisable() {
  EventManager::StopListening(MechanismUI::kFinished, this, &MechanismTrigger::MechanismFinished);
}

void MechanismTrigger::onStart() {
  const RepairStep own = step();
  // A kit leaves before anything is loaded or switched off, so its object stays as it was placed.
  if (own.is(Of::Kit)) return;
  if (auto* saver = object().find<ObjectSaverLoader>()) saver->LoadBuiltObject(uniqueName());
  if (own.is(Of::Bridge)) rememberWhetherUsable();
  // No value here means that the step has no say in the looks, and the objects stay as the scene
  // has them.
  if (const auto isRepaired = own.looksRepaired()) {
    ObjectStatus(*isRepaired);
    if (own.is(Of::ATVUpgrade)) tellQuests(this, own.message());
  }
  object().setActive(own.isOffered());
}

void MechanismTrigger::rememberWhetherUsable() {
  auto* station = object().find<CraftObject>();
  if (!station) return;
  // A stored value wins over the one set in the scene, which only counts until something has been
  // stored.
  station->canInteract = kBridgeIsUsable.getOr(station->canInteract);
  // The flag is read at the time of saving, so changes made to the station during play are kept
  // without storing each one.
  SavedGame::Writing.add(station, [station] { kBridgeIsUsable.set(station->canInteract); });
}

// The names tell what happens on repair: objectHide and object2Hide are seen while it is broken,
// and the three others once it works.
void MechanismTrigger::ObjectStatus(bool visible) {
  setShown({objectHide, object2Hide}, !visible);
  setShown({objectShow, object2Show, object3Show}, visible);
}

void MechanismTrigger::SetWindow() {
  craftingWindow = MechanismUI::Instance.get();
  if (!craftingWindow) logWarning("Mechanism trigger in scene, but no mechanism window found");
}

void MechanismTrigger::OnTriggerUsed(Player* player) {
  // One window serves all mechanisms, so it must learn whose it is before the base class handles
  // the use. MechanismFinished later compares this name.
  if (MechanismUI* window = MechanismUI::Instance) {
    window->uniqueName = uniqueName();
    window->mechanismBlueprint = mechanismBlueprint;
    window->level = level;
    window->icon = icon;
  }
  if (step().isOnTheWater()) showSeaBehindBag(true);
  CraftingLayoutTrigger::OnTriggerUsed(player);
}

// So that the journal does not send him for what he has brought already.
void MechanismTrigger::tellWhatIsBuiltIn() {
  if (!mechanismBlueprint || !craftingItemsCollection) return;
  // Parts not yet brought are reported as well, with a count of 0. With 3 built in, the message
  // ends in ":3".
  for (const auto& [item, amount] : mechanismBlueprint->requiredItems) {
    const std::string name = textOf(static_cast<ItemName>(item->ID()));
    tellQuests(this, fmt::format("BuiltIn:{}:{}", name, craftingItemsCollection->GetItemCount(item->ID())));
  }
}

// He may quit before he has closed the window.
void MechanismTrigger::CopyItemsFromUIToDataCollection() {
  CraftingLayoutTrigger::CopyItemsFromUIToDataCollection();
  if (step().is(Of::Bridge)) tellWhatIsBuiltIn();
}

void MechanismTrigger::OnTriggerUnUsed(Player* player) {
  CraftingLayoutTrigger::OnTriggerUnUsed(player);
  const RepairStep own = step();
  if (own.isOnTheWater()) showSeaBehindBag(false);
  // Only an ATV upgrade, or a boat step once the stored boat level is at least 1, makes way for
  // the vehicle's own trigger; others stay.
  if (!own.is(Of::ATVUpgrade) && !(own.is(Of::Boat) && Stored::kBoatRepaired.get() >= 1)) return;
  object().setActive(false);
  setShown(transportTrigger, true);
}

void MechanismTrigger::MechanismFinished() {
  // Every enabled trigger hears the event, and without this check all of them would count as
  // repaired.
  if (!MechanismUI::Instance || MechanismUI::Instance->uniqueName != uniqueName()) return;
  const RepairStep own = step();
  // The step is marked before the save is asked for, so that the save can hold it.
  own.markAsDone();
  SavedGame::askForSave();
  OnMechanismFinished(uniqueName());
  ObjectStatus(true);
  setShown(showInteractables, true);
  scatter(finishEffect, object(), kSecondsOfFinishEffect);
  // A kit skips the quest message and the switching off below, as assembleKit sees to its object.
  if (own.is(Of::Kit)) return assembleKit();

  if (!own.message().empty()) tellQuests(this, own.message());
  if (own.is(Of::Bridge) && GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Repare(uniqueName());
  if (own.is(Of::Bridge) && AlchimistQuestController::Instance)
    AlchimistQuestController::Instance->SetCanRunAlchemist();
  object().setActive(false);
}

void MechanismTrigger::assembleKit() {
  const auto* kit = object().findBelow<BuildingItemController>();
  // Without a kit, its blueprint or the builder nothing is replaced; construction types other than
  // furniture and vehicle also end without a change.
  const CraftingBlueprint* blueprint = kit && kit->buildingItem ? kit->buildingItem->BuildingInventoryItem() : nullptr;
  BuildingAssistant* builder = BuildingAssistant::Instance;
  if (!blueprint || !builder) return;
  if (blueprint->constructionType == CraftingBlueprint::ConstructionTypes::Furniture) {
    // Its window lets go of the kit before that is replaced.
    if (auto* frame = MechanismUI::Instance->window()) frame->Hide();
    return builder->SaveAssembledFurniture(*kit->buildingItem);
  }
  if (blueprint->constructionType != CraftingBlueprint::ConstructionTypes::Vehicle) return;
  // The name is trimmed before it serves as the key, so whoever reads this value needs the trimmed
  // name too.
  Stored::kIsAssembled.set(trimmed(kit->buildingItem->blueprintName), true);
  assembleVehicle();
  // The kit is removed last, since its blueprint name and type are still read above.
  builder->RemoveBuildingItemGameObject(*kit->buildingItem);
}

// The new ATV stands at its parking place, and the camera shows where that is.
void MechanismTrigger::assembleVehicle() {
  auto* parking = findFirst<TransportArrivePlaceController>();
  if (!parking) return;
  // This marks a fixed step and not the trigger's own one. It comes after the search for the
  // parking place, so a scene without one marks nothing and sends no message.
  RepairStep("ATV Repair 1", 1).markAsDone();
  const Object* vehicle = parking->SpawnAtv(false);
  // The look at the vehicle is optional: without a camera or a spawned object the quests are still
  // told.
  if (vehicle && CameraController::Instance) {
    CameraController::Instance->MoveCameraToPointAndBackToHero(vehicle->position(), kSpeedOfTheLook);
  }
  tellQuests(this, QuestMessages::kATVCreated);
}

}  // namespace Corvane::Inventory
