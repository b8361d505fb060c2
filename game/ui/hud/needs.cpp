/*
 * Shows food and water as whole percents with a warning, first at the start and then whenever
 * their stats report a change.
 */
#include "game/ui/hud/needs.h"

#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/stat.h"

REGISTER(UIMapFoodWater)

namespace {

constexpr float kUrgentNeed = 20;

}  // namespace

bool isUrgent(float need) {
  return need <= kUrgentNeed;
}

const char* termOfNeed(StateHeroEnum need) {
  // Every kind but Hungry gets the term for thirst, None and Quest included.
  return need == StateHeroEnum::Hungry ? "EventShowMessage/Message_Hungry" : "EventShowMessage/Message_Thirsty";
}

void showNeedIn(Label& percent, float need) {
  // Only the text is cut: 20.9 reads 20% but is not yet urgent, as the test below takes the uncut
  // need.
  percent.setText(toText(towardZero(need)) + "%");
  if (Object* alarm = percent.object().parent()->child("Alarm")) return alarm->setActive(isUrgent(need));
  percent.setColour(theme().colour(isUrgent(need) ? "bad" : "text"));
}

void UIMapFoodWater::onStart() {
  if (!GameManager::Instance) return;
  SetHungerIndicators(nullptr);
  SetWaterIndicators(nullptr);
  if (IStat* food = KnownStats::statHunger.live()) food->OnValueChanged.add(this, &UIMapFoodWater::SetHungerIndicators);
  if (IStat* water = KnownStats::statWater.live()) water->OnValueChanged.add(this, &UIMapFoodWater::SetWaterIndicators);
}

// The value comes from the game manager, so onStart can pass null here.
void UIMapFoodWater::SetHungerIndicators(IStat*) {
  showNeedIn(*hungerText, GameManager::Instance->hunger());
}

void UIMapFoodWater::SetWaterIndicators(IStat*) {
  showNeedIn(*waterText, GameManager::Instance->water());
}
