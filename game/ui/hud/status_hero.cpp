#include "game/core/not_built.h"
#include "game/ui/hud/status.h"

void Status::OnAttackButtonDown() { notBuilt("Status::OnAttackButtonDown"); }
void Status::OnAttackButtonUp() { notBuilt("Status::OnAttackButtonUp"); }
void Status::OnInteractionButtonDown() { notBuilt("Status::OnInteractionButtonDown"); }
void Status::OnInteractionButtonUp() { notBuilt("Status::OnInteractionButtonUp"); }
void Status::OnAuto() { notBuilt("Status::OnAuto"); }
void Status::OnSneak() { notBuilt("Status::OnSneak"); }
void Status::ShowEnemyTargetStat(BaseCharacterController*) { notBuilt("Status::ShowEnemyTargetStat"); }
void Status::HideBuildingMode() { notBuilt("Status::HideBuildingMode"); }
void Status::CheckEnergyBuff() { notBuilt("Status::CheckEnergyBuff"); }
void Status::ShowDeathPopup() { notBuilt("Status::ShowDeathPopup"); }
void Status::UpdateCountDroneDeadPopUp() { notBuilt("Status::UpdateCountDroneDeadPopUp"); }
void Status::ReanimateStart() { notBuilt("Status::ReanimateStart"); }
void Status::BuyReanimator() { notBuilt("Status::BuyReanimator"); }
void Status::ResurrectPlayer() { notBuilt("Status::ResurrectPlayer"); }
