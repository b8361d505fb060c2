/*
 * Builds and caches the template object of each item kind from the "shapes" sections of the item
 * files. ItemShape::of() goes through make(), which finds the best entry by the item's name, reads
 * it and fills in what it leaves open. The content check walks the same entries but only reads
 * them and compares their names with the known items.
 */
#include "game/inventory/items/item_shape.h"

#include <map>

#include "engine/content/content.h"
#include "engine/content/object_reader.h"
#include "engine/looks/model.h"
#include "game/inventory/items/item_database_reader.h"

REGISTER(Framework::Inventory::ItemShape)

namespace Framework::Inventory {

namespace {

// Points into a loaded ItemFile and owns nothing; both pointers are null when no entry was found.
struct Entry {
  const ItemFile* file = nullptr;
  const ContentValue* shape = nullptr;
};

// Keyed by item ID. The map owns the templates that ItemShape::of() hands out by reference.
PerRun<std::map<uint32_t, std::shared_ptr<Object>>> shapes;

std::vector<Entry> allEntries() {
  std::vector<Entry> entries;
  for (const ItemFile* file : loadAssets<ItemFile>("items/")) {
    const ContentValue* section = file->content().member("shapes");
    if (!section) continue;
    for (const ContentValue& shape : section->entries) entries.push_back({file, &shape});
  }
  return entries;
}

// A star stands for anything.
bool fits(std::string_view pattern, std::string_view name) {
  // Only the first star is special, and it may stand for nothing: "Axe*" fits "Axe". The length
  // test keeps both ends from sharing letters: "ab*ba" must not fit "aba", and 3 + 1 is less than
  // 5.
  const size_t star = pattern.find('*');
  if (star == pattern.npos) return pattern == name;
  return name.size() + 1 >= pattern.size() && name.starts_with(pattern.substr(0, star)) &&
         name.ends_with(pattern.substr(star + 1));
}

std::string nameOf(const InventoryItemBase& item) {
  return textOf(static_cast<ItemName>(item.ID()));
}

// The entry that says most about the name: its own, or the longest pattern.
Entry entryOf(const InventoryItemBase& item) {
  const std::string name = nameOf(item);
  Entry best;
  for (const Entry& entry : allEntries()) {
    // An exact name wins at once, wherever it stands. Among patterns "Wood*" beats "*", and of two
    // equally long ones the first found stays.
    if (entry.shape->name == name) return entry;
    if (fits(entry.shape->name, name) && (!best.shape || entry.shape->name.size() > best.shape->name.size()))
      best = entry;
  }
  return best;
}

std::unique_ptr<Object> read(const Entry& entry) {
  ObjectReader reader(entry.file->file());
  auto shape = reader.readObject(*entry.shape);
  reader.bind({shape.get()});
  return shape;
}

std::unique_ptr<Object> make(const InventoryItemBase& item) {
  const Entry entry = entryOf(item);
  auto shape = entry.shape ? read(entry) : std::make_unique<Object>();
  if (!entry.shape) shape->add<Model>();
  shape->setName(nameOf(item));
  // The database's own item is looked up, since the one passed in may be a copy from some bag.
  shape->add<ItemShape>().item = ItemManager::database()->item(static_cast<int64_t>(item.ID()));
  for (Model* model : shape->findAllBelow<Model>(Inactive::Include)) {
    if (model->look.empty()) model->look = nameOf(item);
  }
  return shape;
}

// Shapes are read when they are first needed; the check of all content reads every one.
const class ShapeCheck : public AnyContentTable {
 public:
  ShapeCheck() : AnyContentTable("items/shapes") {}

  void check() const override {
    const auto& items = enumerationOf(ItemName()).members();
    for (const Entry& entry : allEntries()) {
      // The result is dropped; reading alone brings out mistakes in the entry, even one whose name
      // fits no item.
      read(entry);
      if (std::any_of(items.begin(), items.end(), [&](const auto& item) { return fits(entry.shape->name, item.text); }))
        continue;
      ContentReader(entry.file->file()).fault(*entry.shape, "there is no item \"" + entry.shape->name + "\"");
    }
  }
} shapeCheck;

}  // namespace

Object& ItemShape::of(const InventoryItemBase& item) {
  // Built on the first request only. Later calls for the same ID share this object, so a change to
  // it shows everywhere.
  if (!shapes.contains(item.ID())) shapes[item.ID()] = make(item);
  return *shapes[item.ID()];
}

bool ItemShape::isGiven(const InventoryItemBase& item) {
  return entryOf(item).shape;
}

}  // namespace Framework::Inventory
