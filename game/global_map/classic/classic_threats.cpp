/*
 * Shows the raiders, the horde and a planned theft on the older map, with the time that is left
 * and the price of being spared. The components keep no countdown of their own: in each frame they
 * ask Classic for the seconds left and draw from the answer. No answer means no threat, and what
 * was shown is hidden.
 */
#include "game/global_map/classic/classic_threats.h"

#include "engine/text/numbers.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/global_map/classic/dotted_line.h"
#include "game/global_map/classic/threats.h"

REGISTER(Approach)
REGISTER(RaidersComming)
REGISTER(ZombiesHordeComming)
REGISTER(ThreatOfAttack)

namespace {

constexpr float kRoomAtBothEnds = 150;

}  // namespace

void Approach::show(Vector3 from, std::optional<int> secondsLeft, int secondsOfWay) {
  figure->setActive(secondsLeft.has_value());
  line->object().setActive(secondsLeft.has_value());
  if (!secondsLeft) return;

  const Vector3 end = from.normalised() * kRoomAtBothEnds;
  // The way stops short of home and starts as far short of the camp. From (1000, 0) the figure
  // goes from 850 to 150, and at half time stands at 500.
  const Vector3 here = lerp(end, from - end, static_cast<float>(*secondsLeft) / static_cast<float>(secondsOfWay));
  if (here != figure->localPosition()) figure->setLocalPosition(here);
  Sign->setLocalScale({from.x > 0 ? -1.0f : 1.0f, 1, 1});
  line->draw(end, here);
  timer->setText(hoursText(*secondsLeft));
}

void RaidersComming::onFrame() {
  Classic::settleThreats();
  const auto left = Classic::Raiders::secondsLeft();
  // The camp is looked up only while raiders are coming; otherwise the fixed position serves.
  const auto camp = left ? Classic::storedPoint(Classic::Raiders::kCampPositionKey) : std::nullopt;
  show(camp.value_or(positionRaideriesLocation), left, Classic::Raiders::kSecondsOfWay);
  if (!left) RaidersAttackPopup->setActive(false);
}

void RaidersComming::ShowPrice() {
  TextPriceInBtn->setText(toText(CoinPrice));
  RaidersAttackPopup->setActive(true);
}

void RaidersComming::CancelRaidersAttack() {
  // The popup stays open if the payment does not go through.
  if (Classic::Raiders::callOff(CoinPrice)) RaidersAttackPopup->setActive(false);
}

void ZombiesHordeComming::onStart() {
  Classic::Horde::takeUp();
}

void ZombiesHordeComming::onPause(bool paused) {
  if (!paused) Classic::Horde::takeUp();
}

void ZombiesHordeComming::onFrame() {
  // No horde counts as 1 second left, so that only a real one arrives. The time is then asked for
  // again, as the arrival may have changed it.
  if (Classic::Horde::secondsLeft().value_or(1) <= 0) Classic::Horde::arrive();
  show(positionZombiesLocation, Classic::Horde::secondsLeft(), Classic::Horde::kSecondsOfWay);
}

void ThreatOfAttack::onEnable() {
  TextPriceInBtn->setText(toText(CoinPrice));
  Classic::Theft::threaten();
}

void ThreatOfAttack::onFrame() {
  const auto left = Classic::Theft::secondsLeft();
  left ? timer->setText(hoursText(*left)) : object().setActive(false);
}

void ThreatOfAttack::ResetRaidToCoin() {
  if (Classic::Theft::payOff(CoinPrice)) object().setActive(false);
}
