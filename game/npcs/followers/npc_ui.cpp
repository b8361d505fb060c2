/*
 * Runs the window in which the player arms, heals and commands a follower. NpcTrigger sets
 * npcController and opens the window; from then on onFrame repaints it from the follower's state,
 * or hides it once he is dead or gone. Slot 0 of the window holds the weapon on offer and slot 0
 * of the medicine container the dose. Give and Heal check their conditions again before they take
 * anything, then ask for a save, while Follow and Stop pass through the follower's own OnMessage.
 */
#include "game/npcs/followers/npc_ui.h"

#include "engine/core/log.h"
#include "engine/maths/rounding.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quest_scenes/npc_events.h"
#include "game/quests/windows/wanted_items.h"

REGISTER(Corvane::Inventory::NPCMedicineCollectionContainer)
REGISTER(Corvane::Inventory::NpcUI)
REGISTER(Corvane::Inventory::NpcTrigger)

namespace Corvane::Inventory {

namespace {

// What a medicine does for a follower.
struct Dose {
  // Fractions are dropped, so a medicine with 0.6 HP gives 0 at once and does not count as healing
  // by that value.
  explicit Dose(const InventoryItemBase& item)
      : atOnce(towardZero(statValue(item.stats, "HP"))),
        overTime(towardZero(statValue(item.stats, "Health Regeneration"))),
        seconds(towardZero(statValue(item.stats, "Health Regeneration Duration"))) {}

  // Healing over time needs both an amount and a duration; either one alone does nothing.
  bool regenerates() const { return overTime > 0 && seconds > 0; }

  int atOnce;
  int overTime;
  int seconds;
};

}  // namespace

bool NPCMedicineCollectionContainer::heals(const InventoryItemBase& item) {
  const Dose dose(item);
  return !item.isUniqueQuestItem && (dose.atOnce > 0 || dose.regenerates());
}

bool NPCMedicineCollectionContainer::CanGive(const FollowerCharacterController& follower) const {
  // A second dose is refused while the first still regenerates, and at full health nothing is used
  // up.
  const bool needsIt = !follower.isDied && follower.Health < follower.StartHealth && !follower.isRegenerating();
  return needsIt && itemAt(0) && heals(*itemAt(0));
}

void NPCMedicineCollectionContainer::Heal(FollowerCharacterController& follower) {
  if (!CanGive(follower)) return;
  // The dose is read before the unit is removed, because the item may be used up by that.
  const Dose dose(*itemAt(0));
  RemoveUnits(*itemAt(0), 1);
  if (dose.atOnce > 0) follower.Heal(dose.atOnce);
  if (dose.regenerates()) follower.HealRegenerator(dose.overTime, dose.seconds);
  playSound("sounds/eat");
  SavedGame::askForSave();
}

void NpcUI::onCreate() {
  Instance = this;
  ItemCollectionBase::onCreate();
}

void NpcUI::onStart() {
  Framework::General::UI::windowOf(*this)->OnShow.add(this, &NpcUI::OnWindowShown);
}

void NpcUI::OnWindowShown() {
  if (!npcController) return;
  title->setTerm(termOfNpc(npcController->localizationNameKey));
  portrait->setSprite("Face_" + npcController->localizationNameKey);
  RepaintLayout();
  // Opening the window on a follower who already has a weapon tells the quest so again, not only
  // the moment of giving.
  if (inventoryWeapon()) tellThatArmed();
}

// The world goes on behind the window: he may be hurt, break his weapon, fall or be sent away.
void NpcUI::onFrame() {
  if (!title || !Framework::General::UI::isOpen<NpcUI>()) return;
  npcController && !npcController->isDied ? RepaintLayout() : Framework::General::UI::windowOf(*this)->Hide();
}

void NpcUI::RepaintLayout() {
  // npcController must be set here; both callers check it first.
  const FollowerCharacterController& follower = *npcController;
  HealthValueText->setText(fmt::format("{}/{}", follower.Health, follower.StartHealth));
  HealthSlider->setRange(0, static_cast<float>(follower.StartHealth));
  HealthSlider->setValue(static_cast<float>(follower.Health));
  DamageValueText->setText(toText(follower.weaponDamage));
  AttackSpeedValueText->setText(formatText("{0:0.#}", follower.weaponAttackSpeed));

  const InventoryItemBase* weapon = inventoryWeapon();
  setShown(weaponOffer, !weapon);
  setShown(weaponHeld, weapon != nullptr);
  // Rounding up keeps a nearly broken weapon from showing 0%: 0.4% is shown as 1%.
  if (weapon) showItemCard(*weaponHeld, *weapon, toText(roundedUp(weapon->DurabilityPercentage() * 100)) + "%");

  giveButton->setInteractive(CanGive());
  healButton->setInteractive(medicine->CanGive(follower));
  setShown(followButton, !follower.IsFollowingMainCharacter);
  setShown(stopButton, follower.IsFollowingMainCharacter);
}

InventoryItemBase* NpcUI::inventoryWeapon() const {
  return npcController ? npcController->inventoryWeapon.get() : nullptr;
}

bool NpcUI::CanGive() const {
  const InventoryItemBase* offered = itemAt(0);
  // He takes one weapon only, and it must be neither broken nor a unique quest item.
  return npcController && !inventoryWeapon() && offered && offered->weaponType != WeaponType::None &&
         !offered->IsBroken() && !offered->isUniqueQuestItem;
}

void NpcUI::Give() {
  if (!CanGive()) return;
  InventoryItemBase* weapon = itemAt(0);
  // The weapon leaves the slot before he gets it, so that it is not held in two places.
  RemoveItem(weapon);
  npcController->EquipWeaponItem(weapon);
  playSound("sounds/reload");
  SavedGame::askForSave();
  tellThatArmed();
}

void NpcUI::tellThatArmed() {
  logInfo("Equiped:{}", npcController->npcID);
  QuestRuntime::send(this, "Equiped", npcController->npcID);
}

void NpcUI::Heal() {
  if (npcController) medicine->Heal(*npcController);
}

void NpcUI::Follow() {
  if (npcController)
    npcController->OnMessage({.text = NpcEvents::SET_NPC_FOLLOW_MAIN_CHARACTER, .parameter = npcController->npcID});
}

void NpcUI::Stop() {
  if (!npcController) return;
  // SET_NPC_STOP halts only a General follower, so the direct call makes the button work while a
  // quest leads him too. The message then clears his stored order and saves him.
  npcController->StopFollowMainCharacter();
  npcController->OnMessage({.text = NpcEvents::SET_NPC_STOP, .parameter = npcController->npcID});
}

// Once he is armed, he only takes medicine.
bool NpcUI::AllowsDrag(const SlotDrag& drag) const {
  // Only a drag out of the bag is ever refused, and only when he is armed and it goes neither back
  // to the bag nor to the medicine slot.
  return !inventoryWeapon() || !drag.fromBag() || drag.toBag() || drag.to().collectionName == "MedicineCollection";
}

bool NpcUI::SendTapped(InventoryItemBase& item) {
  // A tap on something in the window sends it back to the bag. From the bag, whatever heals goes
  // to the medicine slot, even if it is also a weapon, and a weapon goes to the offer only while
  // he has none.
  if (!LiesInBag(item)) return InventoryManager::AddItemAndRemove(&item);
  if (NPCMedicineCollectionContainer::heals(item)) return item.itemCollection->SwapOrMerge(item.index, medicine, 0);
  return item.weaponType != WeaponType::None && !inventoryWeapon() &&
         item.itemCollection->SwapOrMerge(item.index, this, 0);
}

void NpcTrigger::ShowWindow() {
  NpcUI* npcUI = find<NpcUI>("Npc");
  if (!npcUI) return;
  // The follower is set before the window opens, because OnWindowShown does nothing without one.
  npcUI->npcController = object().findAbove<FollowerCharacterController>();
  open(*npcUI);
}

}  // namespace Corvane::Inventory
