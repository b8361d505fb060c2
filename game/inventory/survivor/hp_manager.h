#pragma once

#include <map>
#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/survivor/stat.h"

struct KnownStat;

namespace Corvane::Inventory {

// Medicine and drinks that work for a while: health second by second, energy every half minute, less radiation on a
// good seat. It also heals the survivor slowly at home. Health and energy effects outlive the game; energy goes on
// meanwhile.
class HPManager : public Component {
 public:
  static inline PerRun<Ref<HPManager>> Instance;

  float CHANGE_INTERVAL = 30;   // seconds between two steps of an energy effect
  float sittingMultiplier = 1;  // of the recovery at home

  void StartHealthRegenerator(uint32_t itemID, float health, float duration);
  bool EnableHealthRegenerator(uint32_t itemID) const { return healthRegenerator.count(itemID); }
  void StartEnergyRegenerator(uint32_t itemID, float energy, float duration);
  bool EnableEnergyRegenerator(uint32_t itemID) const { return energyRegenerator.count(itemID); }
  // Goes on with an energy effect whose last step was at `dat`; what it gave meanwhile comes at once.
  void UpdateEnergyRegenerator(uint32_t itemID, float energy, float increment, int dat);
  void StartRadiationRegenerator(uint32_t itemID, float recoveryPerSecond);
  void StopRadiationRegenerator(uint32_t itemID) { radiationRegenerator.erase(itemID); }
  bool EnableRadiationRegenerator(uint32_t itemID) const { return radiationRegenerator.count(itemID); }

  void HomeHealthRecovery(IStat* stat);
  void MaximumHitpointsIncrease(IStat* stat);

  void Save();
  void Load();

  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;

  FIELDS(CHANGE_INTERVAL, sittingMultiplier)

 private:
  struct HPData {
    float HP = 0;         // still to come
    float increment = 0;  // at each step
    float wait = 0;       // seconds to the next step
    int dat = 0;          // of the last step
  };
  using Effects = std::map<uint32_t, HPData>;

  // Gives what is due and forgets what has run out.
  void step(Effects& effects, float interval, const KnownStat& stat, bool endless = false);
  void recoverAtHome();
  void saveEffects(std::string_view key, std::string_view amount, const Effects& effects) const;
  static void changeStat(const KnownStat& stat, float amount);

  Effects healthRegenerator;
  Effects energyRegenerator;
  Effects radiationRegenerator;
  float homeRecovery_ = 0;  // steps in a minute
  float homeWait_ = 0;
  bool objectWasLoader = false;
};

}  // namespace Corvane::Inventory
