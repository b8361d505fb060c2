/*
 * Pays for main quests and sends the parcel after a death. Both actions look up their row in the
 * ladder of chapters, turn it into a list of smaller actions and run those on the quest. The
 * reward then sees to the backpack of the next chapter. The parcel is first cleared of gear that
 * he still has in usable shape, and a stored quest name decides whether it comes in full or as
 * worn gear with fewer supplies.
 */
#include "game/quests/story/story_reward.h"

#include <algorithm>
#include <ranges>

#include "game/characters/hero/resurrection.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/actions/story_actions.h"
#include "game/quests/belongings.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/story/chapters.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"
#include "quest_runtime/quest.h"

REGISTER(StoryRewardAction)
REGISTER(StoryParcelAction)

namespace {

constexpr int kAdrenalineOfFare = 5;  // a full bar of energy
// The main quest during which the last full parcel went out, or kBesideTheStory if none was
// running.
constexpr StoredValue<std::string> kLastQuestWithFare{"ParcelFareQuest"};
constexpr const char* kBesideTheStory = "none";
constexpr float kWearOfOldGear = 0.5f;
constexpr int kBandagesForKit = 2;
constexpr int kParcelsThatPileUp = 3;
constexpr float kSecondsOfOtherNews = 5;  // of the parcel, and of the bag that waits for him

const StoryStep* runningStep() {
  for (const Chapter& chapter : chapters()) {
    // The first active quest in the ladder's order counts; without one the result is null, which
    // the parcel takes as being beside the story.
    const auto step = std::ranges::find_if(chapter.quests, isQuestActive, &StoryStep::quest);
    if (step != chapter.quests.end()) return &*step;
  }
  return nullptr;
}

template <class Part>
Part& addPart(std::vector<std::unique_ptr<QuestRuntime::Action>>& parts) {
  // The list owns the part on the heap, so the reference stays good while the list grows, and ends
  // with the list.
  return static_cast<Part&>(*parts.emplace_back(std::make_unique<Part>()));
}

void addGifts(std::vector<std::unique_ptr<QuestRuntime::Action>>& parts, const Dictionary<ItemName, int>& items) {
  for (const auto& [item, amount] : items) {
    auto& gift = addPart<ItemAction>(parts);
    gift.item = item;
    gift.amount = amount;
  }
}

// What somebody in the camp has worn out. It lasts for one more way, and nobody can mend it or take it apart.
void handOverWorn(ItemName item) {
  const InventoryItemBase& kind = *ItemManager::database()->item(item);
  // Durability counts upwards as wear here: of 100, the piece arrives with 50 used up. The repairs
  // start at their maximum, so none are left.
  const int wear = static_cast<int>(kWearOfOldGear * static_cast<float>(kind.MaxDurability()));
  const Corvane::Inventory::ItemRecord record{
      .ID = static_cast<int>(item), .amount = 1, .durability = wear, .repair = kind.maxRepair};
  // The bag of the dead is not saved.
  if (!GameManager::DoRestartHeroAfterDeath() && InventoryManager::CanAddItem(kind)) {
    InventoryItemBase* gear = record.create();
    if (InventoryManager::AddItem(gear)) Corvane::Inventory::PutOnByItself(*gear);
  } else if (Store::Instance && Store::Instance->mailBoxData) {
    Store::Instance->mailBoxData->sendBack(record);
    SendItemsByMailQuestAction::lastLoot.push_back({static_cast<uint32_t>(item), 1, {}, true});
  }
}

// The bag of the dead lies where he fell.
int countLeftToHim(ItemName item) {
  // With 3 owned, 1 of them on him when he died, 2 are left to him. In ordinary play what he
  // carries counts, too.
  return static_cast<int>(countOwned(item) - (GameManager::DoRestartHeroAfterDeath() ? countOnHim(item) : 0));
}

// One that would not last for the way back doesn't count, wherever it lies.
int64_t countFitForUse(ItemName item) {
  const float mostWear = kWearOfOldGear * static_cast<float>(ItemManager::database()->item(item)->MaxDurability());
  // One more than the wear of a piece from handOverWorn(), so that such a piece still counts as
  // fit: of 100 it comes with 50, and 51 is too much.
  const int tooWorn = static_cast<int>(mostWear) + 1;
  int64_t count = countLeftToHim(item);
  count -= QuestUtilities::countWornAtHome(static_cast<uint32_t>(item), tooWorn);
  for (const auto& mail : GameSaver::storeSaver->GetMails()) {
    if (mail->idItem == static_cast<int>(item) && mail->durability.value_or(0) >= tooWorn) count -= mail->count;
  }
  // What he carried has already been left out by countLeftToHim(); going on would take its worn
  // pieces off twice.
  if (GameManager::DoRestartHeroAfterDeath()) return count;
  for (const auto& carried : InventoryManager::FindAll(static_cast<uint32_t>(item), false)) {
    if (carried->durability() >= tooWorn) count -= carried->currentStackSize;
  }
  return count;
}

using Backpack = Framework::Inventory::BagInventoryItem;

const Backpack* asBackpack(ItemName item) {
  return dynamic_cast<const Backpack*>(ItemManager::database()->item(item));
}

// He needs a weapon on the way to his bag, but the backpack in it is the first thing that he puts on there.
bool lacksGear(ItemName item) {
  if (asBackpack(item) && HeroLootManager::isAnyBagWaiting() && HeroLootManager::kHasBackpackInLastBag.get())
    return false;
  const bool canGoHome = !Resurrection::prescribedScene();
  // If the scene where he wakes is prescribed, he can't fetch anything from home, so only the mail
  // counts, and its wear is not looked at.
  return (canGoHome ? countFitForUse(item) : countInMail(item)) <= 0;
}

Dictionary<ItemName, int> withoutGearThatHeHas(const Dictionary<ItemName, int>& parcel) {
  Dictionary<ItemName, int> rest;
  for (const auto& [item, amount] : parcel) {
    // Only gear can be held back. Supplies stay in the parcel, whatever he has of them.
    if (!dynamic_cast<const EquippableInventoryItem*>(ItemManager::database()->item(item)) || lacksGear(item))
      rest[item] = amount;
  }
  return rest;
}

// Else he would set out for his bag with bare hands.
void tellOfOwnWeapon(const Dictionary<ItemName, int>& parcel, QuestRuntime::Quest& quest) {
  // Needs the whole parcel, for in the reduced one the weapon that he still has is already
  // missing.
  const auto isNotSent = [](const auto& gift) {
    return ItemManager::database()->item(gift.first)->IsOf(ItemNameCategory::Weapons) && !lacksGear(gift.first);
  };
  if (std::ranges::none_of(parcel, isNotSent)) return;
  BubbleQuestAction news;
  news.bubble.text = "Story/Parcel_OwnWeapon";
  news.delay = kSecondsOfOtherNews;
  news.run(quest);
}

// For kits there are bandages, unless he has saved up enough of them.
void sendOldGear(const Dictionary<ItemName, int>& parcel, QuestRuntime::Quest& quest) {
  Dictionary<ItemName, int> others;
  for (const auto& [item, amount] : parcel) {
    if (dynamic_cast<const EquippableInventoryItem*>(ItemManager::database()->item(item))) {
      // Gear is handed over at once, as it needs its wear set; the rest is gathered first and goes
      // out as ordinary gifts.
      handOverWorn(item);
    } else if (item == ItemName::Heal_FirstAidKit) {
      others[ItemName::Heal_DisinfectantBandages] = amount * kBandagesForKit;
    } else {
      others[item] = amount;
    }
  }
  std::vector<std::unique_ptr<QuestRuntime::Action>> parts;
  // Supplies are topped up to three parcels' worth. One kit becomes 2 bandages, so the limit is 6:
  // with 3 left to him he gets 2, with 5 only 1.
  for (auto& [item, amount] : others) amount = std::min(amount, kParcelsThatPileUp * amount - countLeftToHim(item));
  addGifts(parts, others);
  for (const auto& part : parts) part->run(quest);
}

// Whoever comes to a new chapter has its backpack, even if he has left his own in a bag that he never fetched.
void replaceLostBackpack(const StoryStep& step, QuestRuntime::Quest& quest) {
  const Chapter& chapter = *chapterOfQuest(step.quest);
  // Only the last quest of a chapter leads to a new one, and after the last chapter there is none
  // to look up. The step is compared by address, so it must come from the ladder itself and not be
  // a copy.
  if (&step != &chapter.quests.back() || &chapter == &chapters().back()) return;
  const auto* worn = dynamic_cast<Backpack*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  for (const ItemName item : std::views::keys(std::next(&chapter)->gear)) {
    const Backpack* pack = asBackpack(item);
    // A pack is passed over if he wears one with at least as many slots, or if lacksGear() finds
    // one that he can get at. Without any on his back, only the latter holds it back.
    if (!pack || (worn && worn->extendBySlots >= pack->extendBySlots) || !lacksGear(item)) continue;
    ItemAction gift;
    gift.item = item;
    gift.run(quest);
  }
}

}  // namespace

std::vector<std::unique_ptr<QuestRuntime::Action>> StoryRewardAction::partsFor(const QuestRuntime::Quest& quest) {
  std::vector<std::unique_ptr<QuestRuntime::Action>> parts;
  // Relies on the quest having a row; prepare() reports one that has none.
  const StoryStep& step = *stepOfQuest(quest.id);
  addPart<ExperienceAction>(parts).amount = step.experience;
  addGifts(parts, step.items);
  for (const auto& plan : step.plans) addPart<LearnBlueprintQuestAction>(parts).craftingBlueprint = plan;
  return parts;
}

void StoryRewardAction::prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) {
  if (!stepOfQuest(quest.id)) fault("this quest has no row in story/chapters.json");
}

void StoryRewardAction::run(QuestRuntime::Quest& quest) {
  for (const auto& part : partsFor(quest)) part->run(quest);
  replaceLostBackpack(*stepOfQuest(quest.id), quest);
}

void StoryParcelAction::run(QuestRuntime::Quest& quest) {
  const Dictionary<ItemName, int>& whole = chapterAtLevel(GameManager::Instance->LVL()).parcel;
  // Must come before anything is sent: a weapon from this parcel would otherwise pass for one of
  // his own.
  tellOfOwnWeapon(whole, quest);
  const Dictionary<ItemName, int> parcel = withoutGearThatHeHas(whole);
  const StoryStep* step = runningStep();
  const std::string here = step ? step->quest : kBesideTheStory;
  // A second death during the same quest brings only old gear; the next main quest brings a full
  // parcel again. Deaths beside the story share one name, so two in a row count as the same.
  if (kLastQuestWithFare.get() == here) return sendOldGear(parcel, quest);

  // Stored only after the comparison above, or no parcel would ever be full.
  kLastQuestWithFare.set(here);
  std::vector<std::unique_ptr<QuestRuntime::Action>> parts;
  addGifts(parts, parcel);
  // Adrenaline for the way comes only with a main quest running, and only in the full parcel.
  if (step) {
    Dictionary<ItemName, int> fare;
    fare[ItemName::Heal_Adrenaline] = kAdrenalineOfFare;
    addGifts(parts, fare);
  }
  for (const auto& part : parts) part->run(quest);
}
