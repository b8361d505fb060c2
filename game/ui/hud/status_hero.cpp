/*
 * Passes presses of the action buttons to the hero and shows whom he is aiming at. The button
 * methods call the main character controller, if there is one, and report the use through
 * ControlUsed for those that wait for it. ShowEnemyTargetStat fills the target panel, rebuilding
 * its names only when the target changes and its health on each call. Whether the panel is visible
 * also tells other parts of the HUD that a fight is on.
 */
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/ui/hud/status.h"

// The buttons that drive the survivor, and the panel of his target.

namespace {

PlayerMainCharacterController* hero() {
  return PlayerMainCharacterController::Instance;
}

// "Fat Cultist ": the kinds that stand before his name.
std::string kindsOf(const EnemyCharacterController& enemy) {
  std::string kinds;
  for (int place = 0; place < enemy.ShowingClassificationsCount && place < std::ssize(enemy.Classifications); ++place) {
    kinds += localisation().textOr("Classification/" + textOf(enemy.Classifications[place]), "") + " ";
  }
  return kinds;
}

}  // namespace

void Status::OnAttackButtonDown() {
  if (hero()) hero()->Attack(true, true);
  // The first press has taught what the hint was for, so it is put away.
  if (AttackTutorial && AttackTutorial->active()) DisableAttackHint();
  ControlUsed(HudControl::Attack);
}

void Status::OnAttackButtonUp() {
  if (!hero()) return;
  hero()->StopAttack();
  ControlUsed(HudControl::AttackReleased);
}

void Status::OnInteractionButtonDown() {
  if (!hero()) return;
  hero()->Interact();
  ControlUsed(HudControl::Interact);
}

void Status::OnInteractionButtonUp() {
  if (hero()) hero()->StopInteract();
}

void Status::OnAuto() {
  if (!hero()) return;
  hero()->Auto();
  QuestRuntime::send(this, "OnAutoClicked");
  ControlUsed(HudControl::Auto);
}

void Status::OnSneak() {
  if (hero()) hero()->Sneak();
  ControlUsed(HudControl::Sneak);
}

// Asked in every frame: auto mode and sneaking end for many reasons besides their buttons.
void Status::showModes() {
  if (!hero()) return;
  // Both lights copy the hero's own flags and keep no state here that could differ from his.
  autoLit->setEnabled(hero()->AutoFlag);
  sneakLit->setEnabled(hero()->movementController->isSneaking);
}

// Call it with null when there is no target: the name is then empty and the panel hides.
void Status::ShowEnemyTargetStat(BaseCharacterController* enemy) {
  if (!sliderHpEnemy) return;
  const auto* creature = dynamic_cast<EnemyCharacterController*>(enemy);
  const std::string name = enemy ? enemy->GetLocalizationNameKey() : "";
  // A name that is not empty proves that enemy is not null, so isDead is asked only of a real
  // target.
  sliderHpEnemy->object().setActive(!name.empty() && !enemy->isDead());
  // From here on enemy is not null, since the panel shows only for a named target.
  if (!IsEnemyTargetVisible()) return;

  // prevECC is not cleared when the target is lost, so aiming at the same enemy again needs no new
  // texts. A change of his name or level while he stays the target is not picked up.
  if (prevECC != enemy) {
    const bool hasLevel = creature && !creature->EnemyLevel.empty();
    enemyNameParams->setParameter("Classificator", creature ? kindsOf(*creature) : "");
    enemyNameParams->setParameter("Name", name);
    enemyNameParams->setParameter("LVLCount", hasLevel ? creature->EnemyLevel : "");
    // The label for the level goes away together with the number.
    enemyNameParams->setParameter("LVLName", hasLevel ? "DefaultPattern/LVL" : "");
    enemyDangerLevel->ShowLevelOfDangerEnemy(creature && creature->showLevelOfDanger,
                                             creature ? creature->EnemyTier : Tier::None);
    if (auto* bar = sliderHpEnemy->filled ? sliderHpEnemy->filled->object().find<Image>() : nullptr)
      bar->setColour(theme().colour(enemy->isHarmless() ? "harmless" : "enemy"));
    prevECC = enemy;
  }
  // Division is done in floats: 30 of 120 gives 0.25, where integers would give 0. The lower bound
  // of 1 keeps a starting health of 0 from dividing by zero.
  sliderHpEnemy->setPart(static_cast<float>(enemy->Health) / static_cast<float>(std::max(enemy->StartHealth, 1)));
  textHpEnemy->setText(toText(enemy->Health) + "/" + toText(enemy->StartHealth));
}

// Reads the widget itself, so it can't disagree with what ShowEnemyTargetStat has set.
bool Status::IsEnemyTargetVisible() const {
  return sliderHpEnemy && sliderHpEnemy->object().active();
}
