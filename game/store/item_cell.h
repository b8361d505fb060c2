#pragma once

#include <span>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"

class Image;
class Label;
class Translation;
struct StoreItem;

// The picture of something that the player can get, in the mail, a pack or a present. Nothing lies in it.
class Item : public Component {
 public:
  // Fills a container with one copy of this cell for each line of a pack or a present.
  void SetDatasContainer(Object& container, std::span<const StoreItem> storeItems);
  void SetItemFromStoreItem(const StoreItem& storeItem);

  // An unknown item leaves it empty.
  void show(int id, int number, std::vector<WeaponModification> parts = {});
  int itemID() const { return itemID_; }
  InventoryItemBase* item() const;
  void RepaintModifications();

  Ref<Image> itemIcon;
  Ref<Label> itemNumber;
  Ref<Translation> itemName;
  Ref<Label> restNumber;  // one more number: a chance, or how many things are not shown
  Ref<Object> star;       // of the best things there are
  std::vector<WeaponModification> weaponMods;

  FIELDS(itemIcon, itemNumber, itemName, restNumber, star)

 private:
  int itemID_ = -1;
  Ref<Object> modificationsParent;
};

// An icon on its way to where a reward is kept. It is gone when it arrives.
class MoveScaleEffect : public Component {
 public:
  static inline PerRun<Event<>> InPlace;

  // Sends a copy of that icon to another widget, over all that lies on that one's canvas.
  static void fly(const Image& icon, const Object& to);
  static void fly(std::string_view sprite, Vector3 from, const Object& to);
  void StartEffect(Vector3 _stopPos, float _speed_move);

  void onFrame() override;
  void onDisable() override;

  Vector3 stopScale = kOne;
  float speed_move = 1000;
  float speed_scale = 1;

  FIELDS(stopScale, speed_move, speed_scale)

 private:
  Vector3 stopPos;
  bool move = false;
};
