/*
 * Reads the things that quest texts mention, counts them in the bag and at home, and writes the
 * counts into tags or into entries for the journal. One parser, mentionsIn, serves both uses, so
 * tags and journal agree on what a mention is. Counts at home come from live stock while the
 * player is there, and otherwise from saved buildings and the home's saved crate. Taking things
 * away from home goes through the same two saved sources. Alerts are also built here, from message
 * keys and answer buttons.
 */
#include "game/quests/quest_utilities.h"

#include <cctype>

#include "engine/content/json_records.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/building/stock.h"
#include "game/core/game_manager.h"
#include "game/core/names/type_character.h"
#include "game/core/place_saving/location_data.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/save/location_saver.h"
#include "game/quests/belongings.h"
#include "game/quests/member_named.h"
#include "quest_runtime/actions.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"

using QuestRuntime::Quest;

namespace {

constexpr int kHomeBoxId = 918091144;
// Those who speak often mention these two.
constexpr const char* kAlwaysCounted =
    "<Hero>Bananas {InventoryItemCount_Food_Bananas} and CannedMeat {InventoryItemCount_Food_CannedMeat}";

// One place of a text that names a thing.
struct Mention {
  std::string tag;  // with its braces; none for an icon
  bool withHome = false;
  std::optional<ItemName> item;
  std::optional<int> needed;
};

// When the beginning does not match, the text stays untouched, so a caller can go on to try
// another form.
bool take(std::string_view& text, std::string_view beginning) {
  if (!text.starts_with(beginning)) return false;
  text.remove_prefix(beginning.size());
  return true;
}

template <class Belongs>
std::string_view takeWhile(std::string_view& text, Belongs belongs) {
  const std::string_view taken(text.begin(),
                               std::ranges::find_if_not(text, [&](unsigned char c) { return belongs(c); }));
  text.remove_prefix(taken.size());
  return taken;
}

// Finds each mark and reads on from there. In "{InventoryItemHomeCount_Resources_Wood}/5" the mark
// stands at 1 behind the brace, "Home" sets withHome, the name is Resources_Wood, the tag runs
// from brace to brace, and needed is 5. "InventoryItemIcon_Resources_Wood#5" needs no braces and
// leaves the tag empty.
std::vector<Mention> mentionsIn(std::string_view text) {
  constexpr std::string_view kMark = "InventoryItem";
  std::vector<Mention> mentions;
  for (auto place = text.find(kMark); place != text.npos; place = text.find(kMark, place + 1)) {
    std::string_view rest = text.substr(place + kMark.size());
    Mention mention;
    const bool isIcon = take(rest, "Icon_");
    mention.withHome = !isIcon && take(rest, "Home");
    if (!isIcon && (place == 0 || text[place - 1] != '{' || !take(rest, "Count_"))) continue;
    // A name that is no ItemName leaves item empty, but the mention is kept, so callers must test
    // item before using it.
    mention.item = memberNamed<ItemName>(takeWhile(rest, [](int c) { return std::isalnum(c) || c == '_'; }));
    if (!isIcon && !take(rest, "}")) continue;
    // Works only because rest is still a view into text: its beginning marks where the tag ends.
    if (!isIcon) mention.tag = std::string(text.begin() + place - 1, rest.begin());
    if (take(rest, isIcon ? "#" : "/"))
      mention.needed = fromText<int>(takeWhile(rest, [](int c) { return std::isdigit(c); }));
    mentions.push_back(std::move(mention));
  }
  return mentions;
}

// The crate that stood there before he came is saved with the place, and not with what he has built.
std::optional<Box_LocationDataSO> crateOf(LocationSaver& home) {
  // Nothing comes back when the home does not load, when it holds no state under this id, or when
  // that state is empty.
  const auto* state = home.Load() ? home.staticObjects.find(kHomeBoxId) : nullptr;
  if (!state || !*state) return std::nullopt;
  try {
    return fromJson<Box_LocationDataSO>(**state);
  } catch (const RecordError&) {
    return std::nullopt;  // the home keeps it aside when he comes back
  }
}

LocationSaver homeSavedAs(const std::string& key) {
  LocationSaver home;
  home.keySavingPP = key;
  return home;
}

std::vector<SaveItem> readHomeBox(const std::string& key) {
  LocationSaver home = homeSavedAs(key);
  const auto crate = crateOf(home);
  return crate ? crate->itemsList : std::vector<SaveItem>();
}

// The tracker counts at every change of the bag, so the home's save is read again only when it is another.
struct HomeBox {
  std::string readFrom;
  std::vector<SaveItem> items;
};
// Keyed by the whole saved text and not by time, so a changed save is noticed at the next count
// without anyone having to clear this.
PerRun<HomeBox> homeBox;

// What lay in the home's boxes when he left, or only what was at least so worn.
uint32_t countLeftAtHome(uint32_t itemID, int leastWear = 0) {
  const SettingLocation* home = GlobalSettingsLocations::settingOf(SceneName::Home);
  if (!home || !GameManager::Instance) return 0;
  if (std::string save = PlayerPrefsExtend::GetString(home->GetKeyPP()); save != homeBox.readFrom)
    homeBox = HomeBox{std::move(save), readHomeBox(home->GetKeyPP())};

  uint32_t count = 0;
  // Built things and the crate are saved apart, so both lists must be added up to get the whole
  // stock.
  for (const auto& stored : GameManager::Instance->ItemsBuilding())
    count += stored.ID == static_cast<int>(itemID) && stored.durability >= leastWear ? stored.amount : 0;
  for (const SaveItem& stored : homeBox.items)
    count += stored.id == itemID && stored.durability >= leastWear ? stored.amount : 0;
  return count;
}

std::unique_ptr<QuestRuntime::BodyContent> lineOfAlert(std::string_view key) {
  auto line = std::make_unique<QuestRuntime::BodyContent>();
  // With "<Owen>Hello" the marker ends at 5. If "Owen" is a TypeCharacter, the name becomes
  // "<Owen>" with its brackets and the text "Hello". Any other bracketed beginning stays part of
  // the text.
  const auto markerEnd = key.find('>');
  if (key.starts_with('<') && markerEnd != key.npos && parseEnum<TypeCharacter>(key.substr(1, markerEnd - 1))) {
    line->name = key.substr(0, markerEnd + 1);
    key.remove_prefix(markerEnd + 1);
  }
  line->text = std::string(key);
  return line;
}

}  // namespace

void QuestUtilities::ShowAllert(const std::vector<std::string>& messagesKeys,
                                const std::vector<RaiderEventSystem::AlertButtonData>& alertButtonDatas) {
  QuestRuntime::Contents contents;
  for (const std::string& key : messagesKeys) contents.emplace_back(lineOfAlert(key));
  for (const RaiderEventSystem::AlertButtonData& data : alertButtonDatas) {
    // The button carries its message as an action, so the answer reaches whoever listens for that
    // message and nothing is returned to the caller.
    auto answer = std::make_unique<QuestRuntime::MessageAction>();
    answer->message = data.message;
    answer->parameter = data.parametr;
    auto button = std::make_unique<QuestRuntime::ButtonContent>();
    button->caption = data.caption;
    button->picture = data.icon;
    button->actions.emplace_back(std::move(answer));
    contents.emplace_back(std::move(button));
  }
  QuestRuntime::showAlert("", std::move(contents));
}

void QuestUtilities::UpdateTagItemQuest(Quest& quest, std::string_view message) {
  for (const Mention& mention : mentionsIn(message)) {
    // Icons have no tag to fill, and an unknown name has nothing to count, so its tag keeps what
    // it had.
    if (mention.item && !mention.tag.empty())
      quest.setTag(mention.tag, toText(GetItemCount(static_cast<uint32_t>(*mention.item), mention.withHome)));
  }
}

void QuestUtilities::UpdateTagItemInventory(Quest& quest, std::string_view message) {
  // An empty message leaves "{item}" and "{location}" as they were, too.
  if (message.empty()) return;
  UpdateTagItemQuest(quest, message);
  // An itemID of "12" looks up "Items_Name/Item_12". A blank stands in where there is no such
  // text.
  if (const std::string item = quest.tag("itemID"); !item.empty())
    quest.setTag("{item}", localisation().textOr("Items_Name/Item_" + item, " "));
  const std::string location = quest.tag("location");
  if (const auto scene = parseEnum<SceneName>(location); scene && scene != SceneName::_Unknow)
    quest.setTag("{location}", localisation().textOr(GameManager::GetSceneNameLocalizationKey(*scene), location));
}

void QuestUtilities::UpdateTagItemInventoryFromContents(Quest& quest, const QuestRuntime::Contents& contents) {
  for (const auto& content : contents) {
    // The raw text is needed, since the tags to be counted are the placeholders in it.
    if (const auto* body = content.as<QuestRuntime::WrittenBodyContent>())
      UpdateTagItemInventory(quest, body->text.raw());
  }
}

void QuestUtilities::UpdateTagItemInventoryFromContents(std::string_view questID,
                                                        const QuestRuntime::Contents& contents) {
  Quest* quest = playerQuest(questID);
  if (!quest) return;
  UpdateTagItemInventoryFromContents(*quest, contents);
  // Comes after the contents and runs even when they hold no written text, so "{item}" and
  // "{location}" are refreshed in any case.
  UpdateTagItemInventory(*quest, kAlwaysCounted);
}

std::vector<QuestUtilities::JournalItem> QuestUtilities::GetQuestItemsListToDisplayInJournal(std::string_view message) {
  std::vector<JournalItem> shown;
  for (const Mention& mention : mentionsIn(message)) {
    if (!mention.tag.empty() && !mention.needed) continue;  // a count by itself is only a number in the text
    // An icon without a number gets −1 for needed. An unknown name still yields an entry, with
    // item 0 and no icon.
    JournalItem& entry = shown.emplace_back(JournalItem{.needed = mention.needed.value_or(-1)});
    if (!mention.item) continue;
    entry.item = static_cast<uint32_t>(*mention.item);
    entry.icon = ItemManager::database()->item(*mention.item)->icon();
    // Only a thing with a number of at least 1 is counted. For the others owned stays −1.
    if (entry.needed >= 1) entry.owned = static_cast<int>(GetItemCount(entry.item, mention.withHome));
  }
  return shown;
}

bool QuestUtilities::isListOfThings(const QuestRuntime::BodyContent& body) {
  return body.text.raw().starts_with("InventoryItemIcon_");
}

std::vector<QuestUtilities::JournalItem> QuestUtilities::thingsNeededFor(const Quest& quest) {
  std::vector<JournalItem> things;
  // The order decides: when both categories name the same thing, the HUD's number is kept and the
  // journal's is dropped.
  for (const auto category : {QuestRuntime::Category::Hud, QuestRuntime::Category::Journal}) {
    for (const auto& content : quest.contents(category)) {
      const auto* body = content.as<QuestRuntime::BodyContent>();
      if (!body) continue;
      // A list may take its numbers from counters. In a sentence, filling would use up the tags that name the things.
      const std::string text = isListOfThings(*body) ? body->text.filled(quest) : body->text.raw();
      for (const JournalItem& thing : GetQuestItemsListToDisplayInJournal(text)) {
        const bool isNew = std::ranges::count(things, thing.item, &JournalItem::item) == 0;
        // A number of 0 means that nothing is asked for, as when a counter in a list has run down.
        // An entry with −1 stays.
        if (isNew && thing.needed != 0) things.push_back(thing);
      }
    }
  }
  return things;
}

uint32_t QuestUtilities::GetItemCount(uint32_t itemID, bool flagAddItemFromHome) {
  const uint32_t atHand = countAtHand(static_cast<ItemName>(itemID));
  if (!flagAddItemFromHome) return atHand;
  if (scenes().active().name() != textOf(SceneName::Home)) return atHand + countLeftAtHome(itemID);
  // The stock for crafting includes the bag, which is already in the count at hand, so the bag is
  // taken off once. With 3 in the bag and at hand and 10 for crafting, the result is 3 + 10 − 3 =
  // 10. Adding first keeps the unsigned sum from dipping below zero.
  return atHand + Stock::forCrafting().count(itemID) - Stock::inBag().count(itemID);
}

uint32_t QuestUtilities::countWornAtHome(uint32_t itemID, int leastWear) {
  if (scenes().active().name() != textOf(SceneName::Home)) return countLeftAtHome(itemID, leastWear);
  uint32_t count = 0;
  for (const auto& stored : GameManager::Instance->ItemsBuilding()) {
    // Boxes are left out here because their live contents are counted in the loop below.
    const bool isOnBench = !stored.isBox && stored.ID == static_cast<int>(itemID);
    count += isOnBench && stored.durability >= leastWear ? stored.amount : 0;
  }
  for (const auto& box : Stock::forCrafting().boxes()) {
    for (const auto& item : box->items())
      count += item && item->ID() == itemID && item->durability() >= leastWear ? item->currentStackSize : 0;
  }
  return count;
}

// Takes from saved buildings first and from the crate only for what remains. A shortfall is not
// reported, so the caller must make sure beforehand that enough is there.
void QuestUtilities::takeLeftAtHome(uint32_t itemID, uint32_t amount) {
  for (const auto& stored : GameManager::Instance->ItemsBuilding()) {
    if (amount == 0 || stored.ID != static_cast<int>(itemID)) continue;
    // For an amount of 5 with stacks of 3 and 4, the first gives 3 and the second 2. The amount is
    // then 0 and later stacks are passed over.
    const uint32_t part = std::min(amount, stored.amount);
    Corvane::Inventory::ObjectSaverLoader::CutItemFromSaved(stored.nameCointainer, stored.ID, stored.amount, part,
                                                            stored.isBox);
    amount -= part;
  }
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(SceneName::Home);
  if (amount == 0 || !setting) return;
  LocationSaver home = homeSavedAs(setting->GetKeyPP());
  auto crate = crateOf(home);
  if (!crate) return;
  for (SaveItem& stored : crate->itemsList) {
    const uint32_t part = stored.id == itemID ? std::min(amount, stored.amount) : 0;
    amount -= part;
    stored.amount -= part;
  }
  // Only emptied stacks of this item are dropped. Other entries stay, even those with an amount of
  // 0.
  std::erase_if(crate->itemsList, [=](const auto& stored) { return stored.id == itemID && stored.amount == 0; });
  // The crate must be put back into the home before Save, since crateOf handed out a separate
  // copy.
  home.staticObjects[kHomeBoxId] = toJson(*crate);
  home.Save();
}

bool QuestUtilities::IsQuestActive(std::string_view questID) {
  return isQuestActive(questID);
}

bool QuestUtilities::IsQuestSuccessful(std::string_view questID) {
  return isQuestSuccessful(questID);
}
