/*
 * Using a consumable is a row of refusals followed by a row of effects. Use() first asks whether
 * an earlier dose still works, whether the item can teach its blueprint and whether the player
 * needs it, and each of these private checks shows its own notice or leaves that to Use(). Only
 * then is one piece taken from the stack, quests are told, and the stats, blueprint, sound,
 * lasting effects and leftover item follow. Perks change only a copy of the stats, made when they
 * are handed to the player, so the checks and the lasting effects work with the plain values.
 */
#include "game/inventory/items/consumable_inventory_item.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/player/boosts.h"
#include "game/core/windows/audio_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/survivor/hp_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/lang_database.h"
#include "game/quests/awaited_use.h"
#include "game/quests/belongings.h"
#include "game/ui/helpers/tap_sounds.h"
#include "quest_runtime/messages.h"

REGISTER(Framework::Inventory::ConsumableInventoryItem)
REGISTER(Framework::Inventory::EventOnItemUse)
REGISTER(Framework::Inventory::LearnBlueprintByUsingItem)

namespace Framework::Inventory {

namespace {

// Hunger and water count down from here: a value below it means that he could still eat or drink.
constexpr float kFull = 100;
constexpr float kSmallestWound = 1;  // that his number shows

// Without a player the perk counts as 0, which leaves percentages and additions without effect.
float perk(std::string_view name) {
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  return player ? player->valueOf(name) : 0;
}

// Whether one of the things that it does is of use to him now. What strengthens him always is.
bool doesHimGood(const std::vector<StatDecorator>& stats, const GameManager& game) {
  return std::ranges::any_of(stats, [&game](const StatDecorator& part) {
    // With a maximum of 100, health of 99.5 is no wound, while 99 is one.
    if (part.isOf("HP")) return static_cast<float>(game.GetMaxEHP()) - game.HP() >= kSmallestWound;
    if (part.isOf("Radiation")) return game.radiation() > 0;
    if (part.isOf("Hunger")) return game.hunger() < kFull;
    if (part.isOf("Water")) return game.water() < kFull;
    if (part.isOf("Energy")) return game.Energy() < GameManager::kFullEnergy;
    return part.stat->category != "Item";
  });
}

}  // namespace

bool ConsumableInventoryItem::isFood() const {
  return IsOf(ItemNameCategory::Food) || IsOf(ItemNameCategory::CollectiveFood) || IsOf(ItemNameCategory::CookedFood);
}

// Nobody eats when he is full. What feeds and quenches is refused only when he is neither hungry nor thirsty. Medicine
// keeps until it does him good, unless he is asked to use it.
bool ConsumableInventoryItem::isWanted() const {
  // Without a running game there is nothing to compare with, so the item is let through.
  const GameManager* game = GameManager::Instance;
  if (!game) return true;
  if (IsOf(ItemNameCategory::Heal)) {
    if (doesHimGood(stats, *game) || isUseAwaited(static_cast<ItemName>(ID()))) return true;
    tellWhyNot(localisation().textOrTerm("Hud/NotHurt"));
    return false;
  }
  const bool feeds = statValue(stats, "Hunger") > 0;
  const bool quenches = statValue(stats, "Water") > 0;
  // What is not food, or neither feeds nor quenches, has no need to be measured against and is
  // never refused here.
  if (!isFood() || (!feeds && !quenches)) return true;
  if ((feeds && game->hunger() < kFull) || (quenches && game->water() < kFull)) return true;
  // The reason names the one need that the item serves; NoAppetite is for those that serve both.
  const char* reason = !quenches ? "Inventory/NotHungry" : !feeds ? "Inventory/NotThirsty" : "Inventory/NoAppetite";
  tellWhyNot(localisation().textOrTerm(reason));
  return false;
}

// The notice for full bags shows whatever it is given.
void ConsumableInventoryItem::tell(const std::string& news) const {
  InventoryManager::langDatabase().collectionFull.Show({nameLocalize(), description(), news});
}

// For refusals only, since it adds the refusing sound; good news such as a learned blueprint goes
// through tell() alone.
void ConsumableInventoryItem::tellWhyNot(const std::string& reason) const {
  TapSounds::refuse();
  tell(reason);
}

// True also for items that teach nothing, so Use() can ask it of everything. A refusal has already
// been told when it returns false.
bool ConsumableInventoryItem::canLearn() const {
  const auto* lesson = object().find<LearnBlueprintByUsingItem>();
  const GameManager* game = GameManager::Instance;
  if (!lesson || !lesson->blueprint || !game) return true;
  if (game->WasLearnedFoundingBlueprint(lesson->blueprint->_ID)) {
    tellWhyNot(localisation().textOr("Inventory/BlueprintHasBeenLearned_Label", " "));
    return false;
  }
  const uint32_t held = countAtHand(*this);
  // A single copy is enough by itself and is not counted at hand. With 5 needed and 2 held, the
  // notice gets 5 and 3.
  if (held >= lesson->blueprintCount || lesson->blueprintCount == 1) return true;
  const std::string remains = localisation().textOr("Inventory/BlueprintRemainLearn_Label", " ");
  tellWhyNot(formatText(remains, lesson->blueprintCount, lesson->blueprintCount - held));
  return false;
}

// Runs after Use() has taken one piece from the stack, so only the rest is taken here: of 5 needed
// copies, 4. It relies on canLearn() having counted them beforehand.
void ConsumableInventoryItem::learnBlueprint() {
  const auto* lesson = object().find<LearnBlueprintByUsingItem>();
  GameManager* game = GameManager::Instance;
  if (!lesson || !lesson->blueprint || !game) return;
  game->AddSpecialBlueprint(lesson->blueprint->_ID);
  tell(formatText(localisation().textOr("Inventory/BlueprintLearned_Label", " "), lesson->blueprint->nameLocalize()));
  if (lesson->blueprintCount > 1) takeAtHand(*this, lesson->blueprintCount - 1);
  QuestRuntime::sendComposite(this, "LearntBlueprint:" + std::to_string(lesson->blueprint->_ID));
}

// The regenerators are asked only about an effect that the item really has; boosts are asked about
// every item.
bool ConsumableInventoryItem::isStillInAction() const {
  const HPManager* effects = HPManager::Instance;
  const bool heals = statValue(stats, "Health Regeneration") != 0;
  const bool refreshes = statValue(stats, "Energy Recovery") != 0;
  return (heals && effects && effects->EnableHealthRegenerator(ID())) ||
         (refreshes && effects && effects->EnableEnergyRegenerator(ID())) || !Boost::canUse(*this);
}

int ConsumableInventoryItem::Use() {
  // Everything is asked before anything happens.
  if (isStillInAction()) {
    tellWhyNot(localisation().textOr("Inventory/StimulantInAction", " "));
    return kRefused;
  }
  // The order matters for the notices: the first check that refuses ends the line, so the player
  // is told one reason and not two.
  if (!canLearn() || !isWanted()) return kRefused;
  const int answer = InventoryItemBase::Use();
  if (answer < 0) return answer;
  // An empty stack must stop here, because the count is lowered further down without another
  // check.
  if (!currentStackSize) return kRefused;

  const auto marks = object().findAll<EventOnItemUse>();
  // The first mark that refuses ends the asking. All marks must agree before any OnUse() runs, or
  // some would have acted for a use that is then refused. An item without marks passes.
  if (!std::ranges::all_of(marks, &EventOnItemUse::comeToHand)) return kRefused;
  for (EventOnItemUse* mark : marks) mark->OnUse();
  const std::string used = "UseItem:" + textOf(static_cast<ItemName>(ID())) + ":1";
  // One such mark is enough to keep the item. Quests still hear of the use, but the stack, stats
  // and effects stay untouched, and the answer is 0 instead of 1.
  if (std::ranges::any_of(marks, &EventOnItemUse::keepsItem)) {
    QuestRuntime::sendComposite(this, used);
    return 0;
  }
  // Credits are paid in as a whole stack. With 250 in it, 250 are added up to the cap, the stack
  // is set to 1, and the common step below brings it to 0.
  if (Is(ItemName::Resources_Credit) && GameManager::Instance) {
    GameManager::Instance->SetCredit(cappedSum(GameManager::Instance->Credit(), static_cast<int>(currentStackSize)));
    currentStackSize = 1;
  }
  --currentStackSize;
  QuestRuntime::sendComposite(this, used);
  Boost::prepareFor(*this);
  NotifyItemUsed(1, true);
  // A stronger stimulant sets its strength; it does not come on top of the other one.
  Boost::showAllInStats();
  learnBlueprint();
  General::AudioManager::PlayEatingFood(audioClipWhenUsed, 1);
  startEffects();
  if (leaves) InventoryManager::AddItem(leaves);
  keepBelowRadiation();
  return 1;
}

// The base class is notified first; then the player, if there is one, gets the stats as his perks
// change them.
void ConsumableInventoryItem::NotifyItemUsed(uint32_t amount, bool alsoNotifyCollection) {
  InventoryItemBase::NotifyItemUsed(amount, alsoNotifyCollection);
  if (InventoryPlayer* player = PlayerManager::inventoryPlayer()) player->stats().SetAll(statsWithPerks(), 1, true);
}

// Perks make drinks, fruit, cans and fresh meat better for whoever has them.
std::vector<StatDecorator> ConsumableInventoryItem::statsWithPerks() const {
  std::vector<StatDecorator> better = stats;
  // Changes only stats that the item already has; a perk never adds a new one.
  const auto change = [&](std::string_view name, auto newValue) {
    for (StatDecorator& stat : better) {
      if (stat.isOf(name)) stat.SetFloatValue(newValue(stat.floatValue()));
    }
  };
  // A perk of 25 turns 20 into 25, and a perk of 0 changes nothing.
  const auto growsBy = [](float percent) { return [percent](float value) { return value + value * percent / 100; }; };
  const auto becomes = [](float other) { return [other](float) { return other; }; };

  if (fare == Fare::Drink) {
    change("Water", growsBy(perk("zaderadePerk_DrinkEfficiency")));
  } else if (fare == Fare::Fruit) {
    const float more = perk("zaderadePerk_FruitsEfficiency");
    // Fruit gains a fixed amount and not a percentage: 5 with a perk of 3 gives 8.
    change("HP", [more](float value) { return value + more; });
  } else if (fare == Fare::CannedFood) {
    for (const char* name : {"HP", "Hunger", "Water"}) {
      change(name, growsBy(perk("zaderadePerk_CannedFoodEfficiencyIncrease")));
    }
  } else if (fare == Fare::FreshMeat && perk("zaderadePerk_FreshMeatHealthRecovery") > 0) {
    change("HP", becomes(perk_FreshMeatHealthRecovery1_HP));
    change("Hunger", becomes(perk_FreshMeatHealthRecovery1_Hunger));
    change("Water", becomes(perk_FreshMeatHealthRecovery1_Water));
    change("Radiation", becomes(perk_FreshMeatHealthRecovery1_Radiation));
  }

  // What the can perk adds does not count for this one.
  const float recovery = isFood() ? perk("zaderadePerk_HungerRecovery") : 0;
  if (recovery > 0) {
    // A can with 40 hunger, a can perk of 50 and a recovery of 10 goes from 40 to 60 and then
    // gains 4, a tenth of the plain 40, which makes 64. Other food takes the share from its
    // already changed value.
    const float plain = fare == Fare::CannedFood ? statValue(stats, "Hunger") : statValue(better, "Hunger");
    change("Hunger", [&](float value) { return value + plain * recovery / 100; });
  }
  return better;
}

// Reads the plain stats, so perks neither strengthen nor lengthen these effects. The item's ID is
// the same key by which isStillInAction() asks about them later.
void ConsumableInventoryItem::startEffects() {
  HPManager* effects = HPManager::Instance;
  if (!effects) return;
  effects->StartHealthRegenerator(ID(), statValue(stats, "Health Regeneration"),
                                  statValue(stats, "Health Regeneration Duration"));
  effects->StartEnergyRegenerator(ID(), statValue(stats, "Energy Recovery"),
                                  statValue(stats, "Energy Recovery Duration"));
}

// Radiation takes its share of the health that anyone can have.
void ConsumableInventoryItem::keepBelowRadiation() {
  // Comes last in Use(), after the item's stats have been applied, since healing could lift health
  // over the limit. With a maximum of 200 and radiation of 25 the limit is 150: health of 180
  // drops to 150, and 120 stays.
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const auto most = static_cast<float>(game->GetMaxHP());
  const float limit = most - game->radiation() / 100 * most;
  if (game->HP() > limit) game->SaveHP(limit, true);
}

}  // namespace Framework::Inventory
