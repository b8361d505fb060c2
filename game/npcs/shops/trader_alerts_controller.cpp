/*
 * Lets shopkeepers speak when the hero walks up, and switches a stall's lamp with the time of day.
 * Both alert areas speak on the first entry in their lifetime, and stored flags decide between an
 * introduction and later talk. The lamp keeps no state and asks for the day stage again and again.
 */
#include "game/npcs/shops/trader_alerts_controller.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/scenery/particles.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/environment/day_stage.h"
#include "game/npcs/shops/cap_trigger.h"
#include "game/npcs/shops/shop_profile.h"
#include "game/npcs/window_trigger.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "quest_runtime/quest.h"

REGISTER(TraderAlertsController)
REGISTER(ShopAlertsController)
REGISTER(MerchantLight)

namespace {

constexpr StoredValue<bool> kKnowsHerPrices{"TraderFlagRiseInPrice"};
constexpr StoredValue<bool> kKnowsCapShop{"TraderShopFlagFirstMessage"};
constexpr double kSecondsBetweenLooksAtTheSky = 1;

// With no quests controller nothing is silenced; otherwise one active quest whose event forbids
// the talk is enough.
bool isSilencedByEvent() {
  const QuestsController* quests = QuestsController::Instance;
  return quests && std::ranges::any_of(quests->scenesNameEventList, [](const ScenesNameEvent& event) {
           return event.dontTalkAdventurer && isQuestActive(event.questID);
         });
}

}  // namespace

void TraderAlertsController::heroEntered() {
  // The flag is set before the other checks, so an entry that an event silences uses up the
  // greeting too.
  if (std::exchange(messageShown, true)) return;
  // Told before the silence check, so the quest hears of the visit even when she says nothing.
  if (isQuestActive(QuestIds::kSteelBrackets)) tellQuests(this, "GoToJillSparrow");
  if (isSilencedByEvent()) return;
  if (!Corvane::Inventory::ShopProfile::kHasMetAdventurer.get()) {
    introduceHerself();
    askFavour();
    return;
  }
  // A favour takes the place of the greeting, and the price message, if still due, waits for a
  // later visit.
  if (askFavour()) return;

  std::vector<std::string> lines{dice().pick(greetingMessageArray).raw()};
  if (dice().happens(chanceTalkStory)) lines.push_back(dice().pick(storiesMessageArray).raw());
  // The price message replaces the greeting and story drawn above. Newcomers don't get it, since
  // introduceHerself sets the same flag.
  if (!kKnowsHerPrices.get()) lines = {RiseInPriceMessage.raw()};
  kKnowsHerPrices.set(true);
  QuestUtilities::ShowAllert(lines);
}

void TraderAlertsController::introduceHerself() {
  Corvane::Inventory::ShopProfile::kHasMetAdventurer.set(true);
  kKnowsHerPrices.set(true);
  QuestUtilities::ShowAllert({firstMessage.raw()});
  for (auto* stall : findEvery<Corvane::Inventory::PointedOutTrigger>()) stall->ShowHint();
}

bool TraderAlertsController::askFavour() {
  // The null check has to come first, as the other two read the favour. A quest that the player
  // already has is not given again.
  if (!favour || playerQuest(favour->id) || !favour->offer.isOpen(*favour)) return false;
  giveQuest(favour);
  return true;
}

void ShopAlertsController::heroEntered() {
  if (std::exchange(messageShown, true)) return;
  const auto* shop = findFirst<Corvane::Inventory::CapTrigger>();
  // Without a shop, or with one of another name, Larson's flag is used. Both choices are static
  // constants, so the reference stays valid.
  const StoredValue<bool>& knowsIt =
      shop && shop->uniqueName == "CapShop" ? kKnowsCapShop : Corvane::Inventory::ShopProfile::kHasMetLarson;
  if (!knowsIt.get()) {
    knowsIt.set(true);
    QuestUtilities::ShowAllert({firstMessage.raw()});
  } else if (!storiesMessageArray.empty() && dice().happens(chanceTalkStory)) {
    QuestUtilities::ShowAllert({dice().pick(storiesMessageArray).raw()});
  }
}

void MerchantLight::onStart() {
  followDay();
  callRepeatedly(this, &MerchantLight::followDay, kSecondsBetweenLooksAtTheSky, kSecondsBetweenLooksAtTheSky);
}

void MerchantLight::followDay() {
  const DayStages stage = currentDayStage();
  // While the stage is None the lamp stays as it was.
  if (stage != DayStages::None) setShown(LightGO, stage == DayStages::Dusk || stage == DayStages::Night);
}
