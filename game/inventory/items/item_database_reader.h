/*
 * Declares what turns parsed content files into assets of the item database. An ItemFile keeps a
 * file's name beside its content, and ItemDatabaseReader pairs such files with their ContentReader
 * in sources_. Its one public step is read(); the private ones are handed ContentValue nodes, from
 * whole sections down to single items, blueprints and their rows.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/content/content_reader.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

// One file of content/items or content/blueprints, as it stands.
class ItemFile : public Referable {
 public:
  ItemFile(std::string file, const ContentValue& from) : file_(std::move(file)), content_(from) {}
  const std::string& file() const { return file_; }
  const ContentValue& content() const { return content_; }

 private:
  std::string file_;
  // Held by value, so pointers into what content() returns stay good as long as this ItemFile
  // lives unchanged.
  ContentValue content_;
};

// Fills the item database from content/items and content/blueprints; their README tells how these are written.
class ItemDatabaseReader {
 public:
  explicit ItemDatabaseReader(ItemDatabase& database) : database_(database) {}

  void read();

 private:
  // Owns its reader but not its file, so the ItemFile has to outlive the Source. The unique_ptr
  // also makes a Source movable but not copyable.
  struct Source {
    const ItemFile* file;
    std::unique_ptr<ContentReader> reader;
  };

  // Every entry of a section becomes an asset of that name.
  template <class T>
  void readAssets(const char* section, std::vector<T*>& all);
  template <class T>
  T& make(const std::string& name);

  void readItems(Source& source, const ContentValue& items, const ContentValue* defaults);
  void readItem(ContentReader& reader, const ContentValue& from, const ContentValue* defaults);
  void readItemFields(ContentReader& reader, InventoryItemBase& item, const ContentValue& from);
  void readStats(ContentReader& reader, InventoryItemBase& item, const ContentValue& from);

  void makeCraftingCategories();
  void readCraftingCategory(ContentReader& reader, const ContentValue& from);
  void readBlueprint(ContentReader& reader, CraftingCategory& category, const ContentValue& from);
  void readRows(ContentReader& reader, std::vector<ItemAmountRow>& rows, const ContentValue& from);
  void readLayout(ContentReader& reader, CraftingBlueprint& blueprint, const ContentValue& from);
  void arrange(CraftingCategory& category, CraftingBlueprint& blueprint);
  void addOtherFuels(const CraftingCategory& category, CraftingBlueprint& blueprint);

  // A reference, so the database must outlive this reader.
  ItemDatabase& database_;
  std::vector<Source> sources_;
};

}  // namespace Framework::Inventory
