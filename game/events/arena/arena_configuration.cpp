/*
 * Reads the rounds of an arena from their written lines and answers questions about its stages.
 * Each line passes through readRound to parseRound, which splits it into a name, kinds of enemies
 * and a pace, and leaves the smaller pieces to parseEnemies and parsePace. onLoaded then numbers
 * the rounds, and GetRoundData finds them by those numbers. Stages are looked up by their own
 * number through stage(), not by their place in the list.
 */
#include "game/events/arena/arena_configuration.h"

#include "engine/content/content_reader.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

REGISTER(Arena::ArenaConfiguration)

namespace Arena {

namespace {

// "Rat_T0 2", "Rat_T0 2-3" or "Rat_T0 2-3x2"
std::optional<EnemiesData> parseEnemies(std::string_view text) {
  const std::vector<std::string> words = split(trimmed(text), " ");
  if (words.size() != 2) return std::nullopt;
  // "2-3x2" splits into "2-3" and "2", and the first of these into 2 and 3. A plain "2" has one
  // piece, which is both front and back, so least and most are both 2.
  const std::vector<std::string> factors = split(words[1], "x"), bounds = split(factors.front(), "-");
  const auto least = fromText<int>(bounds.front()), most = fromText<int>(bounds.back());
  const auto times = fromText<int>(factors.size() > 1 ? factors[1] : std::string("1"));
  if (!least || !most || !times) return std::nullopt;
  // The multiplier stands before the bounds, as in the struct: "Rat_T0 2-3x2" becomes {"Rat_T0",
  // 2, 2, 3}.
  return EnemiesData{words[0], *times, *least, *most};
}

// "2 then 4"
bool parsePace(std::string_view text, RoundData& round) {
  const std::vector<std::string> numbers = split(trimmed(text), " then ");
  const auto batch = fromText<int>(numbers.front());
  const auto pause = fromText<float>(numbers.back());
  // A lone number would be both front and back, so the count of pieces is checked too. The round
  // is not touched until everything has been read.
  if (numbers.size() != 2 || !batch || !pause) return false;
  round.numberOfEnemiesInSingleSpawn = *batch;
  round.spawnDelay = *pause;
  return true;
}

bool parseRound(std::string_view text, RoundData& round) {
  const std::vector<std::string> named = split(text, ":");
  if (named.size() != 2) return false;
  round.roundName = named[0];
  const std::vector<std::string> halves = split(named[1], ";");
  for (const std::string& entry : split(halves.front(), ",")) {
    const std::optional<EnemiesData> enemies = parseEnemies(entry);
    if (!enemies) return false;
    round.enemiesDataList.push_back(*enemies);
  }
  // The pace may be left out; batch size and delay then keep the values they had, 0 in a new
  // round.
  return halves.size() == 1 || parsePace(halves[1], round);
}

// A line that cannot be read is reported with a sample of the right form. The round keeps whatever
// was read before the mistake.
void readRound(ContentReader& reader, RoundData& round, const ContentValue& from) {
  if (!parseRound(from.text, round))
    reader.fault(from, "a round is written \"Rats: Rat_T0 2-3x2, Kadavr_Fat_T1 1; 2 then 4\"");
}

const ContentForm<RoundData, &readRound> roundForm;

}  // namespace

void ArenaConfiguration::onLoaded() {
  for (ArenaStageConfiguration& each : arenaStageList) {
    // Replaces any index that came with the content. As the numbers follow the list,
    // GetMinRoundIndex can take the first round and GetMaxRoundIndex the last.
    for (int index = 0; RoundData & round : each.roundDataList) round.roundIndex = ++index;
  }
}

// The pointer leads into arenaStageList, so it does not outlast a change to that list.
const ArenaStageConfiguration* ArenaConfiguration::stage(int stageIndex) const {
  const auto found = std::ranges::find(arenaStageList, stageIndex, &ArenaStageConfiguration::stageIndex);
  return found == arenaStageList.end() ? nullptr : &*found;
}

const RoundData* ArenaConfiguration::GetRoundData(int stageIndex, int roundIndex) const {
  const ArenaStageConfiguration* owner = stage(stageIndex);
  if (!owner) return nullptr;
  const auto found = std::ranges::find(owner->roundDataList, roundIndex, &RoundData::roundIndex);
  return found == owner->roundDataList.end() ? nullptr : &*found;
}

// Needs a stage and a round that exist.
std::vector<EnemiesSpawnData> ArenaConfiguration::GetRoundSpawnData(int stageIndex, int roundIndex) const {
  std::vector<EnemiesSpawnData> drawn;
  for (const EnemiesData& kind : GetRoundData(stageIndex, roundIndex)->enemiesDataList) {
    // Bounds written the wrong way round, such as "3-2", count as 3 to 3. The multiplier is
    // applied after the draw: a 2 drawn from "2-3x2" makes 4 enemies.
    const int count = dice().whole(kind.minCount, std::max(kind.minCount, kind.maxCount));
    drawn.push_back({kind.prefabPath, count * kind.countSpawnPoints});
  }
  return drawn;
}

int ArenaConfiguration::GetMinRoundIndex(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  // A stage that exists must have at least one round. As rounds count from 1, a 0 can only mean
  // that there is no such stage.
  return found ? found->roundDataList.front().roundIndex : 0;
}

int ArenaConfiguration::GetMaxRoundIndex(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  return found ? found->roundDataList.back().roundIndex : 0;
}

int ArenaConfiguration::GetMinStageIndex() const {
  // Searches the whole list, since stages may stand in any order. There has to be at least one.
  return std::ranges::min_element(arenaStageList, {}, &ArenaStageConfiguration::stageIndex)->stageIndex;
}

int ArenaConfiguration::GetMaxStageIndex() const {
  return std::ranges::max_element(arenaStageList, {}, &ArenaStageConfiguration::stageIndex)->stageIndex;
}

int ArenaConfiguration::GetNextNumberStageIndex(int stageIndex) const {
  std::optional<int> next;
  for (const ArenaStageConfiguration& each : arenaStageList) {
    // Keeps the smallest number above the given one. With stages 1, 4 and 2, 1 leads to 2, 2 to 4,
    // and 4 to 0.
    if (each.stageIndex > stageIndex && (!next || each.stageIndex < *next)) next = each.stageIndex;
  }
  return next.value_or(0);
}

float ArenaConfiguration::GetKillRewardCoef(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  return found ? found->killRewardCoef : 0;
}

float ArenaConfiguration::GetKillByTrapRewardCoef(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  return found ? found->killByTrapRewardCoef : 0;
}

int ArenaConfiguration::GetTimeReward(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  return found ? found->timeReward : 0;
}

std::vector<TypeTrap> ArenaConfiguration::GetTrapsStage(int stageIndex) const {
  const ArenaStageConfiguration* found = stage(stageIndex);
  return found ? found->typeTrapsList : std::vector<TypeTrap>();
}

}  // namespace Arena
