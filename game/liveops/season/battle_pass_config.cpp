/*
 * Finds the season that belongs to a time or to a stored number. Seasons are kept as month and day
 * without a year, and termHolding places them in a certain year; termAt and of search the loaded
 * seasons in order and take the first that fits.
 */
#include "game/liveops/season/battle_pass_config.h"

#include "engine/content/content.h"
#include "engine/text/numbers.h"

REGISTER(BattlePassConfig)

namespace {

const std::vector<BattlePassConfig*>& allSeasons() {
  static PerRun<std::vector<BattlePassConfig*>> all;
  // Loaded at first use and kept for the run.
  if (all.empty()) all = loadAssets<BattlePassConfig>("seasons");
  return all;
}

}  // namespace

// Last year's may reach into this one.
std::optional<BattlePassConfig::Term> BattlePassConfig::termHolding(const DateTime& time) const {
  // For a season from 1 December to 10 January yearsToEnd is 1. On 5 January 2027 the month lies
  // before December, so the year becomes 2026 and the end falls in 2027.
  const int yearsToEnd = lastDay.month < firstDay.month ? 1 : 0;
  const int year = time.year() - (time.month() < firstDay.month ? yearsToEnd : 0);
  if (year < 1) return std::nullopt;
  const DateTime start(year, firstDay.month, firstDay.day);
  // The last day counts in full, up to its last second.
  const DateTime end(year + yearsToEnd, lastDay.month, lastDay.day, 23, 59, 59);
  if (time < start || end < time) return std::nullopt;
  return Term{name() + toText(year), start, end};
}

std::optional<BattlePassConfig::Term> BattlePassConfig::termAt(const DateTime& time) {
  for (const BattlePassConfig* season : allSeasons()) {
    if (auto term = season->termHolding(time)) return term;
  }
  return std::nullopt;
}

BattlePassConfig* BattlePassConfig::of(const std::string& number, const DateTime& start) {
  // Names are tried across all seasons before any dates, so a number keeps its season even if the
  // start lies outside its days.
  for (BattlePassConfig* season : allSeasons()) {
    if (number.starts_with(season->name())) return season;
  }
  for (BattlePassConfig* season : allSeasons()) {
    if (season->termHolding(start)) return season;
  }
  return allSeasons().empty() ? nullptr : allSeasons().front();
}
