/*
 * Runs the supply quests of the alchemist and the medic, from the first call to the reward. Both
 * share one spell of two hours, which is simply the last entry of the saved journal; its start
 * decides what state the quests are in. A spell begins through StartSupplyQuest, either by a call
 * on entering a scene or when the hero comes near, and drawRequest fills the list of wanted
 * things. An exchange empties that list and closing the counter draws the next one, until endSpell
 * clears up. Changes go into `saved` and last only once SaveToPP has written them.
 */
#include "game/quests/vendors/alchimist_quest_controller.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "engine/text/strings.h"
#include "game/core/draw_by_weight.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/item_database.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_settings.h"
#include "game/locations/loot_generator_settings.h"
#include "game/quests/vendors/alchemist_lab_enter.h"
#include "game/quests/windows/quest_herald.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/quest.h"

REGISTER(AlchimistQuestController)

namespace {

// Records already written are found by this exact key, so its spelling has to stay.
constexpr const char* kSuppliesKey = "AlchimistSaveData";
constexpr TypeCharacter kSuppliers[] = {TypeCharacter::Alchemist, TypeCharacter::Medic};
constexpr int kLevelOfAlchemist = 15;
constexpr int questDuration = 2 * kSecondsInHour;
// Counted from the start of a spell, so the two active hours are part of the day.
constexpr int questInterval = kSecondsInDay;
constexpr int kSecondsUntilReminder = 7 * kSecondsInDay;
constexpr float chanceTalkStory = 0.5f;
constexpr int kLastStory = 5;
constexpr int kFirstLongStory = 3;  // these go on under their number written twice
constexpr const char* kFindQuestInReports = "Alchemist_FindQuest";

std::string supplyQuestInReports(TypeCharacter ch) {
  return textOf(ch) + "_SupplyQuest";
}

std::string requestInWords(const WishList& request) {
  return WishList::inWords(request.wanted, "{0} [{1}]; ");
}

}  // namespace

void AlchimistQuestController::onCreate() {
  // The object outlives scene changes, so the door and the counter reach the same controller from
  // any scene.
  Instance = this;
  keepAcrossScenes(object());
}

void AlchimistQuestController::onStart() {
  // The record comes first: the handlers and the watch registered below all read `saved`.
  load();
  QuestRuntime::listen(this, "SiningCaveEntrance");
  LocationLoader::NextSceneLoaded.add(this, &AlchimistQuestController::sceneLoaded);
  localisation().changed.add(this, &AlchimistQuestController::tellRequests);
  start(watchSpell());
}

void AlchimistQuestController::load() {
  saved = readRecord(kSuppliesKey, Alchimist_SavedData{}, fromJson<Alchimist_SavedData>);
  // The exchange sets the flag whether or not there is anything to carry over. An old start stamp
  // thus becomes a journal entry once; without the flag each load would add another, since
  // StartSupplyQuest goes on writing that field.
  if (std::exchange(saved.isFixedFormerSaves, true) || saved.alchemistQuestTimeStarted <= 0) return;
  saved.swapTradeJournal.push_back({.start = saved.alchemistQuestTimeStarted});
}

void AlchimistQuestController::SaveToPP() const {
  PlayerPrefsExtend::SetString(kSuppliesKey, toJson(saved));
}

// The account holds references into `saved`. Writing through it changes the record even if the
// account itself is const, but nothing is stored until SaveToPP.
AlchimistQuestController::Account AlchimistQuestController::accountOf(TypeCharacter ch) {
  if (ch == TypeCharacter::Medic)
    return {saved.medicQuestItemsID, saved.medicQuestItemsSize, saved.medicGotRewardID, saved.medicPromise,
            saved.medicExchangesNumber};
  return {saved.alchemistQuestItemsID, saved.alchemistQuestItemsSize, saved.alchemistGotRewardID,
          saved.alchemistPromise, saved.alchemistExchangesNumber};
}

int AlchimistQuestController::QuestStartTime() const {
  return saved.swapTradeJournal.empty() ? 0 : saved.swapTradeJournal.back().start;
}

// A start that lies in the future, as after the clock was set back, counts as run out. With 1800
// seconds passed, 7200 - 1800 = 5400 are left; after 9000 the result is held at 0.
int AlchimistQuestController::TimeLeft() const {
  const int passed = secondsBetween(QuestStartTime(), currentDate());
  return passed < 0 ? 0 : std::max(questDuration - passed, 0);
}

// None means that no spell has ever begun. After the two active hours the state is InActive for
// what remains of the day, about 22 hours, and then TimeToStart.
SupplyQuestState AlchimistQuestController::SupplyQuestState() const {
  if (QuestStartTime() == 0) return SupplyQuestState::None;
  if (TimeLeft() > 0) return SupplyQuestState::Active;
  return lasts(QuestStartTime(), questInterval) ? SupplyQuestState::InActive : SupplyQuestState::TimeToStart;
}

void AlchimistQuestController::SetCanRunAlchemist() {
  saved.canRunAlchemist = true;
  SaveToPP();
}

void AlchimistQuestController::TimeToStartQuests() {
  if (!toEnableAlchemist || GameManager::Instance->LVL() < kLevelOfAlchemist) return;
  // Whoever leaves before the alchemist gets a word in hears of him at the next place.
  QuestHerald::whenQuiet(scenes().active(), [this] { callIfDue(); });
}

void AlchimistQuestController::callIfDue() {
  const ::SupplyQuestState spell = SupplyQuestState();
  // The spell is shared, so the medic's running quest keeps the alchemist quiet too.
  if (saved.alchemistFindQuestState == FindAlchemistQuestState::Active || spell == SupplyQuestState::Active) return;

  if (saved.alchemistFindQuestState == FindAlchemistQuestState::None) {
    // At most one thing happens per call, in this order: the search for him, the reminder, a new
    // request. A due reminder therefore puts the request off to a later call, when
    // passedWeekReminder is fresh and the last branch can be reached.
    startFindQuest();
  } else if (isReminderDue()) {
    saved.passedWeekReminder = currentDate();
    say(TypeCharacter::Alchemist, {"Alchemist/Visit_Alchemist"});
    if (const auto& reports = GameAnaliticsManager::Instance)
      reports->EnyCustomEvent("Alchemist_NotVisited_6_Day", 0, {});
  } else if (spell != SupplyQuestState::InActive) {
    // The spell has to start before he speaks, because say() puts the words of the current request
    // into the line.
    StartSupplyQuest(TypeCharacter::Alchemist);
    say(TypeCharacter::Alchemist, {"Alchemist/Broadcasting_Request"});
  }
  SaveToPP();
}

bool AlchimistQuestController::isReminderDue() const {
  const auto isAWeekAgo = [](int date) { return secondsBetween(date, currentDate()) >= kSecondsUntilReminder; };
  // A visit stamp of 0 means he was never visited and must not pass for a visit long ago. A
  // reminder stamp of 0 may pass: then the first reminder depends on the visit alone.
  return saved.timeLastVizitAlchemist > 0 && isAWeekAgo(saved.timeLastVizitAlchemist) &&
         isAWeekAgo(saved.passedWeekReminder);
}

void AlchimistQuestController::startFindQuest() {
  renewQuest(alchemistFindQuest)->setState(QuestRuntime::QuestState::Active);
  saved.alchemistFindQuestState = FindAlchemistQuestState::Active;
  say(TypeCharacter::Alchemist, {"Alchemist/Find_Alchemist_0", "Alchemist/Find_Alchemist_1"});
  if (const auto& reports = GameAnaliticsManager::Instance) reports->HalvardQuestStart(kFindQuestInReports);
}

// He has walked into the caves.
void AlchimistQuestController::OnMessage(const QuestRuntime::Message&) {
  // The hint is for those still searching, while the trigger below is hidden in either case. Only
  // one subject is listened for, so the message needn't be looked at.
  if (saved.alchemistFindQuestState == FindAlchemistQuestState::Active)
    sayWhenQuiet(TypeCharacter::Hero, {"Alchemist/Find_Entrance"});
  if (const auto* entrance = findFirst<AlchemistLabEnter>()) setShown(entrance->caveEntranceTrigger, false);
}

bool AlchimistQuestController::AtAlchemistDoor() {
  // A hero who comes out of the laboratory appears right at the door and so enters its area. The
  // flag keeps the door shut that one time and is used up here, so the next approach opens it.
  const bool isComingOut = std::exchange(saved.toSpawnNearAlchemistDoor, false);
  // The story may lead here before the alchemist has spoken up: who stands at the door has found it.
  if (std::exchange(saved.alchemistFindQuestState, FindAlchemistQuestState::Done) == FindAlchemistQuestState::Active) {
    dropQuest(alchemistFindQuest);
    say(TypeCharacter::Alchemist, {"Alchemist/Entance_Found"});
    if (const auto& reports = GameAnaliticsManager::Instance)
      reports->HalvardQuestFinish(kFindQuestInReports, "Successful");
  }
  SaveToPP();
  return !isComingOut;
}

void AlchimistQuestController::sceneLoaded(Scene& scene) {
  const SceneName place = GameManager::ConvertToSceneName(scene.name());
  // Each visit to the laboratory allows one new greeting and one story.
  if (place == SceneName::Alchimist) alchemist.hasGreeted = alchemistStoryShown = false;
  // Only the way from the laboratory into the caves ends at the door; a death leads elsewhere.
  if (place == SceneName::Singing_Caves) return;
  const bool isInside = place == SceneName::Alchimist;
  if (std::exchange(saved.toSpawnNearAlchemistDoor, isInside) != isInside) SaveToPP();
}

void AlchimistQuestController::LocationSettings(::LocationSettings& ls) const {
  // The flag is only read here. AtAlchemistDoor needs it afterwards to keep the door shut, and
  // clears it.
  if (ls.sceneName != SceneName::Singing_Caves || !saved.toSpawnNearAlchemistDoor) return;
  // Inactive objects count as well, so the exit points are found even while the entrance is
  // switched off.
  const auto* entrance = findFirst<AlchemistLabEnter>(Inactive::Include);
  if (!entrance) return;
  ls.PlayerSpawnPosition = entrance->intoAlchemistSceneExit->child("PointExit");
  ls.PlayerSpawnLookAt = entrance->intoAlchemistSceneExit->child("LookAt");
}

void AlchimistQuestController::Alerts(TypeCharacter ch) {
  Supplier& who = supplier(ch);
  // The first approach brings a greeting and perhaps a new spell; further ones bring at most a
  // story, and that only from the alchemist.
  if (std::exchange(who.hasGreeted, true)) {
    if (ch == TypeCharacter::Alchemist) tellStory();
    return;
  }

  if (SupplyQuestState() == SupplyQuestState::Active) {
    say(ch, {dice().pick(who.waiting)});
  } else {
    // Has to be read before StartSupplyQuest, which adds a journal entry and so makes the start
    // time non-zero. Every state but Active leads here, so the day's wait binds the calls from
    // callIfDue, not a hero who comes in person.
    const bool isFirstMeeting = QuestStartTime() == 0;
    StartSupplyQuest(ch);
    say(ch, isFirstMeeting ? who.firstMeeting : std::vector{dice().pick(who.greetings), who.words + "Quest"});
  }
  if (ch == TypeCharacter::Alchemist) {
    saved.timeLastVizitAlchemist = currentDate();
    // The journal has an entry by now: an Active spell implies one, and StartSupplyQuest has just
    // added one otherwise.
    saved.swapTradeJournal.back().vizitTime.push_back(currentDate());
  }
  SaveToPP();
}

void AlchimistQuestController::tellStory() {
  // A failed roll leaves alchemistStoryShown unset, so the next approach rolls again until one
  // story has been told.
  if (alchemistStoryShown || !dice().happens(chanceTalkStory)) return;
  alchemistStoryShown = true;
  const int story = dice().whole(0, kLastStory);
  std::vector terms{fmt::format("Alchemist/Story_{}", story)};
  // Story 4 is told as Story_4 followed by Story_44, story 2 as Story_2 alone.
  if (story >= kFirstLongStory) terms.push_back(fmt::format("Alchemist/Story_{0}{0}", story));
  say(TypeCharacter::Alchemist, terms);
}

void AlchimistQuestController::StartSupplyQuest(TypeCharacter ch) {
  // Comes before the new entry is added, because endSpell writes its closing time into the last
  // entry of the journal.
  endSpell();
  if (ch == TypeCharacter::Alchemist) {
    dropQuest(alchemistFindQuest);
    saved.alchemistFindQuestState = FindAlchemistQuestState::Done;
  }
  // Has to precede drawRequest: QuestItems gives an empty list while no time is left, and the
  // quest's text would then name nothing.
  saved.swapTradeJournal.push_back({.start = currentDate()});
  saved.alchemistQuestTimeStarted = currentDate();

  // The quest is renewed before drawRequest, since tellRequests writes only into a quest that the
  // player holds.
  QuestRuntime::Quest* quest = renewQuest(supplier(ch).quest);
  quest->setTag(QuestTags::kTimeExpired, toText(trustedUtcNow() + TimeSpan::ofSeconds(questDuration)));
  drawRequest(ch);
  quest->setState(QuestRuntime::QuestState::Active);
  if (const auto& reports = GameAnaliticsManager::Instance) reports->HalvardQuestStart(supplyQuestInReports(ch));
}

void AlchimistQuestController::drawRequest(TypeCharacter ch) {
  const Account account = accountOf(ch);
  account.ids.clear();
  account.amounts.clear();
  // The drawn things serve only to tell kind and amount. Both are noted at the same place in two
  // parallel lists, and the objects are destroyed so that they don't pile up.
  for (InventoryItemBase* thing : supplier(ch).requests->GetLoot()) {
    account.ids.push_back(thing->ID());
    account.amounts.push_back(thing->currentStackSize);
    destroy(&thing->object());
  }
  tellRequests();
  SaveToPP();
}

void AlchimistQuestController::tellRequests() {
  // Goes through both suppliers because a change of language calls it too; one whose quest isn't
  // held is passed over.
  for (const TypeCharacter ch : kSuppliers) {
    if (QuestRuntime::Quest* quest = playerQuest(supplier(ch).quest->id))
      quest->setTag("{questItems}", requestInWords(QuestItems(ch)));
  }
}

void AlchimistQuestController::UpdateQuestItemsToContinueQuest(TypeCharacter ch) {
  const Supplier& who = supplier(ch);
  // Only an exchange empties the list while the spell runs, so closing the counter without a deal
  // leaves the old request standing.
  if (TimeLeft() == 0 || !isQuestActive(who.quest->id) || !QuestItems(ch).wanted.empty()) return;
  drawRequest(ch);
  sayWhenQuiet(ch, {who.words + "AfterExchange", who.words + "Quest"});
}

Routine AlchimistQuestController::watchSpell() {
  for (;;) {
    co_await realSeconds(1);
    // TimeLeft stays 0 between spells, so this calls endSpell every second; that does nothing once
    // the quests are dropped. The comparison relies on the order of the SceneName values.
    if (TimeLeft() == 0 && GameManager::GetActiveSceneName() >= SceneName::MapScene) endSpell();
  }
}

void AlchimistQuestController::endSpell() {
  for (const TypeCharacter ch : kSuppliers) {
    // The held quest marks a spell not yet closed. Dropping it below makes sure that the report
    // and the closing time are written once.
    if (!playerQuest(supplier(ch).quest->id)) continue;
    const Account account = accountOf(ch);
    // The report has to go out before the count of exchanges is reset. One delivery is enough for
    // a success.
    if (const auto& reports = GameAnaliticsManager::Instance)
      reports->HalvardQuestFinish(supplyQuestInReports(ch), account.exchanges > 0 ? "Successful" : "Failed");
    // The promised reward isn't cleared with the request, so it still stands in the next spell.
    account.ids.clear();
    account.amounts.clear();
    account.exchanges = 0;
    if (!saved.swapTradeJournal.empty()) saved.swapTradeJournal.back().complite = currentDate();
    SaveToPP();
    dropQuest(supplier(ch).quest);
    // Of a spell that ended long ago he needs no word.
    if (SupplyQuestState() == SupplyQuestState::InActive) sayWhenQuiet(ch, {"Alchemist/Complete_SupplyQuest"});
  }
}

WishList AlchimistQuestController::QuestItems(TypeCharacter ch) const {
  // Reads the record directly, because accountOf hands out writable references and can't be called
  // from a const method.
  const bool isMedic = ch == TypeCharacter::Medic;
  const auto& ids = isMedic ? saved.medicQuestItemsID : saved.alchemistQuestItemsID;
  const auto& amounts = isMedic ? saved.medicQuestItemsSize : saved.alchemistQuestItemsSize;
  WishList::Rows rows;
  // Without time left the list is empty, even if the saved ids haven't been cleared yet.
  for (std::size_t place = 0; place < ids.size() && TimeLeft() > 0; ++place) {
    // Ids that the database doesn't know are left out. If the two lists differ in length no amount
    // can be matched to its id, so each counts as 1; a saved 0 is raised to 1 as well.
    if (InventoryItemBase* kind = ItemManager::database()->item(ids[place]))
      rows.push_back({kind, amounts.size() == ids.size() ? std::max(amounts[place], 1u) : 1});
  }
  return WishList(std::move(rows));
}

// No value means that the quest belongs to neither supplier; an empty list means that he wants
// nothing at the moment.
std::optional<WishList> AlchimistQuestController::requestOf(const QuestRuntime::Quest& quest) const {
  if (quest.id == alchemist.quest->id) return QuestItems(TypeCharacter::Alchemist);
  if (quest.id == medic.quest->id) return QuestItems(TypeCharacter::Medic);
  return std::nullopt;
}

// Nothing comes twice before everything in the table has come once.
const ItemAmountRow& AlchimistQuestController::GetRewardItem(TypeCharacter ch) {
  Supplier& who = supplier(ch);
  // The reward stays fixed until it is handed over: first the one in memory, then the saved
  // promise, and only then a new draw. Otherwise a restart could change what was promised.
  if (who.currentReward) return *who.currentReward;
  std::vector<uint32_t>& promise = accountOf(ch).promise;
  InventoryItemBase* promised = promise.size() == 2 ? ItemManager::database()->item(int64_t{promise[0]}) : nullptr;
  if (promised) return who.currentReward.emplace(promised, std::max(promise[1], 1u));
  // Tiers 1 and 2 give table 0, tiers 3 and 4 table 1. Tiers beyond the last table use the last
  // one, so with two tables tier 5 gives 2 and is held at 1. There must be at least one table.
  const int table = std::clamp((static_cast<int>(GameManager::Instance->Tier()) - 1) / 2, 0,
                               static_cast<int>(who.rewards.size()) - 1);
  // A copy, because received things are struck from it while the table itself must stay whole.
  std::vector<ItemSettings> left = who.rewards[table]->LootItems;
  std::vector<uint32_t>& received = accountOf(ch).gotRewardID;
  std::erase_if(left, [&](const auto& entry) { return std::ranges::count(received, entry.DatabaseItem->ID()); });
  if (left.empty()) {
    left = who.rewards[table]->LootItems;
    received.clear();
  }
  const ItemSettings& drawn = left[drawByWeight(left, [](const ItemSettings& entry) { return entry.DropWeight; })];
  who.currentReward.emplace(drawn.DatabaseItem, std::max(drawn.StackSizeMin, 1u));
  // Saved at once as id and amount, the two values that the check for a promise above expects.
  promise = {drawn.DatabaseItem->ID(), who.currentReward->amount};
  SaveToPP();
  return *who.currentReward;
}

std::optional<int> AlchimistQuestController::surchargeValue(TypeCharacter ch) {
  const WishList request = QuestItems(ch);
  // Also covers an empty request, so out of a spell there is never a price.
  if (request.present.empty()) return std::nullopt;
  if (request.missing.empty()) return 0;
  const float whole = WishList::valueOf(request.wanted);
  // Goods worth nothing in total can't be divided by; the full value of the reward is then asked.
  const float share = whole > 0 ? WishList::valueOf(request.missing) / whole : 1;
  // If 50 of a request worth 200 is missing and the reward is worth 300, the price is 0.25 * 300 =
  // 75. The minimum of 1 keeps 0 free to mean a whole delivery.
  return std::max(roundedUp(share * WishList::valueOf(GetRewardItem(ch))), 1);
}

bool AlchimistQuestController::exchange(TypeCharacter ch) {
  const std::optional<int> gold = surchargeValue(ch);
  if (!gold) return false;
  const ItemAmountRow reward = GetRewardItem(ch);
  // A deal that can't be settled leaves the record untouched, so request and promise still stand.
  if (!QuestItems(ch).settle(reward, *gold)) return false;

  const Account account = accountOf(ch);
  // With the request gone QuestItems is empty, which blocks a second exchange until the next
  // request is drawn.
  account.ids.clear();
  account.amounts.clear();
  account.gotRewardID.push_back(reward.item->ID());
  ++account.exchanges;
  saved.swapTradeJournal.back().rewardWeapons.push_back(reward.item->name());
  // The reward in memory and the saved promise have to go together; either one left over would be
  // offered again by GetRewardItem.
  supplier(ch).currentReward.reset();
  account.promise.clear();
  SaveToPP();
  return true;
}

void AlchimistQuestController::say(TypeCharacter ch, std::vector<std::string> terms) {
  // The request is put into words when the line is spoken. A line held back by sayWhenQuiet
  // therefore names what is wanted by then.
  const std::string request = requestInWords(QuestItems(ch));
  for (std::string& line : terms)
    line = "<" + textOf(ch) + ">" + replaced(localisation().textOrTerm(line), "{replace}", request);
  QuestUtilities::ShowAllert(terms);
}

void AlchimistQuestController::sayWhenQuiet(TypeCharacter ch, const std::vector<std::string>& terms) {
  // The terms are captured by value, because the caller's list may be gone when the line is
  // finally spoken.
  QuestHerald::whenQuiet(*this, [=, this] { say(ch, terms); });
}
