/*
 * Builds one house from its plan and lets it alternate between a stocked and a plundered turn,
 * each lasting a set time. On start the pieces are set up and numbered by their place in the
 * builder's list; then either their saved states are restored or the next turn begins. The states
 * lie in one stored document, a list of strings indexed by those numbers, so numbering has to come
 * before loading or saving. Pieces write to it through the current RaidHouse instance.
 */
#include "game/events/houses/abandoned_building.h"

#include "engine/animation/animator.h"
#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/stored_value.h"
#include "game/events/houses/location_builder.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/messages.h"

REGISTER(AbandonedBuildingManagerBehaviour)
REGISTER(AbandonedBuildingBenchBehaviour)
REGISTER(AbandonedBuildingObjectBehaviour)

struct AbandonedBuildingSave {
  std::vector<std::string> saves;  // by the numbers of the pieces

  FIELDS(saves)
};

namespace {

using Abandoned = AbandonedBuildingManagerBehaviour;

// True by default, so that the first turn to begin is a stocking.
constexpr StoredValue<bool> kIsPlundered{"AbandonedBuildingCurrentState", true};
constexpr StoredValue<int> kEndOfPeriod{"AbandonedBuildingTime"};

constexpr int UPDATE_TIME_AFTER_DESTRUCTION = 21600;
constexpr int UPDATE_TIME_BEFORE_DESTRUCTION_SIX_HOURS = 21600;
constexpr int UPDATE_TIME_BEFORE_DESTRUCTION_TWELVE_HOURS = 43200;
constexpr int kLastLevelOfShortWaits = 17;
// These numbers count through the builder's placed list, where ground benches come first, then
// walls, then the other benches. One more ground bench in the plan would move the walls on by one,
// and this list would have to follow.
constexpr int kWallsThatPlunderersBreak[] = {34, 26, 32, 13, 2, 3};

AbandonedBuildingSave readAbandoned() {
  return readRecord(Abandoned::SAVE_KEY, AbandonedBuildingSave(), fromJson<AbandonedBuildingSave>);
}

// A piece without a state is written as an empty string, which loading skips. Nothing is written
// while another kind of house is the current one.
template <class Piece>
void saveInAbandoned(const Piece& piece) {
  const auto* house = dynamic_cast<const Abandoned*>(RaidHouse::Instance.get());
  if (house) house->SetSave(piece.ID, piece.CreateSaveState().value_or(""));
}

// A state that can't be read leaves its piece as it was set up.
template <class Piece>
void loadFromAbandoned(Piece& piece, const AbandonedBuildingSave& document) {
  if (piece.ID >= std::ssize(document.saves) || document.saves[piece.ID].empty()) return;
  try {
    piece.Load(document.saves[piece.ID]);
  } catch (const std::exception& error) {
    storedSettings().keepAside(Abandoned::SAVE_KEY, error.what());
  }
}

}  // namespace

template <class Piece>
std::vector<Piece*> Abandoned::pieces() const {
  return locationBuilder->object().findAllBelow<Piece>();
}

void Abandoned::onStart() {
  const auto* plan = Neighbor::NeighborLocationFileHelper::GetLocationFile(Neighbor::kAbandonedPlans, _buildingNumber);
  if (!plan || !locationBuilder) return logError("The abandoned building {} can't be built", _buildingNumber);
  logOwners();
  // False keeps the builder from drawing loot, which is left to stock.
  locationBuilder->BuildLocation(*plan, _currentFaction, false);
  numberPieces();

  // The way to his bag stays as he has left it.
  const bool holdsBag = HerosCorpseHelperLocationManager::liesIn(GameManager::GetActiveSceneName());
  // The turn changes only when its period is over and no bag lies here. Until then the house comes
  // back as it was saved.
  if (holdsBag || isAhead(kEndOfPeriod.get(), UPDATE_TIME_BEFORE_DESTRUCTION_TWELVE_HOURS)) return restorePieces();
  kIsPlundered.get() ? stock() : plunder();
}

void Abandoned::numberPieces() {
  for (int number = 0; number < std::ssize(locationBuilder->placed); ++number) {
    const Object& piece = *locationBuilder->placed[number];
    if (auto* wall = piece.find<AbandonedBuildingObjectBehaviour>()) wall->ID = number;
    if (auto* bench = piece.find<AbandonedBuildingBenchBehaviour>()) bench->ID = number;
  }
}

void Abandoned::restorePieces() {
  const AbandonedBuildingSave document = readAbandoned();
  for (auto* wall : pieces<AbandonedBuildingObjectBehaviour>()) loadFromAbandoned(*wall, document);
  for (auto* bench : pieces<AbandonedBuildingBenchBehaviour>()) loadFromAbandoned(*bench, document);
}

void Abandoned::stock() {
  kEndOfPeriod.set(currentDate() + UPDATE_TIME_AFTER_DESTRUCTION);
  kIsPlundered.set(false);
  // States from the turn before would otherwise stay in the document, and the next visit would
  // load broken walls into the house again.
  ClearSave();
  for (auto* bench : pieces<AbandonedBuildingBenchBehaviour>()) {
    bench->GenerateLoot(RaidFactions::Smuggler);
    bench->Save();
  }
}

void Abandoned::plunder() {
  // Level 17 still waits 21600 seconds, which are six hours; level 18 waits 43200, which are
  // twelve.
  const bool waitsLong = survivorLevel() > kLastLevelOfShortWaits;
  kEndOfPeriod.set(currentDate() + (waitsLong ? UPDATE_TIME_BEFORE_DESTRUCTION_TWELVE_HOURS
                                              : UPDATE_TIME_BEFORE_DESTRUCTION_SIX_HOURS));
  kIsPlundered.set(true);
  // Nobody has mended what the survivor broke.
  restorePieces();
  for (auto* bench : pieces<AbandonedBuildingBenchBehaviour>()) {
    bench->SetIsBroken(true);
    bench->ClearLoot();
    // Saved at once, because later visits in this period only restore.
    bench->Save();
  }
  for (auto* wall : pieces<AbandonedBuildingObjectBehaviour>()) {
    if (std::ranges::count(kWallsThatPlunderersBreak, wall->ID) == 0) continue;
    wall->SetIsBroken(true);
    wall->Save();
  }
}

void Abandoned::SetSave(int number, const std::string& data) const {
  AbandonedBuildingSave document = readAbandoned();
  // After ClearSave the list is empty, so it is brought to one entry for each placed piece first.
  // Writing the whole document back keeps the states of the other pieces.
  document.saves.resize(locationBuilder->placed.size());
  if (number < std::ssize(document.saves)) document.saves[number] = data;
  PlayerPrefsExtend::SetString(SAVE_KEY, toJson(document));
}

void Abandoned::ClearSave() {
  PlayerPrefsExtend::DeleteKey(SAVE_KEY);
}

void AbandonedBuildingBenchBehaviour::Save() {
  saveInAbandoned(*this);
}

void AbandonedBuildingBenchBehaviour::ClearLoot() {
  if (!_lootBoxTrigger) return;
  _lootBoxTrigger->DestroyItems();
  _lootBoxTrigger->SetItems({});
}

const TierLoot* AbandonedBuildingBenchBehaviour::tableOf(const std::vector<TierLoot>& tables, Tier tier) const {
  const TierLoot* own = RaidBenchObject::tableOf(tables, tier);
  return own || tables.empty() ? own : &tables.front();
}

void AbandonedBuildingObjectBehaviour::Save() {
  saveInAbandoned(*this);
}

// The fall is played by a pooled object named after the wall with _destroying added; without one
// the wall gives way with no such show. Saving comes last, so that the stored state is the one the
// base class leaves behind.
void AbandonedBuildingObjectBehaviour::giveWay() {
  QuestRuntime::send(this, "WallDestroyed");
  const Neighbor::NeighborObjectPool* pool = Neighbor::NeighborObjectPool::Instance;
  if (Object* fall = pool ? pool->GetGameObject(ObjectName + "_destroying") : nullptr) {
    fall->setPosition(object().position());
    fall->setRotation(object().rotation());
    fall->setActive(true);
    setPlaying(fall, true);
    if (auto* animator = fall->find<Animator>()) animator->setTrigger("destroy");
  }
  RaidBuildingObject::giveWay();
  Save();
}
