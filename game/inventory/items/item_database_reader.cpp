/*
 * Fills the item database from the files below items/ and blueprints/. read() goes from what is
 * looked up to what looks it up: plain assets, items, crafting categories, blueprints, then
 * references, and finally the layouts with their amounts. The objects made belong to the
 * database's owned_ list, while its other lists hold bare pointers to them. Entries that name
 * something unknown are reported with their place in the file and skipped. The finders resolve
 * references by name through ItemManager::database().
 */
#include "game/inventory/items/item_database_reader.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/new_members.h"
#include "engine/text/numbers.h"

namespace Framework::Inventory {

namespace {

using Value = ContentValue::Kind;

constexpr const char* kItemFolder = "items/";
constexpr const char* kBlueprintFolder = "blueprints/";

constexpr int kFirstBlueprintOfItem = 1000;  // numbers of blueprints in the saved game

// "ShabbyArmchair" is a "Shabby Armchair".
std::string inWords(std::string_view name) {
  // A word begins only where a capital follows a small letter, so "OldTVSet" becomes "Old TVSet".
  // The test of place keeps name[place - 1] from reading before the start.
  std::string words;
  for (size_t place = 0; place < name.size(); ++place) {
    const bool beginsWord = place && std::isupper(name[place]) && std::islower(name[place - 1]);
    if (beginsWord) words += ' ';
    words += name[place];
  }
  return words;
}

// Both folders keep their files as ItemFile, which is the type that read() looks for among the
// stored assets.
std::unique_ptr<Referable> keep(const std::string& file, const ContentValue& from) {
  return std::make_unique<ItemFile>(file, from);
}
const ContentFolder items(kItemFolder, &keep);
const ContentFolder blueprints(kBlueprintFolder, &keep);

NewMembers newItems(enumerationOf(ItemName()), [](NewMembers& found) {
  // Hands the entries of every "items" section to the ItemName enumeration. A file without that
  // section adds nothing.
  for (const ItemFile* file : loadAssets<ItemFile>(kItemFolder)) {
    const ContentValue* all = file->content().member("items");
    for (const ContentValue& item : all ? all->entries : std::vector<ContentValue>()) found.add(file->file(), item);
  }
});
NewMembers newBenches(enumerationOf(BlueprintCategory()), [](NewMembers& found) {
  // Files of blueprints have no section around their benches: each entry at the top is one.
  for (const ItemFile* file : loadAssets<ItemFile>(kBlueprintFolder)) {
    for (const ContentValue& bench : file->content().entries) found.add(file->file(), bench);
  }
});

template <class T, class Name>
Referable* findIn(const std::vector<T*>& all, Name nameOf, const std::string& name) {
  // The first match wins; null means that there is none.
  const auto found = std::find_if(all.begin(), all.end(), [&](const T* one) { return nameOf(*one) == name; });
  return found == all.end() ? nullptr : *found;
}

// References to these go by the names that stand in the files.
const ReferenceFinder itemFinder(typeid(InventoryItemBase), [](const std::string& name) -> Referable* {
  // This can run while the database is still being read, and then finds only what has been added
  // so far. That is why read() sets references after the items and blueprints are made.
  return ItemManager::database()->item(name);
});
const ReferenceFinder statFinder(typeid(StatDefinition), [](const std::string& name) -> Referable* {
  return ItemManager::database()->stat(name);
});
const ReferenceFinder categoryFinder(typeid(ItemCategory), [](const std::string& name) {
  return findIn(
      ItemManager::database()->categories, [](const auto& one) { return one.name; }, name);
});
const ReferenceFinder rarityFinder(typeid(ItemRarity), [](const std::string& name) {
  return findIn(
      ItemManager::database()->rarities, [](const auto& one) { return one.name; }, name);
});
const ReferenceFinder equipmentFinder(typeid(EquipmentType), [](const std::string& name) {
  return findIn(
      ItemManager::database()->equipmentTypes, [](const auto& one) { return one.name; }, name);
});
const ReferenceFinder currencyFinder(typeid(CurrencyDefinition), [](const std::string& name) {
  // Currencies have no plain name; the singular one stands in the files.
  return findIn(
      ItemManager::database()->currencies, [](const auto& one) { return one.singleName; }, name);
});
const ReferenceFinder blueprintFinder(typeid(CraftingBlueprint), [](const std::string& name) -> Referable* {
  for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
    // Compares the asset name that make() sets from the key in the file. Where two categories have
    // a blueprint of the same name, the one in the earlier category is found.
    if (auto* found = findIn(
            category->blueprints, [](const auto& one) { return one.Asset::name(); }, name))
      return found;
  }
  return nullptr;
});

template <Enumerated E>
std::string withoutNumber(const char* kind, const std::string& name) {
  // The message offers the next free number, so that whoever adds an item or a bench can copy it
  // into the file.
  return fmt::format("there is no {} \"{}\"; a new one has a \"number\", and {} is free", kind, name,
                     enumerationOf(E()).nextFree());
}

// The check of all content reads the whole database.
const class DatabaseCheck : public AnyContentTable {
 public:
  DatabaseCheck() : AnyContentTable("items") {}
  // Faults are reported while reading, so asking for the database is the whole check. One that has
  // already been read is not read again.
  void check() const override { ItemManager::database(); }
} databaseCheck;

}  // namespace

void ItemDatabaseReader::read() {
  // Each file keeps its own reader in sources_, because the references that it meets are set much
  // later by the same reader.
  for (const char* folder : {kItemFolder, kBlueprintFolder}) {
    for (Referable* stored : storedBelow(folder)) {
      const auto* file = dynamic_cast<const ItemFile*>(stored);
      if (file) sources_.push_back({file, std::make_unique<ContentReader>(file->file())});
    }
  }
  // These come before the items, since readItemFields and readStats look up tiers and stats at
  // once rather than by a reference set later.
  readAssets("categories", database_.categories);
  readAssets("rarities", database_.rarities);
  readAssets("equipmentTypes", database_.equipmentTypes);
  readAssets("currencies", database_.currencies);
  readAssets("stats", database_.statDefinitions);

  // Items of all files are read before the first blueprint, because rows, layouts and results look
  // them up directly. The order of the files therefore does not matter to a recipe.
  for (Source& source : sources_) {
    if (const ContentValue* all = source.file->content().member("items")) {
      readItems(source, *all, source.file->content().member("defaults"));
    }
  }
  // The list must be complete before the next loop, which picks categories from it by number.
  makeCraftingCategories();
  for (Source& source : sources_) {
    if (!source.file->file().starts_with(kBlueprintFolder)) continue;
    for (const ContentValue& category : source.file->content().entries) readCraftingCategory(*source.reader, category);
  }
  // By now everything that a reference can name has been made, also what stands in a later file.
  for (Source& source : sources_) source.reader->setReferences();
  // Arranging needs the final number of columns, the fuels and all required items of a bench, and
  // these may come from more than one file.
  for (CraftingCategory* category : database_.craftingCategories) {
    for (CraftingBlueprint* blueprint : category->blueprints) arrange(*category, *blueprint);
  }
}

template <class T>
T& ItemDatabaseReader::make(const std::string& name) {
  auto made = std::make_unique<T>();
  made->setName(name);
  T& asset = *made;
  // Only the pointer moves into owned_, so the reference stays valid while that list grows.
  database_.owned_.push_back(std::move(made));
  return asset;
}

template <class T>
void ItemDatabaseReader::readAssets(const char* section, std::vector<T*>& all) {
  for (Source& source : sources_) {
    const ContentValue* entries = source.file->content().member(section);
    if (!entries) continue;
    for (const ContentValue& entry : entries->entries) {
      T& asset = make<T>(entry.name);
      // The place in the list is the number at first. It is set before the fields are read, so an
      // "ID" in the file replaces it for types that list ID among their fields.
      asset.ID = static_cast<decltype(asset.ID)>(all.size());
      source.reader->readFields(classOf<T>(), &asset, entry);
      all.push_back(&asset);
    }
  }
}

void ItemDatabaseReader::readItems(Source& source, const ContentValue& items, const ContentValue* defaults) {
  for (const ContentValue& item : items.entries) readItem(*source.reader, item, defaults);
}

void ItemDatabaseReader::readItem(ContentReader& reader, const ContentValue& from, const ContentValue* defaults) {
  const auto id = parseEnum<ItemName>(from.name);
  if (!id) return reader.fault(from, withoutNumber<ItemName>("item", from.name));
  // The first entry for an id stays, and a second one is reported and dropped.
  if (database_.item(*id)) return reader.fault(from, fmt::format("\"{}\" stands here twice", from.name));

  // The class comes from the item itself, else from the defaults of its file, else it is
  // InventoryItemBase. It has to be known before the object is made.
  const ContentValue* kind = from.member("class");
  if (!kind && defaults) kind = defaults->member("class");
  const ClassInfo* info = kind ? ClassInfo::find(kind->text) : &classOf<InventoryItemBase>();
  if (!info || !info->isA(classOf<InventoryItemBase>())) return reader.fault(from, "there is no such class of items");

  // Switched off, so that no hook runs in the copies either.
  auto object = std::make_unique<Object>(from.name);
  object->setActive(false);
  // The cast relies on the test above, which lets only classes derived from InventoryItemBase
  // through.
  auto& item = static_cast<InventoryItemBase&>(object->add(*info));
  database_.owned_.push_back(std::move(object));
  item._id = static_cast<uint32_t>(*id);
  // Drops the part up to the first underscore: "Furniture_ShabbyArmchair" gives "Shabby Armchair".
  // Without an underscore find gives npos, npos + 1 is 0, and the whole name is used.
  item._name = inWords(from.name.substr(from.name.find('_') + 1));
  item.iconResources = from.name;
  // The lowest tier applies until the defaults or the item name another.
  if (!database_.rarities.empty()) item.rarity = database_.rarities.front();
  // Defaults go first, so the item's own fields overwrite them.
  if (defaults) readItemFields(reader, item, *defaults);
  readItemFields(reader, item, from);

  // Keeps the id equal to the place in the list. With 5 places and an id of 8 the list grows to 9,
  // and places 5 to 7 are null until their items are read.
  if (database_.items.size() <= item._id) database_.items.resize(item._id + 1);
  database_.items[item._id] = &item;
}

// Sorts each member by its name: first the special ones, then fields of the item's class, and last
// classes of components. A field therefore wins over a component of the same name.
void ItemDatabaseReader::readItemFields(ContentReader& reader, InventoryItemBase& item, const ContentValue& from) {
  for (const ContentValue& member : from.entries) {
    if (member.name == "class" || member.name == "number") continue;
    if (member.name == "stats") {
      readStats(reader, item, member);
    } else if (member.name == "tier") {
      // The tier is a place in the list of rarities. A negative number turns into a huge one by
      // the cast and fails the range test too.
      const auto tier = static_cast<size_t>(member.whole);
      if (tier < database_.rarities.size()) {
        item.rarity = database_.rarities[tier];
      } else {
        reader.fault(member, "there is no such tier");
      }
    } else if (const Field* field = item.classInfo().field(member.name)) {
      // The cast to void* gives the start of the whole object, whatever class it has. Fields are
      // found through the item's actual class, so they need that address and not the one of its
      // base.
      reader.read(field->type(), field->in(dynamic_cast<void*>(&item)), member);
    } else if (const ClassInfo* info = ClassInfo::find(member.name);
               info && info->isA(classOf<Component>()) && !info->isAbstract()) {
      // A member named after a component class adds such a component to the item's object, and its
      // entries fill the fields of that component.
      Component& part = item.object().add(*info);
      reader.readFields(*info, dynamic_cast<void*>(&part), member);
    } else {
      reader.fault(member, fmt::format("{} has no field \"{}\"", item.classInfo().name(), member.name));
    }
  }
}

// "Hunger": 12 is what the stat usually does; "Damage": { "value": "1.1", "isFactor": true } says more. An item's own
// value takes the place of one from the defaults.
void ItemDatabaseReader::readStats(ContentReader& reader, InventoryItemBase& item, const ContentValue& from) {
  for (const ContentValue& entry : from.entries) {
    StatDefinition* definition = database_.stat(entry.name);
    if (!definition) {
      reader.fault(entry, fmt::format("there is no stat \"{}\"", entry.name));
      continue;
    }
    // Looks for the stat among those already there, so each is held once. With "Hunger": 12 in the
    // defaults and "Hunger": 20 in the item, one entry with 20 remains.
    auto place = std::find_if(item.stats.begin(), item.stats.end(),
                              [&](const StatDecorator& known) { return known.stat == definition; });
    // The reference holds only for this round, since a later emplace_back can move the stats.
    StatDecorator& stat = place == item.stats.end() ? item.stats.emplace_back() : *place;
    stat.stat = definition;
    // The usual effect is set before the entry is read, so that the long form has the last word.
    stat.actionEffect = definition->effect;
    if (entry.is(Value::Number)) {
      stat.SetFloatValue(static_cast<float>(entry.number));
    } else if (entry.is(Value::Text)) {
      stat.value = entry.text;
    } else {
      reader.readFields(classOf<StatDecorator>(), &stat, entry);
    }
  }
}

void ItemDatabaseReader::makeCraftingCategories() {
  // A number that is free has one without a recipe, since all go by their place in the list.
  for (int number = 0; number < enumerationOf(BlueprintCategory()).nextFree(); ++number) {
    // Place, ID and enumeration value are the same number here. The name also serves as icon until
    // a file gives others.
    const std::string name = textOf(BlueprintCategory{number});
    auto& category = make<CraftingCategory>(name);
    category.ID = number;
    category.name = category.icon = name;
    database_.craftingCategories.push_back(&category);
  }
}

void ItemDatabaseReader::readCraftingCategory(ContentReader& reader, const ContentValue& from) {
  const auto id = parseEnum<BlueprintCategory>(from.name);
  if (!id) return reader.fault(from, withoutNumber<BlueprintCategory>("crafting category", from.name));
  // Needs the place that makeCraftingCategories made for this number. Several files may add to the
  // same bench, as their blueprints are appended.
  CraftingCategory& category = *database_.craftingCategories[static_cast<size_t>(*id)];
  for (const ContentValue& member : from.entries) {
    if (member.name == "number") continue;
    if (member.name == "blueprints") {
      for (const ContentValue& blueprint : member.entries) readBlueprint(reader, category, blueprint);
    } else if (const Field* field = category.classInfo().field(member.name)) {
      reader.read(field->type(), field->in(&category), member);
    } else {
      reader.fault(member, fmt::format("a crafting category has no field \"{}\"", member.name));
    }
  }
}

void ItemDatabaseReader::readBlueprint(ContentReader& reader, CraftingCategory& category, const ContentValue& from) {
  auto& blueprint = make<CraftingBlueprint>(from.name);
  // The ID is the place within the bench, so it depends on the order of reading, whereas _ID is
  // derived from the item made.
  blueprint.ID = static_cast<int>(category.blueprints.size());
  // Most are called after the one item that they make.
  InventoryItemBase* item = database_.item(from.name);
  // An item with id 42 gives 1042. A blueprint that is not named after an item gets no number
  // here.
  if (item) blueprint._ID = kFirstBlueprintOfItem + static_cast<int>(item->ID());
  for (const ContentValue& member : from.entries) {
    if (member.name == "needs") {
      readRows(reader, blueprint.requiredItems, member);
    } else if (member.name == "makes") {
      readRows(reader, blueprint.resultItems, member);
    } else if (member.name == "layout") {
      readLayout(reader, blueprint, member);
    } else if (const Field* field = classOf<CraftingBlueprint>().field(member.name)) {
      reader.read(field->type(), field->in(&blueprint), member);
    } else {
      reader.fault(member, fmt::format("a blueprint has no field \"{}\"", member.name));
    }
  }
  // Without "makes" the recipe yields one piece of the item it is named after.
  if (item && blueprint.resultItems.empty()) blueprint.resultItems.push_back({item, 1});
  category.blueprints.push_back(&blueprint);
}

// { "Resources_Wood": 3, "Resources_Rope": 1 }
void ItemDatabaseReader::readRows(ContentReader& reader, std::vector<ItemAmountRow>& rows, const ContentValue& from) {
  for (const ContentValue& entry : from.entries) {
    InventoryItemBase* item = database_.item(entry.name);
    if (!item) {
      reader.fault(entry, fmt::format("there is no item \"{}\"", entry.name));
      // Skipping the row keeps null out of the list, which arrange relies on when it compares
      // cells with needed items.
      continue;
    }
    // The row is added first so that the amount can be read straight into it.
    rows.push_back({item, 0});
    reader.read(rows.back().amount, entry);
  }
}

// [["Resources_Wood", null], ["Resources_Rope", "Resources_Rope"]]: rows of cells. How much lies in a cell is what the
// recipe needs, shared out.
void ItemDatabaseReader::readLayout(ContentReader& reader, CraftingBlueprint& blueprint, const ContentValue& from) {
  CraftingBlueprintLayout& layout = blueprint.blueprintLayouts.emplace_back();
  for (const ContentValue& line : from.entries) {
    CraftingBlueprintLayout::Row row{static_cast<int>(layout.rows.size()), {}};
    for (const ContentValue& entry : line.entries) {
      // Null, like anything that is not text, leaves the cell empty. An unknown name is reported
      // but keeps its cell too, so the things after it stay in their columns.
      InventoryItemBase* item = entry.is(Value::Text) ? database_.item(entry.text) : nullptr;
      if (entry.is(Value::Text) && !item) reader.fault(entry, fmt::format("there is no item \"{}\"", entry.text));
      row.columns.push_back({static_cast<int>(row.columns.size()), item, 0});
    }
    layout.rows.push_back(std::move(row));
  }
}

// Benches show a recipe in their grid. Without a pattern of its own its things lie one after the other.
void ItemDatabaseReader::arrange(CraftingCategory& category, CraftingBlueprint& blueprint) {
  if (blueprint.blueprintLayouts.empty()) {
    CraftingBlueprintLayout& layout = blueprint.blueprintLayouts.emplace_back();
    // At least one column, as the remainder below would otherwise divide by zero.
    const auto columns = std::max(category.cols, 1u);
    for (size_t place = 0; place < blueprint.requiredItems.size(); ++place) {
      // A new row begins at every full width: five things on a bench of 3 columns make a row of
      // three and a row of two.
      if (place % columns == 0) layout.rows.push_back({static_cast<int>(layout.rows.size()), {}});
      layout.rows.back().columns.push_back({static_cast<int>(place % columns), blueprint.requiredItems[place].item, 0});
    }
  }
  for (CraftingBlueprintLayout& layout : blueprint.blueprintLayouts) {
    layout.ID = blueprint.ID;
    for (const ItemAmountRow& needed : blueprint.requiredItems) {
      // Pointers to the cells stay valid because the rows are not changed while the amounts are
      // shared out.
      std::vector<CraftingBlueprintLayout::Cell*> cells;
      for (auto& row : layout.rows) {
        for (auto& cell : row.columns) {
          if (cell.item == needed.item) cells.push_back(&cell);
        }
      }
      for (size_t cell = 0; cell < cells.size(); ++cell) {
        // The remainder goes to the first cells, one each: 5 pieces in 2 cells become 3 and 2. If
        // the pattern lacks the item the loop does not run, so there is no division by zero.
        const auto share = static_cast<int>(needed.amount / cells.size());
        cells[cell]->amount = share + (cell < needed.amount % cells.size() ? 1 : 0);
      }
    }
  }
  // Comes after the sharing, since the further patterns are copies that take their amounts along.
  addOtherFuels(category, blueprint);
}

// The same pattern once more for each other fuel of the bench.
void ItemDatabaseReader::addOtherFuels(const CraftingCategory& category, CraftingBlueprint& blueprint) {
  // A copy is needed, because push_back below can move the layouts and a reference to the first
  // would be lost. arrange has made sure that there is a first one.
  CraftingBlueprintLayout pattern = blueprint.blueprintLayouts.front();
  if (pattern.rows.empty() || pattern.rows.front().columns.size() < 2) return;
  // Fuel is expected in the second cell of the first row. An item there that is no fuel means that
  // the recipe has no variants.
  auto& place = pattern.rows.front().columns[1];
  const InventoryItemBase* own = place.item;
  if (!own || !own->fuel) return;
  for (const std::string& name : category.fuels) {
    // place lies within pattern, so each push_back stores the pattern with the fuel just set. With
    // fuels A, B and C and A in the recipe, two layouts are added; unknown names are passed over.
    place.item = database_.item(name);
    if (place.item && place.item != own) blueprint.blueprintLayouts.push_back(pattern);
  }
}

}  // namespace Framework::Inventory
