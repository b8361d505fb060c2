// Who a follower is, and the record of him in his quest.
#include "game/npcs/followers/follower_character_controller.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_shape.h"
#include "game/npcs/followers/follower_movement_controller.h"
#include "game/npcs/followers/npc_ui.h"
#include "game/quest_scenes/npc_events.h"
#include "game/quests/quest_helpers.h"
#include "game/world/interaction/npc_objects.h"
#include "quest_runtime/quest.h"

REGISTER(FollowerCharacterController)

namespace {

// The highest starting health that recover accepts from a record: 250,000 becomes 100,000.
constexpr int kMostHealthOfAFollower = 100'000;
// Added to his id, this names a second tag, in which a record that couldn't be read is kept.
constexpr const char* kUnreadableTagEnding = " unreadable";

// The order of a record, as the message that once gave it.
QuestRuntime::Message standingOrderOf(const NPC_follower_questSO& record) {
  QuestRuntime::Message order{.text = record.MessageText, .parameter = record.MessageParameter};
  // Only a patrol carries two values, its points and the number of the first. Other orders carry
  // one place, or none if the record names none, so that OnMessage gets no empty place.
  if (order.text == NpcEvents::SET_NPC_PATROLL) {
    order.values = {record.PatrolMessagePoints, record.PatrolMessageStartPoint};
  } else if (!record.MoveToMessagePoint.empty()) {
    order.values = {record.MoveToMessagePoint};
  }
  return order;
}

// The reverse of standingOrderOf. A patrol without a start begins at 0, and any other order leaves
// its one value in MoveToMessagePoint.
void writeStandingOrder(const QuestRuntime::Message& order, NPC_follower_questSO& record) {
  record.MessageText = order.text;
  record.MessageParameter = order.parameter;
  if (order.text == NpcEvents::SET_NPC_PATROLL && !order.values.empty()) {
    record.PatrolMessagePoints = order.values.front().texts();
    record.PatrolMessageStartPoint = order.number(1).value_or(0);
  } else {
    record.MoveToMessagePoint = order.value();  // also where he sits
  }
}

}  // namespace

// The movement controller has to be found first, because SetWeapon uses it. With no weapon,
// SetWeapon gives him the damage, range and speed of his fists, so these are set before a quest or
// a record arms him.
void FollowerCharacterController::onCreate() {
  LootCharacterController::onCreate();
  movementController = object().find<FollowerMovementController>();
  enemyAudioController = object().find<EnemyAudioController>();
  SetHealth(StartHealth);
  SetWeapon(nullptr);
  // Where he stands and how worn his weapon is change without a word, and the journal is written next.
  SavedGame::Writing.add(this, &FollowerCharacterController::Save, SavedGame::kHandBack);
}

void FollowerCharacterController::onStart() {
  LootCharacterController::onStart();
  UpdateHealthSlider();
  start(StationaryCalculateDistanceToPlayer());
  if (PlayerMainCharacterController::IsArriving) start(getOffWithHero());
}

// The settings come first and a saved record then overrides them, so a returning follower keeps
// his own health and weapon. An empty id or name key in the settings leaves the one he has.
void FollowerCharacterController::SetQuestReference(QuestRuntime::Quest& owner, const FollowerSettings& settings) {
  Health = StartHealth = settings.npc_StartHealth;
  DeathState = settings.npc_DeathState;
  UseRagdollOnDeath = settings.npc_UseRagdoll;
  SavePosition = settings.savePosition;
  if (!settings.npc_ID.empty()) npcID = settings.npc_ID;
  if (!settings.npc_LocalizationNameKey.empty()) localizationNameKey = settings.npc_LocalizationNameKey;
  for (auto* event : object().findAll<QuestGraphMessageEvent>()) event->parameterText = npcID;
  if (auto* window = questTrigger ? questTrigger->find<Corvane::Inventory::NpcTrigger>() : nullptr)
    window->uniqueName = npcID;
  auto* talk = object().findBelow<NPC_FollowerInteractable>(Inactive::Include);
  if (talk && !settings.inactiveQuestMessages.empty()) talk->noTasksDialogueItems = settings.inactiveQuestMessages;

  quest = &owner;
  // Needs quest and npcID, by which it knows the earlier one, and has to come before the tag is
  // read: the other's last Save writes the very record that is loaded below.
  replaceEarlierSelf();
  listenToOrders();

  if (const std::string record = owner.tag(npcID); !record.empty()) {
    try {
      // A loaded record has already given him weapon, health and order, so the steps for a
      // newcomer at the end are skipped.
      return Load(record);
    } catch (const RecordError& error) {
      logWarning("The record of {} in the quest {} can't be read, and is kept aside: {}", npcID, owner.id,
                 error.what());
      // The next Save writes to the tag npcID again, so the old text is put under another name
      // first. He then goes on as a newcomer.
      owner.setTag(npcID + kUnreadableTagEnding, record);
    }
  }
  if (shouldEquipWeapon) EquipSelectedWeapon();
  UpdateHealthSlider();
  // Settings with a starting health below 1 bring him in already fallen, and Die then sends its
  // own news in place of NPC_ALIVE.
  StartHealth < 1 ? Die() : report(NpcEvents::NPC_ALIVE);
}

// A quest that brings him to a place where he is already moves him, and makes no twin.
void FollowerCharacterController::replaceEarlierSelf() {
  for (FollowerCharacterController* other : findEvery<FollowerCharacterController>()) {
    if (other == this || other->quest != quest || other->npcID != npcID) continue;
    // Saved while he still has his quest, since Save does nothing without one. Once the quest is
    // taken from him, nothing that happens at his end can write over the record his successor is
    // about to read.
    other->Save();
    other->quest = nullptr;
    destroyNow(&other->object());
  }
}

void FollowerCharacterController::report(const char* news) {
  QuestRuntime::send(this, news, npcID);
}

void FollowerCharacterController::setInteractable(bool isInteractable) {
  isCanInteract = isInteractable;
  if (auto* talk = object().findBelow<NPC_FollowerInteractable>(Inactive::Include)) talk->canInteract = isInteractable;
}

// An id that the database doesn't know changes nothing: he keeps what he carries, and itemEquipNum
// still names it.
void FollowerCharacterController::EquipItem(int itemID) {
  const InventoryItemBase* kind = ItemManager::database()->item(int64_t{itemID});
  if (!kind) return;
  if (extraItem_) destroy(extraItem_);
  extraItem_ = &instantiate(ItemShape::of(*kind), &object());
  itemEquipNum = itemID;
  Save();
}

// Silent while a record is being read, because EquipItem and Die save as well and would put a
// half-restored follower in place of the whole record.
void FollowerCharacterController::Save() {
  if (quest && !isLoading_) quest->setTag(npcID, *CreateSaveState());
}

// With the quest gone too, a later Save can't bring the erased tag back.
void FollowerCharacterController::Remove() {
  if (quest) quest->tags.erase(npcID);
  quest = nullptr;
}

void FollowerCharacterController::introduce(PlacedLocationDataSO& record) const {
  if (SavePosition) record.position = object().position();
}

void FollowerCharacterController::write(NPC_follower_questSO& record) const {
  record.lootItems = GetLootItems();
  record.health = Health;
  record.startHealth = StartHealth;
  // One who is getting up counts as standing, in keeping with his health, which Reanimate has
  // already filled.
  record.isDied = isDied && !isReanimating;
  if (inventoryWeapon) {
    record.weaponID = static_cast<int>(inventoryWeapon->ID());
    record.weaponDurability = inventoryWeapon->durability();
    for (const WeaponModification part : inventoryWeapon->InstalledWeaponModifications())
      record.weaponInstalledMods.push_back(static_cast<int>(part));
  }
  record.itemEquipNum = itemEquipNum;
  record.followerState = static_cast<int>(FollowerState);
  record.deathState = static_cast<int>(DeathState);
  // A fallen follower is still recorded as a target if TargetableFromMessage is set. Recover can
  // then set that flag again for one led by a quest, and finishReanimation makes him a target once
  // he stands.
  record.enabledAsTarget = EnabledAsTarget || (isDied && TargetableFromMessage);
  record.patrolCurrentPoint = movementController->patrolPoint();
  record.exclamationSignVisible = ExclamationSignObject && ExclamationSignObject->active();
  record.canInteract = isCanInteract;
  writeStandingOrder(latestCommandMessage, record);
}

void FollowerCharacterController::read(const NPC_follower_questSO& record) {
  const QuestRuntime::Message order = standingOrderOf(record);

  isLoading_ = true;
  recover(record);
  // Health decides whether he lies or stands. A fallen one only keeps his order, which
  // finishReanimation gives him when he is up; a standing one gets it through OnMessage, as if it
  // had just been sent.
  if (Health < 1) {
    latestCommandMessage = order;
    Die();
  } else {
    OnMessage(order);
  }
  // Lowered before the quest hears of him, so that whatever it orders in answer can be saved.
  isLoading_ = false;
  // Last, so that a quest which answers with a new order has the final word.
  if (!isDied) report(NpcEvents::NPC_ALIVE);
}

void FollowerCharacterController::recover(const NPC_follower_questSO& record) {
  FollowerState = record.followerState == 0 ? FollowerControlState::General : FollowerControlState::QuestGraph;
  DeathState = record.deathState == 0 ? FollowerDeathState::Dead : FollowerDeathState::Injured;
  // Zero or less in the record leaves the starting health from the settings.
  if (record.startHealth > 0) StartHealth = std::min(record.startHealth, kMostHealthOfAFollower);
  // Comes after StartHealth, which is its upper limit: 140 of 100 becomes 100, and -5 becomes 0,
  // which read takes as fallen. The inner max keeps the upper limit from dropping below the lower
  // one, which clamp doesn't allow.
  Health = std::clamp(record.health, 0, std::max(StartHealth, 0));
  patrolStartingPoint = record.patrolCurrentPoint;
  if (SavePosition) movementController->TeleportTo(record.position);

  std::vector<SaveItem> loot = record.lootItems;
  // Items that the database no longer knows are dropped from a copy, as the record itself is
  // const.
  std::erase_if(loot, [](const SaveItem& item) { return !ItemManager::database()->item(int64_t{item.id}); });
  fillLoot(loot);
  EquipItem(record.itemEquipNum);
  restoreWeapon(record);

  if (record.enabledAsTarget) EnableAsTarget();
  TargetableFromMessage = record.enabledAsTarget && FollowerState == FollowerControlState::QuestGraph;
  setInteractable(record.canInteract);
  setShown(ExclamationSignObject, record.exclamationSignVisible);
  UpdateHealthSlider();
}

// An unknown id, or an item that is no weapon, leaves him with what he has. The parts go on before
// SetWeapon, which works out damage, range and speed once, when the weapon is taken up.
void FollowerCharacterController::restoreWeapon(const NPC_follower_questSO& record) {
  InventoryItemBase* kind = ItemManager::database()->item(int64_t{record.weaponID});
  if (!kind || kind->weaponType == WeaponType::None) return;
  InventoryItemBase& weapon = kind->CreateCopy(&object());
  for (const int part : record.weaponInstalledMods) weapon.AddWeaponModification(static_cast<WeaponModification>(part));
  // The number counts wear, as strikeTarget adds one for each blow. It stops one short of the
  // maximum: with a maximum of 50, a recorded 80 becomes 49.
  weapon.SetDurability(std::clamp(record.weaponDurability, 0, std::max(weapon.MaxDurability() - 1, 0)));
  // Not EquipWeaponItem, which would also save.
  SetWeapon(&weapon);
}
