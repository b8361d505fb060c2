#pragma once

#include <string>
#include <vector>

#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"
#include "game/core/saving/save_item.h"
#include "game/inventory/collections/named_holder.h"
#include "game/inventory/items/inventory_item_base.h"

class ISaveable;
class WorldSprite;

namespace Framework::Inventory {

// Something that holds items without slots of its own: a box, a display stand.
class IInventoryItemContainer : public NamedHolder {
 public:
  using Items = std::vector<Ref<InventoryItemBase>>;

  virtual const Items& items() const = 0;
  virtual void SetItems(Items items) = 0;
  virtual void OnLoaded() = 0;
  // Makes room for other contents.
  void DestroyItems();
};

// What fills a container when it is first set up.
class IInventoryItemContainerGenerator {
 public:
  virtual ~IInventoryItemContainerGenerator() = default;
  virtual void GenerateLoot() = 0;
};

// A chest, a crate, a corpse: something in the world that holds items. Whoever uses it sees them in the one window for
// boxes; what he changes there is changed here at once, and saved with the location or with the home.
class BoxTrigger : public Component, public IInventoryItemContainer, public ITriggerCallbacks {
 public:
  Event<> BoxElementsChanged;                                           // the player has closed it
  Event<InventoryItemBase*, uint32_t, uint32_t, uint32_t> OnBoxedItem;  // taken out: item, its id, slot, amount
  Event<> OnEmpty;                                                      // its last item was taken

  std::string title = "Inventory/Box_Title";  // of its window
  int BoxSize = 25;                           // slots that the window shows; more when more lies in it
  bool isGenDynamic = false;
  bool isLoot = false;  // found out in the world, not put there by the survivor
  bool notSaveWhenEmpty = false;
  bool destroyWhenEmpty = false;
  bool onlyGives = false;               // nothing can be put into it
  bool FirstCheck = false;              // nobody has searched it yet
  bool upgradeBox = false;              // being improved: closing it leaves the window open
  std::vector<ItemAmountRow> contents;  // what lies in it at first
  std::vector<CurrencyDecorator> currencies;
  std::vector<uint32_t> pockets;  // what he had in each of his when he lost it all; 0 for an empty one
  Ref<ISaveable> saveableObject;  // saves it with its location
  Ref<WorldSprite> sticker;       // the picture on a box of the survivor's own

  std::string uniqueName() const override { return uniqueName_; }
  void SetUniqueName(const std::string& name) override { uniqueName_ = name; }
  const Items& items() const override { return items_; }
  bool isEmpty() const;
  void SetItems(Items items) override;
  void OnLoaded() override {}

  // A new item in the first empty place, or in a new one at the end. An amount or a wear of 0 leaves those of the kind.
  void AddItem(uint32_t itemIndex, uint32_t amount, int durability);
  void Add(InventoryItemBase& item);
  bool isOpen() const { return isOpen_; }
  bool ExistItem(uint32_t id) const;
  void SaveStateOnLocation();
  void ChangedBoxCollection();
  // Arrows over the box while something lies in it that a quest asks for.
  void SearchingForQuestItem();
  void SetActiveMarkArrows(bool active);

  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;

  void onCreate() override;
  void onStart() override;
  void onQuit() override;

  FIELDS(uniqueName_, title, BoxSize, isGenDynamic, isLoot, notSaveWhenEmpty, destroyWhenEmpty, contents, currencies,
         sticker)

 private:
  void Keep(InventoryItemBase& item);
  void followWindow(BoxUI& window);
  void leaveWindow(BoxUI& window);
  void CopyItemsFromBoxCollection();
  void windowClosed();
  void itemTaken(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amount);
  void emptied();
  void saveWhileOpen();

  std::string uniqueName_;
  Items items_;
  Ref<Object> markArrows_;
  bool isOpen_ = false;
};

// A box's contents as locations save them.
class ExtendsBoxTrigger {
 public:
  static std::vector<SaveItem> CreateSaveItemsFrom(const BoxTrigger& box);
  // What can't be restored is kept aside, and the rest comes back whole, also above a full stack.
  static void FillItems(BoxTrigger& box, const std::vector<SaveItem>& itemsArray);
  static int CalculateBoxSize(const BoxTrigger& box, const std::vector<SaveItem>& itemsArray);
};

// One stack of a first filling.
struct ItemInit {
  Ref<InventoryItemBase> item;
  uint32_t amount = 1;
  int durability = 0;

  FIELDS(item, amount, durability)
};

// Fills the box on its object once, when its location is new.
class BoxInit : public Component {
 public:
  std::vector<ItemInit> itemsArray;

  void Init();

  void onStart() override;

  FIELDS(itemsArray)

 protected:
  void Fill();

 private:
  bool isInitialized = false;
};

// Fills it anew at every start.
class BoxInitReplace : public BoxInit {
 public:
  void onStart() override { Fill(); }
};

}  // namespace Framework::Inventory
