/*
 * Wears down what stands in the home for the time since the last visit, and lets waves strike it
 * from one side. On creation the days away are counted and taken off as durability, then the visit
 * date is stamped anew. Both attacks end in AttackBuiltItems and differ in their numbers and in
 * the tornado's opening roll. Wear and waves find their targets through the same filter, which
 * leaves out ruins and what can't be ruined.
 */
#include "game/building/building_damage_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/maths/rounding.h"
#include "game/building/model/building_model.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/utility_date_time.h"

REGISTER(BuildingDamageController)

namespace {

constexpr const char* kLastVisitKey = "lastDateVisit";
constexpr int kMostDays = 10;

// How a wave sees the grid: in lines along its way, and how deep into its line something stands.
struct FloodWave {
  BuildingDamageController::WaveDirections from;

  bool runsAlongRows() const { return from == decltype(from)::FromLeft || from == decltype(from)::FromRight; }
  int lineOf(const BuildingItem& item) const { return runsAlongRows() ? item.cellJ : item.cellI; }
  int depthOf(const BuildingItem& item) const {
    const int place = runsAlongRows() ? item.cellI : item.cellJ;
    // The smaller depth is met first, hence the sign: cells 2 and 7 stay 2 and 7 from the left but
    // become -2 and -7 from the right, where 7 is now in front.
    return from == decltype(from)::FromLeft || from == decltype(from)::FromBottom ? place : -place;
  }
};

BuildingItems standing(const BuildingModel& base) {
  BuildingItems items = base.GetAllBuildingItems();
  std::erase_if(items, [](const auto& item) { return !item->canBeRuined() || item->isRuined(); });
  return items;
}

}  // namespace

void BuildingDamageController::onCreate() {
  // The model has to be there first, since dealing the wear reads it.
  BuildingDataModel = BuildingModel::of(BuildingSceneName::Home);
  MadeAttakForBuiltItems();
}

DateTime BuildingDamageController::DateLastVisit() {
  return storedDate(kLastVisitKey).value_or(trustedLocalNow());
}

void BuildingDamageController::SetDateLastVisit(const DateTime& date) {
  PlayerPrefsExtend::SetString(kLastVisitKey, toText(date));
}

void BuildingDamageController::MadeAttakForBuiltItems() {
  const DateTime now = trustedLocalNow();
  // Halves go to the even number, so 2.5 days count as 2, and 14 days are cut to 10. Without a
  // stored date the count is zero and nothing wears.
  DaylyDamageForBuiltItems(std::min(halfToEven((now - DateLastVisit()).totalDays()), kMostDays));
  SetDateLastVisit(now);
}

void BuildingDamageController::DaylyDamageForBuiltItems(int passedDays) {
  if (passedDays < 1) return;
  for (const auto& item : standing(*BuildingDataModel)) {
    item->SetDurability(item->Durability() - static_cast<float>(passedDays * damageValue));
  }
  BuildingDataModel->SaveCollection();
}

void BuildingDamageController::RunZombieWaveAttack(int passedDays) {
  AttackBuiltItems(zwDamageCellsCount, zwDamageChance, zwDamge, passedDays);
}

void BuildingDamageController::RunTornadoAttack(int passedDays) {
  // The same chance is rolled twice: here for whether the storm comes at all, then again for each
  // thing in its band.
  if (dice().below(0, 100) > tornadoDamageChance) return;
  AttackBuiltItems(tornadoDamageCellsCount, tornadoDamageChance, tornadoDamge, passedDays);
}

void BuildingDamageController::AttackBuiltItems(int damageCellsCount, int damageChance, int damage, int passedDays) {
  // Both starts are drawn once for the whole attack, while the side changes by the day, so waves
  // along the same axis strike the same band. The inner max keeps the range valid when the band is
  // as wide as the grid.
  const int startJ = dice().whole(1, std::max(maxJ - damageCellsCount, 1));
  const int startI = dice().whole(1, std::max(maxI - damageCellsCount, 1));
  for (int day = 0; day < passedDays; ++day) {
    const FloodWave wave{dice().pick(membersOf<WaveDirections>())};
    const int first = wave.runsAlongRows() ? startJ : startI;
    // Read again each day, so what fell on an earlier day no longer shelters what is behind it.
    BuildingItems band = standing(*BuildingDataModel);
    std::erase_if(band, [&](const auto& item) {
      return wave.lineOf(*item) < first || wave.lineOf(*item) > first + damageCellsCount;
    });

    for (const auto& item : band) {
      // Two things at the same depth don't shelter each other, and the band stays fixed for the
      // day, so a thing brought down today still covers those behind it.
      const auto shelters = [&](const auto& other) {
        return wave.lineOf(*other) == wave.lineOf(*item) && wave.depthOf(*other) < wave.depthOf(*item);
      };
      const bool isHit = dice().below(0, 100) <= damageChance;
      if (isHit && std::none_of(band.begin(), band.end(), shelters))
        item->SetDurability(item->Durability() - static_cast<float>(damage));
    }
  }
  BuildingDataModel->SaveCollection();
}
