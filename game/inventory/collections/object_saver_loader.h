#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/named_holder.h"
#include "game/inventory/items/item_enums.h"

namespace Corvane::Inventory {

// One saved stack as others look at it without its box being there: raiders, builders.
struct ItemsLooting {
  int ID = 0;
  std::string name;
  uint32_t amount = 0;
  int durability = 0;
  int repair = 0;
  float coins = 0;
  std::vector<WeaponModification> weaponModsList;
  std::string nameCointainer;  // whose it is
  bool isBox = false;          // and not a bench

  const InventoryItemBase& kind() const;

  FIELDS(ID, name, amount, durability, repair, coins, weaponModsList, nameCointainer, isBox)
  REQUIRED(ID, amount)
};

// What a bench is assembling on one of its lines.
struct AssemblyLine {
  int num = 0;
  int catID = -1;
  int itemID = -1;
  int dat = 0;  // when it began; 0: nothing
};

// What a bench is repairing.
struct RepairLine {
  int catID = -1;
  int itemID = -1;
  int durability = 0;
  int repair = 0;
  std::vector<WeaponModification> modification;
  int dat = 0;
};

struct BoxStickerData {
  int styleID = -1;
  int stickerID = -1;
};

// A bench with assembly lines.
class ICraftingTable : public NamedHolder {};

// Keeps the contents of a bag, a box of the survivor's own or a bench from one run to the next. It stands on the same
// object. Until it has loaded, it writes nothing.
class ObjectSaverLoader : public Component {
 public:
  static constexpr int kMostLines = 10;  // on which a bench assembles
  static inline PerRun<std::vector<Ref<ObjectSaverLoader>>> loaders;

  // The key of what it saves.
  std::string saveName() const;
  std::vector<std::string> keys() const;  // of everything that it saves
  void SetSaveName(std::string name) { saveName_ = std::move(name); }
  bool objectWasChanged = false;  // a box is only written when something happened to it

  void Load();
  void Save(bool anyway);
  // Gives a box or a bench that has just been built a name that no other has.
  void SetUniqueName();
  // Restores one that stands at home.
  void LoadBuiltObject(const std::string& uniqueName);

  void SaveCraftingProgress(int dat);
  int LoadCraftingProgress() const;
  static int CraftingProgressOf(const std::string& uniqueName);  // of a bench that may stand elsewhere
  void SaveInventoryAssemblyProgress(const AssemblyLine& data);
  std::optional<AssemblyLine> LoadInventoryAssemblyProgress(int line) const;
  void RemoveInventoryAssemblyProgress(std::string_view nameOld);  // moves the lines of a renamed bench here
  bool BusyInventoryAssemblyProgress() const;
  void SaveInventoryRepairProgress(const RepairLine& data);
  std::optional<RepairLine> LoadInventoryRepairProgress() const;
  // The lines of a desk that may stand elsewhere.
  static std::optional<AssemblyLine> AssemblyOf(const std::string& uniqueName, int line);
  static std::optional<RepairLine> RepairOf(const std::string& uniqueName);
  static void ForgetWorkOf(const std::string& uniqueName);

  void SaveSticker(int styleID, int stickerID);
  void ShowSticker();
  std::optional<BoxStickerData> GetSticker() const;

  // What a box or a bench holds, read and changed without it. `kolvo`: how many units of that stack; 0 takes all.
  static std::vector<ItemsLooting> GetSaved(const std::string& uniqueName, bool box);
  static bool CutItemFromSaved(const std::string& uniqueName, int itemID, uint32_t itemAmount, uint32_t kolvo,
                               bool box);

  void onStart() override;
  int startOrder() const override;

 private:
  using Collection = ItemCollectionBase;

  void findHolders();
  void takeNames();
  void loadCollections();
  uint32_t sizeFor(const Collection& collection, const std::vector<ItemRecord>& records) const;
  void Restore(const ItemRecord& record, Collection& collection);
  static void sendToMail(const ItemRecord& record, Collection& collection);
  void LoadUniqueQuestItemAfterDeath();
  void keepQuestItems();
  bool isLeftBehind();
  void LoadContainer();
  std::string keyOfLine(std::string_view kind) const;

  std::string saveName_;
  std::vector<std::pair<std::string, Ref<Collection>>> collections_;  // a bag, or the grids of a bench, by their keys
  Ref<IInventoryItemContainer> container;
  Ref<CraftingLayoutTrigger> craftingLayout;  // what was put in, and what it has made
  Ref<ICraftingTable> craftingTable;
  bool objectWasLoader = false;
  bool questItemsAreKept_ = false;
};

}  // namespace Corvane::Inventory
