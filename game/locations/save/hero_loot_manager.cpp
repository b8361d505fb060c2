/*
 * Turns the stored note of a dropped bag into a quest and keeps the two in step. noteBag() stores
 * scene, end and name; after the next scene has loaded, GenerateQuest() makes a quest of them and
 * erases the note. From then on the quest's tags tell where the bag lies and when it ends, and the
 * expiry check, the entrances and the global map read them there. DroppedBag sits on the bag,
 * moves it to where the survivor can walk, and reports through endQuestOf() when he has taken what
 * he can.
 */
#include "game/locations/save/hero_loot_manager.h"

#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/navigation/navigation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/core/saving/utility_date_time.h"
#include "game/events/arena/left_things.h"
#include "game/events/houses/raid_house.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/global_map/timed/dynamic_location_controller.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/backpack_marks.h"
#include "game/quests/windows/quest_herald.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/scene_effects.h"
#include "game/world/scripts/passages.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/messages.h"

REGISTER(HeroLootManager)
REGISTER(DroppedBag)

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr StoredValue<std::string> kSceneOfBag{"HeroLoot_SceneName"};
constexpr StoredValue<std::string> kEndOfBag{"HeroLoot_TimeExpiredLoot"};
constexpr StoredValue<std::string> kNameOfBag{"HeroLoot_UniqueName"};
constexpr StoredValue<bool> kLeftNothing{"HeroLoot_Nothing"};
constexpr const char* kSceneTag = "{[sceneName]}";
constexpr const char* kAboveTag = "above";  // the place on the map, for a bag that lies below it
constexpr double kSecondsBetweenChecks = 30;
constexpr double kSecondsToNotice = 2.5;  // the loading screen has gone by then
constexpr double kSecondsToSettle = 0.3;  // the doors are in their places
constexpr float kArmsLength = 1.2f, kUnevenness = 0.4f;

// The end of the way from there to that point, or of as much of it as can be walked.
Vector3 endOfWay(Vector3 from, Vector3 to) {
  NavigationPath way;
  // The target is first moved onto walkable ground within 1.2 metres. If there is none, the search
  // runs to the point as it is. A path without corners counts as no progress at all.
  navigation().findPath(from, navigation().nearest(to, kArmsLength).value_or(to), way);
  return way.corners.empty() ? from : way.corners.back();
}

// From where the survivor stands, also by stairs and lifts.
Vector3 nearestWithinReach(Vector3 point) {
  // A list of starting points that grows while it is walked through: first the survivor's own
  // place, then the top of each stair whose foot can be reached from a place already in it. The
  // loop goes by index because push_back() may move the elements.
  std::vector<Vector3> floors{heroObject()->position()};
  Vector3 best = floors.front();
  for (std::size_t floor = 0; floor < floors.size(); ++floor) {
    const Vector3 end = endOfWay(floors[floor], point);
    if (distance(end, point) < distance(best, point)) best = end;
    for (const ShiftHeroPosition* stairs : findEvery<ShiftHeroPosition>()) {
      const Vector3 foot = stairs->object().position();
      // A foot counts as reached when the walk ends within 1.2 metres of it. Stairs without an
      // appearPosition lead nowhere.
      if (!stairs->appearPosition || distance(endOfWay(floors[floor], foot), foot) > kArmsLength) continue;
      const Vector3 top = stairs->appearPosition->position();
      // Tops already known are not added again. Without this, two stairs that lead to each other
      // would keep the loop running for ever.
      if (std::ranges::count(floors, top) == 0) floors.push_back(top);
    }
  }
  return best;
}

bool isActive(const Quest* quest) {
  return quest->state() == QuestState::Active;
}

// Gives nothing when the tag holds no readable date, as after endQuestOf() has emptied it.
// Otherwise the result lies between -1 and 1200: a bag 300 seconds overdue gives -1, and an end
// 5000 seconds ahead gives 1200.
std::optional<int> secondsLeft(const Quest& quest) {
  const std::optional<DateTime> end = dateFromRecord(quest.tag(QuestTags::kTimeExpiredDelete));
  if (!end) return std::nullopt;
  return static_cast<int>(
      std::clamp<int64_t>(end->unixSeconds() - currentDate(), -1, HeroLootManager::TimeExpiredLoot));
}

}  // namespace

void HeroLootManager::noteBag(SceneName scene, const DateTime& end, const std::string& containerName) {
  kSceneOfBag.set(textOf(scene));
  kEndOfBag.set(toText(end));
  kNameOfBag.set(containerName);
}

void HeroLootManager::noteDeathWithNothing() {
  kLeftNothing.set(true);
}

void HeroLootManager::forgetBag() {
  kLeftNothing.remove();
  for (const auto& note : {kSceneOfBag, kEndOfBag, kNameOfBag}) note.remove();
}

void HeroLootManager::onCreate() {
  // A second manager leaves before it listens for scenes, so a note isn't handled twice.
  if (Instance) return destroy(this);
  Instance = this;
  LocationLoader::NextSceneLoaded.add(this, &HeroLootManager::onSceneLoaded);
}

void HeroLootManager::onStart() {
  // The quest holds the place as finished text, which has to be written anew when the language
  // changes.
  localisation().changed.add(this, &HeroLootManager::namePlaces);
  start(watchDates());
}

void HeroLootManager::onSceneLoaded(Scene& scene) {
  // The note is turned into a quest before the dates are checked, so one whose end has already
  // passed can be dropped in the same pass.
  GenerateQuest();
  CheckQuestExpiryDates();
  if (scene.name() == textOf(SceneName::MapScene)) start(keepPlacesOnMap());
}

std::vector<Quest*> HeroLootManager::quests() const {
  if (!playerJournal() || !questHeroLoot) return {};
  std::vector<Quest*> all = playerJournal()->quests();
  // Several bags mean several quests with the same id, so the callers go through all of them. The
  // list is a copy, which lets them remove quests from the journal on the way.
  std::erase_if(all, [&](const Quest* quest) { return quest->id != questHeroLoot->id; });
  return all;
}

// The first to speak at home may do so before the note has become a quest.
bool HeroLootManager::isAnyBagWaiting() {
  return Instance && (!kSceneOfBag.get().empty() || std::ranges::any_of(Instance->quests(), isActive));
}

bool HeroLootManager::leadsToBag(const std::string& quest) {
  return Instance && Instance->questHeroLoot && Instance->questHeroLoot->id == quest;
}

// As the quest of a bag does when it begins.
void HeroLootManager::sendWordToCamp() const {
  // Added, made active and removed at once: the change of state is made, but no entry stays in the
  // journal.
  Quest& quest = *playerJournal()->add(questHeroLoot);
  quest.setState(QuestState::Active);
  playerJournal()->remove(&quest);
}

void HeroLootManager::GenerateQuest() {
  // Leaves before forgetBag(), so the note waits for a scene in which there is a journal.
  if (!playerJournal() || !questHeroLoot) return;
  if (kLeftNothing.get()) sendWordToCamp();
  const std::string scene = kSceneOfBag.get(), end = kEndOfBag.get();
  // When the arena takes the things over, no quest is made here, but the note is erased below all
  // the same.
  const bool isKeptByArena = Arena::LeftThings::takeOver(scene, dateFromRecord(end));
  if (!isKeptByArena && !scene.empty() && !end.empty() && !kNameOfBag.get().empty()) {
    Quest& quest = *playerJournal()->add(questHeroLoot);
    quest.setTag(kSceneTag, scene);
    const std::string above = textOf(BackpackMarks::current().location);
    // Set only for a bag that lies below another place. In the open both names are the same and
    // the tag stays empty.
    if (above != scene) quest.setTag(kAboveTag, above);
    quest.setTag("location", scene);
    namePlaces();
    quest.setTag(QuestTags::kTimeExpiredDelete, end);
    // The state comes last, so that the tags and the name of the place are already filled when the
    // quest becomes active.
    quest.setState(QuestState::Active);
    callLater([] { tellPlayer("Event_Popup/ReturnItems/Notice"); }, kSecondsToNotice);
  }
  // Also after an incomplete note, so that the next scene doesn't read it again.
  forgetBag();
}

// Many lands have a cave: it goes by its name and that of the land, to which he has to go first.
void HeroLootManager::namePlaces() {
  const auto nameOf = [](const std::string& scene) {
    const std::string term =
        GameManager::GetSceneNameLocalizationKey(parseEnum<SceneName>(scene).value_or(SceneName::_Unknow));
    return term.empty() ? "" : localisation().textOrTerm(term);
  };
  for (Quest* quest : quests()) {
    std::string place = nameOf(quest->tag(kSceneTag));
    if (place.empty()) place = localisation().textOrTerm("Destinations_Name/Cave");
    const std::string above = nameOf(quest->tag(kAboveTag));
    // A cave named Grotto below a land named Forest becomes "Grotto (Forest)"; a bag in the Forest
    // itself is just "Forest".
    quest->setTag("{place}", above.empty() || above == place ? place : fmt::format("{} ({})", place, above));
  }
}

Routine HeroLootManager::watchDates() {
  for (;; co_await realSeconds(kSecondsBetweenChecks)) CheckQuestExpiryDates();
}

void HeroLootManager::CheckQuestExpiryDates() {
  // Nothing runs out while the loader's own scene is the active one. The next check catches up.
  if (!LocationLoader::Instance || &scenes().active() == LocationLoader::Instance->object().scene()) return;
  bool isLost = false;
  for (const Quest* quest : quests()) {
    // Without a readable date an active quest counts as 0 and stays, while a finished one counts
    // as -1 and goes. That is how the quest of an emptied bag leaves the journal.
    if (secondsLeft(*quest).value_or(isActive(quest) ? 0 : -1) >= 0) continue;
    // Asked before the removal, and only for active quests: when he has already taken what he
    // could, the rest runs out without an alert. Several lost bags give a single one.
    isLost = isLost || isActive(quest);
    playerJournal()->remove(quest);
  }
  if (isLost) QuestHerald::whenQuiet(*this, [] { alertPlayer("Event_Popup/ReturnItems/out_fail"); });
}

// Nothing links a bag with its quest but the moment at which both run out.
void HeroLootManager::endQuestOf(const LocationSavingObject& bag, bool isEmpty) {
  for (Quest* quest : quests()) {
    // Both sides are compared as text, so the tag must have been written in the form that toText()
    // gives.
    if (quest->tag(QuestTags::kTimeExpiredDelete) != toText(DateTime::ofUnixSeconds(bag.timeExpired))) continue;
    quest->setState(QuestState::Successful);
    // Without its date the finished quest is removed at the next check. While something is left in
    // the bag the date stays, and with it the way there.
    if (isEmpty) quest->setTag(QuestTags::kTimeExpiredDelete, "");
  }
}

bool HeroLootManager::CheckInterestPlace(const Object& entrance, SceneName land) const {
  // Inactive children are searched too, so an exit that is switched off still tells where the
  // entrance leads.
  const auto* way = entrance.findBelow<LocationExit>(Inactive::Include);
  return way && std::ranges::any_of(quests(), [&](const Quest* quest) {
           const std::string above = quest->tag(kAboveTag);  // none where nobody knows it
           return quest->tag(kSceneTag) == way->SceneNameTo && (above.empty() || above == textOf(land));
         });
}

int HeroLootManager::endOfBagIn(SceneName scene) const {
  int end = 0;
  for (const Quest* quest : quests()) {
    // A bag in a cave also counts for the land above it. Of several bags the latest end is given.
    if (quest->tag(kSceneTag) == textOf(scene) || quest->tag(kAboveTag) == textOf(scene))
      end = std::max(end, currentDate() + secondsLeft(*quest).value_or(0));
  }
  return end;
}

Routine HeroLootManager::keepPlacesOnMap() {
  co_await until([] { return GlobalMap::GlobalMap::Instance && GlobalMap::GlobalMap::Instance->IsInit; });
  DynamicLocationController* events = GlobalMap::GlobalMap::Instance->DynamicLocationController;
  if (!events) co_return;
  for (const Quest* quest : quests()) {
    const SceneName scene = parseEnum<SceneName>(quest->tag(kSceneTag)).value_or(SceneName::_Unknow);
    const SettingLocation* setting = GlobalSettingsLocations::settingOf(scene);
    const int left = secondsLeft(*quest).value_or(0);
    // Less than a second left, or no readable date, puts nothing on the map.
    if (!setting || !setting->mapLocationConfiguration || left < 1) continue;
    if (events->IsDynamicLocation(scene)) {
      events->EnableLoc(textOf(setting->mapLocationConfiguration->nameKey), currentDate() + left, true, true);
    }
    // Ships leave the map after a while. The one with his bag on board is called back.
    if (!setting->ship.empty()) QuestRuntime::sendComposite(this, "ShowLocation:" + setting->ship + ":" + toText(left));
  }
}

void DroppedBag::onCreate() {
  auto& box = *object().find<Framework::Inventory::BoxTrigger>();
  box.OnBoxedItem.add(this, [this, &box](auto...) {
    const auto hasRoomFor = [](const auto& item) { return item && InventoryManager::CanAddItem(*item); };
    // Empty slots don't count as something to take. For a box without items none_of() is true, so
    // that ends the quest as well.
    if (std::ranges::none_of(box.items(), hasRoomFor)) endQuest();
  });
  box.BoxElementsChanged.add(this, [this, &box] {
    // He may come back for the rest after the quest has ended. Then endQuest() runs once more and,
    // with the box empty, has the date erased.
    if (box.isEmpty()) endQuest();
  });
}

void DroppedBag::onStart() {
  if (!isHeroDead()) start(comeWithinReach());
}

// What he had opened on his way may be shut again. Then it lies as near to its place as he can walk. Into houses he
// breaks again.
Routine DroppedBag::comeWithinReach() {
  co_await LocationManager::initialisation();
  co_await seconds(kSecondsToSettle);
  // The search for a way starts where he stands, so it has to wait until the location is set up,
  // the doors have settled and he has arrived.
  co_await until([] { return !PlayerMainCharacterController::IsArriving; });
  if (!heroObject() || isHeroDead() || RaidHouse::Instance) co_return;
  // Who is strapped down or carried has no ground to walk on.
  if (!navigation().nearest(heroObject()->position(), kArmsLength)) co_return;
  const Vector3 here = object().position();
  const Vector3 nearest = nearestWithinReach(here);
  // Under 0.4 metres the bag stays where it is and nothing is saved.
  if (distance(nearest, here) < kUnevenness) co_return;
  object().setPosition(nearest);
  // Saved at once, so that the new place is the one found at the next load.
  object().find<ISaveable>()->Save();
}

void DroppedBag::endQuest() {
  if (!HeroLootManager::Instance) return;
  HeroLootManager::Instance->endQuestOf(*object().find<LocationSavingObject>(),
                                        object().find<Framework::Inventory::BoxTrigger>()->isEmpty());
}
