/*
 * Switches the enemies' search range between 0 and 8 metres by what the hero wears and does.
 * Changes of armour go through a delayed routine, `change_`, while a blow or CheckItems() acts at
 * once. All of them end in ChangeSearchRadius(), which also keeps `watch_` running for as long as
 * the enemies are fooled. The handlers do nothing unless the quest is active.
 */
#include "game/quest_scenes/gra_change_clothes_controller.h"

#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_settings.h"

REGISTER(GraChangeClothesController)

using Hero = PlayerMainCharacterController;

namespace {

constexpr float kNoticed = 8, kUnnoticed = 0;  // metres
constexpr float kSecondsToChange = 1, kSecondsOfDoubt = 6;

}  // namespace

void GraChangeClothesController::onStart() {
  QuestScript::onStart();
  if (!Hero::Instance) return;
  Hero::Instance->OnArmorEquipped.add(this, &GraChangeClothesController::armourChanged);
  Hero::Instance->OnDamageDealtActual.add(this, &GraChangeClothesController::struck);
}

void GraChangeClothesController::onDisable() {
  QuestScript::onDisable();
  if (!Hero::Instance) return;
  Hero::Instance->OnArmorEquipped.remove(this, &GraChangeClothesController::armourChanged);
  Hero::Instance->OnDamageDealtActual.remove(this, &GraChangeClothesController::struck);
}

bool GraChangeClothesController::wearsTheirShirt() const {
  const auto* worn = InventoryManager::GetCurrentEquippableItem(EquipmentName::Body, 0);
  return worn && std::ranges::count(itemsBodyId, static_cast<ItemName>(worn->ID()));
}

void GraChangeClothesController::CheckItems() {
  if (isQuestActive(questId()) && wearsTheirShirt()) ChangeSearchRadius(kUnnoticed);
}

void GraChangeClothesController::armourChanged(const std::map<EquipmentName, Ref<InventoryItemBase>>&) {
  if (!isQuestActive(questId())) return;
  // Only the latest change counts. Someone who takes the shirt off and has it on again 3 seconds
  // later stays unnoticed, because the pending takeOff() is dropped.
  change_.stop();
  if (wearsTheirShirt())
    change_ = start(putOn());
  else if (areFooled_)
    change_ = start(takeOff());
}

void GraChangeClothesController::struck(BaseCharacterController*, int, InventoryItemBase*, bool) {
  // The shirt does not help after a blow, until the next change of armour or CheckItems() finds it
  // on him.
  if (isQuestActive(questId())) ChangeSearchRadius(kNoticed);
}

Routine GraChangeClothesController::putOn() {
  co_await seconds(kSecondsToChange);
  ChangeSearchRadius(kUnnoticed);
}

// They take a while to believe their eyes.
Routine GraChangeClothesController::takeOff() {
  // From taking it off to being noticed it is 1 + 6 = 7 seconds, with "Undressed" done after the
  // first.
  co_await seconds(kSecondsToChange);
  Do("Undressed");
  co_await seconds(kSecondsOfDoubt);
  ChangeSearchRadius(kNoticed);
}

void GraChangeClothesController::ChangeSearchRadius(float changedSearchRadius) {
  // Without this the old watch would set the range back to 0 within a second of his being found
  // out.
  watch_.stop();
  setTheirRange(changedSearchRadius);
  areFooled_ = changedSearchRadius == kUnnoticed;
  if (areFooled_) watch_ = start(foolNewcomers());
}

// Repeats the setting each second, since an enemy who joins the list later comes with a range of
// his own.
Routine GraChangeClothesController::foolNewcomers() {
  for (;;) {
    co_await seconds(kSecondsToChange);
    setTheirRange(kUnnoticed);
  }
}

void GraChangeClothesController::setTheirRange(float metres) const {
  if (!LocationSettings::Instance) return;
  for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers) {
    // Enemies moved by another kind of controller are left as they are.
    auto* legs = enemy ? dynamic_cast<EnemyMovementController*>(enemy->MovementController()) : nullptr;
    if (legs) legs->SearchRange = metres;
  }
}
