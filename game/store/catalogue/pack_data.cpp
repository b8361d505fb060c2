/*
 * Reads the lines of packs and of the wheel from content, and finds their icons and English names.
 * A line may be short text or a set of fields; lineForm ties readLine to StoreItem for both.
 */
#include "game/store/catalogue/pack_data.h"

#include "engine/content/content_reader.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"

namespace {

constexpr std::string_view kTimes = " x";

// A plain line is written "Heal_Bandages x10", any other with its fields.
void readLine(ContentReader& reader, StoreItem& line, const ContentValue& from) {
  if (!from.is(ContentValue::Kind::Text)) return reader.readFields(classOf<StoreItem>(), &line, from);
  // In "Heal_Bandages x10" the mark is found at 13 and the number is read from 15. Without a mark
  // the whole text is the item and the number is 1.
  const std::size_t times = from.text.find(kTimes);
  const auto item = parseEnum<ItemName>(from.text.substr(0, times));
  const auto number = times == std::string::npos ? 1 : fromText<int>(from.text.substr(times + kTimes.size()));
  // Checked before anything is assigned, so a faulty line keeps its defaults.
  if (!item || !number) return reader.fault(from, "an item is needed, as in \"Heal_Bandages x10\"");
  line.item = *item;
  line.number = *number;
}

const ContentForm<StoreItem, &readLine> lineForm;

}  // namespace

const std::string& StoreItem::icon() const {
  static const std::string kNone = "nothing";
  const InventoryItemBase* kind = ItemManager::database()->item(item);
  return kind ? kind->icon() : kNone;
}

std::string PackData::namePackEnglish() const {
  return localisation().find(namePack, "English").value_or(namePack);
}
