#pragma once

#include "game/ui/hud/ui_hud.h"

class Image;
class Label;

namespace UI {

struct CharacterHPState {
  int hpValue = 0;
  int diseaseValue = 0;  // radiation
};

// The globe of health, which radiation fills from above. When little is left, it beats and the screen's edge turns red.
class UIHeroHP : public UIHUD<CharacterHPState> {
 public:
  void Initialize() override { StopRadiationVisualEffect(); }
  void UpdateVisuals(CharacterHPState hpState) override;
  void StartRadiationVisualEffect();
  void StopRadiationVisualEffect();

  Ref<Label> HPText;
  Ref<Image> HPGlobe;
  Ref<Image> DiseaseGlobe;
  Ref<Image> radiationIcon;
  std::string FullHPSprite, MedHPSprite, LowHPSprite;
  std::vector<Ref<Object>> lowHealthSigns;

  FIELDS(HPText, HPGlobe, DiseaseGlobe, radiationIcon, FullHPSprite, MedHPSprite, LowHPSprite, lowHealthSigns)
};

}  // namespace UI
