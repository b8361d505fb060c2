/*
 * Keeps the rank of each perk and trades skill points for ranks and back. The load routine copies
 * the table, lays the saved ranks over it, sets the stats and restores points that are unaccounted
 * for. After that, ImproveRank and ResetRank each change points, rank and stat together and then
 * save. The pointers from perksOf and perk lead into data, so they hold only while that vector is
 * not rebuilt.
 */
#include "game/crafting/perks/perks.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/data_dictionary.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/xml_helper.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"

REGISTER(Perks)

struct PerkData_SavedData {
  int rank = 0;

  FIELDS(rank)
};

struct Perks_SavedData {
  Data_Dictionary<std::string, PerkData_SavedData> perksRank;

  FIELDS(perksRank)
  REQUIRED(perksRank)
};

namespace {

using SavedRanks = Dictionary<std::string, PerkData_SavedData>;

constexpr const char* kSavedRanks = "PerksRankSaveKey";
constexpr int kMostRanks = 100;  // that a saved game is believed

const ContentTable<std::vector<PerkData>> allPerks("Perks/perks");

SavedRanks LoadPerksData() {
  return readRecord(kSavedRanks, SavedRanks(), [](std::string_view text) {
    return Data_Dictionary<std::string, PerkData_SavedData>::Create(
        XMLHelper::Deserialize<Perks_SavedData>(text).perksRank);
  });
}

}  // namespace

std::string PerkData::nameLocalize() const {
  return localisation().textOrTerm("Perks/" + nameKey);
}

std::string PerkData::descriptionLocalize(const RankData& ofRank) const {
  return replaced(localisation().textOrTerm("Perks/" + descriptionKey), "{value}", toText(ofRank.stat_value));
}

// Rank -1 writes 0, and otherwise the value of that rank replaces the old one, so ranks do not add
// up. The rank must be a valid index, as at() throws beyond the end. Without a player or a
// matching stat nothing happens.
void PerkData::apply() const {
  auto* player = PlayerManager::inventoryPlayer();
  auto* live = player ? player->stats().Get(ItemManager::database()->stat(stat)) : nullptr;
  if (live) live->SetCurrentValueRaw(rank < 0 ? 0 : rankData.at(static_cast<size_t>(rank)).stat_value, true);
}

Perks::Perks() = default;
Perks::~Perks() = default;

void Perks::onCreate() {
  if (!Instance) Instance = this;
}

// Waits frame by frame for the game manager and the player, because the level, the points and the
// stats are all reached through them.
Routine Perks::load() {
  while (!GameManager::Instance || !PlayerManager::inventoryPlayer()) co_await nextFrame();
  data = allPerks();
  // Perks with the same opening level keep their order from the table. Each perk needs at least
  // one rank, or at(0) throws.
  std::ranges::stable_sort(data, {}, [](const PerkData& perk) { return perk.rankData.at(0).level; });

  int spent = 0;
  for (const auto& [nameKey, saved] : LoadPerksData()) {
    PerkData* known = perk(nameKey);
    // A known perk is held to its own ranks: with three of them, a saved 7 becomes 2. One that the
    // table lacks has no such bound, so kMostRanks limits it.
    const int rank = clamp(saved.rank, -1, known ? static_cast<int>(known->rankData.size()) - 1 : kMostRanks);
    // Ranks count from 0, so rank 2 stands for three points and -1 for none. This comes before the
    // check for known perks, so points in a perk that the table lacks still count as spent.
    spent += rank + 1;
    if (!known) continue;
    known->rank = rank;
    known->apply();
  }

  // Each level after the first has given one point: what is neither spent nor there comes back.
  GameManager& game = *GameManager::Instance;
  // At level 10 with 6 points spent, 3 are due; a player who holds 1 is missing 2 and is set to 3.
  // One who holds more than is due keeps them.
  const int due = game.LVL() - 1 - spent;
  const int64_t missing = int64_t{due} - game.skill_points();
  if (missing <= 0) co_return;
  game.SetSkillPoints(due);
  logError("Было потеряно несколько скилпоинтов из за нового сохраенния, Восстановлено {}", missing);
}

void Perks::SavePerksData() const {
  SavedRanks ranks;
  for (const PerkData& perk : data) {
    // Perks without a rank are left out of the record and keep their default of -1 on loading.
    if (perk.rank >= 0) ranks[perk.nameKey] = {perk.rank};
  }
  PlayerPrefsExtend::SetString(
      kSavedRanks,
      XMLHelper::Serialize(Perks_SavedData{Data_Dictionary<std::string, PerkData_SavedData>::Create(ranks)}));
  SavedGame::askForSave();
}

std::vector<PerkData*> Perks::perksOf(PerkGroup group) {
  std::vector<PerkData*> ofGroup;
  for (PerkData& perk : data) {
    if (perk.perkGroup == group) ofGroup.push_back(&perk);
  }
  return ofGroup;
}

PerkData* Perks::perk(std::string_view nameKey) {
  const auto found = std::ranges::find(data, nameKey, &PerkData::nameKey);
  return found == data.end() ? nullptr : &*found;
}

std::optional<Perks::Refusal> Perks::whyNotImprove(const PerkData& perk) {
  // From rank -1 the next is 0, the first entry. The size check has to come first, since the level
  // check below indexes rankData with it.
  const auto next = static_cast<size_t>(perk.rank + 1);
  if (next >= perk.rankData.size()) return Refusal::MaxRank;
  if (GameManager::Instance->LVL() < perk.rankData[next].level) return Refusal::NotEnoughLVL;
  if (GameManager::Instance->skill_points() <= 0) return Refusal::NotEnoughPoints;
  return std::nullopt;
}

bool Perks::canImproveAny() const {
  return std::ranges::any_of(data, [](const PerkData& perk) { return !whyNotImprove(perk); });
}

bool Perks::ImproveRank(PerkData& perk) {
  // A refusal makes the optional true, so the point is taken only when nothing stands against it.
  if (whyNotImprove(perk)) return false;
  GameManager::Instance->SetSkillPoints(GameManager::Instance->skill_points() - 1);
  ++perk.rank;
  perk.apply();
  GameAnaliticsManager::count(GameAnaliticsManager::skill_points_spent, 1);
  SavePerksData();
  return true;
}

bool Perks::CanReset(const PerkData& perk) {
  return perk.rank >= 0 && GameManager::Instance->gold() >= kResetPrice;
}

bool Perks::ResetRank(PerkData& perk) {
  // The payment stands last, so gold is spent only on a rank that can be taken back, and a failed
  // payment leaves rank and points alone.
  if (!CanReset(perk) || !Corvane::Inventory::Purse::spendGold(kResetPrice)) return false;
  GameManager::Instance->SetSkillPoints(GameManager::Instance->skill_points() + 1);
  // Taking back rank 0 leads to -1, for which apply sets the stat to 0.
  --perk.rank;
  perk.apply();
  GameAnaliticsManager::count(GameAnaliticsManager::skill_points_earned, 1);
  SavePerksData();
  return true;
}
