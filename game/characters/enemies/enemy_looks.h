#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class DateTime;
class Material;
class Particles;
class Visual;

// What makes one enemy look unlike the next of its kind.

// Draws one of several sets of parts and colours whenever it is switched on.
class RandomEnemyMaterial : public Component {
 public:
  struct MaterialVarriant {
    std::vector<Ref<Material>> Materials;

    FIELDS(Materials)
  };
  struct MaterialData {
    std::vector<Ref<Visual>> StaticRenders;    // always there
    std::vector<Ref<Visual>> DisabledRenders;  // on every other enemy
    std::vector<MaterialVarriant> MaterialVarriants;

    FIELDS(StaticRenders, DisabledRenders, MaterialVarriants)
  };
  struct Set {
    std::vector<MaterialData> MaterialDatas;

    FIELDS(MaterialDatas)
  };

  std::vector<Set> Sets;

  void onEnable() override;

  FIELDS(Sets)
};

// Hats and garlands that some enemies wear at certain times of the year, until the first blow knocks them off.
class EnemyVisualDecorations : public Component {
 public:
  struct VisualsSettings {
    struct MonthDay {
      int Month = 1;
      int Day = 1;

      FIELDS(Month, Day)
    };

    bool isInSeason(const DateTime& now) const;

    Ref<Object> VisualGO;
    std::vector<Ref<Material>> MaterialVariants;
    std::string EffectResourcePath;
    float ChanceToActivate = 0.6f;  // the share of enemies that go without
    MonthDay StartsFrom;
    int DurationInDays = 0;
    bool isActive = false;
    Ref<Particles> EffectInstance;

    FIELDS(VisualGO, MaterialVariants, EffectResourcePath, ChanceToActivate, StartsFrom, DurationInDays)
  };

  void PlayeVisualEffect();

  std::vector<VisualsSettings> VisualsSetup;

  void onStart() override;

  FIELDS(VisualsSetup)

 private:
  void putOn(VisualsSettings& decoration);
};
