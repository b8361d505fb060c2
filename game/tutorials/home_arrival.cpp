/*
 * Gives the survivor what awaits him at home: a gift popup, belongings in the furniture and worn
 * clothes. A quest message fills the boxes and flagWear starts the dressing; a stored value holds
 * each to one time. What finds no box, or no room on him, goes to the store's mail box. The pistol
 * has a second way in, by a check shortly after the start.
 */
#include "game/tutorials/home_arrival.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/core/names/pack.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/quests/belongings.h"
#include "game/quests/story/story_objects.h"
#include "game/store/boxes/gift_box_popup.h"
#include "game/store/store_mail_box.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(NewTutorialQuestController)
REGISTER(BoxItemsSpawner)
REGISTER(StartingClothes)

namespace {

using enum ItemName;

constexpr StoredValue<int> kBoxesAreFilled{"BoxItemTutorialSpawnTutorial"};
constexpr float kSecondsUntilBoxesStand = 1;

// The wear is passed on as the durability of the thing, so 83 is what the pistol has left. Things
// listed without it, such as the rope, pass 0.
struct Belonging {
  const char* box;
  ItemName item;
  uint32_t amount = 1;
  int wear = 0;
};
// The pistol has a dozen shots left in it: it gets him through one bad night.
constexpr Belonging kPistol{"Simple Box 1661237921810", Weapons_SmugglingPistol, 1, 83};
constexpr Belonging kBelongings[] = {kPistol,
                                     {"Simple Box 1661237921810", Resources_Rope, 5},
                                     {"Kitchen Sink Loft 1617793560198", Food_WaterBottle, 3},
                                     {"Kitchen Sink Loft 1617793560198", Food_CannedMeat, 4},
                                     {"Makeshift Cabinet 1661237794892", Clothes_Sneakers, 1, 27},
                                     {"Makeshift Cabinet 1661237794892", Clothes_TShirt, 1, 29},
                                     {"Makeshift Cabinet 1661237794892", Clothes_CargoPants, 1, 24}};

// A home of an older saved game has such furniture under numbers of its own.
BoxTrigger* boxCalled(const std::string& name) {
  const auto boxes = findEvery<BoxTrigger>();
  const auto own = std::ranges::find(boxes, name, &BoxTrigger::uniqueName);
  if (own != boxes.end()) return *own;
  // Cuts off the number but keeps the space before it: "Makeshift Cabinet 1661237794892" becomes
  // "Makeshift Cabinet ", which fits any cabinet of that kind. A name without a space would become
  // empty and fit the first box of all, so names in the table need one.
  const std::string kind = name.substr(0, name.rfind(' ') + 1);
  const auto alike = std::ranges::find_if(boxes, [&](auto* box) { return box->uniqueName().starts_with(kind); });
  return alike == boxes.end() ? nullptr : *alike;
}

void handOver(const Belonging& left) {
  if (BoxTrigger* box = boxCalled(left.box)) {
    box->AddItem(static_cast<uint32_t>(left.item), left.amount, left.wear);
    return box->ChangedBoxCollection();
  }
  auto* mail = findFirst<StoreMailBox>(Inactive::Include);
  if (mail) mail->sendBack({.ID = static_cast<int>(left.item), .amount = left.amount, .durability = left.wear});
}

}  // namespace

void NewTutorialQuestController::ShowGiftPopUp() {
  GiftBoxPopup::give(Pack::pack_53_1);
}

void BoxItemsSpawner::onEnable() {
  if (!QuestMessage.empty()) QuestRuntime::listen(this, QuestMessage);
}

void BoxItemsSpawner::onStart() {
  callLater(
      [this] {
        // Does not ask whether the boxes were filled before. It is the count within reach that
        // keeps him from getting a second pistol at each start of this step.
        if (isStepActive(pistolStep) && countWithinReach(kPistol.item) == 0) handOver(kPistol);
      },
      kSecondsUntilBoxesStand);
}

void BoxItemsSpawner::OnMessage(const QuestRuntime::Message&) {
  // That the key exists is what counts, not its value. It is set before anything is handed over,
  // so a further message adds nothing.
  if (kBoxesAreFilled.exists()) return;
  kBoxesAreFilled.set(1);
  for (const Belonging& one : kBelongings) handOver(one);
}

void StartingClothes::onStart() {
  // Read once here, so a later change of the stored value takes effect at the next start and not
  // in onFrame.
  flagClothesStart = kWereGiven.get();
}

void StartingClothes::onFrame() {
  if (!flagWear || flagClothesStart) return;
  for (const ItemName piece : idCloths) Wear(piece);
  flagWear = false;
  flagClothesStart = true;
  kWereGiven.set(true);
}

void StartingClothes::Wear(ItemName ID) {
  InventoryItemBase* kind = ItemManager::database()->item(static_cast<int64_t>(ID));
  if (!kind) return;
  // The item in the database stands for its whole kind, so the durability is set on a copy.
  InventoryItemBase& piece = kind->CreateCopy();
  piece.SetDurability(dice().below(minDurability, maxDurability));
  if (InventoryManager::CanAddItem(piece)) {
    InventoryManager::AddItem(&piece);
    return InventoryManager::SetCurrentEquippableItem(&piece);
  }
  // With a full bag he puts on what he has bare skin for, and the rest comes by mail.
  if (Corvane::Inventory::PutOnByItself(piece)) return;
  if (auto* mail = findFirst<StoreMailBox>(Inactive::Include)) mail->sendBack(ItemRecord::of(&piece, 0));
  // Comes last, because the record for the mail is read from the piece. In the cases above he has
  // the piece itself, and it must live on.
  destroy(&piece.object());
}
