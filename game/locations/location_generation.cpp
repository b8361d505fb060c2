/*
 * Fills a location from one spawn table: places of interest at once, then resources, boxes and
 * enemies, each in a later frame. For these three, placeOne draws spots from the free points or
 * takes a fixed centre, lets positionOn refuse the bad ones and keeps the one with the most room.
 * What it places joins the hurdles, so earlier steps take the ground first and later ones give
 * way. Hurdles, clues and companies are shared by the steps of a single filling and are gone with
 * it. Companies are placed whole and then split into their members.
 */
#include "game/locations/location_generation.h"

#include <algorithm>
#include <limits>

#include "engine/navigation/navigation.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/devices/breakable_devices.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/draw_by_weight.h"
#include "game/core/game_manager.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/kit/land.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/loot_generator_settings.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/story/story_objects.h"
#include "game/world/boxes/loot_generators.h"
#include "game/world/scene_effects.h"

namespace {

constexpr int kAttempts = 10;
constexpr int kAttemptsForCompany = 60;  // it needs much room, and without it a place is nearly empty
constexpr float kOutOfTheirSight = 12;   // of a company: more than anyone notices him from
constexpr float kDistanceToCave = 4;
constexpr float kDistanceToHero = 8;
constexpr float kMetresBeyondSight = 1;
constexpr float kDistanceToHurdle = 2;
constexpr float kRoomAroundClue = 4.5f;
constexpr float kReachOfSpawnSpot = 0.3f;
constexpr float kReachOfMember = 2;
constexpr float kRoomForThing = 0.3f;
constexpr float kWayRoundThing = 1.3f;
constexpr float kStrictly = 0.1f;
constexpr int kWaysRound = 16;
// Degrees away from the side on which the survivor comes, in the order they are tried: both flanks
// first, then farther round to the back. Nothing under 90 is listed, so the thing never ends up in
// front of them.
constexpr float kSidesOfCompany[] = {90, -90, 120, -120, 150, -150, 180};
constexpr float kChanceOfTwoPlaces = 0.35f;
constexpr float kChanceOfAnyPlace = 0.85f;

// A label of quests that lead through places where a cave would be in the way.
constexpr const char* questsWithoutCave = "WithoutCave";

bool isCave(const SpawnSetting& setting) {
  return setting.prefab && setting.prefab->name().find("_WithSublocation") != std::string::npos;
}

std::vector<DataSpawnPoint> freePointsOf(const std::vector<Ref<SpawnPoint>>& points) {
  std::vector<DataSpawnPoint> free;
  for (const SpawnPoint* point : points) {
    // Capacity is counted down on these copies, so the next filling starts from fresh ones.
    if (point && point->limitRandomSpawn > 0) free.push_back(point->CreateData());
  }
  return free;
}

DataSpawnPoint* GetRandomSpawnPointFrom(std::vector<DataSpawnPoint>& freePoints) {
  const int drawn = drawByWeight(freePoints, [](const DataSpawnPoint& point) { return point.squareWeight; });
  return drawn < 0 ? nullptr : &freePoints[static_cast<size_t>(drawn)];
}

void useUp(DataSpawnPoint& point, std::vector<DataSpawnPoint>& freePoints) {
  --point.maxRandomCapacity;
  // Erasing moves the later elements, so neither the point nor any other pointer into the list may
  // be used after this. Callers read what they need from it first.
  std::erase_if(freePoints, [](const DataSpawnPoint& other) { return other.maxRandomCapacity < 1; });
}

SpawnSetting ExtractRandomElementFrom(std::vector<SpawnSetting>& list) {
  // The list must not be empty, or there is nothing to draw and erase.
  const auto drawn = list.begin() + dice().index(list.size());
  SpawnSetting element = *drawn;
  list.erase(drawn);
  return element;
}

void generateLoot(Object& holder, LootGeneratorSettings* table) {
  auto* generator = holder.findBelow<InventoryItemPercentageLootGenerator>(Inactive::Include);
  if (!generator) return;
  // Without a table the generator keeps the settings it came with.
  if (table) generator->GeneratorSettings = table;
  generator->GenerateLoot();
}

bool isNear(Vector3 a, Vector3 b, float reach) {
  return (a - b).squaredLength() < reach * reach;
}

bool isCompany(const Object& placed) {
  const auto isSomebody = [](const Object* member) { return member->find<BaseCharacterController>() != nullptr; };
  // The test for children is needed because all_of is true for an empty list, and every single
  // thing would pass as a company.
  return !placed.children().empty() && std::ranges::all_of(placed.children(), isSomebody);
}

// From how far one of them would notice the survivor as soon as he arrives; zero for things.
float sightOf(const Object& pattern) {
  float farthest = 0;
  for (const auto* movement : pattern.findAllBelow<BaseMovementController>()) {
    // A member is reckoned from the middle of the company: with a search range of 8 and a place 3
    // metres aside he makes it 8 + 3 + 1 = 12.
    const float aside = &movement->object() == &pattern ? 0 : movement->object().localPosition().length();
    farthest = std::max(farthest, movement->SearchRange + aside + kMetresBeyondSight);
  }
  return farthest;
}

// On his vehicle he is still on his way there.
std::optional<Vector3> whereHeArrives() {
  if (!heroObject()) return std::nullopt;
  const LocationSettings* place = LocationSettings::Instance;
  if (PlayerMainCharacterController::IsArriving && place && GameManager::Instance) {
    // The first landing listed for his transport tells where he will stand. If there is none, or
    // it has no end, his present position has to do.
    const auto landing = std::ranges::find(place->TransportTypes, GameManager::Instance->travelTransport,
                                           &TransportSettigns::TransportType);
    const bool isKnown = landing != place->TransportTypes.end() && !landing->levelTransportSettigns.empty();
    const Object* end = isKnown ? landing->levelTransportSettigns.front().ArriveEndPosition.get() : nullptr;
    if (end) return end->position();
  }
  return heroObject()->position();
}

float metresFromHero(Vector3 spot) {
  const auto hero = whereHeArrives();
  // Without a hero every spot is endlessly far away, so no check of distance turns it down.
  return hero ? distance(spot, *hero) : std::numeric_limits<float>::max();
}

// In a narrow pass it would shut the way.
bool canBeWalkedRound(Vector3 spot) {
  // Sixteen points on a circle of 1.3 metres, one every 22.5 degrees. A single one without plain
  // ground within 0.1 metres is enough to refuse the spot.
  for (int way = 0; way < kWaysRound; ++way) {
    const Vector3 beside = spot + Rotation::about(kUp, 360.0f * way / kWaysRound) * kForward * kWayRoundThing;
    if (!navigation().nearest(beside, kStrictly, kPlainGround)) return false;
  }
  return true;
}

// What helps against a company stands beside it as seen from where the survivor comes: who runs straight at them meets
// them first, and who leads them past it has them where he wants them. None where there is no room.
std::optional<Vector3> besideThem(Vector3 centre, float apart, const Object& thing) {
  NavigationPath way;
  if (const auto hero = whereHeArrives()) navigation().findPath(centre, *hero, way, kPlainGround);
  // The path begins at the centre, so its first corners may lie too close to show a direction; the
  // first one at least as far off as the thing will stand does. Without such a corner the sides
  // are counted from kForward.
  const auto corner = std::ranges::find_if(way.corners, [&](Vector3 one) { return !isNear(one, centre, apart); });
  const Vector3 ahead = corner == way.corners.end() ? kForward : (*corner - centre).atHeight(0).normalised();
  for (const float turn : kSidesOfCompany) {
    const Vector3 spot = centre + Rotation::about(kUp, turn) * ahead * apart;
    const auto ground = navigation().nearest(spot, kRoomForThing, kPlainGround);
    if (ground && canBeWalkedRound(*ground) && !isTaken(*ground, &thing)) return ground;
  }
  return std::nullopt;
}

// Of a company each member stands for himself from now on; anything else is one thing.
void disband(Object& placed, std::vector<Object*>& made) {
  if (!isCompany(placed)) {
    standApart(placed);
    return made.push_back(&placed);
  }
  // A copy, because setParent takes members out of the list while the loop runs.
  for (Object* member : std::vector(placed.children())) {
    const bool isThing = isExplosive(member->find<BaseCharacterController>());
    // A thing keeps its distance from the centre but not its side, which besideThem chooses anew.
    // The others stay where the prefab has them.
    const auto spot =
        isThing ? besideThem(placed.position(), member->localPosition().length(), *member) : member->position();
    if (!spot) continue;  // and goes with what held the company together
    member->setParent(placed.parent());
    // Where there is no plain ground within 2 metres, the member stands at the centre of the
    // company.
    member->setPosition(navigation().nearest(*spot, kReachOfMember, kPlainGround).value_or(placed.position()));
    if (!isThing) standApart(*member);
    made.push_back(member);
  }
  // Not before the members have their new parent, or they would be destroyed along with it.
  destroyNow(&placed);
}

}  // namespace

Routine LocationGeneration::fill(Ref<LocationSpawnSettings> table) {
  if (!table) co_return;
  const Ref<Scene> scene = &scenes().active();
  LocationGeneration generation(*table);
  generation.SpawnInterestPlaces();
  for (const auto step :
       {&LocationGeneration::SpawnResources, &LocationGeneration::SpawnBoxes, &LocationGeneration::SpawnEnemies}) {
    co_await nextFrame();
    // While it waited, the scene may have changed or the table gone. The generation holds only a
    // reference to the table, so it must not take another step then.
    if (!table || scene != &scenes().active()) co_return;
    if (step == &LocationGeneration::SpawnResources) generation.findHurdles();
    (generation.*step)();
  }
}

std::string LocationGeneration::placedEnemiesKey(SceneName scene) {
  return "AdditionalSpawn" + textOf(scene) + "SpawnedEnemy";
}

int LocationGeneration::GetRandomCountInterestPlace() {
  const float drawn = dice().between(0, 1);
  return drawn < kChanceOfTwoPlaces ? 2 : drawn < kChanceOfAnyPlace ? 1 : 0;
}

void LocationGeneration::SpawnInterestPlaces() {
  // The entrance to his bag takes the place of the whole draw.
  if (placeEntranceToHerosLoot()) return;
  std::vector<SpawnSetting> candidates = table_.settingsInterestsPlaces;
  if (!activeQuestsLabelled(questsWithoutCave).empty()) std::erase_if(candidates, isCave);
  FreePoints freePoints = freePointsOf(table_.pointsInterestsPlaces);

  // The count is drawn anew before each pass: the first comes with a chance of 0.85 and a second
  // with 0.35, so both come in about 30 of 100 fillings. A candidate without a prefab or a point
  // uses up its pass as well.
  for (int made = 0; made < GetRandomCountInterestPlace() && !candidates.empty(); ++made) {
    const SpawnSetting candidate = ExtractRandomElementFrom(candidates);
    const SpawnPoint* centre = candidate.centerPoint;
    // A candidate with a centre of its own takes no free point. Otherwise the spawn point is
    // copied out before useUp, which may erase the drawn element.
    if (DataSpawnPoint* drawn = centre ? nullptr : GetRandomSpawnPointFrom(freePoints)) {
      centre = drawn->spawnPoint;
      useUp(*drawn, freePoints);
    }
    if (!centre || !candidate.prefab) continue;
    placeOfInterest(*candidate.prefab, *centre);
    // One cave at most: cavesTransform holds a single one, and positionOn keeps things clear of
    // that one alone.
    if (isCave(candidate)) std::erase_if(candidates, isCave);
  }
}

// The way to the bag that he dropped in a cave is there again, however often the land above is renewed. Since then he
// may have reached a level for which that land has another cave.
bool LocationGeneration::placeEntranceToHerosLoot() {
  const SpawnPoint* point = table_.pointsInterestsPlaces.empty() ? nullptr : table_.pointsInterestsPlaces.front().get();
  const SettingLocation* land = GlobalSettingsLocations::settingOf(GameManager::GetActiveSceneName());
  const HeroLootManager* bags = HeroLootManager::Instance;
  if (!point || !land || !bags) return false;
  // The tables of all tiers are searched, not just the one of this filling. The first match goes
  // to the first point of this table, whatever centre the candidate has.
  for (const LocationSpawnSettings* table : land->tablesOfAllTiers()) {
    for (const SpawnSetting& candidate : table->settingsInterestsPlaces) {
      if (!candidate.prefab || !bags->CheckInterestPlace(*candidate.prefab, land->nameScene)) continue;
      placeOfInterest(*candidate.prefab, *point);
      return true;
    }
  }
  return false;
}

void LocationGeneration::placeOfInterest(Object& prefab, const SpawnPoint& point) {
  Object& place = instantiate(prefab, point.object().position(), point.object().rotation(),
                              GameManager::GetParentOfTag("InterestPlaces"));
  for (auto* generator : place.findAllBelow<InventoryItemPercentageLootGenerator>()) generator->GenerateLoot();
  if (LocationManager::Instance && isCave({.prefab = &prefab})) LocationManager::Instance->cavesTransform = &place;
}

void LocationGeneration::findHurdles() {
  navigation().ground();
  for (const char* tag : {Tags::kEnemy, Tags::kResource, Tags::kDecorations}) {
    for (const Object* hurdle : findAllByTag(tag)) hurdles_.push_back(hurdle->position());
  }
  // No tree may grow out of a clue or a person, even if the story brings them only later.
  for (const InteractionObject* thing : findEvery<InteractionObject>(Inactive::Include)) {
    const Object& object = thing->object();
    const bool isOfTheStory = object.findAbove<StoryGate>(Inactive::Include);
    if (object.find<StoryPerson>() || isOfTheStory) hurdles_.push_back(object.position());
    // A story object that is hidden for now is a hurdle but no clue. The difference is room: a
    // tree drawn 3 metres from a clue clears the 2 metres of a hurdle but not the 4.5 of a clue,
    // while a box may stand there.
    if (isOfTheStory && object.activeInScene()) clues_.push_back(object.position());
  }
}

void LocationGeneration::SpawnResources() {
  FreePoints freePoints = freePointsOf(table_.pointsResources);
  // Held only during this step. While it is set, positionOn asks for fertile soil and for room
  // around clues; without a Land both rules fall away.
  soil_ = Land::Instance;
  for (const SpawnSetting& setting : table_.settingsResources) {
    SpawnPrefabs(setting, GameManager::GetParentOfTag("Resources"), freePoints);
  }
  soil_ = nullptr;
}

void LocationGeneration::SpawnBoxes() {
  FreePoints freePoints = freePointsOf(table_.pointsBoxes);
  for (const BoxSpawnSetting& setting : table_.settingsBoxes) {
    for (Object* box : SpawnPrefabs(setting, GameManager::GetParentOfTag("Resources"), freePoints)) {
      generateLoot(*box, setting.lootGenerator);
      if (auto* filler = box->find<Framework::Inventory::BoxInit>()) filler->Init();
    }
  }
}

void LocationGeneration::SpawnEnemies() {
  FreePoints freePoints = freePointsOf(table_.pointsEnemies);
  const int level = survivorLevel();
  int count = 0;
  for (const EnemySpawnSetting& setting : table_.settingsEnemy) {
    // Companies with a fixed centre are noted before anyone is placed, so that a loner listed
    // earlier in the table keeps clear of them too. Those on a drawn point are added by placeOne.
    if (setting.isForLevel(level) && setting.prefab && setting.centerPoint && isCompany(*setting.prefab))
      companies_.push_back(setting.centerPoint->object().position());
  }
  for (const EnemySpawnSetting& setting : table_.settingsEnemy) {
    if (!setting.isForLevel(level)) continue;
    for (Object* enemy : SpawnPrefabs(setting, GameManager::GetParentOfTag(Tags::kEnemy), freePoints)) {
      auto* movement = enemy->find<BaseMovementController>();
      if (movement && setting.searchRange > 0) movement->SearchRange = setting.searchRange;
      generateLoot(*enemy, setting.lootGenerator);
      // Companies are already split here, so each member counts for one; what explodes does not
      // count.
      if (!isExplosive(enemy->find<BaseCharacterController>())) ++count;
    }
  }
  const LocationManager* location = LocationManager::Instance;
  if (location && location->settingLocation) {
    PlayerPrefsExtend::SetInt(placedEnemiesKey(location->settingLocation->nameScene), count);
  }
}

std::vector<Object*> LocationGeneration::SpawnPrefabs(const SpawnSetting& setting, Object* parent,
                                                      FreePoints& freePoints) {
  std::vector<Object*> made;
  if (!setting.prefab) return made;
  // The bound is drawn anew for each, so small numbers come more often than large ones.
  for (int tried = 0; tried < dice().whole(setting.minCount, setting.maxCount); ++tried) {
    // A try counts even if no spot was found. With a range from 1 to 3, after two tries a draw of
    // 3 allows another, and a draw of 1 or 2 ends the loop.
    if (Object* one = placeOne(setting, parent, freePoints)) disband(*one, made);
  }
  return made;
}

Object* LocationGeneration::placeOne(const SpawnSetting& setting, Object* parent, FreePoints& freePoints) {
  const bool isGroup = isCompany(*setting.prefab);
  // Who walks alone does not join a company, or all of them would come upon the survivor at once.
  const float apart = isGroup || setting.centerPoint ? 0 : kOutOfTheirSight;
  const float unseen = sightOf(*setting.prefab);
  DataSpawnPoint* chosen = nullptr;
  std::optional<Vector3> position;
  float most = 0;  // of room between them and whoever had better not notice them at once; below zero he does
  for (int attempt = 0; attempt < (isGroup ? kAttemptsForCompany : kAttempts); ++attempt) {
    DataSpawnPoint* drawn = setting.centerPoint ? nullptr : GetRandomSpawnPointFrom(freePoints);
    const SpawnPoint* point = drawn ? drawn->spawnPoint : setting.centerPoint.get();
    if (!point) return nullptr;
    const std::optional<Vector3> spot = positionOn(*point);
    if (!spot) continue;
    // The tighter margin decides. A loner 10 metres from a company and 20 from the survivor, who
    // would notice him from 12, gets min(10 - 12, 20 - 12) = -2. That is too near, but the spot is
    // kept in case no attempt finds a better one.
    const float room = std::min(metresFromCompanies(*spot) - apart, metresFromHero(*spot) - unseen);
    // The room to beat starts at 0, so without the test for a position a first spot below zero
    // would be refused even when there is nothing better.
    if (position && room <= most) continue;
    chosen = drawn;
    position = spot;
    most = room;
    if (room >= 0) break;
  }
  if (!position) return nullptr;

  // Has to be read before useUp below, which may erase the chosen point. If none was chosen, the
  // position came from the setting's centre, so that one exists.
  const Rotation turn = setting.randomRotation ? Rotation{0, dice().between(0, 1), 0, 1}.normalised()
                        : chosen               ? chosen->spawnPoint->object().rotation()
                                               : setting.centerPoint->object().rotation();
  hurdles_.push_back(*position);
  if (isGroup && !setting.centerPoint) companies_.push_back(*position);
  if (chosen) useUp(*chosen, freePoints);
  return &instantiate(*setting.prefab, *position, turn, parent);
}

float LocationGeneration::metresFromCompanies(Vector3 spot) const {
  // With no company noted the result stays huge, and only the distance to the survivor counts in
  // placeOne.
  float nearest = std::numeric_limits<float>::max();
  for (const Vector3 company : companies_) nearest = std::min(nearest, distance(spot, company));
  return nearest;
}

std::optional<Vector3> LocationGeneration::positionOn(const SpawnPoint& point) const {
  // A simple point is taken exactly as it stands; none of the checks below apply to it.
  if (point.IsSimple()) return point.object().position();
  const Vector3 spot = point.GetRandomPoint();
  if (soil_ && !soil_->isFertile(spot)) return std::nullopt;
  const auto isBeside = [&](Vector3 clue) { return isNear(spot, clue, kRoomAroundClue); };
  if (soil_ && std::ranges::any_of(clues_, isBeside)) return std::nullopt;
  const Object* cave = LocationManager::Instance ? LocationManager::Instance->cavesTransform.get() : nullptr;
  if (cave && isNear(spot, cave->position(), kDistanceToCave)) return std::nullopt;
  if (metresFromHero(spot) < kDistanceToHero) return std::nullopt;
  if (std::ranges::any_of(hurdles_, [&](Vector3 hurdle) { return isNear(spot, hurdle, kDistanceToHurdle); })) {
    return std::nullopt;
  }
  // The mesh as it stood before: cutting each new tree out of it at once costs much, and the hurdles keep them apart.
  const auto ground = navigation().mesh().nearest(spot, kReachOfSpawnSpot, kPlainGround);
  return ground ? std::optional(ground->point) : std::nullopt;
}
