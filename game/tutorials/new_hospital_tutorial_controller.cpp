/*
 * Keeps the last item clicked until use is pressed, and tells the quests if it was the bandages;
 * it also deals the luggage's blow.
 */
#include "game/tutorials/new_hospital_tutorial_controller.h"

#include <algorithm>
#include <utility>

#include "game/characters/combat.h"
#include "game/core/game_manager.h"
#include "game/core/player/the_hero.h"
#include "game/inventory/items/inventory_item_base.h"
#include "quest_runtime/messages.h"

REGISTER(NewHospitalTutorialController)

namespace {

constexpr int kDamage = 30;

}  // namespace

void NewHospitalTutorialController::onStart() {
  if (!Instance) Instance = this;
  QuestScript::onStart();
}

void NewHospitalTutorialController::HitByLuggage() {
  if (!GameManager::Instance) return;
  // One point is held back: with 100 HP the blow is 30, with 20 it is 19, and with 1 there is
  // none.
  const int spare = static_cast<int>(GameManager::Instance->HP()) - 1;
  if (spare > 0) hurtHero(std::min(kDamage, spare), DamageType::Hit);
}

void NewHospitalTutorialController::ClickedChooseItemButton(InventoryItemBase* item) {
  chosen_ = item ? std::optional(static_cast<ItemName>(item->ID())) : std::nullopt;
}

void NewHospitalTutorialController::ClickedUseButton() {
  // The choice is cleared whatever it was, so a second press without a new click sends nothing.
  if (std::exchange(chosen_, std::nullopt) == ItemName::Heal_Bandages)
    QuestRuntime::sendComposite(this, "TutorialBandages:Used");
}
