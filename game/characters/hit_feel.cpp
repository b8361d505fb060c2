/*
 * Shows a hit by setting the flash and lean of a figure, without touching its clips. play sets the
 * axis and strength, restarts the clock and enables the component; onLateFrame lets both fade and
 * disables it once the sway is over.
 */
#include "game/characters/hit_feel.h"

#include "engine/core/clock.h"
#include "engine/looks/model.h"

REGISTER(HitFeel)

namespace {

constexpr float kContactSeconds = 0.06f;
constexpr float kFlashSeconds = 0.16f;
constexpr float kSwaySeconds = 0.34f;
constexpr float kSwayOfShots = 0.55f;
constexpr float kBrightest = 1.4f;

}  // namespace

HitFeel& HitFeel::of(Object& character) {
  auto* feel = character.find<HitFeel>();
  if (!feel) feel = &character.add<HitFeel>();
  if (!feel->figure_) feel->figure_ = character.findBelow<Model>();
  return *feel;
}

void HitFeel::play(DamageType type, Vector3 from) {
  const bool pushes = type == DamageType::Hit || type == DamageType::Shoot || type == DamageType::Trap;
  const Vector3 away = (object().position() - from).atHeight(0).normalised();
  // A hit from his own spot has no direction and would leave no axis to sway about, so he then
  // sways backwards.
  axis_ = cross(kUp, away == Vector3{} ? -object().forward() : away);
  sway_ = !pushes ? 0 : type == DamageType::Shoot ? swayDegrees * kSwayOfShots : swayDegrees;
  since_ = 0;
  if (type == DamageType::Hit) holdContact();
  show(1, sway_);
  setEnabled(true);
}

void HitFeel::holdContact() {
  if (figure_) figure_->holdPose(kContactSeconds);
}

void HitFeel::onLateFrame() {
  // In real time, or a window that opens would leave him glowing.
  since_ += time().realDelta();
  // Both stay full for the first 0.06 seconds. At 0.11 the glow is down to half, and it is gone at
  // 0.16, while the sway lasts until 0.34.
  show(1 - partOfWay(kContactSeconds, kFlashSeconds, since_),
       smoothStep(sway_, 0, partOfWay(kContactSeconds, kSwaySeconds, since_)));
  if (since_ >= kSwaySeconds) setEnabled(false);
}

void HitFeel::show(float glow, float degrees) {
  if (!figure_) return;
  figure_->flash = (flash * (glow * kBrightest)).withAlpha(0);
  // The axis is kept in the world but the lean belongs to the figure, so it is turned into the
  // figure's space first.
  figure_->lean = Rotation::about(figure_->object().rotation().inverse() * axis_, degrees);
}
