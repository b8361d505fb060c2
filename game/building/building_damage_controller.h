#pragma once

#include <memory>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/text/date_time.h"

class BuildingModel;

// What happens to the home while the survivor is away: a little wear for every day, before the base is set up. A wave
// of the dead or a tornado comes from one side and hits what stands outermost in a band of the grid.
class BuildingDamageController : public Component {
 public:
  MEMBER_ENUM(WaveDirections, FromTop, FromBottom, FromRight, FromLeft)

  static DateTime DateLastVisit();
  static void SetDateLastVisit(const DateTime& date);

  void MadeAttakForBuiltItems();
  void DaylyDamageForBuiltItems(int passedDays);
  void RunZombieWaveAttack(int passedDays);
  void RunTornadoAttack(int passedDays);
  void AttackBuiltItems(int damageCellsCount, int damageChance, int damage, int passedDays);

  void onCreate() override;

  int maxJ = 26, maxI = 23;
  int damageValue = 1;  // for a day
  int tornadoDamageCellsCount = 15, tornadoDamageChance = 60, tornadoDamge = 60;
  int zwDamageCellsCount = 5, zwDamageChance = 80, zwDamge = 40;

  FIELDS(maxJ, maxI, damageValue, tornadoDamageCellsCount, tornadoDamageChance, tornadoDamge, zwDamageCellsCount,
         zwDamageChance, zwDamge)
  OPERATIONS(RunZombieWaveAttack, RunTornadoAttack)

 private:
  std::shared_ptr<BuildingModel> BuildingDataModel;
};
