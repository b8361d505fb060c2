#include "game/events/theft/loot_collection.h"

#include "engine/text/encodings.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"

LootCollection LootCollection::Load(std::string_view saveKey) {
  return readRecord(saveKey, LootCollection(),
                    [](const std::string& text) { return XMLHelper::Deserialize<LootCollection>(unpacked(text)); });
}

void LootCollection::Save(std::string_view saveKey) const {
  PlayerPrefsExtend::SetString(saveKey, packed(XMLHelper::Serialize(*this)));
}
