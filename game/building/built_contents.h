#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"

class Object;
namespace Corvane::Inventory {
class ICraftingTable;
}  // namespace Corvane::Inventory

// What a built thing holds, whichever kind it is: the stacks in a box or on a stand, the two grids of a bench, the work
// on the lines of a table. All of it is saved under the thing's unique name. Made for the moment, and not kept.
class BuiltContents {
 public:
  // What passes from a thing to the one that takes its place.
  struct Inheritance {
    std::string items;
    std::string sticker;
    std::string tableName;
  };

  explicit BuiltContents(Object& thing);

  // Both answer the name that the thing has afterwards: the given one, where it has no holder.
  std::string nameAnew(const std::string& otherwise) const;
  std::string load(const std::string& uniqueName) const;

  bool isEmpty() const;
  // All that lies in it, with what a table is working on.
  std::vector<ItemAmountRow> things() const;
  void save() const;
  Inheritance inheritance() const;
  void inherit(const Inheritance& from) const;
  // The thing goes, and leaves nothing in the saved game.
  void destroyWithThing() const;

 private:
  std::string GetUniqueName(const std::string& defaultName) const;

  Object& thing_;
  ObjectSaverLoader* saver_;
  IInventoryItemContainer* container_;
  CraftingLayoutTrigger* layout_;
  Corvane::Inventory::ICraftingTable* table_;
};
