/*
 * Shows a greeting when the hero enters the area, once in the component's life. Whether he has met
 * Larson decides between the first line and a random later one.
 */
#include "game/quests/alert_controller.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "game/core/player/the_hero.h"
#include "game/npcs/shops/shop_profile.h"
#include "game/npcs/window_trigger.h"
#include "game/quests/quest_utilities.h"

REGISTER(AlertController)

namespace {

constexpr const char* kThoseWhoGreet[] = {"Larson", "Marina", "Kelly"};

}  // namespace

void AlertController::onAreaEnter(Collider& other) {
  if (isHero(other)) LarsonAlert();
}

void AlertController::LarsonAlert() {
  // The flag is set before the name is checked, so later entries stop here whatever the name.
  if (std::exchange(greetingShown, true) || std::ranges::count(kThoseWhoGreet, NameNPC) == 0) return;
  const bool isFirstMeeting = NameNPC == "Larson" && !Corvane::Inventory::ShopProfile::kHasMetLarson.get();
  const int lines = static_cast<int>(greetingMessageArray.size());
  // Later greetings leave out the first line, so they need two or more: of three lines, index 1 or
  // 2 is drawn.
  if (lines < (isFirstMeeting ? 1 : 2)) return;
  QuestUtilities::ShowAllert({greetingMessageArray[isFirstMeeting ? 0 : dice().below(1, lines)].raw()});
  if (!isFirstMeeting) return;
  Corvane::Inventory::ShopProfile::kHasMetLarson.set(true);
  for (auto* counter : findEvery<Corvane::Inventory::PointedOutTrigger>()) counter->ShowHint();
}
