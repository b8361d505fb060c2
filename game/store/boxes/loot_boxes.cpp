/*
 * Draws things from a pack, works out their chances and settles the openings. openOwned and
 * openGift both go through unpack, which mails and saves the things; the box or the gift is used
 * up only after that, and only if something came out. draw and chanceOf rest on the same weights
 * and the same removal of drawn items, so they have to be changed together.
 */
#include "game/store/boxes/loot_boxes.h"

#include "game/core/draw_by_weight.h"
#include "game/core/event_manager.h"
#include "game/core/saving/game_saver.h"
#include "game/services/cloud_save_controller.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/store.h"
#include "game/store/store_events.h"
#include "game/store/store_mail_box.h"
#include "game/store/store_saver.h"

namespace LootBoxes {
namespace {

constexpr const char* kCounterOfBoxes = "Store_";

std::vector<StoreItem> without(std::span<const StoreItem> lines, ItemName item) {
  std::vector<StoreItem> rest(lines.begin(), lines.end());
  // Takes out each line of the item, so one that is listed twice can't come out twice.
  std::erase_if(rest, [item](const StoreItem& line) { return line.item == item; });
  return rest;
}

}  // namespace

std::vector<StoreItem> draw(std::span<const StoreItem> lines, int things) {
  std::vector<StoreItem> drawn, left(lines.begin(), lines.end());
  while (std::ssize(drawn) < things) {
    const int place = drawByWeight(left, [](const StoreItem& line) { return line.chanceBox; });
    // A negative place means that nothing can be drawn, and the result stays shorter than asked.
    if (place < 0) break;
    drawn.push_back(left[static_cast<std::size_t>(place)]);
    left = without(left, drawn.back().item);
  }
  return drawn;
}

float chanceOf(std::span<const StoreItem> lines, ItemName item, int things) {
  if (things == 0) return 0;
  // Either the next draw brings it, or one of those after it does.
  float total = 0, lucky = 0;
  for (const StoreItem& next : lines) {
    total += next.chanceBox;
    // With weights A 50, B 30, C 20 and two draws, C gets 0.5 × 20/50 + 0.3 × 20/70 + 0.2, about
    // 0.49.
    lucky += next.chanceBox * (next.item == item ? 1 : chanceOf(without(lines, next.item), item, things - 1));
  }
  return total > 0 ? lucky / total : 0;
}

std::vector<StoreItem> unpack(const std::string& idShort) {
  const std::vector<StoreItem> won = draw(StorePacks::contents(idShort).pack, kThingsInBox);
  for (const StoreItem& line : won) Store::Instance->mailBoxData->NewMailItem(line);
  Store::Instance->Save();
  return won;
}

int owned(const std::string& idShort) {
  return GameSaver::storeSaver->GetLootBoxNumber(kCounterOfBoxes + idShort);
}

void add(const std::string& idShort, int count) {
  GameSaver::storeSaver->AddLootBoxNumber(kCounterOfBoxes + idShort, count);
  EventManager::TriggerEvent(StoreEvents::kBoxesChanged + idShort);
}

std::vector<StoreItem> openOwned(const std::string& idShort) {
  if (owned(idShort) < 1) return {};
  const std::vector<StoreItem> won = unpack(idShort);
  if (!won.empty()) add(idShort, -1);
  return won;
}

std::vector<StoreItem> openGift(const std::string& idShort) {
  // The flag of a waiting gift is kept under the long id, while the pack and the event go by the
  // short one.
  const PackConfig& config = StorePacks::config(longIdOf(idShort));
  if (!Store::GiftWaits.get(config.idLong)) return {};
  const std::vector<StoreItem> won = unpack(idShort);
  if (won.empty()) return {};
  Store::GiftWaits.set(config.idLong, false);
  EventManager::TriggerEvent(StoreEvents::kGiftTaken + idShort);
  Store::Instance->TryBuyOffer(config.pack);
  Store::Instance->RegisterPurchase(config);
  CloudSaveController::SaveGame(true);
  return won;
}

}  // namespace LootBoxes
