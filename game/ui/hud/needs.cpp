#include "game/ui/hud/needs.h"

#include "engine/widgets/label.h"
#include "engine/widgets/theme.h"
#include "game/core/game_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(UIMapFoodWater)

using Framework::Inventory::IStat;

namespace {

constexpr float kUrgentNeed = 20;

}  // namespace

bool isUrgent(float need) {
  return need <= kUrgentNeed;
}

const char* termOfNeed(StateHeroEnum need) {
  return need == StateHeroEnum::Hungry ? "EventShowMessage/Message_Hungry" : "EventShowMessage/Message_Thirsty";
}

void showNeedIn(Label& percent, float need) {
  percent.setText(toText(towardZero(need)) + "%");
  percent.setColour(theme().colour(isUrgent(need) ? "bad" : "text"));
  if (Object* alarm = percent.object().parent()->child("Alarm")) alarm->setActive(isUrgent(need));
}

IStat* survivorStat(std::string_view name) {
  auto* survivor = Framework::General::PlayerManager::inventoryPlayer();
  return survivor ? survivor->stats().Get(Framework::Inventory::ItemManager::database()->stat(name)) : nullptr;
}

void UIMapFoodWater::onStart() {
  if (!GameManager::Instance) return;
  SetHungerIndicators(nullptr);
  SetWaterIndicators(nullptr);
  if (IStat* food = survivorStat("statHunger")) food->OnValueChanged.add(this, &UIMapFoodWater::SetHungerIndicators);
  if (IStat* water = survivorStat("statWater")) water->OnValueChanged.add(this, &UIMapFoodWater::SetWaterIndicators);
}

void UIMapFoodWater::SetHungerIndicators(IStat*) {
  showNeedIn(*hungerText, GameManager::Instance->hunger());
}

void UIMapFoodWater::SetWaterIndicators(IStat*) {
  showNeedIn(*waterText, GameManager::Instance->water());
}
