/*
 * Draws health and radiation as two globes with warning signs. UpdateVisuals is given both numbers
 * and measures them against the highest health; the radiation sign is started separately and goes
 * out by itself.
 */
#include "game/ui/hud/ui_hero_hp.h"

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"

REGISTER(UI::UIHeroHP)

namespace UI {

namespace {

constexpr float MedHPLimit = 0.6f;
constexpr float LowHPLimit = 0.3f;
constexpr double kRadiationSignSeconds = 1.5;

}  // namespace

void UIHeroHP::UpdateVisuals(CharacterHPState hpState) {
  if (!GameManager::Instance) return;
  const auto most = static_cast<float>(GameManager::Instance->GetMaxHP());
  const float health = static_cast<float>(hpState.hpValue) / most;
  HPText->setText(toText(hpState.hpValue));
  HPGlobe->setFill(health);
  // The limits belong to the worse picture: exactly 0.6 is already medium and exactly 0.3 low.
  HPGlobe->setSprite(health <= LowHPLimit ? LowHPSprite : health <= MedHPLimit ? MedHPSprite : FullHPSprite);
  // A negative value leaves the globe as it was.
  if (hpState.diseaseValue >= 0) DiseaseGlobe->setFill(static_cast<float>(hpState.diseaseValue) / most);
  // At zero health the signs go out, as there is nothing left to warn of.
  for (Object* sign : lowHealthSigns) sign->setActive(health > 0 && health <= LowHPLimit);
}

void UIHeroHP::StartRadiationVisualEffect() {
  radiationIcon->object().setActive(true);
  // Without this, the call from an earlier start would put out a sign that was just lit again.
  cancelCalls(&UIHeroHP::StopRadiationVisualEffect);
  callLater(this, &UIHeroHP::StopRadiationVisualEffect, kRadiationSignSeconds);
}

void UIHeroHP::StopRadiationVisualEffect() {
  radiationIcon->object().setActive(false);
}

}  // namespace UI
