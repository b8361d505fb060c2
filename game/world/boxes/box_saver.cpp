#include "game/world/boxes/box_saver.h"

#include "game/core/saving/json_helper.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_record.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(Corvane::Inventory::BoxSaver)

namespace Corvane::Inventory {

std::string BoxSaver::key() const {
  return "Box_" + object().find<BoxTrigger>()->uniqueName();
}

// One that can't be read is kept aside, and the chest is as it was at first.
void BoxSaver::onStart() {
  readRecord(key(), 0, [this](const std::string& text) {
    Load(text);
    return 0;
  });
}

void BoxSaver::Load(const std::string& dataJson) {
  ExtendsBoxTrigger::FillItems(*object().find<BoxTrigger>(), JsonHelper::FromJson<SaveItem>(dataJson));
}

void BoxSaver::Save() {
  PlayerPrefsExtend::SetString(
      key(), JsonHelper::ToJson(ExtendsBoxTrigger::CreateSaveItemsFrom(*object().find<BoxTrigger>())));
}

void BoxSaver::Remove() {
  PlayerPrefsExtend::DeleteKey(key());
}

}  // namespace Corvane::Inventory
