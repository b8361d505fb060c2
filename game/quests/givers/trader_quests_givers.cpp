/*
 * Draws, describes and tracks the errands of the traders. OpenTaskWnd leads to GenerateQuest when
 * nothing is wanted yet; that picks a configuration, puts a fresh quest into the journal, writes
 * place, thing and deadline into its tags and only then makes it active. The tags are what the
 * rest works from: errand() finds the running quest, and thingFor reads the item from it. Each
 * loaded scene renews the texts and the hooks on the survivor's collections, through which a
 * wanted item that is picked up is reported to the quests.
 */
#include "game/quests/givers/trader_quests_givers.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/global_map/travel/trip.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/locations/global_settings_locations.h"
#include "game/quests/belongings.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/fetch_tags.h"
#include "game/quests/quest_utilities.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

REGISTER(TraderQuestsGiverBaseController)
REGISTER(AdventurerGiverController)
REGISTER(LarsonGiverController)

namespace {

// While the survivor looks for the plan of the steel brackets, both traders want this for it.
constexpr const char* kLooksForBracketsPlan = "FindBlueprint2";
constexpr ItemName kPriceOfBracketsPlan = ItemName::Heal_FirstAidKit;

// Saved games keep with an errand what its page in the journal was made from.
void noteJournalPage(QuestRuntime::Quest& errand) {
  // Where there are several texts or icons, the last one wins, since each overwrites the tag.
  for (const auto& content : errand.contents(QuestRuntime::QuestState::Active, QuestRuntime::Category::Journal)) {
    if (const auto* body = content.as<QuestRuntime::BodyContent>()) errand.setTag("keyMessageJournal", body->text.term);
    if (const auto* icon = content.as<QuestRuntime::IconContent>())
      errand.setTag("keyIconMessageJournal", icon->picture);
  }
}

bool isPlanWanted() {
  return isQuestActive(QuestIds::kSteelBrackets) && isNodeActive(QuestIds::kSteelBrackets, kLooksForBracketsPlan);
}

// The brackets quest answers with its price, other quests with the item in their tags, and no
// quest with kNoItem.
int thingFor(const QuestRuntime::Quest* quest) {
  if (!quest) return FetchTags::kNoItem;
  return quest->id == QuestIds::kSteelBrackets ? static_cast<int>(kPriceOfBracketsPlan) : FetchTags::itemOf(*quest);
}

// Nobody is sent across a bridge that he has not mended, nor where he isn't let in.
bool canBeReached(SceneName place) {
  const SettingLocation* setting = GlobalSettingsLocations::settingOf(place);
  const auto* onMap = setting ? setting->mapLocationConfiguration.get() : nullptr;
  // A place without settings or without a point on the map has nothing that could close it, so it
  // counts as open.
  return !onMap || GlobalMap::Trip::isOpen(*onMap);
}

std::vector<SceneName> placesWithinReach(const TraderQuestConfig& config) {
  std::vector<SceneName> places;
  std::ranges::copy_if(config.nameSceneArray, std::back_inserter(places), canBeReached);
  return places;
}

void nameThingAndPlace(QuestRuntime::Quest& errand) {
  QuestUtilities::UpdateTagItemInventory(errand, "{item} {location}");
}

}  // namespace

void TraderQuestsGiverBaseController::onCreate() {
  scenes().sceneLoaded.add(this, &TraderQuestsGiverBaseController::onSceneLoaded);
}

void AdventurerGiverController::onCreate() {
  TraderQuestsGiverBaseController::onCreate();
  Instance = this;
}

void LarsonGiverController::onCreate() {
  TraderQuestsGiverBaseController::onCreate();
  Instance = this;
}

// He is there before the survivor's bag is, and outlasts it.
void TraderQuestsGiverBaseController::onSceneLoaded(Scene&) {
  OnLocalize();
  for (ItemCollectionBase* place : placesAtHand()) {
    // Scenes load again and again while this trader stays, so the old hook goes first; otherwise
    // one pickup would be reported several times.
    place->OnAddedItem.remove(this);
    place->OnAddedItem.add(this, &TraderQuestsGiverBaseController::OnAddQuestItem);
  }
}

QuestRuntime::Quest* TraderQuestsGiverBaseController::errand() const {
  // The order of questsList decides, should more than one be active.
  const auto running = std::ranges::find_if(questsList, isQuestActive, &TraderQuestConfig::questID);
  return running == questsList.end() ? nullptr : playerQuest(running->questID);
}

// The plan goes first, but whoever can't pay for it may still hand in what he was sent for.
QuestRuntime::Quest* TraderQuestsGiverBaseController::GetCurrentTraderQuest() const {
  Quest* running = errand();
  if (!isPlanWanted()) return running;
  // With the errand's thing in the bag and no first aid kit, the errand is answered; with one kit
  // as well, or without the thing, it is the brackets quest.
  const bool bringsThing = countAtHand(static_cast<ItemName>(thingFor(running))) > 0;
  return bringsThing && countAtHand(kPriceOfBracketsPlan) == 0 ? running : playerQuest(QuestIds::kSteelBrackets);
}

int TraderQuestsGiverBaseController::GetCurrentItemID() const {
  return thingFor(GetCurrentTraderQuest());
}

// Both, where he looks for the plan while an errand runs.
bool TraderQuestsGiverBaseController::IsFoundQuestItem(uint32_t item) const {
  // cmp_equal compares by value across signs, so the negative number for no item never matches an
  // unsigned item id.
  return std::cmp_equal(item, thingFor(errand())) || std::cmp_equal(item, GetCurrentItemID());
}

void TraderQuestsGiverBaseController::OpenTaskWnd() {
  if (!QuestExist()) GenerateQuest();
}

void TraderQuestsGiverBaseController::GenerateQuest() {
  QuestRuntime::Journal* journal = playerJournal();
  if (!journal || !questDatabase || QuestsController::IsQuestsUIActive()) return;
  const TraderQuestConfig* config = isQuestActive(idQuestHelpStarted) ? takeStartingQuest() : drawQuest();
  const Quest* asset = config ? questDatabase->quest(config->questID) : nullptr;
  if (!asset) return;

  // An earlier round of the same errand may still be in the journal; it goes first, so that the
  // new one starts without its old tags and states.
  journal->remove(asset->id);
  Quest& errand = *journal->add(asset);
  errand.clearAsset();
  // The tags must be complete before the quest turns active below, so that whatever answers to the
  // new state finds place, thing and deadline.
  describe(errand, *config);

  const std::string inARow = questGiverID + "QuestLimit";
  // The pause counts from the giving of the errand, not from its end: with 0.5 days, one given at
  // 8:00 puts the next round at 20:00.
  PlayerPrefsExtend::SetString(questGiverID + "QuestNext", toText(trustedLocalNow() + TimeSpan::ofDays(questNext)));
  PlayerPrefsExtend::SetInt(inARow, PlayerPrefsExtend::GetInt(inARow) + 1);
  errand.setState(QuestRuntime::QuestState::Active);
  if (questGiverID == "Adventurer") QuestRuntime::send(this, "JillQuestStarted");
  SavedGame::askForSave();
}

const TraderQuestConfig* TraderQuestsGiverBaseController::takeStartingQuest() const {
  std::vector<const TraderQuestConfig*> starting;
  for (const TraderQuestConfig& config : questsList) {
    if (config.isStartingQuest) starting.push_back(&config);
  }
  if (starting.empty()) return nullptr;
  const std::string key = questGiverID + "FirstQuestIndex";
  const int next = PlayerPrefsExtend::GetInt(key, -1) + 1;
  // Nothing stored reads as -1, so the first index is 0; three starting quests then go 0, 1, 2 and
  // back to 0. An index left over from a longer list also falls back to 0.
  const int index = next >= 0 && next < std::ssize(starting) ? next : 0;
  PlayerPrefsExtend::SetInt(key, index);
  return starting[index];
}

const TraderQuestConfig* TraderQuestsGiverBaseController::drawQuest() const {
  std::vector<const TraderQuestConfig*> open;
  for (const TraderQuestConfig& config : questsList) {
    // One active quest of his list is enough to draw nothing at all, which keeps him to one errand
    // at a time.
    if (isQuestActive(config.questID)) return nullptr;
    // A configuration without places is open to the draw, but one whose places are all closed is
    // not.
    const bool leadsSomewhere = config.nameSceneArray.empty() || !placesWithinReach(config).empty();
    if (leadsSomewhere && (config.startAfterQuestID.empty() || playerQuest(config.startAfterQuestID)))
      open.push_back(&config);
  }
  return open.empty() ? nullptr : dice().pick(open);
}

void TraderQuestsGiverBaseController::describe(Quest& errand, const TraderQuestConfig& config) const {
  const std::vector<ItemName>& things = config.itemNameArray;
  std::vector<SceneName> places = placesWithinReach(config);
  // Starting quests are taken without a look at their places, so all of them may be closed here;
  // then the draw is made from the full list rather than from nothing.
  if (places.empty()) places = config.nameSceneArray;
  errand.setTag(FetchTags::kPlace, textOf(places.empty() ? SceneName::_Unknow : dice().pick(places)));
  errand.setTag(FetchTags::kItem, toText(things.empty() ? FetchTags::kNoItem : static_cast<int>(dice().pick(things))));
  nameThingAndPlace(errand);

  const TimeSpan life = TimeSpan::ofHours(questLifeHours);
  // The same span is stored twice, from the UTC clock and from the local one; keep the two in step
  // when the lifetime changes.
  errand.setTag(QuestTags::kTimeExpired, toText(trustedUtcNow() + life));
  errand.setTag("QuestTime", toText(trustedLocalNow() + life));
  noteJournalPage(errand);
}

void TraderQuestsGiverBaseController::OpenDialogWnd(const std::string& key) const {
  QuestUtilities::ShowAllert({key});
}

void TraderQuestsGiverBaseController::OnLocalize() {
  if (!playerJournal()) return;
  for (Quest* quest : playerJournal()->quests()) {
    // The state of the quest doesn't matter here: ended errands that are still in the journal get
    // their names in the new language too.
    if (quest->giver == questGiverID) nameThingAndPlace(*quest);
  }
}

void TraderQuestsGiverBaseController::OnAddQuestItem(const std::vector<Ref<InventoryItemBase>>& items, uint32_t, bool) {
  for (const auto& item : items) {
    // One message goes out for each matching entry, whatever its amount, and it carries the item's
    // name rather than its number.
    if (item && IsFoundQuestItem(item->ID()))
      QuestRuntime::send(this, "AddItem", textOf(static_cast<ItemName>(item->ID())));
  }
}
